#pragma once
// Decides what the player sees and hears when a spin has won: a sound as large as the win, or one
// of three celebrations; then the coins fly. While a celebration shows, the engine is held by the
// overlay "ReelsManager.PlayWinEffects".
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"

class SlotMachine;

class WinEffects : public SceneSingleton<WinEffects> {
 public:
  static void Describe(ClassTable<WinEffects>& t);

  int bigWinOverride = 0;  // staff: 1 and more is the level of every big win
  static constexpr int multiplierWheelThreshold = 75;  // in packages of 1.99

  void PlayWinEffects();
  void PlayAfterBigWinEffects();
  // Every celebration calls it when it is gone, however it went.
  static void OnWindowClosed();
  void OnBigWinComplete();
  void HandleMultiplierClosed(const Decimal& totalReward);

  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  void PlayWinSound();
  void PlayBigWin();
  bool OfferMultiplierWheel(int level);
  void SaveRecord();
  void HoldToasts(bool held);
  void OnSpinEnded() { HoldToasts(false); }

  Ref<Object> window_;  // the celebration that shows or waits for its turn
  int missing_ = 0;     // frames since it does neither
  bool toastsHeld_ = false;
};
