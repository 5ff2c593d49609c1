// What product analytics learn of the player's own record.
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "game/tracking/UserProperties.h"
#include "runtime/Preferences.h"

namespace {

// Adds to the object it is given, so keys set by the other functions in this slot stay.
// Json::Entry lets texts, numbers and flags stand in one list.
void SetAll(Json& user, std::initializer_list<Json::Entry> values) {
  for (const auto& [key, value] : values) user.Set(key, value);
}

// The balance and the last transfer go out as text, while the import flag becomes 1 or 0. The
// crowns come from Preferences instead of the player's record, and text there that isn't a number
// counts as 0. Whoever reads these properties depends on the keys, whose spelling and capitals
// follow no single pattern, so keep them exactly as they are.
void AddStanding(Json& user) {
  const Player& player = Player::Instance();
  const PlayerProperties& its = player.properties;
  SetAll(user,
         {{Events::BUCKET, player.playerBucket},
          {"balance", player.credits().ToText()},
          {"level", player.level()},
          {"Level Curve Econ", KnobsModel::getLevelCurveEcon()},
          {"vip_level", VipSlots::GetVIPLevel(-1, 3, true)},
          {"current_jackpot_level", Game::CurrentJackpotLevelIndex()},
          {"highest_jackpot_level", Game::HighestJackpotLevelIndex()},
          {"house_prize_level", its.queensFavorLevel},
          {"house_prize_Mastery_Crowns", Decimal::ParseOr(Preferences::GetText("HP_masters"), 0)},
          {"troll", player.isTroll},
          {"Hacker", player.isHacker},
          {"imported_user", its.importedUser ? 1 : 0},
          {"imported_old_support_id", its.importedUserOldSupportId},
          {"Amount of Coins Last Transfer", its.coinsLastTransfer.ToText()},
          {"Last Seen", PlayerProperties::LastSeenDateString()}});
}

// Two different fields decide who has paid: the minutes depend on the total purchased, the buyer
// flags on the number of purchases. One purchase makes "buyer" true and "repeat_purchaser" false.
// "buyer" is sent as text, the other as a flag.
void AddPurchases(Json& user) {
  const Player& player = Player::Instance();
  // Multiplies by 100 and cuts the rest without rounding: 2.5 gives 250, and 0.125 gives 12. Both
  // the average and the last price pass through it, so the two stay comparable.
  auto cents = [](float price) { return (Decimal(price) * 100).Truncate(); };
  // Worked out for everyone but sent for those with a purchase total above zero, where 90 seconds
  // show as "1.50". The others get "-", as their date of last purchase would give a meaningless
  // number.
  double minutes = (GameClock::UtcNow() - player.last_purchase).TotalMinutes();
  SetAll(user, {{"total_purchase", player.total_purchased},
                {"Minutes Since Last Purchase",
                 player.total_purchased > 0 ? FormatNumber(Decimal(minutes), "#0.00") : "-"},
                {"total_transactions", player.num_purchase},
                {"total_average_transaction", cents(player.transactionsAverageAmount)},
                {"last_purchase_amount", cents(player.lastPurchasePrice)},
                {"buyer", Str(player.num_purchase > 0)},
                {"repeat_purchaser", player.num_purchase > 1},
                {"Remaining Credits Purchased", player.properties.credits_purchased},
                {"OOC Flow Version", player.properties.oocVersionUsed},
                {"AdsCount", player.adsCount},
                {"Lifetime Videos Watched", player.properties.total_videos_watched}});
}

// Apart from the daily average, which a method of Player supplies, these are running totals copied
// as they stand. Nothing is reset here, so collecting twice does no harm.
void AddFreeCredits(Json& user) {
  const Player& player = Player::Instance();
  SetAll(user, {{"average_daily_free_credits", player.AverageDailyFreeCredits()},
                {"total_free_credits", player.totalFreeCreditsCollected},
                {"total_bonus_wheel", player.total_bonus_wheel},
                {"total_bonus_collect", player.total_bonus_collect},
                {"total_treasure", player.total_treasure},
                {"total_secret_gift", player.total_secret_gift},
                {"total_clubs", player.total_clubs},
                {"total_level_up", player.total_level_up},
                {"total_tournaments", player.total_tournaments},
                {"total_rating_flow", player.total_rating_flow},
                {"total_awards", player.total_awards},
                {"total_daily_goals", player.total_daily_goals}});
}

// Draws on two places, the player and its properties, and similar keys differ in their source:
// "avg_bet_new" comes from the player, "average_bet" from the properties. The count of near misses
// is in neither but in Preferences, so it doesn't travel with the player's record.
void AddSpins(Json& user) {
  const Player& player = Player::Instance();
  const PlayerProperties& its = player.properties;
  SetAll(user, {{"Lifetime Spins", player.lifetimePlays},
                {"total_spins", its.total_spins},
                {"paid_spins_new", player.spins_paid_new},
                {"avg_bet_new", player.AvgBetNew()},
                {"average_bet", its.AverageBet()},
                {"average_normalized_bet", its.average_normalized_bet},
                {"big_wins", its.big_wins},
                {"rtp", its.RTP()},
                {"freespin_feature_hits", its.freespin_feature_hits},
                {"freespin_rtp", its.FreespinRTP()},
                {"jackpot_wins", its.jackpot_wins},
                {"tournament_wins", its.tournaments_wins},
                {"Lifetime Luck Taps", its.total_luck_taps},
                {"Lifetime NRNG Trigger", its.total_nrng_times},
                {"Lifetime Near Miss Trigger", Preferences::GetInt("LifeTimeNearMissTriggers")},
                {"Lifetime MultiplierWheel Spins", its.total_multWheel_Spins},
                {"Lifetime MultiplierWheel Winnings", its.total_multWheel_Wins}});
}

void AddCardGamble(Json& user) {
  const PlayerProperties& its = Player::Instance().properties;
  // Each choice makes two keys, so "Red" gives "Times Picked Red" and "Results Red". The word
  // passed in becomes part of the key, and changing it would start a new property.
  auto add = [&](const char* choice, int picked, int drawn) {
    user.Set(Str("Times Picked ", choice), picked);
    user.Set(Str("Results ", choice), drawn);
  };
  // Colours and suits have counters of their own: nothing here adds the clubs and spades to black.
  add("Black", its.timesBlack, its.resultsBlack);
  add("Red", its.timesRed, its.resultsRed);
  add("Club", its.timesClub, its.resultsClub);
  add("Spade", its.timesSpade, its.resultsSpade);
  add("Heart", its.timesHeart, its.resultsHeart);
  add("Diamond", its.timesDiamond, its.resultsDiamond);
}

void AddSocialTotals(Json& user) {
  const PlayerProperties& its = Player::Instance().properties;
  // Builds a calculator for the name just to read its average. The same constant serves as the
  // calculator's name and as the property's key, so the two can't drift apart.
  auto daily = [](const char* name) { return DailyAverageAggregateCalculator(name).Average(); };
  SetAll(
      user,
      {{"total_donations_received_over_time", its.totalDonationsReceived},
       {"total_donations_sent_over_time", its.totalDonationsSent},
       {"total_people_who_donated_to_this_user", its.totalDonatedToUser},
       {"total_people_user_donated_to", its.totalUserDonatedTo},
       {"average_wall_posts_received_per_day", daily(Events::AVERAGE_WALL_POSTS_RECEIVED_PER_DAY)},
       {"average_wall_posts_made_per_day", daily(Events::AVERAGE_WALL_POSTS_MADE_PER_DAY)}});
}

}  // namespace

// A new function of this kind is collected once it is listed here. The braced list needs one
// common type, so each must take a Json& and return nothing.
FILL_SLOTS {
  for (auto add :
       {AddStanding, AddPurchases, AddFreeCredits, AddSpins, AddCardGamble, AddSocialTotals}) {
    UserProperties::Collect.Add(add);
  }
}
