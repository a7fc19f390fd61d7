#pragma once

#include "menu/formation/formation_widgets.h"
#include "menu/frame/menu_page.h"
#include "menu/widgets/compact_list.h"
#include "rules/party.h"

// Chooses the party's formation, and swaps two members who are tapped one after the other.
class Menu_State_Formation final : public MenuPage {
public:
    void OnSelectBottomWindow(int no);  // a member's window or face

    void Fields(auto& f) {
        f("uiBottomAnimation", uiBottomAnimation);
        f("bottomWindow", bottomWindow);
        f("list", list);
        f("infoText", infoText);
        f("uiInfoAnimation", uiInfoAnimation);
        f("uiMainAnimation", uiMainAnimation);
        f("points", points);
        f("point_text", point_text);
    }

private:
    void Build() override;
    void Open() override;

    void Redraw();
    Routine ChangeWindow(int first, int second);
    Object& FaceOf(int position) const;

    std::array<Ref<UIAnimation>, Rules::partySize> uiBottomAnimation;
    std::array<Ref<UIWindowFormation>, Rules::partySize> bottomWindow;  // by party position; a swap moves their objects
    Ref<UIScrollEquipList> list;
    Ref<Label> infoText;
    Ref<UIAnimation> uiInfoAnimation, uiMainAnimation;
    std::array<Ref<UIFormationMapPoint>, 9> points;  // by cell: front, middle and back row
    std::array<Ref<Label>, 3> point_text;

    std::vector<FormationLabel> m_FormationList;
    int m_SelectBottomWindow = -1;  // the first member of a swap
};
