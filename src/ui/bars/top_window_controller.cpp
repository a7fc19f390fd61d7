#include "ui/bars/top_window_controller.h"

#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "rules/m_func.h"
#include "rules/m_item.h"
#include "state/game_state.h"
#include "tables/ShopRank.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/header_tint.h"
#include "ui/parts/screen_functions.h"

using enum eUIAnimationPlayType;

namespace {

// Each facility has an item for each of its three levels, one after another.
int StarsOf(int facility) {
    const auto first = static_cast<ItemLabel>(ItemLabel::TOP_MENU_01_01 + 3 * facility);
    const ItemLabel best = MItem::GetBestUpgrade(first);
    return best ? best - first + 1 : 0;
}

}  // namespace

void TopWindow_Controller::OnAwake() {
    uiAnimation->StartAnimation(START, false);
    homeButton->SetCallback({this, &TopWindow_Controller::OnHomeButton});
    backButton->SetCallback({this, &TopWindow_Controller::OnBackButton});
    if (debugButton) debugButton->SetCallback({this, &TopWindow_Controller::OnDebugButton});
    rankCheckButton->onTap.Add({this, &TopWindow_Controller::OnRankCheckButton});
}

void TopWindow_Controller::Initialize(SystemStringLabel titleName, GlobalDefine::CallbackDefault home_callback,
                                      GlobalDefine::CallbackDefault back_callback, bool base_param) {
    m_HomeButtonCallback = std::move(home_callback);
    m_BackButtonCallback = std::move(back_callback);
    SetDebugCallback({});
    ChangeTitleName(titleName);
    homeButton->SetActive(static_cast<bool>(m_HomeButtonCallback));
    backButton->SetActive(static_cast<bool>(m_BackButtonCallback));
    constexpr float titleMargin = 20, buttonWidth = 68;
    const float buttons = m_HomeButtonCallback ? 2 : m_BackButtonCallback ? 1 : 0;
    titleText->GetObject().place.position.x = titleMargin + buttons * buttonWidth;
    mainParamObjectSet->SetActive(base_param);
    if (const auto& tints = HeaderTint::AllRunning(); !tints.empty()) strip->color = tints.back()->color;
    UpdateParam();
}

void TopWindow_Controller::ChangeTitleName(SystemStringLabel titleName) {
    GlobalDefine::LabelSetText(titleText, titleName);
    GlobalDefine::LabelSetText(barRankLabel, SystemStringLabel::INFOBAR_SHOP_RANK);
}

void TopWindow_Controller::UpdateParam() {
    const GameState& game = *GameState::I();
    if (const db::ShopRank* next = MFunc::GetNextRank())
        rankGauge->SetGuage(game.rankMony, next->Sales);
    else
        rankGauge->SetGuage(10, 10);
    barRankText->SetNumber(game.shopRank);
    rankCheckIcon->SetEnabled(CanCheckRank());
    rankCheckButton->SetInteractable(CanCheckRank());
    jewelText->SetNumber(game.jewel);
    goldText->SetNumber(game.mony);
    for (int i = 0; i < static_cast<int>(startIconList.size()); ++i) startIconList[i]->SetParam(3, StarsOf(i));
}

bool TopWindow_Controller::CanCheckRank() {
    return GameState::I()->eventFlag[FlagLabel::Flag_106] > 0 && MFunc::GetNextRank();
}

void TopWindow_Controller::SetDebugCallback(GlobalDefine::CallbackDefault debug_callback) {
    m_DebugButtonCallback = {};
    if (debug_callback && SystemDefine::I().GetSystemDefineData("DEBUG_MODE"))
        m_DebugButtonCallback = std::move(debug_callback);
    if (debugButton) debugButton->SetActive(static_cast<bool>(m_DebugButtonCallback));
}

void TopWindow_Controller::StartAnimation() {
    if (std::exchange(m_Active, true)) return;
    uiAnimation->StartAnimation(START);
    SetInterractable(true);
}

void TopWindow_Controller::EndAnimation(bool init_callback) {
    if (std::exchange(m_Active, false)) {
        SetInterractable(false);
        uiAnimation->StartAnimation(END);
    }
    if (init_callback) m_HomeButtonCallback = m_BackButtonCallback = {};
}

void TopWindow_Controller::SetInterractable(bool flag) { panelGroup->takesTouches = flag; }

void TopWindow_Controller::OnRankCheckButton() {
    if (!CanCheckRank()) return;
    PlaySound(Sound::confirm);
    StartRoutine(MFunc::ViewRankDialog());
}
