#include "game/reels/winboxes/SymbolHighlightScaleAnimation.h"

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(SymbolHighlightScaleAnimation, Component)

void SymbolHighlightScaleAnimation::Describe(ClassTable<SymbolHighlightScaleAnimation>& t) {
  using Dance = SymbolHighlightScaleAnimation;
  t.Field("winScaleUpCurve", &Dance::winScaleUpCurve);
  t.Field("winScaleUpDownCurve", &Dance::winScaleUpDownCurve);
  t.Field("lineCycleScaleUpCurve", &Dance::lineCycleScaleUpCurve);
  t.Field("lineCycleScaleUpDownCurve", &Dance::lineCycleScaleUpDownCurve);
}

SymbolHighlightScaleAnimation::SymbolHighlightScaleAnimation() {
  Curve upAndDown(std::vector<Curve::Key>{{0, 0}, {0.5f, 1}, {1, 0}});
  winScaleUpCurve = winScaleUpDownCurve = upAndDown;
  lineCycleScaleUpCurve = lineCycleScaleUpDownCurve = upAndDown;
}

void SymbolHighlightScaleAnimation::OnCreated() {
  originalPosition_ = Owner()->Position();
  originalScale_ = Owner()->Scale();
}

void SymbolHighlightScaleAnimation::OnEnabled() {
  Stop(running_);
  Owner()->SetPosition(originalPosition_);
  Owner()->SetScale(originalScale_);
}

void SymbolHighlightScaleAnimation::SetReel(int reelNum, int rowNum, float popoutEffectMultiplier) {
  const MachineFront& machine = PlayedMachine();
  reelNumber_ = reelNum;
  float x = static_cast<float>(reelNum) / static_cast<float>(machine.numberOfReels);
  float y = static_cast<float>(rowNum) / static_cast<float>(machine.numberOfRows);
  if (MachineLook::Current().reelsPerLine > 0) popoutEffectMultiplier = 0;
  popoutOffset_ = originalPosition_ + Vec3(x - 0.5f, 0.5f - y) * popoutEffectMultiplier;
}

void SymbolHighlightScaleAnimation::Play(bool winBurst) {
  Stop(running_);
  if (!IsActive() || highlightStyleOption == HighlightStyle::None) return;
  bool up = highlightStyleOption == HighlightStyle::ScaleUp;
  if (winBurst) {
    running_ =
        Start(Animate(up ? winScaleUpCurve : winScaleUpDownCurve, winBurstScale, winBurstDuration));
  } else {
    running_ = Start(Animate(up ? lineCycleScaleUpCurve : lineCycleScaleUpDownCurve,
                             lineCycleScale / 2, lineCycleDuration * 2));
  }
}

Routine SymbolHighlightScaleAnimation::Animate(Curve curve, float scale, float seconds) {
  Owner()->SetScale(originalScale_ + Vec3(1, 1, 1) * (curve.At(0) * scale));
  co_await NextFrame();
  if (staggerAnimDelay > 0.001f) {
    co_await Seconds(staggerAnimDelay * static_cast<float>(reelNumber_));
  }
  for (float t = 0; t < 1;) {
    t += Time::Delta() / std::max(seconds, 0.001f);
    Show(curve.At(std::min(t, 1.f)), scale);
    co_await NextFrame();
  }
}

void SymbolHighlightScaleAnimation::Show(float amount, float scale) {
  Owner()->SetPosition(Lerp(originalPosition_, popoutOffset_, std::clamp(amount, 0.f, 1.f)));
  Owner()->SetScale(originalScale_ + Vec3(1, 1, 1) * (amount * scale));
}
