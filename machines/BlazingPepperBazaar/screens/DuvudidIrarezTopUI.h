#pragma once
// Blazing Pepper Bazaar. The table of a machine on which the number of jackpot symbols names the
// pool. The row that wins is lit, and grows large over the reels when the spin has ended.
#include <string>

#include "game/machine_screens/base/JackpotTable.h"
#include "runtime/motion/Curve.h"

class DuvudidIrarezWinInfo : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<DuvudidIrarezWinInfo>& t);

  Ref<JackpotPayoutGroup> payoutGroup;
  Ref<Object> hold;  // on while what follows by itself waits for the sign
  float stage1Duration = 0.9f, delayDuration = 2, stage2Duration = 0.3f;
  Curve ease1 = Ease::QuartOut, ease2 = Ease::BackIn;

  void SetupUI(const std::string& count, const std::string& payout);
  // Points of the world. It stays until the player spins. Free spins and autospin wait until it
  // has been read.
  void TweenIn(Vec3 start, Vec3 end, bool isFreeSpin);
  void TweenOut();

  void OnCreated() override { Hide(); }
  void OnSpinStarted(const Notification&) override;

 private:
  void Hide();
};

class DuvudidIrarezTopUI : public JackpotTable {
 public:
  static void Describe(ClassTable<DuvudidIrarezTopUI>& t);

  Ref<DuvudidIrarezWinInfo> winGroup;
  Ref<Object> animEndPosition;
  std::string jackpotSound;

  void OnSpinStarted(const Notification&) override;
  void OnBetSelectionChange(const Notification&) override;
  void OnSlotsEngine_SpinEnded(const Notification&) override;
  void OnSpinEnded(const Notification&) override;

 private:
  bool hasWinToShow_ = false;
};
