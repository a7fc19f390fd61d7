#include "core/global_param.h"

#include <algorithm>

#include "core/sprite_changer.h"
#include "engine/base/language.h"
#include "engine/stage/canvas.h"

void GlobalParam::laungageClass::Show() const {
    const bool isJapanese = CurrentLanguage() == Language::JP;
    if (sprite) sprite->ChangeSpriteDebug(isJapanese ? jp_no : en_no);
    if (image) image->SetSprite(isJapanese ? jp_sprite : en_sprite);
}

void GlobalParam::AddLaungage(laungageClass entry) {
    const auto known = std::find_if(laungageList.begin(), laungageList.end(), [&](const laungageClass& other) {
        return other.sprite == entry.sprite && other.image == entry.image;
    });
    if (known == laungageList.end())
        laungageList.push_back(std::move(entry));
    else
        *known = std::move(entry);
}

void GlobalParam::UpdateLanguageObject() {
    for (const auto& entry : laungageList) entry.Show();
}

void GlobalParam::RemoveLanguageObject() {
    std::erase_if(laungageList, [](const laungageClass& entry) { return !entry.sprite && !entry.image; });
}

void GlobalParam::OnAwake() {
    const ScreenSize& screen = CurrentScreen();
    screenWidth = screen.window.x;
    screenHeight = screen.window.y;
    safeArea = screen.safeArea;
    Initialize();
}

void GlobalParam::Initialize() {
    if (Initialized()) return;
    GameState::Initialize();
    escapeCallback = nullptr;
    activeEvent.clear();
    activeForcusEvent.clear();
    openingSeq = eOpeningSeq::None;
    menuStartState = eMenuState::NONE;
    menuSaveLoadType = eMenuSaveLoadType::SaveLoad;
}
