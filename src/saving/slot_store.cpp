#include "saving/slot_store.h"

#include <algorithm>
#include <fmt/format.h>

#include "saving/mend.h"

SlotStore& SlotStore::I() {
    static SlotStore store;
    return store;
}

SlotStore::SlotStore() {
    for (int slot = 0; slot < GlobalDefine::SAVE_SLOT_COUNT; ++slot)
        m_Slots.emplace_back(fmt::format("vorna_quorvellane_{:02}", slot + 1));
}

const SaveSlotHeaderSet& SlotStore::Headers() {
    if (std::exchange(m_HeadersRead, true)) return m_Headers.Data;
    m_Headers.Load();
    // After a recovery the slots may be of different ages than their headers.
    if (!m_Headers.IsStored() || Preferences::Current().Has(Preferences::recoveredKey))
        m_Headers.Data = HeadersOfSlots();
    return m_Headers.Data;
}

SaveSlotHeaderSet SlotStore::HeadersOfSlots() {
    SaveSlotHeaderSet headers;
    for (int slot = 0; slot < GlobalDefine::SAVE_SLOT_COUNT; ++slot)
        if (const auto* data = Read(slot)) headers.header[static_cast<std::size_t>(slot)] = HeaderOf(*data, false);
    return headers;
}

const SaveSlotData* SlotStore::Read(int slot) {
    auto& holder = m_Slots[static_cast<std::size_t>(slot)];
    holder.Load();
    m_WasRead[static_cast<std::size_t>(slot)] = true;
    if (!holder.IsStored()) return nullptr;
    Mend(holder.Data);
    return &holder.Data;
}

bool SlotStore::Write(int slot, const SaveSlotData& data, const SaveSlotHeaderSet& headers) {
    auto& holder = m_Slots[static_cast<std::size_t>(slot)];
    Preferences& store = Preferences::Current();
    const std::string before = store.Get(holder.FileName());
    if (!m_WasRead[static_cast<std::size_t>(slot)]) Read(slot);  // a text that turns out damaged is kept as a copy
    holder.Data = data;
    if (holder.Save() && WriteHeaders(headers)) return true;
    store.Set(holder.FileName(), before);
    return false;
}

void SlotStore::MarkEmpty(int slot) {
    SaveSlotHeaderSet headers = Headers();
    SaveSlotHeader& header = headers.header[static_cast<std::size_t>(slot)];
    if (!header.enabled) return;
    header = {};
    if (!WriteHeaders(headers)) m_Headers.Data = headers;  // for this run at least
}

bool SlotStore::WriteHeaders(const SaveSlotHeaderSet& headers) {
    Preferences& store = Preferences::Current();
    const std::string before = store.Get(m_Headers.FileName());
    const SaveSlotHeaderSet old = m_Headers.Data;
    m_Headers.Data = headers;
    if (m_Headers.Save() && store.Flush()) return true;
    m_Headers.Data = old;
    store.Set(m_Headers.FileName(), before);
    return false;
}

SaveSlotHeader HeaderOf(const SaveSlotData& data, bool ending) {
    const CharacterSaveParam& hero = data.playerSaveParam[0];
    return {.enabled = true,
            .calendarWeek = data.CalendarWeek,
            .calendarDay = data.CalendarDay,
            .calendarTime = data.CalendarTime,
            .mapPos = data.mapLabel,
            .shopRank = data.shopRank,
            .mony = data.mony,
            .clearNum = data.clearNum,
            .ending = ending,
            .playerInfo = {hero.sName, hero.lv}};
}
