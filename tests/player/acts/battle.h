#pragma once

class Session;

// Thrown, on the way to the title, when the party gives up on a way far above its level.
struct Beaten {};

// Fights the battle that has begun until its scene is gone: most in automatic mode, some rounds by hand. After a defeat
// outside the arena it continues from the last save and sets `wasDefeated`.
void Fight(Session& session);
