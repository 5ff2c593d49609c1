#pragma once
// What shows while a reel spins: a ring of blurred symbols that turns about a lying axis. Seen from
// the front, a symbol at the angle a stands at the height of its sine and is squashed by its
// cosine.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/draw/Picture.h"
#include "runtime/widgets/Widget.h"

class ReelDrum : public Widget {
 public:
  static void Describe(ClassTable<ReelDrum>& t);

  struct Sticker {
    Picture picture;
    Rect area;  // around the middle of its symbol
  };
  struct Slot {
    Picture symbol;
    Colour colour;
    float stretch = 1;  // of the symbol's height
    Picture tile;       // behind it, where the machine has tiles
    Colour tileColour;
    std::vector<Sticker> stickers;  // over it
  };
  std::vector<Slot> slots;
  float radius = 300;
  Vec2 symbolSize{200, 200};
  float angle = 0;  // degrees; symbols go down as it grows

  void Turn(float degrees);
  void Draw(Canvas& canvas) override;
};
