/*
 * Turns the pointer into sparkles over the spinning reels and counts the touches that end. In each
 * frame OnFrame decides from the reels, the pointer and the touch state whether a touch goes on or
 * ends. OnHeld takes it from None to Tapping and perhaps to Dragging; OnClickReleased counts it
 * and sets it back to None. Two markers found at the start bound the area.
 */
#include "game/reels/lights/InteractiveSpinEffects.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/Player.h"
#include "game/reels/view/ReelsManager.h"
#include "game/staff/StaffPage.h"
#include "runtime/input/Pointer.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(InteractiveSpinEffects, Component)

void InteractiveSpinEffects::Describe(ClassTable<InteractiveSpinEffects>& t) {
  using Luck = InteractiveSpinEffects;
  t.Field("dragTemplate", &Luck::dragTemplate).Field("tapTemplate", &Luck::tapTemplate);
  t.Field("touchTapTime", &Luck::touchTapTime).Call("TestRandomTap", &Luck::TestRandomTap);
  t.Call("ToggleRandomTapsTest", &Luck::ToggleRandomTapsTest);
}

namespace {

bool ReelsSpin() {
  return ReelsManager::Instance() && ReelsManager::Instance()->GetReelsSpinning() > 0;
}

FILL_SLOTS { ReelsViewSlots::LuckTaps = &InteractiveSpinEffects::TotalTapsThisSession; }

}  // namespace

int InteractiveSpinEffects::TotalTapsThisSession() {
  return std::exchange(totalTapsThisSession, 0);
}

void InteractiveSpinEffects::OnStart() {
  topLeft = FindViewportMarker("ViewportTopLeft");
  bottomRight = FindViewportMarker("ViewportBottomRight");
  // Without both markers there is no area to test against, so the component switches itself off
  // before it makes the effects.
  if (!topLeft || !bottomRight) return SetEnabled(false);
  dragInstance = Template::Make(dragTemplate, Owner())->Get<Particles>();
  tapInstance = Template::Make(tapTemplate, Owner())->Get<Particles>();
}

Object* InteractiveSpinEffects::FindViewportMarker(const char* tag) {
  std::vector<Object*> found = Scenes::FindAllTag(tag);
  // Several markers are logged as an error too, but the first one still serves; only when there is
  // none is the result null.
  if (found.size() != 1) Log::Error(Str(found.empty() ? "Couldn't find " : "Found multiple ", tag));
  return found.empty() ? nullptr : found.front();
}

Vec2 InteractiveSpinEffects::ToWorld(Vec2 pixel) const {
  // The conversion refers to the tap effect, so it needs the instance that OnStart makes.
  return SceneView::ToWorld(pixel, tapInstance);
}

bool InteractiveSpinEffects::IsPointInViewport(Vec2 pixel) const {
  Vec2 point = ToWorld(pixel);
  Vec3 first = topLeft->WorldPosition(), last = bottomRight->WorldPosition();
  // World y grows upwards, so the upper marker has the greater y. The left and right edges belong
  // to the area, the upper and lower ones don't.
  return point.x >= first.x && point.y < first.y && point.x <= last.x && point.y > last.y;
}

void InteractiveSpinEffects::OnFrame() {
  Vec2 pixel = Pointer::Position();
  bool isTracked = touch_ != Touch::None;
  // A touch must begin inside the area, but once tracked it is passed on outside as well. If the
  // reels stop meanwhile, it ends as if the finger had been lifted.
  if (ReelsSpin() && Pointer::IsDown() && (isTracked || IsPointInViewport(pixel))) {
    OnHeld(pixel);
  } else if (isTracked) {
    OnClickReleased();
  }
  // Stored last, because OnHeld measures this frame's move against the position of the frame
  // before.
  lastMousePosition = pixel;
}

void InteractiveSpinEffects::OnHeld(Vec2 pixel) {
  constexpr float kMoved = 5.477f;  // pixels in a frame
  touchDuration += Time::Delta();
  // The first frame only makes it a tap, so a drag begins in the second at the earliest. A move of
  // (4, 4) pixels is 5.66 long and starts one; (3, 4) is 5 and doesn't.
  if (touch_ == Touch::None) {
    touch_ = Touch::Tapping;
  } else if (touch_ == Touch::Tapping &&
             (touchDuration > touchTapTime || (pixel - lastMousePosition).Length() > kMoved)) {
    touch_ = Touch::Dragging;
    dragInstance->Play();
  }
  if (touch_ != Touch::Dragging) return;
  // A drag that leaves the area ends here and is counted. If the pointer comes back still down,
  // OnFrame begins a new touch.
  if (!IsPointInViewport(pixel)) return OnClickReleased();
  dragInstance->Owner()->SetWorldPosition(ToWorld(pixel));
}

void InteractiveSpinEffects::OnClickReleased() {
  if (touch_ == Touch::Dragging) {
    dragInstance->Stop();
  } else if (IsPointInViewport(Pointer::Position())) {
    TapAt(ToWorld(Pointer::Position()));
  }
  touch_ = Touch::None;
  touchDuration = 0;
  ++Player::Instance().properties.total_luck_taps;
  ++totalTapsThisSession;
}

void InteractiveSpinEffects::TapAt(Vec3 world) {
  tapInstance->Owner()->SetWorldPosition(world);
  tapInstance->Play();
}

void InteractiveSpinEffects::ToggleRandomTapsTest() {
  testingRandomTaps = !testingRandomTaps;
  testingRandomTaps ? TestRandomTap() : CancelCall("TestRandomTap");
  StaffSlots::DisplayMessage(
      Str("Testing random tap effect: ", testingRandomTaps ? "<b>On</b>" : "<b>Off</b>"), 3);
}

void InteractiveSpinEffects::TestRandomTap() {
  Random& random = Random::Looks();
  if (ReelsSpin()) TapAt(Owner()->ToWorld({random.Range(-457, 457), random.Range(-225, 304)}));
  // Books the next call whether or not the reels spin, so the test goes on until
  // ToggleRandomTapsTest cancels the pending one.
  CallLater("TestRandomTap", random.Range(0.05f, 0.25f));
}
