// Where free credits come from: each gain is booked by its source, and traced on staff devices.
#include <execinfo.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/logs/D.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"

namespace {

// An exact match, case included. These sources send no free-credits event, but their amounts still
// enter the totals in AddFreeCredits.
bool IsExcluded(std::string_view source) {
  constexpr std::string_view kExcluded[] = {"PurchasesHandler", "Reel",       "ChainBonus",
                                            "GameEvent",        "DailyGoals", "Not Tracked",
                                            "Twinvale"};
  return std::ranges::find(kExcluded, source) != std::end(kExcluded);
}

// The names of the functions that led here, as far as the program exports them.
std::string CallChain() {
  void* frames[64];
  // At most 64 frames are taken; a deeper stack loses its outermost callers, not the nearest ones.
  int count = backtrace(frames, 64);
  // The list of names is one allocated block, freed as a whole. When it can't be allocated the
  // pointer is null, the loop doesn't run and the chain stays empty.
  std::unique_ptr<char*, decltype(&std::free)> names(backtrace_symbols(frames, count), &std::free);
  std::string chain;
  for (int i = 0; names && i < count; ++i) chain += Str(names.get()[i], '\n');
  return chain;
}

// The pattern is looked for anywhere in the call chain. An empty color leaves the one chosen so
// far.
struct TracePattern {
  const char* pattern;
  const char* label;
  const char* color = "";
};
// Several rows can match one chain: their labels are joined in this order, and the last match with
// a color decides it.
constexpr TracePattern kTracePatterns[] = {
    {"PurchasesHandler", " Purchase", "00ff00"},
    {"SalesHandler", " Sale", "ffffaa"},
    {"ChainBonus", " Chain/Pyramid Bonus"},
    {"VipPurchase", " VIP Bonus", "cc00ff"},
    {"SandmireIdolBonusReceipt", " Sandmires Idol Bonus", "ffff55"},
    {"ScratchCard", " Scratch Card", "5555cc"},
    {"SpinSettlement", " Spin", "aaaaaa"},
    {"BonusCollect", " Bonus Collect", "cccc00"},
    {"SecretGiftAnimation", " Secret Gift", "0000ff"},
    {"DailyGoal", " Daily Goal", "00ccff"},
    {"ClubRewards", " Clubs", "0050cc"},
    {"LevelupFrictionless", " Level Up", "0000ff"},
    {"CashBackController", " VIP Gift (Friday)", "cc00ff"},
    {"ConsolationAwardPopup", " VIP Gift (OOC Consolation)", "cc00ff"},
    {"GameOfTheWeek", " GameOfTheWeek"},
    {"Tournament", " Tournaments"},
    {"BYOCTourneyJackpot", " Jackpot", "E4A80D"},
    {"TwinvaleManager", " Twinvale"},
    {"HousePrizeManager", " QueensFavor"},
    {"CashOutAward", " Server Award"},
    {"CreditsGainedFrictionless", " (Frictionless) Tap"},
    {"JackpotOfferSaleHandler", " Seasonal Sale Jackpot"},
    {"LarkholmChallengeController", " Larkholm Collect"},
    {"ReviewPromptWindow", " Leave Feedback Award"},
    {"NewPlayerGiftsManager", " New Gift Donnor Reward"},
    {"CollectDonations", " Donations"},
    {"BonusWheelManager", " Bonus Collect", "cccc00"},
};

}  // namespace

// Books a gain by its source: as an event unless the source is excluded, in the overall total, and
// in the counter of its feature. AddCredits has already raised the balance, which is why the event
// takes prevBalance.
void Player::AddFreeCredits(const Decimal& amount, const std::string& source, const Json& params) {
  if (amount > 0 && CompanyDevices::CompanyDevice()) TraceAddedCredits(amount, source);
  // A missing source is reported but not refused: the credits count all the same, and the event
  // goes out as "Unknown".
  if (source.empty()) {
    D::LogClientError("Adding Free Credits w/o souce. An obsolete call was made.");
    Log::Error(
        "No source found for free credits addition. Please include a source for free credits "
        "additions!");
  }
  bool excluded = IsExcluded(source);
  if (!excluded) {
    TrackFreeCredits(amount, source.empty() ? "Unknown" : source, prevBalance, params);
  }

  totalFreeCreditsCollected += amount;
  DateTime now = GameClock::UtcNow();
  if (now > last_free_credits) {
    last_free_credits = now;
    previous_average_free_daily_credits = std::exchange(average_free_daily_credits, amount);
  } else {
    average_free_daily_credits += amount;
  }
  struct SourceTotal {
    std::string_view source;
    Decimal Player::* total;
  };
  // A source without a row here enters the overall total alone. Both tournament sources add to the
  // same counter.
  static constexpr SourceTotal kTotals[] = {
      {Events::BONUSWHEEL, &Player::total_bonus_wheel},
      {Events::BONUSCOLLECT, &Player::total_bonus_collect},
      {Events::DAILY_TREASURE, &Player::total_treasure},
      {Events::SECRET_GIFT, &Player::total_secret_gift},
      {Events::CLUBS, &Player::total_clubs},
      {Events::LEVELUP, &Player::total_level_up},
      {Events::TOURNAMENT_REWARD, &Player::total_tournaments},
      {Events::TOURNAMENT_JACKPOT_REWARD, &Player::total_tournaments},
      {Events::RATINGS_FEEDBACK, &Player::total_rating_flow},
      {Events::AWARD, &Player::total_awards},
      {Events::GILDMOOR_JACKPOT_WIN, &Player::total_gildmoorJackpot},
  };
  auto total = std::ranges::find(kTotals, source, &SourceTotal::source);
  // The arrow binds tighter than the member-pointer operator, so the row's pointer is read first
  // and then applied to this player.
  if (total != std::end(kTotals)) this->*total->total += amount;
}

void Player::TrackFreeCredits(const Decimal& amount, const std::string& source,
                              const Decimal& balanceBefore, const Json& params) const {
  Json data = Json::MakeMap({{"Previous Balance", std::max(balanceBefore, Decimal(0))},
                             {"Amount Collected", amount},
                             {"timestamp", GameClock::UtcNow().ToText()},
                             {"Source", source},
                             {"current_level", level_},
                             {"vip_level", VipSlots::GetVIPLevel(-1, kVipEconomy, true)}});
  for (const auto& [key, value] : params.Entries()) {
    // A parameter that bears the name of a standard field is logged, and then replaces that field
    // anyway; the event is sent either way.
    if (data.Has(key)) {
      Log::Error(
          Str("Possibly unintentionally overwriting Free Credits event data with external "
              "param ",
              key, ". Is this desired?"));
    }
    data.Set(key, value);
  }
  TrackerManager::track(Events::FREE_CREDITS, data);
}

// Makes one colored line for the debug list. A gain of 1500 from "Reel" with SpinSettlement in the
// chain reads "+ 1,500 : Spin [Reel]" in the gray of that row.
void Player::TraceAddedCredits(const Decimal& amount, const std::string& source) {
  std::string chain = CallChain(), label;
  std::string color = "ffffff";
  for (const TracePattern& trace : kTracePatterns) {
    if (!Contains(chain, trace.pattern)) continue;
    label += trace.label;
    if (*trace.color) color = trace.color;
  }
  // Red is for gains that neither the stack nor a source explains. With a source but no matching
  // pattern the line stays white.
  if (label.empty() && source.empty()) {
    label = " UNTRACKED?";
    color = "ff0000";
  }
  if (!source.empty()) label += Str(" <color=#FFD700>[", source, "]</color>");
  tracedCredits_.push_back(
      Str("<color=#", color, ">+ ", FormatNumber(amount, "#,##0"), " :", label, "</color>"));
  // The newest 30 lines are kept; the oldest leaves at the front.
  if (tracedCredits_.size() > 30) tracedCredits_.pop_front();
}

Decimal Player::AverageDailyFreeCredits() const {
  // The mean of the two stored amounts: 400 and 600 give 500.
  return (previous_average_free_daily_credits + average_free_daily_credits) / 2;
}
