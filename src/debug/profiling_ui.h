#pragma once

#include <vector>

#include "core/common/singleton_component.h"
#include "engine/stage/text/label.h"

// The overlay of debug builds: a frame-rate readout and a button that switches the language.
class ProfilingUI final : public SingletonComponent<ProfilingUI> {
public:
    void SetFPSView(bool flag) { fpsObject->SetActive(flag); }
    void SetButtonView(bool flag) { buttonObject->SetActive(flag); }
    void UpdateText();  // the button's caption, from the stored language
    void OnLanguageButton();

    void Start() override { UpdateText(); }
    void Update() override;

    static void Handlers(auto& h) { h("OnLanguageButton", &ProfilingUI::OnLanguageButton); }
    void Fields(auto& f) {
        f("frameRateText", frameRateText);
        f("updateTextText", updateTextText);
        f("fpsObject", fpsObject);
        f("buttonObject", buttonObject);
    }

private:
    Ref<Label> frameRateText, updateTextText;
    Ref<Object> fpsObject, buttonObject;

    int sumCount = 0;         // frames since the readout was written
    int currentStartSec = 0;  // the second of real time in which it was written
};

// Bars for whatever a developer wants to watch. A value of 1 is 100 units wide.
class ProfilingMeter final : public Component {
public:
    void SetParameter(int idx, float param);

    void OnAwake() override { parameters.assign(meters.size(), 0); }
    void Update() override;

    void Fields(auto& f) { f("meters", meters); }

private:
    std::vector<Ref<Object>> meters;
    std::vector<float> parameters;
};

// Shows the listed objects only in a debug build, and there only while the frame-rate readout is switched on.
class DebugView final : public Component {
public:
    void Update() override;

    void Fields(auto& f) { f("objectList", objectList); }

private:
    std::vector<Ref<Object>> objectList;
};
