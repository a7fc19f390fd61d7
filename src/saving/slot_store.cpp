#include "saving/slot_store.h"

#include <algorithm>
#include <fmt/format.h>

#include "saving/mend.h"
#include "state/options.h"

namespace {

constexpr std::string_view slotKey = "vorna_quorvellane_";

void PutBack(const std::string& key, const std::string& text) {
    text.empty() ? Preferences::Current().Remove(key) : Preferences::Current().Set(key, text);
}

}  // namespace

SlotStore& SlotStore::I() {
    static SlotStore store;
    return store;
}

SlotStore::SlotStore() {
    for (int slot = 0; slot < GlobalDefine::SAVE_SLOT_COUNT; ++slot)
        m_Slots.emplace_back(fmt::format("{}{:02}", slotKey, slot + 1));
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
    for (int slot = 0; slot < GlobalDefine::SAVE_SLOT_COUNT; ++slot) {
        const auto* data = Read(slot);
        if (!data) continue;
        const SaveSlotHeader& stored = m_Headers.Data.header[slot];  // only it knows of the ending
        headers.header[slot] = HeaderOf(*data, stored.ending && stored.calendarTime == data->CalendarTime);
    }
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
    const std::string before = Preferences::Current().Get(holder.FileName());
    if (!m_WasRead[static_cast<std::size_t>(slot)]) Read(slot);  // a text that turns out damaged is kept as a copy
    holder.Data = data;
    if (holder.Save() && WriteHeaders(headers)) return true;
    PutBack(holder.FileName(), before);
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
    PutBack(m_Headers.FileName(), before);
    return false;
}

bool CanReadStored(std::string_view key, std::string_view text) {
    const auto reads = [&](auto record) { return Json::Read(qSavedataCript::Decrypt(text), record).empty(); };
    if (key.starts_with(slotKey)) return reads(SaveSlotData());
    if (key == "slot_header") return reads(SaveSlotHeaderSet());
    if (key == "system") return reads(OptionData());
    if (key == "language_settings") return reads(LanguageData());
    return Json::Document().Parse(text, {}).empty();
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
