#pragma once

#include "engine/base/text/fields.h"
#include "engine/stage/canvas/image.h"

// The pulse of what is selected: a frame that grows a little beyond its rectangle and fades, once a second.
class UISelectAnimation final : public Component {
public:
    void Play();   // goes on when paused
    void Pause();  // the frame stays fully visible
    void Stop();
    bool isPlay() const { return m_Play; }
    bool isPause() const { return m_Pause; }

    void OnAwake() override { ShowImages(false); }

    void Fields(auto& f) {
        f("m_ScaleImage", m_ScaleImage);
        f("m_ParentImage", m_ParentImage, Optional);
        f("m_FuncTime", m_FuncTime);
        f("m_MoveDot", m_MoveDot);
    }

private:
    bool Step();
    void SetPose(float progress);
    void ShowImages(bool flag);

    Ref<Image> m_ScaleImage;   // the frame
    Ref<Image> m_ParentImage;  // shown with it, without moving
    float m_FuncTime = 1;
    int m_MoveDot = 12;  // units by which it grows

    float m_Time = 0;
    glm::vec2 m_MoveScale{0};
    bool m_Play = false, m_Pause = false, m_IsStepped = false;
};

// The background of a list row: the pulse on the selected one, a shade over those that cannot be chosen.
struct UIListWindow {
    void SetParam(bool select_flag, bool select_enable) const;
    void SetParamJobSlot(bool select_flag, bool select_enable) const;  // a selected one that is disabled pauses
    bool GetDisableFlag() const { return m_DisableImage && m_DisableImage->IsEnabled(); }

    void Fields(auto& f) {
        f("m_SelectAnimation", m_SelectAnimation, Optional);
        f("m_DisableImage", m_DisableImage, Optional);
    }

    Ref<UISelectAnimation> m_SelectAnimation;
    Ref<Image> m_DisableImage;
};
