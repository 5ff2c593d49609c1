#pragma once
// The house's free credits, to be collected or waited for: <Object base="hud/FreeCredits"/>.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

class BonusCreditCheckOffManager;
class CountdownTimerLabel;
class Label;

class BonusCollectButton : public Component {
 public:
  static void Describe(ClassTable<BonusCollectButton>& t);
  Ref<Object> whenReady, whenWaiting;  // one of them shows
  Ref<Label> amountLabel;
  Ref<CountdownTimerLabel> countdown;
  Ref<BonusCreditCheckOffManager> checkOffs;
  bool bringsPurse = false;  // where no balance shows that the coins could fly to
  Event onCollected;         // they have arrived

  void Collect();
  void Refresh();

  void OnEnabled() override;
  void OnDisabled() override { CancelCalls(); }

 private:
  int Times() const;  // the bonus; more after a full row
};
