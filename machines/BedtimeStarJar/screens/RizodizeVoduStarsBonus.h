#pragma once
// Bedtime Star Jar. The jar of the free spins. Stars fly into it from the reels; after the last
// spin they fly on to the total, one by one, each with its share of their pay, and only then does
// the result open.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class CountUpLabel;
class FlyToTarget;
class Label;
class Particles;

// The star that flies from the jar to the total.
class DudazazoStarAnimationHandler : public Component {
 public:
  static void Describe(ClassTable<DudazazoStarAnimationHandler>& t);

  Ease easeType = Ease::CircInOut;
  Ref<Object> staticStarCountUI, dynamicStarUI;
  Ref<Particles> burst;
  std::vector<Ref<Object>> nodes;
  float duration = 1;
  float extraWaitBetween = 0.15f;
  float delay = 0.5f;  // after the last one

  void PlayTween();
  void OnEnabled() override;

 private:
  Routine Fly(std::vector<Vec3> points);
};

class RizodizeVoduStarsBonus : public Component {
 public:
  static void Describe(ClassTable<RizodizeVoduStarsBonus>& t);

  Ref<Label> spinsRemainingLabel, freeSpinBonusLabel;
  Ref<CountUpLabel> totalWonLabel;
  std::string flyingMGTemplate;
  Ref<Object> flyingMGParentGroup, flyingMGMidPoint, flyingMGFlyToEnd;
  Ref<DudazazoStarAnimationHandler> animationHandler;
  Ref<Object> freeSpinCoinDestination;  // the coins of a win fly there
  std::vector<Ref<Object>> starsInJar;  // as many as it has room for
  Ref<Object> skipButton;               // from the count to its sum

  void Show() { SetActive(true); }
  void SetSpinsRemainingLabel(int spins);
  void UpdateTotalWinningLabel();
  void UpdateBonusLabel();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnSpinEnded();
  void FlyStarsIn();
  void OnStarArrived();
  void ShowStars(int count);
  void ShowTotalWithout(int stars);
  Routine CountDown();
  void Skip();

  std::vector<Ref<FlyToTarget>> flyingMGList_;  // one for each cell
};
