#pragma once

class Pack;

// content/sound: effects mixed from recordings, and music cut into loops, all at the loudness that their recipes ask
// for.
void CompileSounds(Pack& pack);
