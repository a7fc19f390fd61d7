#include "field/hud/field_hud.h"

#include "core/game/global_param.h"
#include "data/excel.h"
#include "engine/base/at.h"
#include "field/game_access.h"
#include "panels/members/ui_status_window.h"
#include "tables/MapPointLink.h"
#include "tables/SceneFile.h"

void FieldMapUISetController::SetActive(bool flag) {
    hideCanvas->alpha = flag ? 1 : 0;
    hideCanvas->takesTouches = flag;
}

Routine FieldMapUISetController::fieldNameView() {
    SetFieldNameActive(true);
    fieldNameAnimation->StartAnimation(eUIAnimationPlayType::START, false, true);
    co_await WaitSeconds{0.1};
    const auto& entrance = Excel::I()->GetData(Field::Game().worldMapPosition);
    GlobalDefine::LabelSetText(fieldNameText, Excel::I()->GetData(entrance.SceneFileLabel).SaveName);
    co_await Play(eUIAnimationPlayType::START);
    co_await WaitSeconds{1};
    co_await Play(eUIAnimationPlayType::END);
    SetFieldNameActive(false);
    Field::AutoSaveAlways();
}

Routine FieldMapUISetController::Play(eUIAnimationPlayType clip) {
    fieldNameAnimation->StartAnimation(clip, true, true);
    co_await WaitUntil{[this] { return !fieldNameAnimation->isAnimation(); }};
}

void FieldPosNameManager::SetName(const qLanguageText& languageText) {
    constexpr float margins = 20;
    nameText->SetEnabled(true);
    GlobalDefine::LabelSetText(nameText, languageText);
    windowRect->SetSize({nameText->PreferredWidth() + margins, windowRect->Size().y});
}

void FieldPosNameManager::ShowCurrentPlace() { SetName(Excel::I()->GetData(Field::Game().activeSceneLabel).SaveName); }

void FieldStatusWindowManager::SetChara(int no, CharacterInfo* pCharaInfo) {
    UIStatusWindow* panel = At(statusController, no);
    if (!panel) return;
    panel->SetChara(pCharaInfo);
    panel->SetBalloon(false);
}

void FieldStatusWindowManager::StartAnimation(eUIAnimationPlayType atype, bool play, bool restart) {
    const auto onEnd = [this, atype] { SetActive(atype != eUIAnimationPlayType::END); };
    uiAnimation.StartAnimation(atype, play, restart, {this, onEnd});
}
