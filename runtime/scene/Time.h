#pragma once
// The game's time. Logic runs in steps of a 60th of a second, whatever the screen does; a scale
// slows or speeds everything but what asks for real time.
namespace Time {
inline constexpr float kStep = 1.f / 60;

double Now();      // game seconds since the start
double RealNow();  // the same at scale 1
float Delta();     // game seconds of this frame: kStep x scale
long Frame();      // frames since the start; the first is 1
float Scale();
void SetScale(float scale);
}  // namespace Time
