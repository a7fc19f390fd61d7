#pragma once

#include <vector>

#include "script/portrait.h"
#include "tables/EventListLabel.h"
#include "tables/ScpLabel.h"
#include "tables/TownLabel.h"
#include "ui/buttons/ui_button.h"

class Canvas;

// The top screen of a town facility: the keeper's portrait and greeting, the Menu button and a button for each service.
// Portrait and greeting are chosen by an event script, which is run to its end first.
//
// A facility opens it with Initialize, SetButtonName, StartAnimation and AnimationWait, and closes it with Destroy and
// DestroyWait.
class UITownTopBase final : public Component {
public:
    // Main button i reports i. `panelGroup` and `sceneCamera` are hidden while the menu is open, and
    // `menu_destroy_callback` runs when it closes; without that callback there is no Menu button. All may be null.
    Routine Initialize(TownLabel town_label, int scp_no, UIButtonBase::CallbackSelectID callback, int button_num,
                       AlphaGroup* panelGroup, Canvas* sceneCamera, Callback<> menu_destroy_callback);
    Routine Initialize(EventListLabel event_label, UIButtonBase::CallbackSelectID callback, int button_num,
                       AlphaGroup* panelGroup, Canvas* sceneCamera, Callback<> menu_destroy_callback);
    Routine UpdateText(TownLabel town_label, int scp_no);  // runs the script again; the portrait stays

    void SetInterractable(int no, bool flag);
    void SetButtonName(int no, SystemStringLabel label);
    void SetSpriteNo(int no, int sprite_no);

    Routine StartAnimation(bool button_enable);
    Routine StartAnimationButton();  // one main button a frame
    Routine AnimationWait();
    Routine ButtonAnimationWait();

    void Destroy(bool button_enable);  // starts the hide clips
    void DestroyButton();
    Routine DestroyWait();  // waits for them, then releases the portrait

    void OnDestroy() override { m_Bustup.Release(); }

    void Fields(auto& f) {
        f("uiAnimation_Bustup", uiAnimation_Bustup);
        f("uiAnimation_MessageWindow", uiAnimation_MessageWindow);
        f("nameText", nameText);
        f("messageText", messageText);
        f("bustupParent", bustupParent);
        f("uiButton_Menu", uiButton_Menu);
        f("uiButton_Main", uiButton_Main);
    }

private:
    Routine _Initialize(ScpLabel scpLabel, UIButtonBase::CallbackSelectID callback, int button_num,
                        Ref<AlphaGroup> panelGroup, Ref<Canvas> sceneCamera, Callback<> menu_destroy_callback);
    Routine ReadGreeting(ScpLabel script);
    void StartFrameClips(eUIAnimationPlayType play_type);

    void OnMenu();
    Routine OnMenuStartFadeOut();
    Routine OnMenuEndFadeOut();
    void ShowScene(bool flag);

    Ref<UIAnimation> uiAnimation_Bustup, uiAnimation_MessageWindow;
    Ref<Label> nameText, messageText;
    Ref<Object> bustupParent;
    Ref<UIButton> uiButton_Menu;
    std::vector<Ref<UIButton>> uiButton_Main;

    Portrait m_Bustup;
    int m_ButtonNum = 0;  // main buttons in use
    Callback<> m_MenuDestroyCallback;
    Ref<AlphaGroup> m_ScenePanelGroup;
    Ref<Canvas> m_SceneCamera;
};
