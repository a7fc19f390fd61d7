#pragma once

#include <vector>

#include "core/common/q_save_data.h"
#include "state/save_slot.h"

// The stored slots and their headers, which always belong together.
class SlotStore {
public:
    static SlotStore& I();

    // The stored headers, read once a run. Missing or damaged ones are made again from the slots.
    const SaveSlotHeaderSet& Headers();

    // The record of a slot; null for an empty or damaged one. Valid until the next call for that slot.
    const SaveSlotData* Read(int slot);

    // Writes a slot and the headers, both or none.
    bool Write(int slot, const SaveSlotData& data, const SaveSlotHeaderSet& headers);
    bool WriteHeaders(const SaveSlotHeaderSet& headers);
    void MarkEmpty(int slot);  // in the headers; its text stays in the store

    void Forget() { *this = SlotStore(); }

private:
    SlotStore();
    SaveSlotHeaderSet HeadersOfSlots();

    std::vector<qSaveData<SaveSlotData>> m_Slots;
    qSaveData<SaveSlotHeaderSet> m_Headers{"slot_header"};
    std::array<bool, GlobalDefine::SAVE_SLOT_COUNT> m_WasRead{};
    bool m_HeadersRead = false;
};

// Returns whether a stored text can be parsed as the record that belongs to its key.
bool CanReadStored(std::string_view key, std::string_view text);

SaveSlotHeader HeaderOf(const SaveSlotData& data, bool ending);
