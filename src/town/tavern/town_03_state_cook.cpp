#include "town/tavern/town_03_state_cook.h"

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/scenes/scene_change_manager.h"
#include "rules/game.h"
#include "rules/m_cook.h"
#include "rules/party.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"

using Rules::Game, Rules::Member;
using Text = SystemStringLabel;

namespace {

constexpr int expColumn = 1;
constexpr Catalog::Tab courses[]{{Text::LIST_TAB_DRINK, Text::LABEL_LIST_DRINK, Text::LABEL_LIST_ORDER},
                                 {Text::LIST_TAB_MAINFOOD, Text::LABEL_LIST_MAINFOOD, Text::LABEL_LIST_ORDER},
                                 {Text::LIST_TAB_SIDEFOOD, Text::LABEL_LIST_SIDEFOOD, Text::LABEL_LIST_ORDER}};

constexpr SELabel levelUpSound = SELabel::JIN_003;
constexpr std::array eatingSounds{SELabel::SE_SYSTEM_019, SELabel::SE_SYSTEM_020, SELabel::SE_SYSTEM_021};

Routine Notify(Text notice) {
    DialogMessageManager* dialog = DialogMessageManager::I();
    ShowNotice(notice, {dialog, [] { PlaySound(Sound::confirm); }});
    while (dialog->isActive()) co_await NextFrame();
}

}  // namespace

void Town_03_State_Cook::BuildPanels() {
    m_Members.Open(0, {});
    m_List.Open(courses, {.build = [this] { return _CreateCookList(); },
                          .bind = [this](const auto& row) { BindRow(row); },
                          .select = [this](int) { return ShowOrder(); },
                          .confirm = [this](int index) { Pick(index); }});
    m_List.Window().SetLabelName(expColumn, Text::LABEL_LIST_EXP);
    BuildCards(Text::SCENE_TITLE_MEAL, Text::ANNOUNCE_BAR01);
}

void Town_03_State_Cook::FillCard(UICharaCaed_vertical& card, int position) {
    card.SetParamCook(Member(position), {this, &Town_03_State_Cook::OnCharaSelect}, position);
}

void Town_03_State_Cook::FillPriceBar() {
    downPrice->Initialize(Text::TEXT_FOODPRICE, Text::BUTTON_FULLCOURSE, Tavern::FullCoursePrice(),
                          {this, &Town_03_State_Cook::OnFullCourse});
}

void Town_03_State_Cook::HidePage() {
    m_Members.Hide();
    m_List.Hide();
}

void Town_03_State_Cook::ReleasePage() {
    m_Members.Release();
    m_List.Release();
}

void Town_03_State_Cook::OnBack() {
    if (!m_Eating.IsRunning()) PartyWorkState::OnBack();
}

void Town_03_State_Cook::OnCharaSelect(int position) {
    if (m_Eating.IsRunning()) return;
    PlaySound(Sound::confirm);
    OpenPage(Text::ANNOUNCE_BAR02);
    m_Members.Open(position, [this] { StartOrder(); });
    StartOrder();
    m_Members.Show();
    for (int other = 0; other < Rules::partySize; ++other)
        if (!MCook::CanEat(Member(other))) m_Members.Disable(other);
    m_List.Show();
}

void Town_03_State_Cook::StartOrder() {
    m_Order = {};
    m_List.SetTab(Tavern::Drink);
}

int Town_03_State_Cook::_CreateCookList() {
    m_CookList = Tavern::Dishes(Course());
    return static_cast<int>(m_CookList.size());
}

bool Town_03_State_Cook::CanPick(int index) const {
    return m_Order.With(Course(), m_CookList[index]).Price() <= Game().mony;
}

void Town_03_State_Cook::BindRow(const CatalogList::RowView& row) {
    const CookLabel dish = m_CookList[row.index];
    row.object.GetComponent<UIScrollListChild_Cook>()->UpdateParam(dish, row.index, row.selectNo, CanPick(row.index),
                                                                   dish == m_Order.dishes[Course()], row.tap);
}

// The panel shows the picks, whichever row is selected.
int Town_03_State_Cook::ShowOrder() {
    m_Info->Initialize(m_Members.Member(), m_Order, {this, &Town_03_State_Cook::OnEat});
    return 0;
}

void Town_03_State_Cook::Pick(int index) {
    if (!CanPick(index)) return;
    PlaySound(Sound::confirm);
    m_Order = m_Order.With(Course(), m_CookList[index]);
    if (Course() == Tavern::SideDish)
        m_List.Refresh();
    else
        m_List.SetTab(Course() + 1);
}

void Town_03_State_Cook::OnEat() {
    if (!IsOnPage()) return;
    HidePage();
    ShowCards();
    StartMeal({m_Order, std::array{&m_Members.Member()}});
}

void Town_03_State_Cook::OnFullCourse() {
    if (m_Eating.IsRunning()) return;
    Clips::Hide(downPrice);
    StartMeal({Tavern::FullCourse(), Tavern::HungryMembers()});
}

void Town_03_State_Cook::StartMeal(Tavern::Meal meal) {
    PlaySound(Sound::confirm);
    HideBars();
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    m_Eating = StartRoutine(Eat(std::move(meal)));
}

Routine Town_03_State_Cook::Eat(Tavern::Meal meal) {
    co_await CardsStill();
    PlaySound(eatingSounds[Game().random.GetRange(0, eatingSounds.size())]);
    m_FilterTapWait = true;
    tapFilter->SetActive(true);
    co_await NextFrame();
    while (!meal.IsFinished()) {
        Serve(meal);
        co_await NextFrame();
    }
    tapFilter->SetActive(false);

    PlaySound(Sound::payment);
    meal.Pay();
    FillCards();
    if (Rules::HasOpenedSubJob(meal.Eaters())) co_await Notify(Text::TEXT_DIALOG_CHECK_SUBJOB);
    if (Rules::HasOpenedPassiveSlot(meal.Eaters())) co_await Notify(Text::TEXT_DIALOG_CHECK_PASSIVOPEN);

    SetGuide(Text::ANNOUNCE_BAR01);
    ShowTopWindow();
    Clips::Show(downPrice);
    PlayMusicOfScene(1);
}

void Town_03_State_Cook::Serve(Tavern::Meal& meal) {
    const auto grown = meal.Serve(!m_FilterTapWait);
    if (!grown.empty()) PlaySound(levelUpSound);
    for (const CharacterInfo* member : grown) {
        Object& effect = *charaCard[member->saveParam.fID]->lvupEffect;
        effect.SetActive(false);  // switching it off and on restarts it
        effect.SetActive(true);
    }
    FillCards();
}

void Town_03_State_Cook::OnFilterTap() {
    if (std::exchange(m_FilterTapWait, false)) PlaySound(Sound::confirm);
}
