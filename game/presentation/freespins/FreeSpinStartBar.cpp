#include "game/presentation/freespins/FreeSpinStartBar.h"

#include "game/presentation/freespins/FreeSpinUI.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TapArea.h"

REGISTER_COMPONENT(FreeSpinStartBar, Component)
REGISTER_COMPONENT(FreeSpinSpinEmButton, Component)

void FreeSpinStartBar::Describe(ClassTable<FreeSpinStartBar>& t) {
  t.Field("spinsStartLabel", &FreeSpinStartBar::spinsStartLabel);
  t.Field("buttonCollider", &FreeSpinStartBar::buttonCollider);
  t.Field("tweenAlphas", &FreeSpinStartBar::tweenAlphas);
  t.Call("CloseAnimation", &FreeSpinStartBar::CloseAnimation);
  t.Call("ShutOff", &FreeSpinStartBar::ShutOff);
}

void FreeSpinStartBar::OnEnabled() {
  if (buttonCollider) buttonCollider->SetEnabled(true);
}

void FreeSpinStartBar::SetSpinsStartLabel(const std::string& text) {
  if (spinsStartLabel) spinsStartLabel->SetText(text);
}

void FreeSpinStartBar::CloseAnimation() {
  if (buttonCollider) buttonCollider->SetEnabled(false);
  if (!IsActive() || tweenAlphas.empty()) return;
  for (TweenAlpha* fade : tweenAlphas) fade->PlayBackward();
  CallLater("ShutOff", tweenAlphas.front()->delay + tweenAlphas.front()->duration + 0.05f);
}

void FreeSpinSpinEmButton::Describe(ClassTable<FreeSpinSpinEmButton>& t) {
  t.Call("OnClick", &FreeSpinSpinEmButton::OnClick);
}

void FreeSpinSpinEmButton::OnClick() {
  if (FreeSpinUI* freeSpins = FreeSpinUI::Instance()) freeSpins->StartFreeSpin();
}
