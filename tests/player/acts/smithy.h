#pragma once

class Session;

// Each starts and ends on the smithy's first screen.

void Craft(Session& session);     // the day's work, as far as the materials go
void OpenShop(Session& session);  // stocks the shelves and ends the day
void SetRunes(Session& session);
void BrowseSmithy(Session& session);  // the screens that the daily work does not need
