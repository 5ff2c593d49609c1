/*
 * Fades extra scenery in while free spins show and out again after them, tinted in the colours of
 * the current machine. OnFrame compares the screen's state with isShown_ and acts only on a
 * change, so each fade starts once.
 */
#include "game/presentation/freespins/FreeSpinMood.h"

#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Widget.h"

REGISTER_COMPONENT(FreeSpinMood, BaseMachineAnimationEffects)

void FreeSpinMood::Describe(ClassTable<FreeSpinMood>& t) {
  t.Field("place", &FreeSpinMood::place).Field("content", &FreeSpinMood::content);
  t.Field("deep", &FreeSpinMood::deep).Field("light", &FreeSpinMood::light);
  t.Field("seconds", &FreeSpinMood::seconds);
}

void FreeSpinMood::TakePlace() {
  Vec3 origin;
  MoveBelow(place, &origin);
}

// It asks rather than being told, so that the light can't stay on by mistake.
void FreeSpinMood::OnFrame() {
  const FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  bool shows = freeSpins && freeSpins->IsShowing();
  if (shows == isShown_) return;
  isShown_ = shows;
  auto* panel = Owner()->GetOrAdd<Panel>();
  // Ends a fade still under way, whose completion could otherwise switch the content off after it
  // had come back.
  Tween::Kill(panel);
  if (shows) {
    Tint(deep, MachineLook::Current().machineLevelColor);
    Tint(light, MachineLook::Current().buttons);
    SwitchContent(true);
    Tween::Alpha(panel, 1, seconds);
  } else {
    Tween::Alpha(panel, 0, seconds).OnComplete(this, [this] { SwitchContent(false); });
  }
}

void FreeSpinMood::Tint(const std::vector<Ref<Widget>>& widgets, Colour colour) {
  for (Widget* widget : widgets) {
    // Each widget keeps its own transparency and takes only the hue; colour is a copy, so the
    // caller's isn't touched.
    colour.a = widget->colour.a;
    widget->colour = colour;
  }
}

void FreeSpinMood::SwitchContent(bool on) {
  for (Object* object : content) object->SetActive(on);
}
