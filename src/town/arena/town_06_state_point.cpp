/*
 * Runs the point shop on the shared counter: a list of offers, the details of the selected parts
 * and an amount window. _CreateList stores the offers in m_ArenaShopList, and the row callbacks
 * index that vector. Confirming a row opens the amount window if at least one unit can be had.
 * Accepting an amount makes the exchange, refreshes the points and the list, and returns to the
 * goods.
 */
#include "town/arena/town_06_state_point.h"

#include "core/audio/play_sound.h"
#include "rules/game.h"
#include "town/arena/arena_rules.h"
#include "town/arena/town_06_controller.h"

using Text = SystemStringLabel;

namespace {

constexpr Catalog::Tab page[]{{.title = Text::LABEL_LIST_PARTS,
                               .countColumn = Text::LABEL_LIST_OWNED,
                               .plainPriceColumn = Text::LABEL_LIST_ARENAPOINT}};

}  // namespace

void Town_06_State_Point::BuildPanels() {
    m_Goods.Open(page, {.build = [this] { return _CreateList(); },
                        .bind = [this](const auto& row) { BindRow(row); },
                        .select = [this](int index) { return SelectRow(index); },
                        .confirm = [this](int index) { Initialize_NumWindow(m_ArenaShopList[index]); }});
    OfferRecipeButton();
    ShowRecipeButton(true);
    Initialize_TopWindow(Text::SCENE_TITLE_ARENA_POINTSHOP, Guide());
}

PartsLabel Town_06_State_Point::SelectedMaterial() const {
    // Selected() is negative while no row is selected, so it has to be tested before it serves as
    // an index.
    return m_Goods.Selected() < 0 ? PartsLabel::NONE : ArenaRules::PartsOf(m_ArenaShopList[m_Goods.Selected()]);
}

// The reference leads into the game's state, so a filter set through it outlasts this screen.
bool& Town_06_State_Point::RecipeFilter() const { return Rules::Game().filterEnableTown06Recipe; }

// The recipe list needs the room of the points and the entries.
void Town_06_State_Point::OnRecipesShown(bool isShown) {
    Town_06_Controller::I()->UnionParamAnimation(isShown ? eUIAnimationPlayType::END : eUIAnimationPlayType::START);
}

int Town_06_State_Point::_CreateList() {
    m_ArenaShopList = ArenaRules::Offers();
    EnableRecipeButton(PartsLabel::NONE);  // until a row is selected
    return static_cast<int>(m_ArenaShopList.size());
}

void Town_06_State_Point::BindRow(const CatalogList::RowView& row) {
    const ArenaShopLabel offer = m_ArenaShopList[row.index];
    // An offer of which not even one unit can be had stays in the list; the flag tells its row.
    row->UpdateParam(offer, row.index, row.selectNo, ArenaRules::MostUnits(offer) > 0, row.tap);
}

int Town_06_State_Point::SelectRow(int index) {
    const PartsLabel parts = ArenaRules::PartsOf(m_ArenaShopList[index]);
    EnableRecipeButton(parts);
    return m_Details.Show(m_Goods.Window(), parts);
}

void Town_06_State_Point::Initialize_NumWindow(ArenaShopLabel offer) {
    // The amount runs from 1 to most. With most at 5 the player may choose 1 to 5; with 0 there is
    // no valid amount and the window stays closed.
    const int most = ArenaRules::MostUnits(offer);
    if (most < 1) return;
    m_Quantity.Window().Initialize_ArenaShop(offer, 1, 1, most, m_Quantity.Slider());
    // Both lambdas hold the offer by value, since they may run after this method has returned.
    AskQuantity(
        most, [this, offer](int number) { m_Quantity.Window().FillPanel(offer, number); },
        [this, offer](int number) { Exchange(offer, number); });
}

void Town_06_State_Point::Exchange(ArenaShopLabel offer, int number) {
    PlaySound(Sound::payment);
    // The exchange comes first because the figures and the list are then read from the changed
    // game state.
    ArenaRules::Exchange(offer, number);
    Town_06_Controller::I()->UnionParamUpdate();
    m_Goods.Refresh();
    ReturnToGoods();
}
