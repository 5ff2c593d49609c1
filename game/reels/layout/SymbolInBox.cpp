// Shows its sprite as large as a box allows, in the picture's own proportions: the symbols of tall
// machines are wider than high. Behind and over a symbol of the played machine lies what lies there
// on the reels.
#include <algorithm>
#include <utility>

#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

class SymbolInBox : public Component {
 public:
  static void Describe(ClassTable<SymbolInBox>& t) { t.Field("box", &SymbolInBox::box); }

  Vec2 box;

  void OnLateFrame() override {
    auto* sprite = Owner()->Get<Sprite>();
    Vec2 own = sprite ? sprite->NaturalSize() : Vec2();
    if (own.x <= 0 || own.y <= 0) return;
    const float scale = std::min(box.x / own.x, box.y / own.y);
    sprite->size = own * scale;
    if (sprite->Picture() != std::exchange(shown_, sprite->Picture())) Dress(*sprite);
    if (dress_) dress_->Owner()->SetScale(scale);
  }

 private:
  void Dress(const Sprite& sprite) {
    const MachineLook& look = MachineLook::Current();
    if (sprite.AtlasName() != "machine") return;
    if (look.SymbolBackground.empty() && look.SymbolDecoration.empty()) return;
    if (!dress_) dress_ = Template::Make("help/SymbolDress", Owner())->Get<ReelSymbol>();
    dress_->SetSprite(sprite.SpriteName(), sprite.depth, true, true);
    dress_->sprite->SetEnabled(false);  // the symbol itself is there
  }

  std::string shown_;
  Ref<ReelSymbol> dress_;
};

REGISTER_COMPONENT(SymbolInBox, Component)
