/*
 * Shows one of several looks for a reel in suspense and drives the animators' intensity.
 * PlayWithTimeScale picks the look from the reel's spin modifier, unless a staff override names
 * one, and then sets or fades in the glow. Stop triggers the ending and the finale particles, but
 * leaves the object active until FadeOut is through. Both fades are routines, and StopAll ends
 * them before the next phase begins.
 */
#include "game/reels/effects/ReelFXTypeAnticipation.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXTypes.h"
#include "runtime/input/Keys.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ReelFXTypeAnticipation, ReelFXType)

void ReelFXTypeAnticipation::Describe(ClassTable<ReelFXTypeAnticipation>& t) {
  t.Field("effectRootsLine", &ReelFXTypeAnticipation::effectRootsLine);
  t.Field("effectRootsFeature", &ReelFXTypeAnticipation::effectRootsFeature);
  t.Field("effectRootsJackpot", &ReelFXTypeAnticipation::effectRootsJackpot);
  t.Field("finaleParticles", &ReelFXTypeAnticipation::finaleParticles);
  t.Field("intensity", &ReelFXTypeAnticipation::intensity);
}

namespace {
// Which of its looks each kind of suspense takes.
constexpr int kLine = 1, kFeatureOnSpin = 3, kFeatureWhenReached = 4, kJackpot = 2;
constexpr float kFadeOut = 1.25f;
// Both the upper limit of the strength and the divisor of the glow, which therefore runs from 0 to
// 0.9.
constexpr float kStrongest = 10;
}  // namespace

void ReelFXTypeAnticipation::OnCreated() {
  // Inactive looks are included, because the list is made once and the look to show changes later.
  for (StateMachine* animator : Owner()->GetAllBelow<StateMachine>(Inactive::Include)) {
    animators_.emplace_back(animator);
  }
}

void ReelFXTypeAnticipation::PlayWithTimeScale(float effectTimeScale) {
  StopAll();  // a fade-out of the last time
  Play();
  float strength = std::clamp(intensity * effectTimeScale, 1.f, kStrongest);
  // The look comes before the intensity, since SetAnimatorFloat skips inactive animators.
  ActivateCorrectEffectRoot();
  // Intensity 2 at time scale 3 gives strength 6 and a glow of 0.5, reached in 0.6 seconds. A glow
  // below 0.1 is set at once, which also keeps a duration of zero out of FadeIntensity.
  float glow = (strength - 1) / kStrongest;
  if (glow < 0.1f)
    SetAnimatorFloat("Intensity", glow);
  else
    Start(FadeIntensity(glow, 1.2f * glow));
}

// Shows that one alone, if there is one.
bool ReelFXTypeAnticipation::Enable(const Object* look, std::string_view why) {
  // With a null look no root matches: all are hidden, playing_ stays null and the result is false.
  playing_ = nullptr;
  for (Object* root : Looks()) {
    root->SetActive(root == look);
    if (root == look) playing_ = root;
  }
  if (playing_) ReelFXRoot::debugInfo = Str(playing_->Name(), " [", why, "]");
  return playing_ != nullptr;
}

// The override counts through this order. With 5 line looks, number 5 is the first feature look.
std::vector<Ref<Object>> ReelFXTypeAnticipation::Looks() const {
  std::vector<Ref<Object>> looks = effectRootsLine;
  looks.insert(looks.end(), effectRootsFeature.begin(), effectRootsFeature.end());
  looks.insert(looks.end(), effectRootsJackpot.begin(), effectRootsJackpot.end());
  return looks;
}

bool ReelFXTypeAnticipation::IsUsingCheatOverride() {
  if (!CompanyDevices::CompanyDevice()) return false;
  int number = ReelFXRoot::reelFXAnticipationDebugOverride;
  // Keys count only while no override is set. Key 1 gives 0, and key 0 comes tenth and gives 9.
  // Shift adds 10 in either case, and a number beyond the last look falls back to the normal
  // choice.
  for (int key = 1; key <= 10 && number < 0; ++key) {
    if (Keys::IsHeld(Str(key % 10))) number = key - 1;
  }
  if (number < 0) return false;
  if (Keys::IsHeld("Left Shift") || Keys::IsHeld("Right Shift")) number += 10;
  std::vector<Ref<Object>> looks = Looks();
  return number < std::ssize(looks) && Enable(looks[number], "Override");
}

void ReelFXTypeAnticipation::ActivateCorrectEffectRoot() {
  if (IsUsingCheatOverride()) return;
  // The reel number is used as an index here, so it must be a reel of the played machine before
  // the effect plays.
  const ReelSpinModifier& modifier = PlayedMachine().reelSpinModifiers[reelNumber];
  auto show = [this](const std::vector<Ref<Object>>& roots, int look, std::string_view why) {
    // The remainder keeps the wanted look within a shorter list: with 3 feature looks, 4 becomes
    // 1. An empty list hides every look.
    Enable(roots.empty() ? nullptr : roots[look % roots.size()].Get(), why);
  };
  bool isOnSpin = modifier.effectTiming == ReelSpinEffectTiming::ON_SPIN;
  switch (modifier.effect) {
    case ReelSpinEffect::LINE_ANTICIPATE:
      return show(effectRootsLine, kLine, "Anticipate: Line");
    case ReelSpinEffect::FEATURE:
      return show(effectRootsFeature, isOnSpin ? kFeatureOnSpin : kFeatureWhenReached,
                  "Anticipate: Feature");
    case ReelSpinEffect::JACKPOT:
      return show(effectRootsJackpot, kJackpot, "Anticipate: Jackpot");
    case ReelSpinEffect::NONE:
      return show({}, 0, "");
  }
}

void ReelFXTypeAnticipation::Stop() {
  // Repeated calls end here; otherwise each would restart the finale and the fade-out.
  if (!isPlaying_ || !IsActive()) return;
  isPlaying_ = false;
  StopAll();
  SetAnimatorTrigger("Stop");
  auto* own = playing_ ? playing_->Get<ReelFXSubEffect>() : nullptr;
  // A look with finale particles of its own plays those in place of the shared ones.
  if (own && own->finaleParticles) {
    own->OnFinale();
  } else {
    for (Particles* burst : finaleParticles) burst->Play();
  }
  Start(FadeOut(kFadeOut));
}

Routine ReelFXTypeAnticipation::FadeIntensity(float toValue, float duration) {
  for (float t = 0; t < 1;) {
    // The cap at 1 makes the last step land exactly on toValue, however long the frame was. The
    // duration must be above zero.
    t = std::min(1.f, t + Time::Delta() / duration);
    SetAnimatorFloat("Intensity", t * toValue);
    co_await NextFrame();
  }
}

Routine ReelFXTypeAnticipation::FadeOut(float duration) {
  // The object stays active this long so that the ending can be seen, although isPlaying_ is
  // already false.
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
