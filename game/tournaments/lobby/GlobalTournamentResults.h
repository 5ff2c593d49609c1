#pragma once
// Prizes to be claimed in the lobby, a panel each. It lists what the manager hands to the lobby,
// which today is nothing: the machines pay every prize.
#include "game/tournaments/rules/BYOCTournament.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class GlobalTournamentResults : public Component {
 public:
  static void Describe(ClassTable<GlobalTournamentResults>& t);
  Ref<Object> grid;
  void OnEnabled() override;
};

class TournamentClaimPanel : public Component {
 public:
  static void Describe(ClassTable<TournamentClaimPanel>& t);
  void SetUpPrize(TournamentRef tournament);

  Ref<Label> tournamentNameLabel, placeLabel, prizeAmountLabel;
  Ref<Sprite> cup;

 private:
  void ClaimPrize();

  TournamentRef byocTournament;
  Decimal playerPrize;
};
