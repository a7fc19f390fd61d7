#pragma once

#include "engine/stage/canvas/image.h"
#include "state/constants.h"

// A plate over the whole screen that takes one tap.
class FullTapPlate_Controller final : public Component {
public:
    void SetActive(bool flag, GlobalDefine::CallbackDefault callback);
    void OnTap();

    void OnAwake() override { SetActive(false, {}); }

    static void Handlers(auto& h) { h("OnTap", &FullTapPlate_Controller::OnTap); }
    void Fields(auto& f) { f("image", image); }

private:
    Ref<Image> image;
    GlobalDefine::CallbackDefault m_OnTap;
};
