#pragma once
// The place and the prize of a finished tournament: to be collected, or taken to the multiplier
// wheel first.
#include <vector>

#include "game/tournaments/rules/BYOCTournament.h"
#include "runtime/scene/Component.h"

class Label;

class TournamentResultsPopUp : public Component {
 public:
  static void Describe(ClassTable<TournamentResultsPopUp>& t);

  Ref<Label> placeLabel, perkLabel;
  Ref<Object> increaseRewardButton, emergencyEscapeButton;

  void OnEnabled() override;

 protected:
  TournamentRef byocTournament;

 private:
  void Collect();
  void Pay();
  void IncreaseReward();
  void Continue();  // collects without ado
};

// With what each bracket was paid. On autospin it collects by itself.
class TournamentResultsPopUpWithRankings : public TournamentResultsPopUp {
 public:
  static void Describe(ClassTable<TournamentResultsPopUpWithRankings>& t);

  std::vector<Ref<Label>> brackets;
  Ref<Object> ownBracket;  // moves behind the player's

  void OnEnabled() override;
  void OnDisabled() override { CancelCall("Collect"); }
};
