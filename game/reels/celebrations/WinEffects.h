#pragma once
// Decides what the player sees and hears when a spin has won: a sound as large as the win, or one
// of three celebrations; then the coins fly. While a celebration shows, the engine is held by the
// overlay "ReelsManager.PlayWinEffects".
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"

class WinEffects : public SceneSingleton<WinEffects> {
 public:
  static void Describe(ClassTable<WinEffects>& t);

  int bigWinOverride = 0;  // staff: 1 and more is the level of every big win
  static constexpr int multiplierWheelThreshold = 75;  // in packages of 1.99

  static Routine CacheWindows();  // a first big win must not stutter

  // Which of the three celebrations counts up this spin's win; 0: none.
  int Celebration() const;
  bool IsCelebrated() const { return Celebration() > 0; }
  bool CoversReels() const { return Celebration() == 3; }               // at once, and for long
  bool SendsCoins() const { return IsCelebrated() && !CoversReels(); }  // of its own, to the purse
  static inline bool Hack_SpareMeProlongedBigWinPopups = false;         // staff: none is
  void PlayWinEffects();
  void PlayAfterBigWinEffects();
  void HoldFor(Object* window);  // queues a celebration; the spin's end waits until it has closed
  void SaveRecord();             // if this is the machine's best win
  // Every celebration calls it when it is gone, however it went.
  static void OnWindowClosed();
  void OnBigWinComplete();
  void HandleMultiplierClosed(const Decimal& totalReward);

  void PlayCoinStackAnimation();
  void PlayCoinStackAnimation(const Decimal& winAmt, bool AutoCashOutStacks);
  static void CashOutStacks(Object* target = nullptr);  // none: to the balance

  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void PlayWinSound();
  void PlayBigWin(int level);
  bool OfferMultiplierWheel(int level);
  Routine ShowMultiplierWheel();
  void AutoCashOut();
  void HoldToasts(bool held);
  void OnSpinEnded() { HoldToasts(false); }

  Ref<Object> window_;  // the celebration that shows or waits for its turn
  int missing_ = 0;     // frames since it does neither
  bool isWheelDue_ = false;
  Decimal offeredWin_;  // to the wheel; it has been paid
  bool toastsHeld_ = false;
};
