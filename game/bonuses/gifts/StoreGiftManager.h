#pragma once
// A few free coins that wait in the store, again and again: a share of the cheapest package.
#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class StoreGiftManager : public SelfGeneratingSingleton<StoreGiftManager> {
 public:
  static void Describe(ClassTable<StoreGiftManager>& t);
  static constexpr const char* pref_key = "strgft_lstcllct";  // the next time, in spite of its name

  static bool IsInitialized();
  static bool ReadyToCollect() { return IsInitialized() && GetTimeSpanRemaining() < TimeSpan(); }
  static TimeSpan GetTimeSpanRemaining();
  Decimal GetCollectAmount() const;
  void HandleCollect();  // ready or not
  void HardReset();

  void OnStart() override;

 private:
  void ReadKnobs();
  void SetNextCollectTime(DateTime utc);

  double ResetSeconds = 720;
  Decimal BaseDenominator = 400;
  DateTime NextCollectTime;
  bool loaded_ = false;
};
