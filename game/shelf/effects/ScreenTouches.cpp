// Small touches that a machine's own screens put on their objects.
#include <string>

#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

namespace {

// The reels are dark while it is shown.
class DarkenReelsOnActivate : public Component {
 public:
  void OnEnabled() override {
    if (WinBoxes* boxes = WinBoxes::Instance()) boxes->DarkenReels();
  }
  void OnDisabled() override {
    if (WinBoxes* boxes = WinBoxes::Instance()) boxes->Undarken();
  }
};
REGISTER_COMPONENT(DarkenReelsOnActivate, Component)

// Keeps the fire beside a figure at the figure's moving limb "HighLight".
class MagicShowFollowFire : public Component {
 public:
  void OnStart() override {
    m_fireBone = Owner()->FindBelow("HighLight");
    m_fireTransform = Owner()->Parent() ? Owner()->Parent()->FindBelow("MagicalFire") : nullptr;
  }
  void OnLateFrame() override {
    if (!m_fireBone || !m_fireTransform) return;
    Vec3 limb = Owner()->ToLocal(m_fireBone->WorldPosition());
    Vec3 scale = Owner()->Scale(), at = Owner()->Position();
    m_fireTransform->SetPosition(Vec3(limb.x * scale.x + at.x, limb.y * scale.y + at.y, -1));
  }

 private:
  Ref<Object> m_fireBone, m_fireTransform;
};
REGISTER_COMPONENT(MagicShowFollowFire, Component)

// Gives a symbol's highlight the shape in which it shines.
class SymbolFXBaseHighlightTextureSetting : public Component {
 public:
  static void Describe(ClassTable<SymbolFXBaseHighlightTextureSetting>& t) {
    using Self = SymbolFXBaseHighlightTextureSetting;
    t.Field("highlightTexture", &Self::highlightTexture, "picture");
    t.Field("highlightRenderer", &Self::highlightRenderer);
  }
  std::string highlightTexture;
  Ref<Sprite> highlightRenderer;

  void OnStart() override {
    if (highlightRenderer) highlightRenderer->SetPicture(highlightTexture);
  }
};
REGISTER_COMPONENT(SymbolFXBaseHighlightTextureSetting, Component)

}  // namespace
