#include "menu/widgets/time_and_place.h"

#include <fmt/format.h>

#include "core/game/global_define.h"
#include "rules/game.h"
#include "tables/SceneFile.h"
#include "tables/SystemStringLabel.h"

namespace {

int WholeMinutes(float seconds) { return static_cast<int>(seconds) / 60; }

}  // namespace

std::string PlayTimeText(float seconds) {
    const int minutes = WholeMinutes(seconds);
    return fmt::format("{:02}:{:02}", minutes / 60, minutes % 60);
}

void UIMenuPlayTime::Initialize() {
    uiAnimation->SkipAnimation(eUIAnimationPlayType::END);
    GlobalDefine::LabelSetText(playTimeLabel, SystemStringLabel::TEXT_PLAYTIME);
    m_Minutes = -1;
    UpdateTime();
}

void UIMenuPlayTime::UpdateTime() {
    const float seconds = Rules::Game().CalendarTime;
    const int minutes = WholeMinutes(seconds);
    if (std::exchange(m_Minutes, minutes) != minutes) playTimeText->SetText(PlayTimeText(seconds));
}

void UIMenuPositionName::Initialize() {
    uiAnimation->SkipAnimation(eUIAnimationPlayType::END);
    GlobalDefine::LabelSetText(posNameText, Rules::Row(Rules::Game().activeSceneLabel).SaveName);
}
