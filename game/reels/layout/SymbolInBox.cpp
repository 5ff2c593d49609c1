// Shows its sprite as large as a box allows, in the picture's own proportions: the symbols of tall
// machines are wider than high.
#include <algorithm>

#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

class SymbolInBox : public Component {
 public:
  static void Describe(ClassTable<SymbolInBox>& t) { t.Field("box", &SymbolInBox::box); }

  Vec2 box;

  void OnLateFrame() override {
    auto* sprite = Owner()->Get<Sprite>();
    Vec2 own = sprite ? sprite->NaturalSize() : Vec2();
    if (own.x > 0 && own.y > 0) sprite->size = own * std::min(box.x / own.x, box.y / own.y);
  }
};

REGISTER_COMPONENT(SymbolInBox, Component)
