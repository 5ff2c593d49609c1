// Windows of text about the player: what outcome control has in store for them, their record, and
// where their credits came from.
#include <algorithm>
#include <cmath>

#include "core/ClassTable.h"
#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/DataUtilities.h"
#include "game/app/time/GameClock.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/engine/machine/SampledMachine.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/ZuzEdara.h"
#include "game/staff/HudRow.h"
#include "game/store/OOCFlow.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "runtime/Preferences.h"

namespace {

// Each fact on a line of its own; an empty line may follow.
class Facts {
 public:
  // Joins the name and any number of pieces into one line: a value of 5 followed by "%" under "neg
  // RNG chance" gives "neg RNG chance: 5%". It returns the object itself so that Gap can follow in
  // the same statement.
  template <class... Pieces>
  Facts& operator()(std::string_view name, const Pieces&... value) {
    text_ += Str(name, ": ", value..., "\n");
    return *this;
  }
  // For a lone bool both overloads fit exactly, and C++ then prefers this one, which isn't a
  // template. The words it passes on are const char*, which the template fits better, so the call
  // doesn't come back here.
  Facts& operator()(std::string_view name, bool value) {
    return (*this)(name, value ? "yes" : "no");
  }
  Facts& Gap() {
    text_ += "\n";
    return *this;
  }
  const std::string& Text() const { return text_; }

 private:
  std::string text_;
};

// Names the largest unit that is filled at least once and rounds down: 90 minutes count as 1 hour,
// 59 seconds stay seconds. Minutes are what is left when the span is at least a minute but under
// an hour.
std::string Ago(TimeSpan span) {
  if (span.TotalDays() >= 1) return Str(std::floor(span.TotalDays()), " days ago");
  if (span.TotalHours() >= 1) return Str(std::floor(span.TotalHours()), " hours ago");
  if (span.TotalMinutes() < 1) return Str(std::floor(span.TotalSeconds()), " seconds ago");
  return Str(std::floor(span.TotalMinutes()), " minutes ago");
}

// Rounds to the nearest day, unlike Ago, which rounds down: 1.6 days give 2. In the default
// rounding mode exact halves go to the even number, so 2.5 gives 2 as well.
std::string WholeDays(TimeSpan span) { return Str(std::nearbyint(span.TotalDays())); }

std::string LuckyDay() {
  std::string text = SlotsRNGGod::isLuckyDay ? "yes" : "no";
  // The next try is due one day after the last roll. If the stored text gives no date, the
  // addition is left out.
  if (auto lastRoll = DateTime::Parse(Preferences::GetText("lucky_day_last_roll"))) {
    const TimeSpan left = *lastRoll + TimeSpan::Days(1) - GameClock::UtcNow();
    text += Str(" (next try ", left.Hours(), ":", left.Minutes(), ":", left.Seconds(), ")");
  }
  return text;
}

std::string TwinvaleWins(const Decimal& wins, const Decimal& games, const Decimal& mostRatio) {
  // Dividing by at least 1 keeps a player without games from causing a division by zero. 3 wins in
  // 4 games give 0.75, shown as 75%, and "(over!)" follows when mostRatio is below 0.75.
  const Decimal ratio = wins / std::max(games, 1_d);
  return Format("{0} / {1} ({2:0.#}%){3}",
                {wins, games, ratio * 100, ratio > mostRatio ? " (over!)" : ""});
}

void AddOutcomeFacts(Facts& facts) {
  using God = SlotsRNGGod;
  facts("in RNG FTUX", God::isInFTUX());
  // The dropoff is reported once the FTUX itself is over, so the two lines don't both say yes.
  facts("in RNG FTUX dropoff", !God::isInFTUX() && God::isInFTUXDropoff());
  facts("RNG", God::isActive() ? "Activated" : "Deactivated");
  facts("RNG boosted spins", God::boostedSpins + God::luckySpins);
  facts("mini boosted spins", God::fifthBoostedSpins);
  if (CanopexGames::IsPlaying(CanopexGames::GameNames::Auremont)) {
    facts("early session spins", God::earlySessionDesireSpins, " (",
          God::earlySessionDesireChance(), "% desire)");
  } else {
    facts("early session spins", God::earlySessionSpins);
  }
  facts("next bonus wheel boosted", God::returningUserBonusWheelBoost).Gap();
  facts("current FTUX Hitrate Boost %", God::getFTUXHitrateBoost());
  // Two points of rating make one spin here: a rating of 90 reads 45/60.
  facts("engagement spins", God::engagementRating / 2, "/60");
  facts("engagement incentive day", God::incentiveDay);
  facts(" extra FTUX spins", God::extraFTUXSpins).Gap();
  facts("lucky day", LuckyDay());
  facts("lucky day chances", "1/", Preferences::GetInt("lucky_day_chance", 16));
  facts("lucky day purchase made", Preferences::GetInt("lucky_day_purchaser") > 0).Gap();
  facts("device id", Player::Instance().uuid);
  facts("last/curr app ver", God::lastAppVersion, " / ", Preferences::GetText("last_app_version"));
  facts("long session enable", God::longSessionEnable);
  facts("long session timer", God::longSessionTimerStr());
}

void AddRecordFacts(Facts& facts, const Player& player) {
  const PlayerProperties& its = player.properties;
  const ChallengeTracker& logins = *ChallengeTracker::Instance();
  const DateTime now = GameClock::UtcNow();
  facts("login streak (days)", logins.loginStreakNext() - logins.loginStreakStart());
  // The first day of a streak is day 1, hence the + 1: a streak begun today gives 0 + 1.
  facts("curr login day", Day::Today() - logins.loginStreakStart() + 1);
  facts("days since creation", WholeDays(now - player.created_at)).Gap();
  facts("lifetime wins", its.total_won.Round());
  facts("lifetime spend", its.total_spent.Round());
  facts("lifetime rtp", (its.RTP() * 100).Round(1), "%").Gap();
  // Str makes a string of the value before Facts sees it, so the template takes it and the yes or
  // no of the bool overload isn't used.
  facts("HACKER?", Str(player.isHacker));
  facts("Why am I a HACKER?", player.hackerType).Gap();
  facts("Twinvale 2x wins",
        TwinvaleWins(its.twinvale_2x_wins, its.twinvale_2x_total, Game::ZuzEdara::TwoMaxRatio));
  facts("Twinvale 4x wins",
        TwinvaleWins(its.twinvale_4x_wins, its.twinvale_4x_total, Game::ZuzEdara::FourMaxRatio))
      .Gap();
  facts("tourney difficulty", BYOCTournamentManager::currentTourneyDifficulty);
  facts("Newb Donation got", Str(its.received_newb_donation));
  facts("Num Donations got", its.num_donations_collected);
}

void AddHardshipFacts(Facts& facts, const Player& player) {
  using God = SlotsRNGGod;
  // The limit is a multiple of the base pack: 1,000 credits and a threshold of 5 give 5,000. A
  // balance exactly at the limit counts as active. That yes or no is worked out here by comparing
  // the balance, not asked of SlotsRNGGod.
  const Decimal highBalance = Game::base199CreditPackSize() * God::negativeRNGThreshold();
  facts("neg RNG active", player.credits() >= highBalance);
  facts("neg RNG thresh", highBalance);
  facts("neg RNG chance", God::negativeRNGPercent, "%");
  facts("nonpayer NRNG", God::Debug_GetNPNRNGStatus());
  facts("  low", God::npnrngLowBalance);
  facts("  very low", God::npnrngVeryLowBalance);
  facts("  chance", God::npnrngNRNGMax, "%");
}

std::string getPlayerInfoString() {
  MachineFront* machine = SlotsEngine::Instance()->machine();
  // The last fact needs a machine, so the whole window stays empty without one, even though the
  // rest is about the player.
  if (!machine) return "";
  const Player& player = Player::Instance();
  Facts facts;
  facts("last load", Ago(GameClock::UtcNow() - player.lastLoad)).Gap();
  facts("times gone OOC", OOCFlow::GetTimesGoneOOC());
  facts("should see OOC FTUX", Str(OOCFlow::IsFirstTimer()));
  AddOutcomeFacts(facts);
  AddRecordFacts(facts, player);
  AddHardshipFacts(facts, player);
  facts("near miss at OOC", SampledMachine::Of(*machine).Debug_GetNearMissFreeSpinStatus());
  return facts.Text();
}

// Lists and maps are kept as JSON, and spread over lines here.
template <class Record>
void AddFields(Json& facts, const Record& record) {
  for (const FieldInfo& field : ClassInfo::Of<Record>()->Fields()) {
    const std::string text = field.text(&record);
    // Just text that opens like a map or a list is parsed. Other text gets an empty Json, which
    // sends it to the plain branch below.
    const Json parsed = text.starts_with('{') || text.starts_with('[') ? Json::Parse(text) : Json();
    if (parsed.IsList() || parsed.IsMap()) {
      // The line break in the key puts the block under its name; Facts then writes its ": " at the
      // start of the block's first line.
      facts.Set(field.name + "\n", PrettyPrint::printJSON(parsed));
    } else {
      facts.Set(field.name, text);
    }
  }
}

std::string getPlayerAllInfoString() {
  const Player& player = Player::Instance();
  Json facts = Json::MakeMap();
  AddFields(facts, player);
  AddFields(facts, player.properties);
  const auto& traced = player.DebugTracedCreditGains();
  // Just the last entry is shown here; getAddedCreditsTraceString passes on the whole list. back()
  // is undefined for an empty list, hence the check.
  if (!traced.empty()) facts.Set("tracedCreditsStrings", traced.back());
  Facts all;
  for (const auto& [name, value] : facts.Entries()) all(name, value.AsText());
  return all.Text();
}

// The largest gain allowed is worked out here as the need times the throttle: 2,000 needed and a
// throttle of 0.5 give 1,000.
std::string getPlayeXPInfoString() {
  return Format(
      "Current Level: {0}\nCurrent Xp (on this level): {1:#,##0}\n"
      "Xp Required to Level Up: {2:#,##0}\nLast Xp gained: {3:#,##0}\nXp throttle: {4}\n"
      "Max Xp gain allowed (base): {5:#,##0}\n",
      {Player::Instance().level(), Player::Instance().experience(), Economy::xpNeeded,
       PlayerScore::LastAddedXp, Economy::xpThrottle, Economy::xpNeeded * Economy::xpThrottle});
}

std::string getAddedCreditsTraceString() {
  return TraceText(Player::Instance().DebugTracedCreditGains());
}

const StaffOptions playerHuds("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  AddHud(page, "Player Info HUD", getPlayerInfoString).Sort(10);
  AddHud(page, "Player XP HUD", getPlayeXPInfoString).Sort(10);
  AddHud(page, "Player All Data HUD", getPlayerAllInfoString).Sort(11);
  AddHud(page, "Trace Added Credits", getAddedCreditsTraceString).Sort(49);
});

}  // namespace
