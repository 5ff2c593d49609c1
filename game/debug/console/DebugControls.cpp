// The buttons at the edge of a staff device's screen, and other small aids that only templates
// name.
#include <algorithm>

#include "game/app/config/CompanyDevices.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/player/BonusCollect.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TapArea.h"

// The console's handle slides along the edge of the screen; a window goes wherever it is drawn.
class SRDraggableTrigger : public Component {
 public:
  static void Describe(ClassTable<SRDraggableTrigger>& t) {
    t.Field("isWindow", &SRDraggableTrigger::isWindow);
    t.Call("OnDrag", &SRDraggableTrigger::OnDrag);
  }
  bool isWindow = false;

  void OnDrag(Vec2 by) {
    constexpr float kMargin = 50;
    float reach = SceneView::Visible().height / 2 - kMargin;
    Vec3 at = Owner()->Position();
    Owner()->SetPosition(
        Vec2{at.x + (isWindow ? by.x : 0), std::clamp(at.y + by.y, -reach, reach)});
  }
};
REGISTER_COMPONENT(SRDraggableTrigger, Component)

// Puts the other buttons away. Its own picture goes too, but it can still be pressed.
class TMRDebugButtonToggler : public SceneSingleton<TMRDebugButtonToggler> {
 public:
  static void Describe(ClassTable<TMRDebugButtonToggler>& t) {
    t.Field("buttonImage", &TMRDebugButtonToggler::buttonImage);
    t.Field("otherUIContainer", &TMRDebugButtonToggler::otherUIContainer);
    t.Call("ToggleDebugButtons", &TMRDebugButtonToggler::ToggleDebugButtons);
    t.Call("OnClick", &TMRDebugButtonToggler::OnClick);
  }

  Ref<Sprite> buttonImage;
  Ref<Object> otherUIContainer;

  void ToggleDebugButtons(bool active) {
    buttonImage->SetAlpha(active ? 1 : 0);
    otherUIContainer->SetActive(active);
  }
  void OnClick() { ToggleDebugButtons(!otherUIContainer->IsOn()); }
};
REGISTER_COMPONENT(TMRDebugButtonToggler, Component)

// --- cheats that a developer may put on any button; a player can't press them

class BonusCollectDebugCheat : public Component {
 public:
  static void Describe(ClassTable<BonusCollectDebugCheat>& t) {
    t.Call("OnClick", &BonusCollectDebugCheat::OnClick);
  }

  void OnStart() override {
    if (!CompanyDevices::CompanyDevice()) SetActive(false);
  }
  void OnClick() { BonusCollect::ResetState(); }
};
REGISTER_COMPONENT(BonusCollectDebugCheat, Component)
