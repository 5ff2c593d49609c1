#pragma once
// The two questions before a tournament is given up.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

// Asked from the HUD; the player stays at the machine.
class TournamentLeavePopUp : public Component {
 public:
  static void Describe(ClassTable<TournamentLeavePopUp>& t);
  void OnEnabled() override;
  void OnLeaveClicked();
};

// Asked on the way to the lobby, with the prize that would be lost.
class TournamentLossAversionPopUp : public TournamentLeavePopUp {
 public:
  static void Describe(ClassTable<TournamentLossAversionPopUp>& t);
  Ref<Label> placeLabel, rangePlaceLabel, prizeAmountLabel;
  void OnEnabled() override;
};
