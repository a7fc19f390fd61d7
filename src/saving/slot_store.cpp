#include "saving/slot_store.h"

#include <algorithm>
#include <fmt/format.h>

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
    if (!m_Headers.IsStored()) m_Headers.Data = HeadersOfSlots();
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
    if (!holder.IsStored()) return nullptr;
    Mend(holder.Data);
    return &holder.Data;
}

bool SlotStore::Write(int slot, const SaveSlotData& data, const SaveSlotHeaderSet& headers) {
    auto& holder = m_Slots[static_cast<std::size_t>(slot)];
    Preferences& store = Preferences::Current();
    const std::string before = store.Get(holder.FileName());
    holder.Data = data;
    if (holder.Save() && WriteHeaders(headers)) return true;
    store.Set(holder.FileName(), before);
    return false;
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

void Mend(SaveSlotData& data) {
    std::array<bool, 5> taken{};
    bool eachOnce = true;
    for (auto& member : data.playerSaveParam) {
        const bool fits = member.fID >= 0 && member.fID < 5 && !taken[static_cast<std::size_t>(member.fID)];
        if (fits) taken[static_cast<std::size_t>(member.fID)] = true;
        eachOnce = eachOnce && fits;

        auto& rightHand = member.equip[static_cast<std::size_t>(EquipParts::RHnd)].label;
        if (rightHand == EquipLabel::NONE) rightHand = EquipLabel::EQUIP_NOWEAPON;
        member.lv = std::clamp(member.lv, 0, 99);
        member.gen = std::clamp(member.gen, 0, 1);
    }
    if (!eachOnce)
        for (int i = 0; i < 5; ++i) data.playerSaveParam[static_cast<std::size_t>(i)].fID = i;

    if (data.selectFormation == FormationLabel::NONE) data.selectFormation = FormationLabel::FORMATION_01;
    if (data.battleAiType < eAIType::Normal || data.battleAiType >= eAIType::MAX) data.battleAiType = eAIType::Normal;
    for (auto& shelf : data.registerList)
        if (shelf.pricePer < 1) shelf.pricePer = 100;
}
