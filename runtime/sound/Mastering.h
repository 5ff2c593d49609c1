#pragma once
// What turns a mix into a finished sound: filters, a room, an even loudness and a ceiling.
#include "runtime/sound/Samples.h"

// Let through what lies below, or above.
void LowPass(Mix& mix, float hertz);
void HighPass(Mix& mix, float hertz);

// Adds the room's answer to what was sent into it; it dies away within `seconds`.
void AddReverb(const Mix& send, float seconds, Mix& mix);

// How loud people find it, in decibels: its loudest moment, and all of it on average.
struct Loudness {
  float moment, mean;
};
Loudness Measure(const Mix& mix);

void Scale(Mix& mix, float factor);
float Peak(const Mix& mix);

// Keeps every peak below `ceiling` by turning the sound down around it. `loop`: end and start meet.
void Limit(Mix& mix, float ceiling, bool loop);
