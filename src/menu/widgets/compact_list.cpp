#include "menu/widgets/compact_list.h"

#include "core/audio/play_sound.h"

void UIScrollEquipList::Initialize(int list_max, SystemStringLabel window_name, Handlers handlers) {
    m_Handlers = std::move(handlers);
    selectNo = -1;
    const RowTap tap(this, &UIScrollEquipList::OnTap);
    Begin(list_max, listChildTemplate, window_name,
          {this, [this, tap](int index, Object& row) { m_Handlers.bind(index, row, tap); }});
}

void UIScrollEquipList::Select(int index) {
    if (index < 0 || index >= GetListMax()) return;
    ToScroll(index);
    Mark(index);
}

void UIScrollEquipList::OnTap(int index, bool) {
    if (index != selectNo) {
        PlaySound(Sound::confirm);
        Mark(index);
    } else if (m_Handlers.confirm) {
        m_Handlers.confirm(index);
    }
}

void UIScrollEquipList::Mark(int index) {
    selectNo = index;
    if (m_Handlers.select) m_Handlers.select(index);
    UpdateCall();
}
