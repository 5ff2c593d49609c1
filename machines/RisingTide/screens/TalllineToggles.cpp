/*
 * Swaps the bottom bar's common toggles for ones that suit tall reels. UseTalllineToggles climbs
 * from the reels until it finds the bar, then replaces the toggles of the win and the button. From
 * then on the win changes its alpha where it stands.
 */
#include "machines/RisingTide/screens/TalllineToggles.h"

#include <cmath>

#include "core/Log.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

REGISTER_COMPONENT(ToggleStatusBarAlphaTallline, ToggleStatusBarAlpha)
REGISTER_COMPONENT(ToggleStatusBarPositionTallline, ToggleStatusBarPosition)

void ToggleStatusBarAlphaTallline::OnCreated() {
  ToggleStatusBarAlpha::OnCreated();
  panel = Owner()->GetOrAdd<Panel>();
}

void ToggleStatusBarAlphaTallline::Toggle(bool direction) {
  if (!panel) return;
  const float to = direction ? 1 : 0;
  Tween::Kill(panel.Get());  // even one that has yet to take its first step
  if (std::abs(panel->Alpha() - to) < 1e-4f) return;
  // The fade starts from the opposite end, even if an earlier one was cut short halfway.
  panel->SetAlpha(1 - to);
  ToggleStatusBarAlpha::Toggle(direction);
}

void UseTalllineToggles(Object& reels) {
  Object* controls = nullptr;
  for (Object* above = &reels; above && !controls; above = above->Parent()) {
    controls = above->FindBelow("BottomControls/Controls");
  }
  Object* win = controls ? controls->Child("Win") : nullptr;
  Object* spin = controls ? controls->Child("Spin") : nullptr;
  if (!win || !spin) return Log::Error("The tall reels find no bottom bar");
  // The new toggle on the win marks the work as done, so a second call adds nothing twice.
  if (win->Get<ToggleStatusBarAlphaTallline>()) return;
  for (Object* part : {win, spin}) part->Get<ToggleStatusBarPosition>()->Destroy();
  auto* entrance = win->Get<TweenPosition>();  // nothing will move it into place from now on
  entrance->Play(true);
  entrance->Finish();
  win->Add<ToggleStatusBarAlphaTallline>();
  spin->Add<ToggleStatusBarPositionTallline>();
}
