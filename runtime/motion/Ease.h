#pragma once
// How a movement gathers and loses speed. In starts gently, Out ends gently.
#include "core/Enum.h"

NAMED_ENUM(Ease, Linear, SineIn, SineOut, SineInOut, QuadIn, QuadOut, QuadInOut, CubicIn, CubicOut,
           CubicInOut, QuartIn, QuartOut, QuartInOut, QuintIn, QuintOut, QuintInOut, ExpoIn,
           ExpoOut, ExpoInOut, CircIn, CircOut, CircInOut, BackIn, BackOut, BackInOut, ElasticIn,
           ElasticOut, ElasticInOut, BounceIn, BounceOut, BounceInOut)

// How far the movement has come at `t`, both from 0 to 1; Back and Elastic leave that range on
// their way. `strength` is the overshoot of Back (1.70158, a tenth of the way) or the length of
// Elastic's waves (0.3); 0 takes these.
float Evaluate(Ease ease, float t, float strength = 0);
