#pragma once
// Brass Star Railway. What Brassfell draws on its symbols, and what all its screens share.
#include "core/ClassTableFwd.h"
#include "machines/BrassStarRailway/BrassfellSlotMachine.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

// None while another machine is played.
const BrassfellSlotMachine* PlayedBrassfell();

// A prize: its amount in a few figures, or the badge of its jackpot.
class BrassfellPrizeLabel : public Component {
 public:
  static void Describe(ClassTable<BrassfellPrizeLabel>& t);
  Ref<Label> value;
  Ref<Sprite> jackpot;

  void Show(const BrassfellSlotMachine::Prize& prize);
};

// Beats three times on the one cell that has no star yet.
class BrassfellCollectLastSymbolFX : public Component {
 public:
  static void Describe(ClassTable<BrassfellCollectLastSymbolFX>& t);
  void OnEnabled() override { playTimers_ = 3; }

 private:
  void OnAnimationComplete();
  int playTimers_ = 0;
};
