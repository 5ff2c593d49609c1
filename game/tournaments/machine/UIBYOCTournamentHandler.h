#pragma once
// Joins the machine's screen to its tournament: keeps the HUD on the one that runs, takes a
// finished one to its result and pays it, and holds back a player who would walk away from a prize.
// A prize that was left unpaid is offered again at the next machine.
#include "game/app/singletons/SceneSingleton.h"
#include "game/tournaments/rules/BYOCTournament.h"

class GlobalTournamentStatsUI;

class UIBYOCTournamentHandler : public SceneSingleton<UIBYOCTournamentHandler> {
 public:
  static void Describe(ClassTable<UIBYOCTournamentHandler>& t);
  static constexpr int kPopupPriority = 128;
  // `hidden`: the player has left, for the rest of this visit.
  enum class TournamentStatus { disable, hidden, enabled, finished };

  static TournamentRef currentTornament();  // none without a handler, too
  // The one that a popup is about. Without it the popup is closed.
  static TournamentRef ForPopup(Component* popup, bool finished);

  Decimal MultiplierOf(const BYOCTournament& t) const;  // of the wheel and the perk
  Decimal TotalCurrentTournamentPayment() const { return PaymentOf(_currentTournament); }
  Decimal TotalLastFinishedTournamentPayment() const { return PaymentOf(_lastFinishedTournament); }

  void clearAndCollect();  // nothing the second time
  bool CanOfferWheel() const;
  void ShowMultiplierWheel();  // which collects when it closes

  bool confirmBeforeBackToMenu();  // true: the player is being asked
  void LeaveTournament();

  Ref<GlobalTournamentStatsUI> tournamentHUD;
  TournamentStatus status = TournamentStatus::disable;
  bool backToMenuOnLeaving = false;

  void InitSceneSingleton() override;
  void OnStart() override { RefreshTournament(); }

 private:
  void RefreshTournament();
  void StartNewTournament(TournamentRef newTourney);
  void checkTournamentStatus(const TournamentRef& ended);
  void Finish(TournamentRef t);
  Routine ShowResult();
  void GTS_ShowTournamentResult(const Decimal& totalMult);
  Decimal PaymentOf(const TournamentRef& t) const;

  TournamentRef _currentTournament, _lastFinishedTournament;
  Decimal totalWedgeMultiplier = 1;
};
