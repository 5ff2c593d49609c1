/*
 * Moves the chest through its states with timed calls and makes its prizes trail behind their true
 * places. OnEnabled resets what is seen, Open starts the clocks for fading and closing, and
 * DisableSelf, which can be called by name, closes the picker and then the chest. Each treasure
 * remembers where it is drawn and narrows the gap every late frame.
 */
#include "game/presentation/chest/PrizeChest3DController.h"

#include <cmath>

#include "game/presentation/chest/ChestPickerUI.h"
#include "game/ui/frames/Afterimage.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Layout.h"

REGISTER_COMPONENT(ChestPickTreasure, Component)
void ChestPickTreasure::Describe(ClassTable<ChestPickTreasure>& t) {
  t.Field("label", &ChestPickTreasure::label).Field("lag", &ChestPickTreasure::lag);
}

void ChestPickTreasure::SetLabel(const std::string& text) { label->SetText(text); }

void ChestPickTreasure::SetPosition(Vec2 position) {
  shown_ = position;
  Owner()->SetPosition(position);
  lag->SetPosition(Vec2());
}

void ChestPickTreasure::OnLateFrame() {
  constexpr float kPull = 6;  // a second
  const Vec2 place = Owner()->Position().XY();
  // The exponential makes the trail independent of the frame rate: at 60 frames a second a gap of
  // 512 shrinks to about 463, and two frames half as long give the same.
  shown_ = Lerp(place, shown_, std::exp(-kPull * Time::Delta()));
  lag->SetPosition(shown_ - place);
}

REGISTER_COMPONENT(PrizeChest3DController, Component)
void PrizeChest3DController::Describe(ClassTable<PrizeChest3DController>& t) {
  using C = PrizeChest3DController;
  t.Field("animator", &C::animator).Field("lightRaysAnimator", &C::lightRaysAnimator);
  t.Field("openParticles", &C::openParticles).Field("tapToOpenPanel", &C::tapToOpenPanel);
  t.Field("contentsGrid", &C::contentsGrid).Field("treasures", &C::treasures);
  t.Field("lightRaysShowDelay", &C::lightRaysShowDelay).Field("disappearTime", &C::disappearTime);
  t.Call("Open", &C::Open)
      .Call("ShowLightRays", &C::ShowLightRays)
      .Call("PlayParticles", &C::PlayParticles);
  t.Call("FadeOutBackground", &C::FadeOutBackground).Call("HideChest", &C::HideChest);
  t.Call("DisableSelf", &C::DisableSelf);
}

void PrizeChest3DController::OnEnabled() {
  for (ChestPickTreasure* treasure : treasures) treasure->SetActive(false);
  tapToOpenPanel->SetActive(true);
  lightRaysAnimator->SetActive(false);
  CallLater("ShowLightRays", lightRaysShowDelay);
}

void PrizeChest3DController::ShowLightRays() { lightRaysAnimator->SetActive(true); }
void PrizeChest3DController::PlayParticles() { openParticles->Play(); }

void PrizeChest3DController::Open() {
  // Further calls find the flag set and return, until HideChest clears it.
  if (std::exchange(isOpen_, true)) return;
  animator->Set("Open", 1);
  tapToOpenPanel->SetActive(false);
  LeaveAfterimage(tapToOpenPanel, 1.2f, 0.2f, 1);
  lightRaysAnimator->Trigger("OutwardsFadeOut");
  // With 3.5 seconds the fade begins at 2.5 and takes 2, so the panel is half faded when HideChest
  // runs.
  CallLater("FadeOutBackground", disappearTime - 1);
  CallLater("HideChest", disappearTime);
}

void PrizeChest3DController::FadeOutBackground() {
  if (chestPickerUI) chestPickerUI->FadeOut();
}

void PrizeChest3DController::HideChest() {
  isOpen_ = false;
  animator->Set("Open", 0);
  openParticles->Stop();
}

Routine PrizeChest3DController::Leave() {
  co_await EndOfFrame();
  // The picker goes first, so that the free spins hear of it; without a picker only the chest
  // switches off.
  if (chestPickerUI) chestPickerUI->CloseWindow();
  SetActive(false);
}
