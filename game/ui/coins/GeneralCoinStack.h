#pragma once
// A prize as a row of coin piles that build up, glow, and fly to the balance; for reward panels.
//
//   <Object name="Prize" base="coins/Row"/>       row->BuildStacks(1500, 1.7f);
//   row->CashOutStacks(2);
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Slot.h"
#include "runtime/motion/Ease.h"
#include "runtime/scene/Component.h"
#include "runtime/sound/Sound.h"

class GeneralCoinStack;
class GeneralCoinStackManager;
class Particles;

class FlyingCoin : public Component {
 public:
  Ref<GeneralCoinStack> mGeneralCoinStack;
  void SetupEnter(Ease method, float fallIntervalTime, int index);  // 0 is the lowest
  void SetupExit(Ease method, int index);
  void CleanTweens();
  void OnDisabled() override { CleanTweens(); }
};

class GeneralCoinStack : public Component {
 public:
  static void Describe(ClassTable<GeneralCoinStack>& t);

  int numberOfCoins = 15, baseDepth = 16;
  float coinSpacing = 8;
  float cashOutDelay = 0, CashOutSpeed = 5, flyTime = 0.8f;
  float fallTime = 1, fallInterval = 0.05f;  // of a coin; from the first to the last
  Vec3 fallStartOffset{0, 400, 0};
  int randomX = 3;
  std::string coinTemplate;              // the currency's, unless told otherwise
  Ref<Object> cashOutTarget;             // the object tagged "CoinDestinationParticle", likewise
  Ref<Particles> coinCollectedParticle;  // the balance's sparks, likewise

  void CreatePool();
  void Init();  // the coins fall
  void CashOut();
  void Clear();
  void ChangeCashOutTarget(Object* newTarget) { cashOutTarget = newTarget; }
  void ResetToDefaultPosition() { cashOutTarget = myCashOutTarget_; }
  void OnCollectBonusReady();
  void PlayEffect();  // a coin has arrived

  void OnCreated() override { CreatePool(); }
  void OnEnabled() override { CheckCashOutTarget(); }
  void OnStart() override { CheckCashOutTarget(); }
  void OnDestroyed() override;

 private:
  GeneralCoinStackManager* GCSM() const;
  void CheckCashOutTarget();
  void CheckIntegrity();

  std::vector<Ref<FlyingCoin>> coins_;
  Ref<Object> myCashOutTarget_;  // stays where the target was, should that slide away
  bool ready_ = false;
};

class GeneralCoinStackManager : public Component {
 public:
  static void Describe(ClassTable<GeneralCoinStackManager>& t);

  std::vector<Ref<GeneralCoinStack>> coinStacks;  // the highest first
  std::string groundHitSound, coinEndSound;
  int minAmt = 25, maxAmt = 48;
  float stackVariance = 5;
  float defaultCoins = 0;  // above 0: the piles fall at the start, as the template has them
  float particleStrength = 10;
  bool disableParentPanelWhenFinished = false;
  // Each may be missing. The glow needs three piles.
  Ref<Particles> sparkles;
  Ref<Object> coinGlow, buttonGlow;
  Ref<Panel> parentPanel;

  void BuildStacks(const Decimal& creditsAmount, float glowStrength);
  void BuildStacksPreset(int num);  // 1 to 6
  void PlayDefaultStackAnimation();
  void PlayStackAnimation(const Decimal& amt);  // of a spin's win; cashes out by itself
  void SetCoinGlow(float strength);

  void CashOutStacks();
  void CashOutStacks(float delay) { CallLater("CashOutStacks", delay); }
  void CancelAutoCashOut() { Start(CancelNextFrame()); }
  void ClearStacks();
  void ChangeCashOutTarget(Object* target, bool delayOneFrame = false);
  void ResetToDefaultPosition();
  void FirstCoinInAStackReachedDestination();

  void OnStart() override;
  void OnDisabled() override { landing_.FadeOut(0.1f); }
  void OnAppQuit() override { CancelCalls(); }

 private:
  Routine CancelNextFrame();
  Routine ChangeTargetNextFrame(Ref<Object> target);
  void PlayGroundHitSound();
  void StopSound();
  void DisableParentPanel();

  bool keepDefaultCoins_ = false, firstStackReachedDestination_ = false;
  SoundHandle landing_;
};

// What piles ask of the machine screen.
struct GeneralCoinSlots {
  static inline constinit Slot<Particles*()> scoreParticle;
  static inline constinit Slot<bool()> IsSpinHurried;  // stopped by the player, and no big win
};
