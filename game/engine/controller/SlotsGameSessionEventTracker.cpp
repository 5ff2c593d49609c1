#include "game/engine/controller/SlotsGameSessionEventTracker.h"

#include <algorithm>
#include <utility>

#include "core/Json.h"
#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/app/time/TMRDateTime.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/controller/SpinSettlement.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/MachineData.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/TrackerManager.h"

static Decimal Ratio(const Decimal& value, const Decimal& whole) {
  return whole.IsZero() ? value : value / whole;
}

void SlotsGameSessionEventTracker::SessionStarted() {
  isVisiting_ = true;
  creditsSpent = creditsEarned = betOnFirstSpin = betOnLastSpin = betRiskAccum = 0;
  fortuneRankCreditsEarned = creditsDonated = EventContribution = 0;
  numberOfSpins = paidSpins = compsWheelSessions = CurrentStage = 0;
  nearMissTriggered = false;
  startingCredits = Player::Instance().credits();
  for (const char* counter : kBigWins) AggregateEventCalculator(counter).Flush();
  VisitSlots::Started();
}

void SlotsGameSessionEventTracker::OnSpin(bool paidSpin) {
  ++numberOfSpins;
  if (paidSpin) ++paidSpins;
}

void SlotsGameSessionEventTracker::CreditsSpentOnSpin(const Decimal& cost,
                                                      const Decimal& balanceBefore) {
  if (!cost.IsZero()) betOnLastSpin = cost;
  if (betOnFirstSpin.IsZero()) betOnFirstSpin = cost;
  creditsSpent += cost;
  if (!balanceBefore.IsZero()) betRiskAccum += cost / balanceBefore;
}

void SlotsGameSessionEventTracker::AccumulateEventContribution(const Decimal& contribution,
                                                               int eventStage) {
  EventContribution += contribution;
  CurrentStage = eventStage;
  AggregateEventCalculator("my_event_credit_ctrb").Calculate(contribution);
}

void SlotsGameSessionEventTracker::SessionComplete() {
  SlotsEngine* engine = SlotsEngine::Instance();
  if (!std::exchange(isVisiting_, false) || !engine || !engine->machine()) return;
  const SlotMachine& machine = *engine->rules();
  const std::string level = MachineSlots::currentLevelName();
  const Player& player = Player::Instance();
  const auto& favorites = player.properties.favorite_machines;

  Json data = Json::MakeMap();
  if (fortuneRankCreditsEarned.Sign() > 0) {
    player.TrackFreeCredits(fortuneRankCreditsEarned, Events::RELEASE_EVENT,
                            player.credits() - fortuneRankCreditsEarned);
  }
  if (EventContribution.Sign() > 0) VisitSlots::AddLeagueEvent(data);
  data.Set("Credits Spent", creditsSpent);
  data.Set("Credits Earned", creditsEarned);
  data.Set("Number of Spins", numberOfSpins);
  data.Set("Paid Spins", paidSpins);
  data.Set("Avg Bet", Ratio(creditsSpent, paidSpins).Round(4));
  data.Set("Bet on 1st Spin", betOnFirstSpin);
  data.Set("Bet on Last Spin", betOnLastSpin);
  data.Set("RTP", Ratio(creditsEarned, creditsSpent).Round(4));
  data.Set("Machine Name", level);
  data.Set("Math Type", GetNiceTypeDescription(machine.type, engine->factoryMode()));
  for (const char* counter : kBigWins)
    data.Set(counter, AggregateEventCalculator(counter).Aggregate());
  data.Set("jackpot level", Game::CurrentJackpotLevelIndex());
  data.Set("Bet Risk Ratio", Ratio(betRiskAccum, paidSpins).Round(4));
  data.Set("Luck Taps", ReelsViewSlots::LuckTaps());
  data.Set("machine placement", VisitSlots::MachinePlacement(level));
  data.Set("Favorited", std::ranges::find(favorites, level) != favorites.end());
  machine.InsertSessionData(data);
  data.Set("Featured Entry", VisitSlots::IsMachineNew());
  data.Set("Credits Donated", creditsDonated);
  data.Set("Comps Wheel Spins", compsWheelSessions);
  data.Set("Near Miss Triggered", nearMissTriggered);
  data.Set("NRNG High Balance", SlotsRNGGod::nrngRecentActive);
  data.Set("NRNG Non-Payer", SlotsRNGGod::npnrngRecentInEffect);
  // Every summary has these two; their features know better.
  data.Set("Jackpot UI Click Gamescene ", 0);
  data.Set("Adventure Mode", false);
  VisitSlots::AddToSummary(data);
  if (numberOfSpins > 0) TrackerManager::track(Events::GAME_SESSION_COMPLETE, data);
}

std::string SlotsGameSessionEventTracker::GetNiceTypeDescription(MachineType type,
                                                                 FactoryMode mode) {
  const std::string own = MachineData::Load(RulesName(type, mode))->tables["reportedAs"].AsText();
  if (!own.empty()) return own;
  return HasModes(type) ? Str(EnumName(type), ":", EnumName(mode)) : EnumName(type);
}

void SlotsGameSessionEventTracker::TrackSpinComplete(const SettledSpin& spin) {
  Json data = Json::MakeMap({{"machine", spin.level},
                             {"machine_type", EnumName(spin.machine.type)},
                             {"balance_before_spin", spin.engine.cachedCredits_},
                             {"bet", spin.price}});
  if (spin.machine.spinBetLevel >= Economy::getBet(Economy::getBetCount() - 1)) {
    data.Set("isMaxBet", true);
  }
  auto share = [](const Decimal& value, const Decimal& of) {
    return of.IsZero() ? Decimal() : value / of;
  };
  data.Set("amount_won", spin.payout);
  data.Set("overall_rtp", share(spin.payout, spin.price));
  data.Set("normalized_bet", share(spin.price, spin.engine.cachedCredits_));
  data.Set("auto_spin", spin.engine.isAutoSpinning_);
  data.Set("big_win", spin.machine.bigWin);
  data.Set("Feature Hit", spin.machine.freespinFeatureTriggered);
  data.Set("Jackpot Win", spin.machine.jackpotHit);
  data.Set("freespin_indicator", spin.type != SpinType::NORMAL);
  data.Set("Time Stamp", TMRDateTime::Serialize(GameClock::UtcNow()));
  data.Set("Free Preview Mode", "False");
  TrackerManager::track(Events::SPIN_COMPLETE, data);
}

void SlotsGameSessionEventTracker::TrackJackpotWin(const SettledSpin& spin) {
  TrackerManager::track(
      Events::JACKPOT_WIN_EVENT,
      Json::MakeMap({{"Amount Won", spin.payout},
                     {"Jackpot Tier", static_cast<int>(spin.machine.selectedJackpot)},
                     {"Machine Name", spin.level}}));
}
