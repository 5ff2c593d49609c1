#pragma once
// While locked symbols are respun, the control bars make way for the respins that are left and what
// has been gathered. A machine's own is built on "pools/Respins" and named in its
// AdditionalMachineUI. As it stands it follows a HoldAndRespinSlotMachine.
#include <vector>

#include "core/Decimal.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"

class CountUpLabel;
class Label;

class RespinIndicator : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<RespinIndicator>& t);

  Ref<Object> scaleRoot;     // all that is shown
  Ref<Object> announcement;  // of that; respins from an earlier visit go on without it
  std::vector<Ref<Label>> respinsRemainingLabels;
  std::vector<Ref<CountUpLabel>> spinsTotalWonLabel;
  float respinDelay = 0;  // seconds that the first respin waits for the announcement

  void Show();
  void Hide();

  void Init() override { Hide(); }
  void OnSpinStarted(const Notification&) override;
  void OnSpinEnded(const Notification&) override;

 protected:
  virtual Decimal Total() const;

 private:
  void Refresh();

  int shownRespins_ = 0;
};
