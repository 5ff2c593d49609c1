/*
 * Adds the machine's scenery once the reels are built, and on each late frame fits it, the sign
 * and the crown to the window. Nothing waits for a notice of a resize: the sizes are worked out
 * anew every frame, and setters for the scenery and the crown are called only when a value has
 * changed.
 */
#include "game/reels/layout/MachineScenery.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/reels/view/MachineLook.h"
#include "game/ui/layout/ScreenPlace.h"
#include "game/ui/layout/UIRoot.h"
#include "runtime/draw/View.h"
#include "runtime/motion/Ease.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(MachineScenery, Component)

void MachineScenery::Describe(ClassTable<MachineScenery>& t) {
  t.Field("sign", &MachineScenery::sign).Field("jackpot", &MachineScenery::jackpot);
  t.Field("crown", &MachineScenery::crown).Field("background", &MachineScenery::background);
  t.Call(kReelsBuilt, &MachineScenery::OnReelsBuilt);
}

void MachineScenery::OnCreated() { NotificationCenter::AddObserver(this, kReelsBuilt); }

void MachineScenery::OnLateFrame() {
  // What moves belongs to things in the background, which grows to cover the window.
  Rect seen = SceneView::Visible();
  // The larger ratio wins, so that no side stays bare: a view 2 times the reference width and 1.5
  // times its height gives 2.
  float cover = std::max(seen.width / View::kReference.x, seen.height / View::kReference.y);
  if (Owner()->Scale().x != cover) Owner()->SetScale(cover);
  if (background) {
    // Placed before its position is read, so the scenery follows it in the same frame.
    background->Place();  // also while a feature shows another
    const Vec3 place = background->Owner()->Position();
    if (Owner()->Position() != place) Owner()->SetPosition(place);
  }

  FillHeadroom();
  if (!sign || !jackpot) return;
  constexpr float kSeconds = 0.3f;
  const float step = Time::Delta() / kSeconds;
  // Moves at a steady rate and turns back from where it stands if the jackpot goes midway. After
  // 0.15 s, shared_ is 0.5, which gives a scale of 0.83 and a height of 14.
  shared_ = std::clamp(shared_ + (jackpot->IsTaken() ? step : -step), 0.f, 1.f);
  const float part = Evaluate(Ease::SineInOut, shared_);
  sign->SetScale(std::lerp(1.f, 0.66f, part));
  sign->SetPosition(Vec2{0, 28 * part});
}

// The crown itself belongs to cabinets that rise, so its seats grow, from their feet upwards.
void MachineScenery::FillHeadroom() {
  constexpr float kBelow = 370, kBars = 190, kMost = 1.5f;  // bars: those at the top of the window
  const UIRoot* root = Scenes::Find<UIRoot>();
  if (!crown || !root) return;
  // A root 1400 high leaves 700 - 370 - 190 = 140, so a crown 100 high grows to 1.4. At 1200 only
  // 40 is left, and the clamp keeps it at 1.
  const float height = crown->size.y, room = root->size.y / 2 - kBelow - kBars;
  const float scale = std::clamp(room / height, 1.f, kMost);
  for (Object* seat : crown->Owner()->Children()) {
    if (seat->Scale().x == scale) continue;
    seat->SetScale(scale);
    // Raises the middle by half of the added height to keep the feet in place: 100 high at 1.4
    // moves up by 20.
    seat->SetPosition(Vec2{0, height / 2 * (scale - 1)});
  }
}

void MachineScenery::OnReelsBuilt() {
  const MachineLook& look = MachineLook::Current();
  std::string scenery = MachineFolder(look.levelName) + "/Scenery";
  // Scenery is optional; a machine without the template simply gets none.
  if (Template::Exists(scenery)) Template::Make(scenery, Owner());
}
