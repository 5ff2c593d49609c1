#pragma once
// A machine type's own display of how its free spins stand: how many remain, what they have won.
#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class CountUpLabel;
class Label;
class TweenPosition;

class FreeSpinStatusUI : public Component {
 public:
  virtual void Show() = 0;
  virtual void EndFreeSpin() = 0;
  virtual void SetSpinsRemainingLabel(int spins) = 0;
  virtual void SetTotalWinLabel(const Decimal& totalWin) = 0;
  virtual Object* freeSpinCoinDestination() const { return nullptr; }  // coins of a win fly there
  virtual TweenPosition* spinHUDTween() const { return nullptr; }      // from shown to hidden
};

// Counts the stars that reach it while a spin runs.
class FreeSpinStatusUIEgypt : public FreeSpinStatusUI {
 public:
  static void Describe(ClassTable<FreeSpinStatusUIEgypt>& t);
  Ref<Label> spinsRemainingLabel;
  Ref<CountUpLabel> spinsTotalWonLabel;
  Ref<Object> coinDestination;
  Ref<TweenPosition> hudTween;

  void Show() override { SetActive(true); }
  void EndFreeSpin() override { SetActive(false); }
  void SetSpinsRemainingLabel(int spins) override;
  void SetTotalWinLabel(const Decimal& totalWin) override;
  Object* freeSpinCoinDestination() const override { return coinDestination; }
  TweenPosition* spinHUDTween() const override { return hudTween; }

  void OnAddRemainingNumber();
  void OnCreated() override;

 private:
  int spins_ = 0;
};

inline constexpr Notice<int> kAddRemainingNumber{"OnAddRemainingNumber", "added"};
