#include "core/game/global_static_param.h"

#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/platform/device.h"
#include "ports/debug.h"

namespace {

struct Run {
    qSaveData<OptionData> options{"system"};
    qSaveData<LanguageData> stored{"language_settings"};
    Language language = Language::NONE;
    bool initialized = false;
};

Run& TheRun() {
    static Run run;
    return run;
}

}  // namespace

void GlobalStaticParam::Initialize() {
    if (std::exchange(TheRun().initialized, true)) return;
    LoadOption();
}

void GlobalStaticParam::LoadOption() {
    Run& run = TheRun();
    run.options.Load();
    OptionData() = run.options.Data;
    run.language = GetSaveLanguage();
    SetCurrentLanguage(run.language);
}

bool GlobalStaticParam::SaveOption() {
    TheRun().options.Data = OptionData();
    return TheRun().options.Save();
}

Language GlobalStaticParam::language() { return TheRun().language; }

LanguageData GlobalStaticParam::LoadLanguage() {
    TheRun().stored.Load();
    return TheRun().stored.Data;
}

bool GlobalStaticParam::SaveLanguage(LanguageData data) {
    TheRun().stored.Data = data;
    return TheRun().stored.Save();
}

Language GlobalStaticParam::GetSaveLanguage() {
    LanguageData data = LoadLanguage();
    if (data.language == Language::JP || data.language == Language::EN) return data.language;
    data.language = TheDevice().isJapanese() ? Language::JP : Language::EN;
    // The first screen only makes the choice; the loading sequence stores it.
    if (GameSystem::IsActive(false)) SaveLanguage(data);
    return data.language;
}

void GlobalStaticParam::SetTempLanguage(Language language) {
    Initialize();
    TheRun().language = language;
}

void GlobalStaticParam::SwitchLanguage(Language language) {
    SetTempLanguage(language);
    SaveLanguage({language});
    SetCurrentLanguage(language);
    if (auto* game = GlobalParam::Find()) {
        game->UpdateLanguageObject();
        game->RemoveLanguageObject();
    }
    Ports::Debug::UpdateText();
}

void GlobalStaticParam::Forget() { TheRun() = Run(); }
