#include "game/engine/controller/SpinSettlement.h"

#include <algorithm>
#include <set>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/config/CompanyDevices.h"
#include "game/engine/controller/MachineStatistics.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/controller/SpinAwards.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/AchievementsManager.h"
#include "game/player/Game.h"
#include "game/player/Larkholm.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/scene/Signal.h"

namespace {

bool IsARoundOfItsOwn(const SettledSpin& spin) {
  return spin.type == SpinType::NORMAL || spin.type == SpinType::BONUS ||
         (spin.type == SpinType::RESPIN &&
          OwnAnswers::Of(spin.machine).respins() == OwnAnswers::Respins::Rounds);
}

// A set of free spins or respins counts once, when it ends.
void FeedLeagues(const SettledSpin& spin) {
  const Decimal& freeSpins = spin.machine.totalFreespinPayout;
  const Decimal& respins = spin.machine.totalRespinPayout;
  Decimal amount = spin.payout;
  const char* what = "normal";
  SpinType next = spin.machine.NextToken();
  if (next != SpinType::NORMAL && next != SpinType::NONE) {
    amount = 0;
    what = "special";
  } else if (spin.type == SpinType::RESPIN) {
    amount = std::max(freeSpins, respins);
    what = "re spin ended";
  } else if (spin.type == SpinType::FREESPIN) {
    amount = freeSpins;
    what = "free spin ended";
  }
  Decimal winnings = spin.machine.adjustedLeagueWinningsAfterBet(amount - spin.price);
  if (winnings.Sign() <= 0) return;
  if (CompanyDevices::CompanyDevice()) {
    Log::Info(Str("League points: respins ", respins, ", free spins ", freeSpins, ", this spin ",
                  spin.payout, "; ", what, ": ", amount, ", after the bet ", winnings));
  }
  SpinSlots::ContributeLeaguePoints(winnings, spin.level);
}

void FeedTournament(const SettledSpin& spin) {
  if (!IsARoundOfItsOwn(spin)) return;
  SpinSlots::PlayTournamentRound(spin.type == SpinType::NORMAL ? spin.price : Decimal(),
                                 spin.payout);
}

void FeedHousePrize(const SettledSpin& spin) {
  if (!spin.machine.jackpotHit && IsARoundOfItsOwn(spin)) SpinSlots::FeedHousePrize(spin);
}

void FeedDonations(const SettledSpin& spin) {
  if (spin.type == SpinType::TOURNAMENT) return;  // it won a score, and no coins
  if (spin.type != SpinType::FREESPIN)
    SpinSlots::ContributeDonation(spin.payout, false);
  else if (spin.IsLast())
    SpinSlots::ContributeDonation(spin.machine.totalFreespinPayout, true);
}

void TrackWin(const SettledSpin& spin) {
  if (spin.type == SpinType::TOURNAMENT) return;
  const char* event = spin.type == SpinType::FREESPIN ? Events::FREE_SPIN_WIN : Events::SPIN_WIN;
  TrackerManager::track(Str(event, " ", spin.level), "Amount",
                        std::min(spin.payout, 2147483647_d).ToText());
}

void CountWinOrLoss(const SettledSpin& spin) {
  if (spin.payout.Sign() > 0)
    Game::Larkholm::gainWinnings(spin.payout);
  else
    spin.engine.totalMachineSessionLosses += spin.engine.creditsSpentThisSpin;
}

void AwardTenSpins(const SettledSpin& spin) {
  if (spin.type == SpinType::NORMAL && Player::Instance().properties.paid_spins >= 10) {
    AchievementsManager::UnlockAchievement(AchievementsManager::SLOTS_10_SPINS());
  }
}

void SteerOutcomes(const SettledSpin& spin) {
  bool feature = spin.machine.anyFeatureHit;
  if (spin.type == SpinType::NORMAL && !SlotsRNGGod::precogActive && !feature && spin.IsLast()) {
    SlotsRNGGod::advancePrecog();
  }
  if (SlotsRNGGod::precogActive && (feature || spin.machine.bigWin)) SlotsRNGGod::resetPrecog();
}

void CountBigWin(const SettledSpin& spin) {
  if (!spin.machine.bigWin) return;
  int number = spin.machine.GetBigWinNumber(ReelsViewSlots::IsInFreeSpins());
  if (number >= 1)
    AggregateEventCalculator(SlotsGameSessionEventTracker::kBigWins[number - 1]).Calculate(1);
}

}  // namespace

bool SettledSpin::IsLast() const { return machine.NextToken() == SpinType::NONE; }

void SpinSettlement::Credit(const SettledSpin& spin) {
  bool post = !ReelsViewSlots::WaitForCoinsToUpdateStats();
  if (spin.type == SpinType::TOURNAMENT) {
    Game::tournamentPlayer().score += spin.payout;
    Game::playedTournamentSpin();
  } else if (spin.machine.noCharge()) {  // videos have paid for it
    PlayerScore::AddCredits(spin.payout, 0.5f, false, post, Events::GILDMOOR_JACKPOT_WIN);
  } else if (spin.payout.Sign() > 0) {
    PlayerScore::AddCredits(spin.payout, 0.5f, false, post, Events::DO_NOT_TRACK);
    FreeTimeBonusSlots::AddCurrentFreeWin(spin.payout);
  }
}

void SpinSettlement::UpdateStatistics(const SettledSpin& spin) {
  PlayerProperties& stats = Player::Instance().properties;
  const SlotMachine& machine = spin.machine;
  if (machine.freespinFeatureTriggered) stats.freespin_feature_hits += 1;
  if (machine.bigWin) stats.big_wins += 1;
  if (machine.jackpotHit) {
    stats.jackpot_wins += 1;
    SlotsGameSessionEventTracker::TrackJackpotWin(spin);
  }
  if (spin.type == SpinType::FREESPIN ||
      (spin.type == SpinType::RESPIN &&
       OwnAnswers::Of(machine).respins() == OwnAnswers::Respins::FreeSpins)) {
    stats.freespin_won += spin.payout;
  }
  stats.total_won += spin.payout;
  stats.biggest_win = std::max(stats.biggest_win, spin.payout);
}

void SpinSettlement::ReportGoals(const SettledSpin& spin) {
  spin.engine.Start(spin.engine.CheckChallengeTrackers(spin.engine.freespinsGained));
  if (spin.IsLast()) spin.engine.freespinsGained = 0;
}

void SpinSettlement::RunUnseen(const SettledSpin& spin) {
  if (spin.payout.Sign() > 0) {
    PlayerScore::AddCredits(spin.payout);
    FreeTimeBonusSlots::AddCurrentFreeWin(spin.payout);
  }
  FeedTournament(spin);
  FeedHousePrize(spin);
  Player::Instance().properties.AddWinningToMachine(spin.level, spin.payout);
  UpdateStatistics(spin);
  MachineStatistics::Add(spin);
  SlotsGameSessionEventTracker::CreditsGainedFromSpin(spin.payout);
}

void SpinSettlement::Run(const SettledSpin& spin) {
  struct Step {
    const char* name;
    void (*run)(const SettledSpin&);
  };
  using S = const SettledSpin&;
  static constexpr Step kSteps[] = {
      {"credit", Credit},
      {"leagues", FeedLeagues},
      {"tournament", FeedTournament},
      {"stored spin",
       [](S s) {
         if (s.type == SpinType::NORMAL) s.engine.RemoveStoredToken();
       }},
      {"notice",
       [](S s) { NotificationCenter::PostNotification(&s.engine, kSlotsEngineSpinEnded); }},
      {"keys", SpinAwards::RunKeySystem},
      {"rubies", SpinAwards::CheckRubySystem},
      {"jackpot", SpinAwards::CheckJackpotSystem},
      {"double or nothing", SpinAwards::RunTwinvaleSystem},
      {"level-up", [](S) { PlayerScore::CheckForLevelUp(); }},
      {"bet changes", [](S s) { AdsNonBuyerScore::CompareBet(s.machine.spinBetLevel); }},
      {"win tracking", TrackWin},
      {"house prize", FeedHousePrize},
      {"engagement",
       [](S s) {
         if (s.type == SpinType::NORMAL) SlotsRNGGod::incrementEngagement(2);
       }},
      {"donations", FeedDonations},
      {"win or loss", CountWinOrLoss},
      {"machine total",
       [](S s) { Player::Instance().properties.AddWinningToMachine(s.level, s.payout); }},
      {"free spins gained",
       [](S s) { s.engine.freespinsGained += std::max(0, s.machine.freespinsGained); }},
      {"raceway", [](S s) { s.engine.raceway().SpinComplete(s.payout); }},
      {"release event",
       [](S s) { SpinSlots::UpdateReleaseEvent(s.payout, s.type == SpinType::FREESPIN); }},
      {"outcomes", SteerOutcomes},
      {"big win count", CountBigWin},
      {"statistics", UpdateStatistics},
      {"machine statistics", MachineStatistics::Add},
      {"achievement", AwardTenSpins},
      {"spin tracking", SlotsGameSessionEventTracker::TrackSpinComplete},
      {"goals", ReportGoals},
      {"lucky day", [](S s) { SlotsRNGGod::SpinEnd(s.payout); }},
      {"visit", [](S s) { SlotsGameSessionEventTracker::CreditsGainedFromSpin(s.payout); }},
      {"adventure", [](S s) { SpinSlots::AddAdventureGains(s.payout); }},
      {"save",  // coins, and what was counted of them, in one write
       [](S) {
         Player::Instance().SoftSave();
         Player::Instance().properties.Save();
       }},
  };
  for (const Step& step : kSteps) {
    try {
      step.run(spin);
    } catch (...) {
      LogHandlerError(Str("the settlement of a spin, ", step.name).c_str());
    }
  }
}
