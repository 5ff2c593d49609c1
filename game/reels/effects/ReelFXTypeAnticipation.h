#pragma once
// Suspense on a reel that keeps spinning: it may still complete a line, a jackpot or a feature.
// Each has a look of its own; the longer the reel spins, the stronger it glows.
#include <string_view>
#include <vector>

#include "game/reels/effects/ReelFXType.h"

class Particles;
class StateMachine;

class ReelFXTypeAnticipation : public ReelFXType {
 public:
  static void Describe(ClassTable<ReelFXTypeAnticipation>& t);
  void OnCreated() override;

  void PlayWithTimeScale(float effectTimeScale) override;
  void Stop() override;  // with a burst, and gone after a moment

  std::vector<Ref<Object>> effectRootsLine, effectRootsFeature, effectRootsJackpot;
  std::vector<Ref<Particles>> finaleParticles;  // for looks without a ReelFXSubEffect
  float intensity = 1;

 private:
  void ActivateCorrectEffectRoot();
  bool IsUsingCheatOverride();  // the staff choose a look by its number, or hold that key
  bool Enable(const Object* look, std::string_view why);
  std::vector<Ref<Object>> Looks() const;
  Routine FadeIntensity(float toValue, float duration);
  Routine FadeOut(float duration);
  void SetAnimatorFloat(const char* valueName, float value);
  void SetAnimatorTrigger(const char* triggerName);

  std::vector<Ref<StateMachine>> animators_;
  Ref<Object> playing_;  // the look
};
