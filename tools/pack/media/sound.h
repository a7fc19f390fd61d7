#pragma once

class Pack;

// content/sound: effects mixed from recorded ones to a common loudness, and music as it is.
void CompileSounds(Pack& pack);
