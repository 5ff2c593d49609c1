/*
 * Fits a bubble around its words and places both from the end at the face.
 */
#include "game/ui/text/SpeechBubble.h"

#include "runtime/scene/Object.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

Vec2 SpeechBubble::Place(Sprite* bubble, Label* words, float end, bool isMine, float widest) {
  constexpr Vec2 kRoom{30, 23};  // around the words
  constexpr float kTail = 14;
  // Set before measuring, since the words break at this width.
  words->size.x = widest;
  const Vec2 said = words->NaturalSize();
  words->size.x = said.x + 1;  // no wider than its words: the row is measured
  bubble->size = said + kRoom * 2 + Vec2{kTail, 0};
  const float left = isMine ? end - bubble->size.x : end;
  bubble->SetPicture(isMine ? "people/bubble-mine" : "people/bubble");
  bubble->Owner()->SetPosition(Vec2{left + bubble->size.x / 2, 0});
  // For words of 100 by 20 and `end` 50, another's bubble is 174 wide with its centre at 137, and
  // the words start at 94.
  words->Owner()->SetPosition(Vec2{left + kRoom.x + (isMine ? 0 : kTail), 0});
  return bubble->size;
}
