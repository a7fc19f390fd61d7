#pragma once

#include <string>

#include "engine/stage/text/label.h"
#include "ui/lists/infinite_scroll.h"

// Small components for any test scene.

// A scene change leaves the screen dark. This brightens it for a scene without states.
class FadeIn_Test final : public Component {
public:
    void Start() override;
};

// Changes to a scene when an object with the tag "Player" enters the ContactArea of its own object.
class LoadColliderScene_Test final : public Component {
public:
    void OnAwake() override;

    void Fields(auto& f) { f("SceneName", SceneName); }

private:
    void OnEnter(Object& body);

    std::string SceneName;
};

// Changes to a scene when a button calls OnTap.
class LoadUIScene_Test final : public Component {
public:
    static void LoadScene(const std::string& SceneName);
    void OnTap() { LoadScene(m_SceneName); }

    static void Handlers(auto& h) { h("OnTap", &LoadUIScene_Test::OnTap); }
    void Fields(auto& f) { f("SceneName", m_SceneName); }

private:
    std::string m_SceneName;
};

// Shows the frame rate of the last frame, and the program's resident size with its peak.
class AllocMem_Test final : public Component {
public:
    void Update() override;

    void Fields(auto& f) {
        f("show", show);
        f("showFPS", showFPS);
        f("box", box);
        f("text", text);
        f("memoryText", memoryText, Optional);
    }

private:
    static constexpr int lastCollectNum = 0;  // there is no garbage collector

    bool show = true, showFPS = false;
    Ref<Object> box;
    Ref<Label> text, memoryText;

    long peakAlloc = 0, lastAllocMemory = 0;  // bytes
    double lastAllocSet = -9999;              // the real time of the last sample
};

// The least that a row of an InfiniteScroll can be.
class TestItem final : public InfiniteScrollItemBase {
public:
    void Fields(auto& f) { f("uiText", uiText); }

    Ref<Label> uiText;
};

class SwitchNotificationExample {};
