#include "menu/formation/formation_page.h"

#include <algorithm>

#include "core/audio/play_sound.h"
#include "core/game/game_system.h"
#include "engine/base/at.h"
#include "menu/formation/swap_path.h"
#include "menu/rules/loadout.h"
#include "menu/rules/party.h"
#include "rules/game.h"
#include "rules/m_func.h"
#include "tables/Formation.h"
#include "tables/SystemStringLabel.h"

using Rules::Game;
using Text = SystemStringLabel;

namespace {

// Moves two objects of one parent towards each other's places, and puts them back when it is destroyed.
class Exchange {
public:
    Exchange(Object& first, Object& second)
        : m_First(&first), m_Second(&second), m_From(first.place.position), m_To(second.place.position) {}
    Exchange(const Exchange&) = delete;
    ~Exchange() { Move(0, 0); }

    void Move(float progress, float height) const {
        if (!m_First || !m_Second) return;
        const glm::vec3 offset = (m_To - m_From) * progress + glm::vec3(0, height, 0);
        m_First->place.position = m_From + offset;
        m_Second->place.position = m_To - offset;
    }

private:
    Ref<Object> m_First, m_Second;
    glm::vec3 m_From, m_To;
};

}  // namespace

void Menu_State_Formation::Build() {
    constexpr std::array rows{Text::TEXT_FORMATION_FRONT, Text::TEXT_FORMATION_MIDDLE, Text::TEXT_FORMATION_BACK};
    for (int row = 0; row < std::ssize(rows); ++row) GlobalDefine::LabelSetText(point_text[row], rows[row]);
    m_Panels.Add(list, uiMainAnimation, uiInfoAnimation);
    m_Panels.AddRow(uiBottomAnimation);
}

void Menu_State_Formation::Open() {
    SetHeader(Text::SCENE_TITLE_FORMATION);
    SetGuide(Text::ANNOUNCE_FORMATION01);
    m_SelectBottomWindow = -1;
    m_FormationList = MenuRules::KnownFormations();
    const auto bind = [this](int index, Object& row, const auto& tap) {
        row.GetComponent<UIScrollListChild_Formation>()->UpdateParam(m_FormationList[index], index, list->Selected(),
                                                                     m_SelectBottomWindow == -1, tap);
    };
    const auto select = [this](int index) {
        MenuRules::SetFormation(m_FormationList[index]);
        Redraw();
    };
    list->Initialize(static_cast<int>(m_FormationList.size()), Text::LABEL_LIST_FORMATION, {bind, select});
    const auto inUse = std::ranges::find(m_FormationList, Game().selectFormation);
    if (inUse == m_FormationList.end())
        Redraw();
    else
        list->Select(static_cast<int>(inUse - m_FormationList.begin()));
}

void Menu_State_Formation::Redraw() {
    const FormationLabel formation = Game().selectFormation;
    const Callback<int> onTap(this, &Menu_State_Formation::OnSelectBottomWindow);
    GlobalDefine::LabelSetText(infoText, Rules::Row(formation).FormationInfo);
    for (int position = 0; position < MenuRules::partySize; ++position)
        bottomWindow[position]->Initialize(MenuRules::Member(position), formation, position == m_SelectBottomWindow,
                                           onTap);
    for (int cell = 0; cell < std::ssize(points); ++cell) {
        const int position = MFunc::GetFormationPartyPos(formation, cell) - 1;
        const CharacterInfo* member = MCharaParam::GetForceCharaInfo(position);
        points[cell]->UpdateParam(member, member && position == m_SelectBottomWindow, onTap);
    }
    list->UpdateCall();
}

void Menu_State_Formation::OnSelectBottomWindow(int no) {
    PlaySound(Sound::confirm);
    if (m_SelectBottomWindow >= 0 && no != m_SelectBottomWindow) {
        StartRoutine(ChangeWindow(m_SelectBottomWindow, no));
        return;
    }
    m_SelectBottomWindow = no == m_SelectBottomWindow ? -1 : no;
    Redraw();
}

Object& Menu_State_Formation::FaceOf(int position) const {
    return At(points, MFunc::GetFormationMapPos(Game().selectFormation, position + 1))->Face();
}

Routine Menu_State_Formation::ChangeWindow(int first, int second) {
    GameSystem::I()->SetEventsystemEnable(false);
    bottomWindow[first]->SetSelect(false);
    {
        const Exchange windows(bottomWindow[first]->GetObject(), bottomWindow[second]->GetObject());
        const Exchange faces(FaceOf(first), FaceOf(second));
        for (float seconds = 0; seconds < SwapPath::m_FUNC_TIME;) {
            seconds += World::Current().clock.Delta();
            const float progress = SwapPath::Progress(seconds);
            windows.Move(progress, SwapPath::Height(progress));
            faces.Move(progress, 0);
            co_await NextFrame();
        }
    }
    MenuRules::SwapPositions(first, second);
    m_SelectBottomWindow = -1;
    Redraw();
    co_await NextFrame();
    GameSystem::I()->SetEventsystemEnable(true);
}
