#pragma once

#include "engine/stage/canvas/alpha_group.h"

// Beside a button: a tap on it makes all buttons that carry one of these ignore touches for a moment, so that no two of
// them are tapped in quick succession.
class UIButtonSyncBlocker final : public Component {
public:
    void OnAwake() override;
    void OnDestroy() override;
    void Block(bool flag);

    void Fields(auto& f) { f("_blockingTime", _blockingTime); }

private:
    void OnTap();
    bool IsShown() const;

    int _blockingTime = 0;  // ms; 0: 100
    Ref<AlphaGroup> _PanelGroup;
};
