#pragma once

class Session;

// The pages that the daily round does not need. Each starts on the town map and ends there, unless it says otherwise.

void TourMenu(Session& session);
void CheckKeptOptions(Session& session);  // after a restart: what the tour has set
void BuySkipCard(Session& session);
void UnlockRune(Session& session);
void LoadInMenu(Session& session, int slot);
void ReturnToTitle(Session& session);
