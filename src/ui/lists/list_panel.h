#pragma once

#include "engine/stage/canvas/scroll_view.h"

// The panel behind a list. It ends below the last row, so that the room shows behind a short list.
class ListPanel final : public Component {
public:
    void LateUpdate() override;

    void Fields(auto& f) {
        f("window", window);
        f("rows", rows);
        f("margin", margin);
        f("minHeight", minHeight);
    }

private:
    Ref<Object> window, rows;  // the rows move in the window when there is no room for all of them
    float margin = 0;          // below the last row
    float minHeight = 0;       // room for what an empty list says
};

// The panel around the list of a dialog: as high as its rows need, and at most as high as its parent.
class ListDialogPanel final : public Component {
public:
    void LateUpdate() override;

    void Fields(auto& f) {
        f("window", window);
        f("rows", rows);
        f("minHeight", minHeight);
    }

private:
    Ref<Object> window, rows;  // the window follows the panel's height
    float minHeight = 0;
};
