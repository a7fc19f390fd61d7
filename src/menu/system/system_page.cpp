#include "menu/system/system_page.h"

#include "core/audio/play_sound.h"
#include "core/common/system_define.h"
#include "core/publisher/open_page.h"
#include "core/publisher/vorna_eula.h"
#include "core/publisher/vorna_toiawase.h"
#include "core/scenes/scene_change_manager.h"
#include "engine/base/text/language.h"
#include "tables/SystemStringLabel.h"
#include "ui/dialog/standard_dialogs.h"

using Text = SystemStringLabel;

namespace {

enum Command { Options, Manual, Support, SocialPage, Terms, Title };

constexpr std::array captions{Text::BUTTON_OPTION,   Text::BUTTON_MANUAL, Text::BUTTON_SUPPORT,
                              Text::BUTTON_FACEBOOK, Text::BUTTON_EULA,   Text::BUTTON_GOTITLE};

void OpenSocialPage() {
    const auto& settings = BuildSettings::I();
    OpenPage(CurrentLanguage() == Language::JP ? settings.faceBookURL_jp : settings.faceBookURL_en);
}

// Nothing is saved on the way.
void OnTitleAnswer(int answer) {
    PlaySound(answer == 1 ? Sound::confirm : Sound::cancel);
    if (answer == 1) SceneChangeManager::I()->SceneChange("Title", true);
}

}  // namespace

void Menu_State_System::Build() {
    for (int id = 0; id < std::ssize(captions); ++id) {
        if (id == SocialPage)
            systemButton[id]->SetFaceBookText(captions[id]);
        else
            systemButton[id]->SetText(captions[id]);
        systemButton[id]->SetCallback({this, &Menu_State_System::OnMainButton}, id);
    }
    m_Panels.AddRow(systemButton);
}

void Menu_State_System::Open() {
    SetHeader(Text::SCENE_TITLE_SYSTEM);
    SetGuide(Text::ANNOUNCE_MENU01);
}

void Menu_State_System::OnMainButton(int id) {
    PlaySound(Sound::confirm);
    switch (id) {
        case Options:
            return ChangePage(eMenuState::OPTION);
        case Manual:
            return ChangePage(eMenuState::MANUAL);
        case Support:
            return Vorna_Toiawase::I()->Otoiawase();
        case SocialPage:
            return OpenSocialPage();
        case Terms:
            return Vorna_Eula::I()->vEulaView();
        case Title:
            return AskYesNo(Text::TEXT_DIALOG_CHECK_GO_TITLE, {this, OnTitleAnswer});
    }
}
