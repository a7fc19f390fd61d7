#pragma once

struct SaveSlotData;

// Brings what an older or damaged game holds into the bounds that the rules rely on.
void Mend(SaveSlotData& data);
