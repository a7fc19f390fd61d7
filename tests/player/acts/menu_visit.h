#pragma once

#include "menu/frame/menu_manager.h"
#include "player/session.h"

// Opens the menu when a page is first asked for.
class MenuVisit {
public:
    explicit MenuVisit(Session& session) : m_Session(session) {}

    // Returns false if that page is open already.
    bool Open(std::string_view button) {
        if (m_Page == button) return false;
        ToTop();
        m_Session.Press(m_Page = button);
        return true;
    }
    void ToTop() {
        while (!IsOpen() || Menu_Manager::I()->GetState() != eMenuState::TOP) m_Session.Back();
        m_Page.clear();
    }
    void Close() {
        if (IsOpen()) m_Session.PressIfPossible("Home");
        while (IsOpen()) m_Session.Back();
    }

private:
    bool IsOpen() const { return m_Session.world.IsSceneLoaded("Menu"); }

    Session& m_Session;
    std::string m_Page;
};
