#pragma once
// For the big spenders: a quarter of their largest purchase is set aside, and given once when they
// run low. It stays stored until it is collected, whatever happens to its popup.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

class OtherWindowsManager;

class ConsolationAward : public Component {
 public:
  static void Describe(ClassTable<ConsolationAward>& t);

  static bool TryShowConsolation();  // true when its popup comes
  // Without an out-of-credits flow: when an award waits, it is tried at the end of this spin.
  static bool GetReadyToGrantLowCreditAward();

  static bool PlayerIsWhale();
  static float EstimatedCreditsPurchased();
  static Decimal StoredLowCreditsAward();
  static void SetStoredLowCreditsAward(const Decimal& amount);

  void OnCreated() override;

 private:
  static constexpr Decimal consolationAwardPercentage = 0.25_d;

  void OnPurchaseCompleted(const Notification& notice);
  void OnSpinEnded();

  static inline bool waitingToShowAtSpinEnd = false;
};

class ConsolationAwardPopup : public Component {
 public:
  static void Describe(ClassTable<ConsolationAwardPopup>& t);

  void Show(const Decimal& creditsAmount);
  bool showing() const;  // or waiting for its turn
  void collectButtonPressed();

 private:
  Decimal creditsToGive;
  Ref<OtherWindowsManager> queue_;
};
