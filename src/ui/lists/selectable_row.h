#pragma once

#include "core/game/global_define.h"
#include "ui/lists/infinite_scroll.h"
#include "ui/lists/ui_list_window.h"

// A list row whose Button reports its index.
class SelectableRow : public InfiniteScrollItemBase {
public:
    void OnSelect() { m_Callback(m_SelectID, false); }

    void OnAwake() override;
    void Fields(auto& f) { f("listWindow", listWindow); }

protected:
    // The selected row pulses and is drawn over its neighbours; one that is not enabled is shaded.
    void Bind(int id, int select_id, bool enabled, GlobalDefine::CallbackSelectIDBool callback);

private:
    UIListWindow listWindow;
    GlobalDefine::CallbackSelectIDBool m_Callback;
    int m_SelectID = 0;
};
