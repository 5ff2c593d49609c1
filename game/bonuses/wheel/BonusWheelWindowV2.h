#pragma once
// The bonus wheel's screen. The free spin ends in a bill (wheel, VIP bonus, total) that the player
// collects; an extra spin pays by itself. A result that was left uncollected is spun to once more.
#include "core/Decimal.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

class Button;
class CurrencyStatView;
class Label;
class Particles;
class SpinWheel;
class TickUpLabel;

class BonusWheelWindowV2 : public ConnectionlessPopupSingleton<BonusWheelWindowV2> {
 public:
  static void Describe(ClassTable<BonusWheelWindowV2>& t);
  enum class BonusWheelState { DEFAULT, PURCHASED_SPINS, FREE_SPIN, COLLECTING_REWARD };

  void PrepareWheel();  // as soon as it rests

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  static BonusWheelState UpdateState();
  void UpdateView(BonusWheelState state);
  void BonusWheelUpdate();
  void UpdateLogic();
  void EnableCurrencyStats(bool hold);
  void SetButtonsUsable(bool usable);
  void Run(Routine course);

  void OnSpinButton();
  void OnMoreSpinsButton();
  void OnCollectButton();
  void OnDisableWindow() { SetActive(false); }

  Routine SpinToResult();
  Routine ShowLoginBonus();
  Routine AfterLoginBonus();
  Routine CollectPurchasedSpinBonus();

  Ref<Object> purshasedSpinSection, freeSpinSection, collectRewardSection, winAmountSection;
  Ref<Object> luckSection;  // while a free spin turns
  Ref<Object> restSection;  // while there is no spin
  Ref<Button> spinButton, moreSpinsButton, homeButton;
  Ref<Label> timerLabel;
  Ref<SpinWheel> spinWheel;
  Ref<CurrencyStatView> currencyStats;
  Ref<Particles> coinLauncher;
  std::string coinLauncherSound;
  // The bill of a free spin.
  Ref<Object> collectButton;
  Ref<TickUpLabel> spinBonusLabel, vipBonusLabel, totalLoginLabel;
  Ref<Label> vipLevelNameLabel;
  // Extra spins.
  Ref<TickUpLabel> amountLabel;
  Ref<Label> spinsRemainingLabel;

  BonusWheelState currentState = BonusWheelState::DEFAULT;
  bool isSpinning = false;
  bool isWheelStale_ = true;
  RoutineHandle course_;  // from a tap on SPIN until the screen is at rest again
};
