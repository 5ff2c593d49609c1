#pragma once
// A few free coins that wait in the store, again and again: a share of the cheapest package.
#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class StoreGiftManager : public SelfGeneratingSingleton<StoreGiftManager> {
 public:
  static void Describe(ClassTable<StoreGiftManager>& t);

  static bool IsInitialized();
  static bool ReadyToCollect() { return IsInitialized() && GetTimeSpanRemaining() < TimeSpan(); }
  static TimeSpan GetTimeSpanRemaining();
  Decimal GetCollectAmount() const;
  void HandleCollect();  // ready or not
  void HardReset();

  void OnStart() override;

 private:
  void ReadKnobs();

  double ResetSeconds = 720;
  Decimal BaseDenominator = 400;
  bool loaded_ = false;
};
