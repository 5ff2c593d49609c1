#include "game/reels/effects/ReelFXTypeAnticipation.h"

#include <algorithm>

#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "runtime/input/Keys.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ReelFXTypeAnticipation, ReelFXType)

void ReelFXTypeAnticipation::Describe(ClassTable<ReelFXTypeAnticipation>& t) {
  t.Field("effectRootsLine", &ReelFXTypeAnticipation::effectRootsLine);
  t.Field("effectRootsFeature", &ReelFXTypeAnticipation::effectRootsFeature);
  t.Field("effectRootsJackpot", &ReelFXTypeAnticipation::effectRootsJackpot);
  t.Field("intensity", &ReelFXTypeAnticipation::intensity);
}

namespace {
// Which of its looks each kind of suspense takes.
constexpr int kLine = 1, kFeatureOnSpin = 3, kFeatureWhenReached = 4, kJackpot = 2;
constexpr float kFadeOut = 1.25f;
constexpr float kStrongest = 10;
}  // namespace

void ReelFXTypeAnticipation::OnCreated() {
  for (StateMachine* animator : Owner()->GetAllBelow<StateMachine>(Inactive::Include)) {
    animators_.emplace_back(animator);
  }
}

void ReelFXTypeAnticipation::PlayWithTimeScale(float effectTimeScale) {
  StopAll();  // a fade-out of the last time
  Play();
  float strength = std::clamp(intensity * effectTimeScale, 1.f, kStrongest);
  ActivateCorrectEffectRoot();
  float glow = (strength - 1) / kStrongest;
  if (glow < 0.1f)
    SetAnimatorFloat("Intensity", glow);
  else
    Start(FadeIntensity(glow, 1.2f * glow));
}

// By the console or by a number key that is held, 1 for the first; shift adds ten. Else -1.
static int LookChosenByStaff() {
  constexpr std::string_view kKeys = "1234567890";
  if (!CompanyDevices::CompanyDevice()) return -1;
  int look = ReelFXRoot::reelFXAnticipationDebugOverride;
  for (int i = 0; look < 0 && i < std::ssize(kKeys); ++i) {
    if (Keys::IsHeld(kKeys.substr(i, 1))) look = i;
  }
  bool isShifted = Keys::IsHeld("Left Shift") || Keys::IsHeld("Right Shift");
  return look >= 0 && isShifted ? look + 10 : look;
}

void ReelFXTypeAnticipation::ActivateCorrectEffectRoot() {
  const ReelSpinModifier& modifier =
      SlotsEngine::Instance()->machine()->reelSpinModifiers[reelNumber];
  const int chosen = LookChosenByStaff();
  int number = 0;
  bool isOverridden = false;
  for (auto* roots : {&effectRootsLine, &effectRootsFeature, &effectRootsJackpot}) {
    for (Object* root : *roots) {
      bool isChosen = number++ == chosen;
      root->SetActive(isChosen);
      if (isChosen) ReelFXRoot::debugInfo = root->Name() + " [Override]";
      isOverridden |= isChosen;
    }
  }
  if (isOverridden) return;
  auto show = [](const std::vector<Ref<Object>>& roots, int look) {
    if (roots.empty()) return;
    Object* root = roots[look % roots.size()];
    root->SetActive(true);
    ReelFXRoot::debugInfo = root->Name();
  };
  bool isOnSpin = modifier.effectTiming == ReelSpinEffectTiming::ON_SPIN;
  switch (modifier.effect) {
    case ReelSpinEffect::LINE_ANTICIPATE:
      return show(effectRootsLine, kLine);
    case ReelSpinEffect::FEATURE:
      return show(effectRootsFeature, isOnSpin ? kFeatureOnSpin : kFeatureWhenReached);
    case ReelSpinEffect::JACKPOT:
      return show(effectRootsJackpot, kJackpot);
    case ReelSpinEffect::NONE:
      break;
  }
}

void ReelFXTypeAnticipation::Stop() {
  if (!isPlaying_ || !IsActive()) return;
  isPlaying_ = false;
  StopAll();
  SetAnimatorTrigger("Stop");
  for (auto* part : Owner()->GetAllBelow<ReelFXSubEffect>()) part->OnFinale();
  Start(FadeOut(kFadeOut));
}

Routine ReelFXTypeAnticipation::FadeIntensity(float toValue, float duration) {
  for (float t = 0; t < 1;) {
    t = std::min(1.f, t + Time::Delta() / duration);
    SetAnimatorFloat("Intensity", t * toValue);
    co_await NextFrame();
  }
}

Routine ReelFXTypeAnticipation::FadeOut(float duration) {
  co_await Seconds(duration);
  SetActive(false);
}

void ReelFXTypeAnticipation::SetAnimatorFloat(const char* valueName, float value) {
  for (StateMachine* animator : animators_) {
    if (animator->IsActive()) animator->Set(valueName, value);
  }
}

void ReelFXTypeAnticipation::SetAnimatorTrigger(const char* triggerName) {
  for (StateMachine* animator : animators_) {
    if (animator->IsActive()) animator->Trigger(triggerName);
  }
}
