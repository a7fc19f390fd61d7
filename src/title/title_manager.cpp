#include "title/title_manager.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/audio/sound_manager.h"
#include "core/common/sbt.h"
#include "core/common/system_define.h"
#include "core/game/game_system.h"
#include "core/game/global_param.h"
#include "core/game/global_static_param.h"
#include "core/platform/set_system_ui_visibility.h"
#include "core/publisher/open_page.h"
#include "core/publisher/vorna_eula.h"
#include "core/publisher/vorna_news.h"
#include "core/publisher/vorna_toiawase.h"
#include "core/scenes/mmenu.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/text/log.h"
#include "ports/field.h"
#include "ports/saving.h"
#include "ports/script.h"
#include "rules/m_chara_param.h"
#include "tables/BGMLabel.h"
#include "tables/SELabel.h"
#include "tables/ScpLabel.h"
#include "tables/SystemStringLabel.h"
#include "title/eula_manager.h"
#include "ui/dialog/dialog_message_manager.h"
#include "ui/dialog/standard_dialogs.h"

namespace {

constexpr Color white;

void SetBackKey(Callback<> callback) { GameSystem::I()->SetEscapeCallback(std::move(callback)); }

}  // namespace

void TitleManager::OnAwake() {
    for (const auto& object : {titleObject, logoObject, reviewButton}) object->SetActive(false);
    for (const auto& text : {textTouchScreen, textContinue, textNewGame, textLoadGame, textOption, textCopy})
        text->SetEnabled(false);
}

void TitleManager::Start() { StartRoutine(Open()); }

Routine TitleManager::Open() {
    co_await WaitUntil{[] { return GameSystem::IsActive(false) && !GameSystem::I()->isLoad(); }};
    SetSystemUiVisibility::SetParam();
    SceneChangeManager::I()->StartFadeOut(0.01f, white);
    co_await WaitSeconds{0.1};
    Build();
    co_await NextFrame();
    ShowVersion();
    GameSystem::I()->SetTitleInit();
    m_Init = true;
    co_await SceneChangeManager::FadeEnd();
    Ports::Saving::TellOfProblems();
    Log::Notice("The title is ready");  // tests and measurements of the start wait for this line
}

void TitleManager::Build() {
    SetBackKey({this, &TitleManager::OnCancel});
    BuildTexts();
    reviewButton->SetActive(!SystemDefine::I().GetSystemDefineData("VORNA_VERSION"));
    EnableSaves();
    Ports::Saving::SystemLoad();

    GlobalParam::I()->playerPosition = {0, 0, 0};
    Ports::Field::ResetStart();
    GlobalParam::I()->battleEnable = false;
    World::Current().clock.timeScale = 1;

    SceneChangeManager::I()->StartFadeIn(SceneChangeManager::DEFAULT_FADE_TIME, white);
    SoundManager::I()->PlayBGM(BGMLabel::BGM_TITLE, 0.5f);
    titleObject->SetActive(true);
}

void TitleManager::BuildTexts() {
    const auto show = [](Label* label, SystemStringLabel text) {
        label->SetEnabled(true);
        GlobalDefine::LabelSetText(label, text);
    };
    show(textTouchScreen, SystemStringLabel::TITLE_TOUCH_THE_SCREEN);
    show(textContinue, SystemStringLabel::TITLE_COMMAND_CONTINUE);
    show(textNewGame, SystemStringLabel::TITLE_COMMAND_NEWGAME);
    show(textLoadGame, SystemStringLabel::TITLE_COMMAND_LOADGAME);
    show(textOption, SystemStringLabel::TITLE_COMMAND_OPTIONS);
    show(textCopy, SystemStringLabel::TITLE_COPYRIGHT);
    GlobalDefine::SetSpriteChange(titleLogoSprite, 0, 1);
    eulaYes->SetText(SystemStringLabel::EULA_YES);
    eulaYes->SetCallback({this, &TitleManager::OnEulaYes});
    eulaNo->SetText(SystemStringLabel::EULA_NO);
    eulaNo->SetCallback({this, &TitleManager::OnEulaNo});
}

void TitleManager::EnableSaves() {
    Ports::Saving::LoadHeaders();
    const auto& header = GlobalParam::I()->saveSlotHeader.header;
    loadButton->SetInteractable(std::any_of(header.begin(), header.begin() + GlobalDefine::SAVE_SLOT_MAX,
                                            [](const SaveSlotHeader& slot) { return slot.enabled; }));
    continueButton->SetInteractable(header[GlobalDefine::SAVE_AUTO_SLOT].enabled);
}

void TitleManager::ShowVersion() {
    std::string build;
    if (SystemDefine::I().GetSystemDefineData("DEBUG_MODE"))
        build = Sbt::i() + "[" + SystemDefine::I().svnVersion + "][DEBUG_MODE]";
    versionText->SetText(Sbt::i() + "Ver " + BuildParam::VERSION_NAME + " " + build);
}

void TitleManager::OnTouchScreen() {
    const std::string version = Vorna_Eula::I()->GetVersion();
    if (version.empty() || version == GlobalStaticParam::OptionData().eulaVersion) {
        PlaySound(Sound::confirm);
        ShowCommands();
        return;
    }
    SetBackKey({this, &TitleManager::OnEulaNo});
    EulaManager::I()->Initialize({this, &TitleManager::OnEulaYes}, {this, &TitleManager::OnEulaNo});
}

void TitleManager::ShowCommands() {
    SetBackKey({this, &TitleManager::OnCancel});
    titleAnimator->SetTrigger(TOUCH_SCREEN);
}

void TitleManager::OnEulaYes() {
    PlaySound(Sound::confirm);
    GlobalStaticParam::OptionData().eulaVersion = Vorna_Eula::I()->GetVersion();
    Ports::Saving::SystemSave();
    EulaManager::I()->SetActive(false);
    ShowCommands();
}

void TitleManager::OnEulaNo() {
    PlaySound(Sound::cancel);
    EulaManager::I()->SetActive(false);
    SetBackKey({this, &TitleManager::OnCancel});
}

void TitleManager::OnEulaView() {
    PlaySound(Sound::confirm);
    Vorna_Eula::I()->vEulaView();
}

Routine TitleManager::Darken() {
    Vorna_News::I()->NewsOff();
    SoundManager::I()->FadeOutBGM(SceneChangeManager::DEFAULT_FADE_TIME, 0, false);
    SceneChangeManager::I()->StartFadeOut();
    co_await SceneChangeManager::FadeEnd();
}

void TitleManager::OnTapNewGame() {
    if (std::exchange(m_Init, false)) StartRoutine(NewGame());
}

Routine TitleManager::NewGame() {
    PlaySound(Sound::confirm);
    co_await Darken();
    GameSystem::I()->ShowLoading(true);
    co_await NextFrame();
    MCharaParam::InitPlayerList(false);
    GameSystem::I()->HideLoading();
    titleObject->SetActive(false);  // its painting stays behind the speakers
    if (!Ports::Script::Start(ScpLabel::MainEvent_001, {})) GameSystem::I()->GoTitle();
}

void TitleManager::OnTapContinue() {
    if (std::exchange(m_Init, false)) StartRoutine(Continue());
}

Routine TitleManager::Continue() {
    PlaySound(SELabel::SE_SYSTEM_016);
    co_await Darken();
    SetBackKey(nullptr);
    if (Ports::Saving::Load(GlobalDefine::SAVE_AUTO_SLOT)) {
        Ports::Field::SetWarpPosition(GlobalParam::I()->playerPosition);
        co_return;
    }
    // Nothing was changed: the title goes on without that save.
    SetBackKey({this, &TitleManager::OnCancel});
    continueButton->SetInteractable(false);
    SceneChangeManager::I()->StartFadeIn();
    SoundManager::I()->PlayBGM(BGMLabel::BGM_TITLE, 0.5f);
    co_await SceneChangeManager::FadeEnd();
    ShowNotice("オートセーブのデータが壊れているため、\n読み込めませんでした。",
               "The autosave is damaged\nand could not be loaded.");
    m_Init = true;
}

void TitleManager::OnTapLoad() {
    if (!m_Init) return;
    Vorna_News::I()->NewsOff();
    PlaySound(Sound::confirm);
    GlobalParam::I()->menuSaveLoadType = eMenuSaveLoadType::TitleLoadSlotSelect;
    GlobalParam::I()->menuTopEndFunc = eMenuTopEndFunc::CLOSE_UP_DOWN;
    MMenu::StartMenu(eMenuState::SAVE_LOAD, false, nullptr, nullptr, {this, &TitleManager::ReturnFromMenu});
}

void TitleManager::OnOption() {
    if (!m_Init) return;
    Vorna_News::I()->NewsOff();
    PlaySound(Sound::confirm);
    GlobalParam::I()->optionBackFunc = eOptionBackFunc::MENU_END;
    GlobalParam::I()->menuTopEndFunc = eMenuTopEndFunc::CLOSE_UP_DOWN;
    MMenu::StartMenu(eMenuState::OPTION, false, nullptr, nullptr, {this, &TitleManager::ReturnFromMenu});
}

void TitleManager::ReturnFromMenu() {
    Vorna_News::I()->NewsView();
    SetBackKey({this, &TitleManager::OnCancel});
    GlobalDefine::SetSpriteChange(titleLogoSprite, 0, 1);
}

void TitleManager::OnSupport() {
    if (!m_Init) return;
    PlaySound(Sound::confirm);
    Vorna_Toiawase::I()->Otoiawase();
}

void TitleManager::OnReview() {
    if (!m_Init) return;
    PlaySound(Sound::confirm);
    auto& dialog = *DialogMessageManager::I();
    dialog.buttonArea->Initialize(eDialogMessageButtonType::BUTTON2);
    dialog.buttonArea->SetButtonText(0, SystemStringLabel::BUTTON_REVIEWCANCEL);
    dialog.buttonArea->SetSpriteNo(0, eDialogMessageButtonColor::RED);
    dialog.buttonArea->SetButtonText(1, SystemStringLabel::BUTTON_REVIEW);
    dialog.buttonArea->SetSpriteNo(1, eDialogMessageButtonColor::BLUE);
    dialog.textMiddle->SetParam(SystemStringLabel::TEXT_REVIEW_MESSAGE);
    dialog.StartDialog(SystemStringLabel::LABEL_DIALOG_CHECK_TITLE, 0,
                       {this,
                        [](int answer) {
                            DialogMessageManager::I()->EndDialog();
                            PlaySound(answer == 1 ? Sound::confirm : Sound::cancel);
                            if (answer == 1) OpenPage(BuildSettings::I().reviewUrl);
                        }},
                       false);
}

void TitleManager::OnFacebook() {
    if (!m_Init) return;
    PlaySound(Sound::confirm);
    const auto& settings = BuildSettings::I();
    OpenPage(CurrentLanguage() == Language::JP ? settings.faceBookURL_jp : settings.faceBookURL_en);
}

void TitleManager::OnCancel() {
    PlaySound(Sound::cancel);
    if (Vorna_News::I()->NewsIsView()) return Vorna_News::I()->NewsViewChange();
    AskYesNo(SystemStringLabel::GAME_END_MESSAGE, Callback<int>(this, [](int answer) {
                 if (answer == 1) World::Current().AskToQuit();
             }));
}

void TitleActive::SetActive() { Vorna_News::I()->NewsView(); }
