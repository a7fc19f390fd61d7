#include "blacksmith/shop/town_02_state_report.h"

#include "blacksmith/frame/town_02_controller.h"
#include "blacksmith/rules/shelves.h"
#include "blacksmith/shop/ui_rank_up_effect.h"
#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/publisher/vorna_billing.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/objects/world.h"
#include "rules/game.h"
#include "saving/m_save_load.h"
#include "state/current_options.h"
#include "tables/BGMLabel.h"
#include "tables/SystemStringLabel.h"
#include "ui/animation/clips.h"
#include "ui/bars/key_announce_button_manager.h"
#include "ui/bars/top_window_controller.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/parts/screen_functions.h"

using enum eUIAnimationPlayType;
using Text = SystemStringLabel;

namespace {

constexpr double beat = 0.25;  // seconds between two sales, and between the steps after them
constexpr double jewelPause = 1.7;

}  // namespace

Routine Town_02_State_Report::Initialize() {
    co_await SceneChangeManager::FadeEnd();
    SetActive(true);
    TopWindow_Controller::I()->Initialize(Text::SCENE_TITLE_BLACKSMITH, {}, {}, true);
    GameSystem::I()->SetEscapeCallback({});
    m_Day.emplace();
    Initialize_List();
    jewelGetWindow->Hide();
    tapScreen->SetInteractable(false);
    reportList.list->uiTapWait->GetObject().SetActive(false);
    Clips::Prepare(filterAnimation, reportList.addWindow);
    co_await NextFrame();

    SceneChangeManager::I()->StartFadeIn();
    SoundManager::I()->PlayBGM(BGMLabel::BGM_SHOP_RESULT, 0.5f);
    TopWindow_Controller::I()->StartAnimation();
    KeyAnnounceButtonManager::I()->ShowMessage(Text::ANNOUNCE_BLACKSMITH07);
    Clips::Show(filterAnimation, reportList.addWindow);
    co_await Clips::Still(filterAnimation, reportList.addWindow);
    co_await SceneChangeManager::FadeEnd();
    co_await StateBehaviour::Initialize();
    StartRoutine(RunDay());
}

Routine Town_02_State_Report::DestroyState() {
    Clips::Hide(filterAnimation);
    HidePanels();
    co_await reportList.list->EndAnimationWait();
    co_await Clips::Still(filterAnimation, reportList.addWindow);
    co_await StateBehaviour::DestroyState();
}

void Town_02_State_Report::Initialize_List() {
    constexpr std::array columns{Text::LABEL_NUMBER_REGISTER, Text::LABEL_NUMBER_REQUEST, Text::LABEL_LIST_CHANGEPRICE,
                                 Text::LABEL_LIST_STOCK, Text::LABEL_REPORT_SALE};
    const auto bind = [](int index, Object& row) {
        row.GetComponent<UIScrollReportListChild_Report>()->Initialize(Shelves::Usable()[index]);
    };
    UIScrollReportList& list = *reportList.list;
    list.Initialize(static_cast<int>(Shelves::Usable().size()), reportList, Text::LABEL_REPORT_TITLE, {this, bind});
    for (int i = 0; i < std::ssize(columns); ++i) list.SetLabelName(i, columns[i]);
    list.StartAnimation(START, true);
    reportList.addWindow->Initialuze();
    ShowFigures();
}

void Town_02_State_Report::ShowFigures() {
    reportList.list->UpdateCall();
    reportList.addWindow->UpdateParam(m_Day->Happiness(), m_Day->Takings());
    TopWindow_Controller::I()->UpdateParam();
}

void Town_02_State_Report::HidePanels() {
    reportList.list->StartAnimation(END, true);
    Clips::Hide(reportList.addWindow);
    TopWindow_Controller::I()->EndAnimation(true);
    KeyAnnounceButtonManager::I()->EndKeyButton();
}

void Town_02_State_Report::AcceptTap(bool flag) {
    m_Tapped = false;
    tapScreen->SetInteractable(flag);
    UITapWaitManager& mark = *reportList.list->uiTapWait;
    mark.GetObject().SetActive(true);
    mark.StartAnimation(flag ? START : END);
}

void Town_02_State_Report::OnScreenTap() {
    m_Tapped = true;
    UIRankUpEffect::I()->OnTouchScreen();
}

Routine Town_02_State_Report::RunDay() {
    co_await CountUp();
    co_await WaitSeconds{beat};
    co_await Credit();
    m_Day->RecordBestDay();

    AcceptTap(true);
    co_await WaitUntil{[this] { return m_Tapped; }};
    AcceptTap(false);
    co_await Enumerator_ShopOpenResult();
}

// A tap counts the rest at once.
Routine Town_02_State_Report::CountUp() {
    const Clock& clock = World::Current().clock;
    AcceptTap(true);
    while (m_Day->CountOne()) {
        if (m_Tapped) continue;
        PlaySound(SELabel::SE_SYSTEM_015);
        ShowFigures();
        const double next = clock.Time() + beat;
        while (!m_Tapped && clock.Time() < next) co_await NextFrame();
    }
    ShowFigures();
    AcceptTap(false);
    if (m_Day->Takings() < 1) co_return;
    PlaySound(SELabel::SE_SYSTEM_017);
    reportList.addWindow->Celebrate();
}

Routine Town_02_State_Report::Credit() {
    m_Day->CreditRank();
    const bool earnsJewel = m_Day->CountTowardsJewel(GlobalStaticParam::OptionData().jewelBarOpenCount);
    if (earnsJewel) GrantJewel();
    if (m_Day->Takings() > 0) MSaveLoad::SystemSave();
    TopWindow_Controller::I()->UpdateParam();
    co_await WaitSeconds{earnsJewel ? jewelPause : beat};
}

void Town_02_State_Report::GrantJewel() {
    Vorna_Billing::I()->AppendPoint(GlobalDefine::JEWEL_BAR_OPEN_GET);
    Vorna_Billing::I()->Refresh();
    jewelGetWindow->ShowJewels(GlobalDefine::JEWEL_BAR_OPEN_GET);
}

Routine Town_02_State_Report::Enumerator_ShopOpenResult() {
    // The back key may have opened the question about the title in the frame of the last tap.
    co_await WaitUntil{[] { return !DialogMessageManager::I()->isActive(); }};
    co_await MFunc::ViewRankDialog();
    BusinessDay::MarkEndOfWeek();
    if (BusinessDay::MayRankUp()) co_await CelebrateRank();
    BusinessDay::Close();

    SoundManager::I()->StopBGM(SceneChangeManager::DEFAULT_FADE_TIME);
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();
    UIRankUpEffect::I()->SetActive(false);
    Town_02_Controller::I()->ChangeState(eTown02State::DAY_CHANGE);
}

Routine Town_02_State_Report::CelebrateRank() {
    HidePanels();
    co_await WaitUntil{[] {
        return !DialogMessageManager::I()->isActive() && !TopWindow_Controller::I()->isAnimation() &&
               !KeyAnnounceButtonManager::I()->isAnimation();
    }};
    tapScreen->SetInteractable(true);
    BusinessDay::RankUp();
    SoundManager::I()->PlayJingle(SELabel::JIN_004, 1.0f);
    UIRankUpEffect::I()->StartView();
    co_await WaitUntil{[] { return !UIRankUpEffect::I()->GetEnable(); }};
}
