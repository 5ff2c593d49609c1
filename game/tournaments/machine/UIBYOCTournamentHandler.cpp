/*
 * Runs a small state machine between the tournament manager and the machine's windows.
 * RefreshTournament picks what to show, and an unpaid result goes ahead of a running tournament.
 * Finish moves to `finished` and opens a result window between spins; from there either the window
 * or the wheel's callback ends in clearAndCollect, which pays, resets the multiplier and refreshes
 * again, so several unpaid results follow one another. The status is the guard throughout: it
 * keeps a prize from being paid twice and a pending result from being replaced.
 */
#include "game/tournaments/machine/UIBYOCTournamentHandler.h"

#include <functional>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/multiplier/MultiplierWheelManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ButtonBackToMenu.h"
#include "game/tournaments/machine/GlobalTournamentStatsUI.h"
#include "game/tournaments/machine/TournamentJackpotPopUp.h"
#include "game/tournaments/machine/TournamentLeavePopUps.h"
#include "game/tournaments/machine/TournamentResultSale.h"
#include "game/tournaments/machine/TournamentResultsPopUp.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"

using Popups = ConnectionlessPopupManager;

REGISTER_COMPONENT(UIBYOCTournamentHandler, Component)
void UIBYOCTournamentHandler::Describe(ClassTable<UIBYOCTournamentHandler>& t) {
  using Self = UIBYOCTournamentHandler;
  t.Field("tournamentHUD", &Self::tournamentHUD);
}

FILL_SLOTS {
  LeaveOfferSlots::ConfirmLeavingTournament =
      UIBYOCTournamentHandler::IfThere<&UIBYOCTournamentHandler::confirmBeforeBackToMenu>();
}

TournamentRef UIBYOCTournamentHandler::currentTornament() {
  return Instance() ? Instance()->_currentTournament : nullptr;
}

TournamentRef UIBYOCTournamentHandler::ForPopup(Component* popup, bool finished) {
  const auto* self = Instance();
  TournamentRef t = !self      ? nullptr
                    : finished ? self->_lastFinishedTournament
                               : self->_currentTournament;
  if (t) return t;
  Log::Error(
      Str("[TournamentResultsPopup (BYOCTournament)] - A tournament just completed while the "
          "player is in the game scene, but the ",
          finished ? "lastFinishedTournament" : "currentTournament", " reference is null."));
  // A caller has to stop on null, because its popup is already switched off by then.
  popup->SetActive(false);
  return nullptr;
}

// Whether to leave a tournament is asked only while that one runs.
static void PutQuestionsAway() {
  Popups::PutAway<TournamentLeavePopUp>();
  Popups::PutAway<TournamentLossAversionPopUp>();
}

// --- following the manager

void UIBYOCTournamentHandler::InitSceneSingleton() {
  if (auto* manager = BYOCTournamentManager::Instance()) {
    manager->onEnded.Add(this, [this](const TournamentRef& t) { checkTournamentStatus(t); });
    manager->onMachinesChanged.Add(this, [this] { RefreshTournament(); });
  }
}

void UIBYOCTournamentHandler::RefreshTournament() {
  // After leaving, the player stays out of tournaments here. While a result is pending, a change
  // of machines must not overwrite _lastFinishedTournament before it is paid, so clearAndCollect
  // changes the status before it calls this.
  if (status == TournamentStatus::hidden || status == TournamentStatus::finished) return;
  const auto* manager = BYOCTournamentManager::Instance();
  if (!manager || !FeatureLocker::IsGameFeatureUnlocked(GameFeature::BYOC_TOURNEY) ||
      !BYOCTournamentManager::IsSwitchedOn()) {
    return StartNewTournament(nullptr);
  }
  if (TournamentRef unpaid = manager->NextUnpaid()) return Finish(unpaid);
  TournamentRef running = manager->getTournamentForMachine(LevelManager::currentLevelName());
  // From `disable` this goes ahead even when both references are null, which is how the HUD gets
  // hidden on the first start. Once enabled, the same tournament again changes nothing.
  if (status == TournamentStatus::disable || running != _currentTournament)
    StartNewTournament(running);
}

void UIBYOCTournamentHandler::StartNewTournament(TournamentRef newTourney) {
  PutQuestionsAway();
  _currentTournament = newTourney;
  status = newTourney ? TournamentStatus::enabled : TournamentStatus::disable;
  if (newTourney) {
    // Coming back to a tournament undoes the mark that LeaveTournament set.
    newTourney->abandoned = false;
    newTourney->lastMachinePlayed = LevelManager::currentLevelName();
    tournamentHUD->SetActive(true);
    tournamentHUD->RefreshUITournament();
  }
  NotificationCenter::PostNotification(this, kRefreshTournamentJackpotUI);
  if (!newTourney) tournamentHUD->SetActive(false);
}

// --- the result

void UIBYOCTournamentHandler::checkTournamentStatus(const TournamentRef& ended) {
  // The manager reports other tournaments too. One that is not being played here, or that the
  // player has left, opens no result from this call.
  if (status == TournamentStatus::enabled && ended == _currentTournament) Finish(ended);
}

void UIBYOCTournamentHandler::Finish(TournamentRef t) {
  PutQuestionsAway();
  // From here until clearAndCollect, refreshes and further endings are ignored.
  status = TournamentStatus::finished;
  _lastFinishedTournament = std::move(t);
  Start(ShowResult());
}

Routine UIBYOCTournamentHandler::ShowResult() {
  co_await NextFrame();  // the window of the result before may still be closing
  // The payment is worked out when the window is about to open, not when the tournament ended.
  // Without a prize the sale window takes the place of the rankings.
  const std::function<void()> show = [this] {
    Popups::PutAway<TournamentJackpotPopUp>();
    if (TotalLastFinishedTournamentPayment() > 0)
      Popups::EnableWindow<TournamentResultsPopUpWithRankings>(kPopupPriority, true);
    else
      Popups::EnableWindow<TournamentResultSale>(kPopupPriority, true);
  };
  co_await ShowBetweenSpins(show);
}

// The two factors multiply: a wheel result of 3 with a doubled prize gives 6. The wheel's part is
// 1 until a wheel has been played and again after collecting.
Decimal UIBYOCTournamentHandler::MultiplierOf(const BYOCTournament& t) const {
  return totalWedgeMultiplier * (t.prizeDoubledFromPerk ? 2 : 1);
}

Decimal UIBYOCTournamentHandler::PaymentOf(const TournamentRef& t) const {
  // Fractions of a coin are dropped: 1001 at a multiplier of 1.5 pays 1501.
  return t ? (t->getPlayerPayout() * MultiplierOf(*t)).Truncate() : Decimal();
}

void UIBYOCTournamentHandler::clearAndCollect() {
  if (status != TournamentStatus::finished) return;
  // Set before anything is paid, so that a second call stops at the check above, and so that the
  // refresh at the end is not turned away.
  status = TournamentStatus::disable;
  if (const Decimal payment = TotalLastFinishedTournamentPayment(); payment > 0) {
    Player::Instance().AddCredits(payment, std::string(Events::TOURNAMENT_REWARD));
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  }
  // Reset after the payment was computed, or the wheel's gain would be lost, and before the
  // refresh, or it would carry over to the next prize.
  totalWedgeMultiplier = 1;
  if (auto* manager = BYOCTournamentManager::Instance())
    manager->clearFinishedTourney(_lastFinishedTournament);
  RefreshTournament();
}

bool UIBYOCTournamentHandler::CanOfferWheel() const {
  const auto* wheel = MultiplierWheelManager::Instance();
  return wheel && !AdsSlots::IsAdventureMachineRunning() &&
         wheel->IsAvailable(TotalLastFinishedTournamentPayment());
}

void UIBYOCTournamentHandler::ShowMultiplierWheel() {
  if (status != TournamentStatus::finished || !CanOfferWheel()) return;
  // Copied into the callback, which may run when this handler no longer exists and cannot be asked
  // for the sum.
  const Decimal prize = TotalLastFinishedTournamentPayment();
  MultiplierWheelManager::Instance()->ShowPopup(
      prize, [self = Ref<UIBYOCTournamentHandler>(this), prize](const Decimal& total,
                                                                const Decimal& totalMult) {
        // With the handler alive, `total` goes unused and the payment is computed again from the
        // multiplier. Without it just the gain is credited: a prize of 1000 turned into 3000 adds
        // 2000 now.
        if (self) return self->GTS_ShowTournamentResult(totalMult);
        // The machine is gone. The prize itself waits for the next one.
        Player::Instance().AddCredits((total - prize).Truncate(),
                                      std::string(Events::TOURNAMENT_REWARD));
      });
  MultiplierWheelManager::TrackShown(true);
}

void UIBYOCTournamentHandler::GTS_ShowTournamentResult(const Decimal& totalMult) {
  // Stored first, because clearAndCollect reads it through PaymentOf. It replaces the old value,
  // and the perk's doubling still comes on top.
  totalWedgeMultiplier = totalMult;
  Popups::PutAway<TournamentJackpotPopUp>();
  if (status == TournamentStatus::finished)
    TournamentJackpotPopUp::ShowResult(_lastFinishedTournament);
  clearAndCollect();
}

// --- leaving

bool UIBYOCTournamentHandler::confirmBeforeBackToMenu() {
  // False lets the player go without a question, as there is no running tournament or no prize to
  // lose.
  if (status != TournamentStatus::enabled || TotalCurrentTournamentPayment() <= 0) return false;
  backToMenuOnLeaving = true;
  Popups::EnableWindow<TournamentLossAversionPopUp>(kPopupPriority, true);
  return true;
}

void UIBYOCTournamentHandler::LeaveTournament() {
  // One that has ended while the player was being asked keeps its result.
  if (status == TournamentStatus::enabled) {
    _currentTournament->abandoned = true;
    // Keeps RefreshTournament from putting the player straight back into the tournament.
    status = TournamentStatus::hidden;
    NotificationCenter::PostNotification(nullptr, kTournamentDisable);
  }
  // Posted even if the tournament ended meanwhile. The way out was requested before the question
  // came up, and the answer completes it.
  if (backToMenuOnLeaving) NotificationCenter::PostNotification(this, kLeaveGameScene);
}
