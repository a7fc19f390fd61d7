#pragma once

class Session;

// Each starts and ends on the smithy's first screen.

void SetRunes(Session& session);
void RescueRunes(Session& session);  // from a piece that nobody wears any more, before it goes on a shelf
