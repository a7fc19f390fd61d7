#pragma once

#include <string>

#include "core/game/global_param.h"
#include "core/scenes/state_behaviour.h"
#include "engine/base/at.h"
#include "menu/frame/panel_group.h"
#include "tables/all_tables.h"

// The component on the root of a page's template. This class opens and closes the page and runs the header bar, the
// key guide and the back key; a subclass names its panels, fills them and handles their taps.
class MenuPage : public Component {
public:
    virtual void OnBack();  // the header's back button and the back key
    virtual void OnHome();

protected:
    // Once in a visit to the menu: binds the buttons and adds the panels to their groups.
    virtual void Build() {}
    // At every opening: calls SetHeader and SetGuide and fills the panels. They are shown one frame later.
    virtual void Open() = 0;
    // For clips that are in no group. The page waits for every clip in its tree, whoever started it.
    virtual void OnShow() {}
    virtual void OnHide() {}
    // After the last clip: returns what was borrowed. Home destroys the scene without calling OnHide or this.
    virtual void OnClosed() {}
    virtual void UpdatePage() {}  // every frame between opening and closing
    virtual void Back();          // after the back sound; leads to the top page unless overridden

    struct HeaderOptions {
        bool home = true;
        bool mainParam = true;  // shop rank, balances and stars
    };
    void SetHeader(SystemStringLabel title) { SetHeader(title, HeaderOptions{}); }
    void SetHeader(SystemStringLabel title, HeaderOptions options);
    static void SetGuide(SystemStringLabel text);  // shows the key guide too

    // A page with several views keeps a group for each. Called by Open, this chooses the first view. Later it hides
    // the current view and shows the new one, with input off until the clips have ended.
    void SetView(PanelGroup& view);
    bool IsView(const PanelGroup& view) const { return m_View == &view; }

    static void ChangePage(eMenuState page);
    static void CloseMenu();  // does nothing in a menu that no caller opened

    PanelGroup m_Panels;  // shown as long as the page is

private:
    friend class MenuPageState;

    Routine Opening();
    Routine Closing();
    Routine BlockInputWhileMoving();
    WaitUntil Still() const;

    PanelGroup* m_View = nullptr;
    bool m_HasHeader = false;
    bool m_IsShown = false;
};

// The state of one page. It makes the page from its template when it first opens and keeps it for the visit.
class MenuPageState final : public StateBehaviour {
public:
    Routine Initialize() override;
    void UpdateState() override;
    Routine DestroyState() override;

    void Fields(auto& f) {
        StateBehaviour::Fields(f);
        f("page", m_Template);
    }

private:
    std::string m_Template;
    Ref<MenuPage> inst;
    bool m_IsLeaving = false;
};
