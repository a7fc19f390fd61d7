#include "menu/items/item_page.h"

#include "catalog/recipes.h"
#include "core/audio/play_sound.h"
#include "menu/rules/party.h"
#include "rules/game.h"
#include "rules/item_kinds.h"
#include "rules/m_book.h"

using MenuRules::BagTab;
using Text = SystemStringLabel;

namespace {

constexpr std::array tabGuides{Text::ANNOUNCE_ITEMLIST01, Text::ANNOUNCE_ITEMLIST02, Text::ANNOUNCE_ITEMLIST03,
                               Text::ANNOUNCE_ITEMLIST04, Text::ANNOUNCE_ITEMLIST05, Text::ANNOUNCE_ITEMLIST06};

}  // namespace

void Menu_State_Item::Build() {
    m_BagView.AddHelper(m_Bag);
    m_RecipeView.AddHelper(m_Recipes.List());
    targetCards->AddTo(m_UseView);
}

void Menu_State_Item::Open() {
    SetHeader(Text::SCENE_TITLE_ITEMLIST);
    m_Bag.Open(MenuRules::bagTabs, {.build = [this] { return BuildRows(); },
                                    .bind = [this](const auto& row) { BindRow(row); },
                                    .select = [this](int index) { return SelectRow(index); },
                                    .confirm = [this](int index) { StartUsing(index); },
                                    .tabChanged = [this](int tab) { OnTab(tab); }});
    m_Bag.Window().InitializeRecipeButton({this, &Menu_State_Item::OnRecipeButton});
    ShowBag();
}

void Menu_State_Item::OnClosed() {
    m_Bag.Release();
    m_Recipes.List().Release();
}

int Menu_State_Item::BuildRows() {
    m_ItemList = MenuRules::ListBag(Tab(), m_Bag.Category());
    m_Bag.Window().SetRecipeButtonInterractable(false);  // until a part is selected
    return static_cast<int>(m_ItemList.size());
}

void Menu_State_Item::BindRow(const CatalogList::RowView& row) {
    const ItemListInfo& thing = m_ItemList[row.index];
    const bool enabled = !thing.item || MenuRules::CheckItemUse(thing.item);
    row->UpdateParam(thing, row.index, row.selectNo, enabled, row.tap);
}

int Menu_State_Item::SelectRow(int index) {
    const ItemListInfo& thing = m_ItemList[index];
    MBook::UpdateNew(thing);
    if (thing.parts) m_Bag.Window().SetRecipeButtonInterractable(Catalog::HasKnownRecipe(thing.parts));
    return m_Details.Show(m_Bag.Window(), thing);
}

void Menu_State_Item::OnTab(int tab) {
    SetGuide(tabGuides[tab]);
    using enum eUIAnimationPlayType;
    m_Bag.Window().StartRecipeButtonAnimation(Tab() == BagTab::PARTS ? START : END);
}

void Menu_State_Item::ShowBag() {
    SetGuide(tabGuides[m_Bag.Tab()]);
    SetView(m_BagView);
}

void Menu_State_Item::OnRecipeButton() {
    if (m_ItemList.empty() || !Catalog::HasKnownRecipe(SelectedRow().parts)) return;
    PlaySound(Sound::confirm);
    m_Bag.Hide();  // first, because both lists share the category bar
    m_Recipes.Open(SelectedRow().parts, Rules::Game().filterEnableMenuItemRecipe, m_Details);
    SetView(m_RecipeView);
}

void Menu_State_Item::StartUsing(int index) {
    if (!MenuRules::CheckItemUse(m_ItemList[index].item)) return;
    PlaySound(Sound::confirm);
    targetCards->SetEffectHide();
    FillCards();
    SetGuide(Text::ANNOUNCE_ITEMLIST07);
    SetView(m_UseView);
}

void Menu_State_Item::FillCards() {
    const ItemLabel item = SelectedRow().item;
    targetCards->uiInfo->UpdateParam(SelectedRow(), 0, -1, true, {});
    for (int position = 0; position < MenuRules::partySize; ++position)
        targetCards->charaCard[position]->SetParamCharaSelect(MenuRules::Member(position),
                                                              MenuRules::CanUseItem(item, position), item,
                                                              {this, &Menu_State_Item::OnCharaSelect}, position);
}

void Menu_State_Item::OnCharaSelect(int position) {
    const ItemLabel item = SelectedRow().item;
    const MenuRules::Affected affected = MenuRules::UseItem(item, position);
    if (affected.empty()) return;
    PlaySound(Rules::IsTome(item) ? SELabel::SE_SYSTEM_022 : SELabel::SE_BATTLE_018);
    targetCards->PlayHealEffect(affected);
    FillCards();
    if (!MenuRules::CheckItemUse(item)) Back();
}

void Menu_State_Item::Back() {
    if (IsView(m_BagView)) return MenuPage::Back();
    if (IsView(m_RecipeView))
        m_Recipes.Close();
    else
        m_Bag.Refresh();
    ShowBag();
}
