#pragma once

#include <deque>
#include <string>
#include <vector>

#include "core/common/singleton_component.h"
#include "core/game/global_define.h"
#include "engine/stage/canvas/image.h"
#include "engine/stage/text/label.h"
#include "state/inventory.h"
#include "tables/PartsPointLabel.h"
#include "ui/animation/ui_animation.h"

// A notice of one line that closes by itself.
class UIFuncWindow final : public Component {
public:
    void Initialize();  // to the top of its stack
    void SetName(SystemStringLabel label) { GlobalDefine::LabelSetText(nameText, label); }
    void SetName(const qLanguageText& languageText) { GlobalDefine::LabelSetText(nameText, languageText); }
    void SetName(std::string jp, std::string en) { GlobalDefine::LabelSetText(nameText, std::move(jp), std::move(en)); }
    void SetNum(int num);  // below 0: none
    void SetIcon(std::string_view icon_name, bool new_icon);
    void StartAnimation(bool end, float wait_time);  // with `end`, it closes after that time
    void ShowJewels(int num);                        // how many were earned, for a second
    bool GetActive() const { return m_Routine.IsRunning(); }
    void Hide();

    void Update() override;

    void Fields(auto& f) {
        f("uiAnimation", uiAnimation);
        f("nameText", nameText);
        f("numText", numText);
        f("iconImage", iconImage);
        f("newIcon", newIcon);
        f("rectPlacement", rectPlacement);
    }

    UIAnimationController uiAnimation;
    float targetPosition = 0;  // height to which it glides

private:
    Routine Run(bool end, float wait_time);

    Ref<Label> nameText, numText;
    Ref<Image> iconImage;
    Ref<Object> newIcon, rectPlacement;
    RoutineHandle m_Routine;
};

// Notices over a running screen: what was picked up, what happens in battle. They come one at a time, the newest on
// top.
class UIFuncWindowManager final : public Component {
public:
    void SetParam(SystemStringLabel label, std::string icon_string, int num);
    void SetParam(std::string jp, std::string en, std::string icon_string, int num);
    void SetParam(const qLanguageText& languageText, std::string icon_string, int num);

    // A pick-up; joins one of the same thing that still waits.
    void GetParts(ItemLabel label, int num);
    void GetParts(PartsLabel label, int num);
    void GetParts(EquipLabel label, int num);
    void GetParts(RuneLabel label, int num);
    void GetParts(PartsPointLabel partsPointLabel);  // gathers into the bag; the notices come with the drops

    void StopAll();

    void OnAwake() override;
    void Update() override;

    void Fields(auto& f) {
        f("funcWindowObject", funcWindowObject);
        f("funcWindowStackMax", funcWindowStackMax);
    }

private:
    struct ParamInfo {
        ITEM_TYPE kind = ITEM_TYPE::MAX;  // MAX: a text
        int label = 0;
        qLanguageText text;
        std::string iconName;
        bool newFlag = false;
        int num = -1;
    };

    template <class Label>
    void Pick(ITEM_TYPE kind, Label label, int num);
    UIFuncWindow* TakeFree();
    void ShowNext();

    std::string funcWindowObject;  // name of the notice's template
    int funcWindowStackMax = 20;
    std::vector<Ref<UIFuncWindow>> m_UseList, m_HideList;  // the oldest first
    std::deque<ParamInfo> m_StackList;
    float m_DelayTime = 0;  // until the next one may show
};

// One line at the top of the screen, for two seconds.
class UIFrontTopMessageManager final : public SingletonComponent<UIFrontTopMessageManager> {
public:
    void SetParam(SystemStringLabel label);

    void OnAwake() override { messageWindow.uiAnimation->StartAnimation(eUIAnimationPlayType::START, false); }
    void Update() override;

    void Fields(auto& f) { f("messageWindow", messageWindow); }

private:
    struct UIFrontTopMessageWindow {
        Ref<UIAnimation> uiAnimation;
        Ref<Label> nameText;
        void Fields(auto& f) {
            f("uiAnimation", uiAnimation);
            f("nameText", nameText);
        }
    };

    UIFrontTopMessageWindow messageWindow;
    float m_WaitTime = 0;
    bool m_Play = false;
};
