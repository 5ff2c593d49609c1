#pragma once
// What somebody says, in a bubble as wide as its words, whose tail points to their face.
#include "runtime/math/Geometry.h"

class Label;
class Sprite;

namespace SpeechBubble {
// `end` is where it begins at the face: its right end for the player's own words, else its left
// one. Words break at `widest`. Answers its size.
Vec2 Place(Sprite* bubble, Label* words, float end, bool isMine, float widest);
}  // namespace SpeechBubble
