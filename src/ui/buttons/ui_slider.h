#pragma once

#include "core/game/global_define.h"
#include "engine/stage/canvas/bar.h"

// A bar over the whole numbers from min to max.
class UISlider final : public Component {
public:
    // The callback gets the number and whether it should play its sound.
    void Initialize(int min, int max, int now, GlobalDefine::CallbackSelectIDBool callback);
    void SetParam(int number, bool play_se);  // moves the bar, then reports

    void OnAwake() override { m_UIScrollbar->onValue.Add({this, &UISlider::OnScroll}); }

    void Fields(auto& f) { f("m_UIScrollbar", m_UIScrollbar); }

private:
    void OnScroll();
    void MoveBar(int number);

    Ref<ScrollBar> m_UIScrollbar;
    GlobalDefine::CallbackSelectIDBool m_Callback;
    int m_Min = 0, m_Max = 0;
};
