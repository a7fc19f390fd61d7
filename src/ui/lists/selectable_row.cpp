/*
 * Connects the row's Button to the callback given at the latest Bind, so one row object can be
 * bound to new data repeatedly.
 */
#include "ui/lists/selectable_row.h"

#include "engine/base/objects/object.h"
#include "engine/stage/canvas/button.h"

void SelectableRow::OnAwake() { GetComponent<Button>()->onTap.Add({this, &SelectableRow::OnSelect}); }

void SelectableRow::Bind(int id, int select_id, bool enabled, GlobalDefine::CallbackSelectIDBool callback) {
    m_Callback = std::move(callback);
    m_SelectID = id;
    listWindow.SetParam(id == select_id, enabled);
    if (id == select_id) GetObject().MoveToFront();
}
