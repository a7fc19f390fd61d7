#include "menu/records/records_page.h"

#include "core/audio/play_sound.h"
#include "rules/m_trophy.h"
#include "tables/SystemStringLabel.h"
#include "ui/bars/top_window_controller.h"

using Text = SystemStringLabel;

namespace {

struct Command {
    Text caption, title, guide;
};
constexpr std::array<Command, 3> commands{{
    {Text::BUTTON_COMMAND_ENCYCL, Text::SCENE_TITLE_ENCYCL, Text::ANNOUNCE_ENCYCL02},
    {Text::BUTTON_COMMAND_NOTE, Text::SCENE_TITLE_NOTE, Text::ANNOUNCE_ENCYCL03},
    {Text::BUTTON_COMMAND_TROPHY, Text::SCENE_TITLE_TROPHY, Text::ANNOUNCE_ENCYCL04},
}};
constexpr int trophyCommand = 2;

}  // namespace

void Menu_State_Book::Build() {
    for (int id = 0; id < panelCount; ++id) {
        uiCommandButton[id]->SetText(commands[id].caption);
        uiCommandButton[id]->SetCallback({this, &Menu_State_Book::OnCommandButton}, id);
        m_PanelViews[id].Add(panels[id]);
    }
    m_CommandView.Add(uiCommandAnimation);
}

void Menu_State_Book::Open() {
    SetHeader(Text::SCENE_TITLE_ENCYCLMENU);
    ShowCommands();
}

void Menu_State_Book::ShowCommands() {
    TopWindow_Controller::I()->ChangeTitleName(Text::SCENE_TITLE_ENCYCLMENU);
    SetGuide(Text::ANNOUNCE_ENCYCL01);
    uiCommandButton[trophyCommand]->SetBadgeNum(MTrophy::GetPresentNum());
    SetView(m_CommandView);
}

void Menu_State_Book::OnCommandButton(int id) {
    PlaySound(Sound::confirm);
    TopWindow_Controller::I()->ChangeTitleName(commands[id].title);
    SetGuide(commands[id].guide);
    panels[id]->Initialize();
    SetView(m_PanelViews[id]);
}

void Menu_State_Book::Back() {
    if (IsView(m_CommandView)) return MenuPage::Back();
    for (const auto& panel : panels) panel->OnHide();
    ShowCommands();
}
