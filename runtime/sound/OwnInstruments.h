#pragma once
// The instruments that a sound font has not: ticks, thuds, coins, sparkles, sweeps and risers. Each
// is a few sines or some filtered air under an envelope.
#include "runtime/sound/Samples.h"
#include "runtime/sound/Score.h"

class Random;

// Adds one note to the mix, at most as far as the mix goes.
void PlayOwnInstrument(int instrument, const Score::Note& note, Random& random, Mix& mix);
