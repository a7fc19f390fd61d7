#pragma once

class Session;

// Each starts on the title and returns when the player is in control.
void StartNewGame(Session& session);
void ContinueGame(Session& session);
void LoadGame(Session& session, int slot);

// Takes the next step in the scene CharaCreate. The party gets one member of each first job.
void CreateCharacters(Session& session);

// From the credits over the cleared save to the title.
void WatchEnding(Session& session, int slot);
