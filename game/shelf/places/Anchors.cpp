// What adjusts the UIAnchor beside it.
#include "game/ui/layout/UIAnchor.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/SceneView.h"

// What adjusts it when the anchor has moved.
class AnchorMod : public Component {
 public:
  void OnCreated() override { OnAwake(); }

 protected:
  virtual void OnAwake();
  virtual void OnAnchor() {}
};

// Sets its object on the upper edge of the widget tagged "BottomBar".
class AnchorToFrameBottom : public AnchorMod {
  void OnAwake() override;
};

REGISTER_COMPONENT(AnchorMod, Component)
REGISTER_COMPONENT(AnchorToFrameBottom, AnchorMod)

void AnchorMod::OnAwake() {
  if (auto* anchor = Get<UIAnchor>()) anchor->onAnchor.Add(this, [this] { OnAnchor(); });
}

void AnchorToFrameBottom::OnAwake() {
  Object* bar = Scenes::FindTag("BottomBar");
  if (auto* anchor = Get<UIAnchor>(); anchor && bar && bar->Get<Widget>()) {
    anchor->widgetContainer = bar->Get<Widget>();
    anchor->side = Side::Top;
  }
  AnchorMod::OnAwake();
}
