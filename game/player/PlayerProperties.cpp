/*
 * Holds what a player has beside his balance, such as timers, power-ups, machine totals and
 * statistics, and moves it between memory, the preferences, the key store and the server's copy.
 * Registered fields pass through StoredFields by their keys, while chests and access token are
 * read and written by hand. LoadFromLocal needs a Player whose balance is already loaded, since an
 * economy upgrade may scale it. Encode fills the copy for the server and Update merges one back,
 * then tells the displays. A timer that was reset holds Never() until UpdateTimers gives it a
 * time.
 */
#include "game/player/PlayerProperties.h"

#include <algorithm>
#include <numeric>

#include "core/ClassTable.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/GameNames.h"
#include "game/app/logs/D.h"
#include "game/app/time/GameClock.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/DataModels.h"
#include "game/storage/DaysAndMoments.h"
#include "platform/KeyStore.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kFavoritesInfo = "fg_info_displayed";  // a mark among the favourites
constexpr const char* kChestValuesKey = "treasure_chest_values";
constexpr const char* kChestStatesKey = "treasure_chest_states";
// This key and the next two are used by the field table and also directly by methods below, so
// both sides must name the same text.
constexpr const char* kMachineTotalsKey = "player_machine_totals";
constexpr const char* kMoreGamesKey = "last_more_games";
constexpr const char* kVipGiftKey = "last_vip_gift_collected";
constexpr const char* kTokenName = "fb_access_token";
constexpr const char* kMastersKey = "HP_masters";

// A whole of zero gives 0, so the averages of a player who hasn't spun yet need no check of their
// own.
Decimal Ratio(const Decimal& part, const Decimal& whole, int places) {
  return whole.IsZero() ? 0 : (part / whole).Round(places);
}

}  // namespace

REGISTER_CLASS(PlayerProperties)
void PlayerProperties::Describe(ClassTable<PlayerProperties>& t) {
  using P = PlayerProperties;
  // Some keys differ from their members, such as "pp_credits_purchas"; they must stay as they are,
  // or the saved values are no longer found. Save holds back the keys that begin with
  // "release_event_" while no event is known, so a new field of the event needs that beginning
  // too.
  t.Field("importedUser", &P::importedUser, "imported_user")
      .Field("importedUserOldSupportId", &P::importedUserOldSupportId,
             "imported_user_old_support_id")
      .Field("coinsLastTransfer", &P::coinsLastTransfer, "imported_last_transfer")
      .Field("coins", &P::coins, "player_coins")
      .Field("keys", &P::keys, "player_keys")
      .Field("queensFavorLevel", &P::queensFavorLevel, "queensFavorLevel")
      .Field("powerups", &P::powerups, "player_powerups")
      .Field("last_treasure", &P::last_treasure, "player_last_treasure")
      .Field("treasure_chances", &P::treasure_chances, "player_treasure_chances")
      .Field("last_wheel_spin", &P::last_wheel_spin, "player_last_wheel_spin")
      .Field("next_wheel_spin", &P::next_wheel_spin, "player_next_wheel_spin")
      .Field("wheel_spins", &P::wheel_spins, "player_wheel_spins")
      .Field("twoJackpotWedges", &P::twoJackpotWedges, "second_jackpot")
      .Field("profile_name", &P::profile_name, "player_profile_name")
      .Field("profile_avatar_id", &P::profile_avatar_id, "player_profile_avatar_id")
      .Field("offline_fb_id", &P::offline_fb_id, "player_offline_fb_id")
      .Field("profile_location", &P::profile_location, "player_profile_location")
      .Field("best_balance", &P::best_balance, "player_best_balance")
      .Field("biggest_win", &P::biggest_win, "player_biggest_win")
      .Field("PurchaseHackUser", &P::PurchaseHackUser, "purchase_hack_user")
      .Field("locations", &P::locations, "player_locations")
      .Field("vip_unlocked_machines", &P::vip_unlocked_machines, "player_vip_unlocked_machines")
      .Field("favorite_machines", &P::favorite_machines, "player_favorite_machines")
      .Field("adventureChallengeId", &P::adventureChallengeId, "adventure_challenge")
      .Field("SeasonGift", &P::SeasonGift, "player_season_gift")
      .Field("gdprConsent", &P::gdprConsent, "player_gdpr_consent")
      .Field("machineTotals", &P::machineTotals, kMachineTotalsKey)
      .Field("last_more_games_bonus", &P::last_more_games_bonus, kMoreGamesKey)
      .Field("last_vip_gift_collected", &P::last_vip_gift_collected, kVipGiftKey)
      .Field("total_spins", &P::total_spins, "pp_total_spins")
      .Field("paid_spins", &P::paid_spins, "pp_paid_spins")
      .Field("total_spent", &P::total_spent, "pp_total_spent")
      .Field("total_won", &P::total_won, "pp_total_won")
      .Field("freespin_won", &P::freespin_won, "pp_freespin_won")
      .Field("big_wins", &P::big_wins, "pp_big_wins")
      .Field("freespin_feature_hits", &P::freespin_feature_hits, "pp_freespin_feature_hits")
      .Field("jackpot_wins", &P::jackpot_wins, "pp_jackpot_wins")
      .Field("tournaments_wins", &P::tournaments_wins, "pp_tournaments_wins")
      .Field("average_normalized_bet", &P::average_normalized_bet, "pp_average_normalized_bet")
      .Field("twinvale_2x_total", &P::twinvale_2x_total, "pp_twinvale_2x_total")
      .Field("twinvale_4x_total", &P::twinvale_4x_total, "pp_twinvale_4x_total")
      .Field("twinvale_2x_wins", &P::twinvale_2x_wins, "pp_twinvale_2x_wins")
      .Field("twinvale_4x_wins", &P::twinvale_4x_wins, "pp_twinvale_4x_wins")
      .Field("received_newb_donation", &P::received_newb_donation, "pp_received_donation")
      .Field("num_donations_collected", &P::num_donations_collected, "pp_num_donations_collected")
      .Field("total_multWheel_Spins", &P::total_multWheel_Spins, "pp_total_multWheel_Spins")
      .Field("total_multWheel_Wins", &P::total_multWheel_Wins, "pp_total_multWheel_Wins")
      .Field("credits_purchased", &P::credits_purchased, "pp_credits_purchas")
      .Field("total_luck_taps", &P::total_luck_taps, "pp_total_luck_taps")
      .Field("total_videos_watched", &P::total_videos_watched, "pp_total_videos_watched")
      .Field("total_nrng_times", &P::total_nrng_times, "pp_total_nrng_times")
      .Field("appleUserId", &P::appleUserId, "player_apple_user_id")
      .Field("numSubscriptionsPurchased", &P::numSubscriptionsPurchased,
             "num_subscriptions_purchased")
      .Field("timesBlack", &P::timesBlack, "timesBlack")
      .Field("timesRed", &P::timesRed, "timesRed")
      .Field("timesClub", &P::timesClub, "timesClub")
      .Field("timesSpade", &P::timesSpade, "timesSpade")
      .Field("timesHeart", &P::timesHeart, "timesHeart")
      .Field("timesDiamond", &P::timesDiamond, "timesDiamond")
      .Field("resultsBlack", &P::resultsBlack, "resultsBlack")
      .Field("resultsRed", &P::resultsRed, "resultsRed")
      .Field("resultsClub", &P::resultsClub, "resultsClub")
      .Field("resultsSpade", &P::resultsSpade, "resultsSpade")
      .Field("resultsHeart", &P::resultsHeart, "resultsHeart")
      .Field("resultsDiamond", &P::resultsDiamond, "resultsDiamond")
      .Field("totalDonationsReceived", &P::totalDonationsReceived, "totalDonRec")
      .Field("totalDonationsSent", &P::totalDonationsSent, "totalDonSent")
      .Field("totalDonatedToUser", &P::totalDonatedToUser, "totalDonToUsr")
      .Field("totalUserDonatedTo", &P::totalUserDonatedTo, "totalUsrDonTo")
      .Field("releaseEventMachineName", &P::releaseEventMachineName, "release_event_name")
      .Field("releaseEventWinnings", &P::releaseEventWinnings, "release_event_winnings")
      .Field("releaseEventRewardCollected", &P::releaseEventRewardCollected,
             "release_event_reward_collected")
      .Field("releaseEventLastRank", &P::releaseEventLastRank, "release_event_last_rank")
      .Field("weekendBenefitTimeStamp", &P::weekendBenefitTimeStamp, "WeekendBenefit_ts")
      .Field("weekendBenefitExtended", &P::weekendBenefitExtended, "WeekendBenefit_ex");
}

// --- life

void PlayerProperties::CreateNew() {
  DateTime now = GameClock::UtcNow();
  coins = Economy::initialCoins;
  // A version of the economy, not an amount: UpgradePlayerEconVersion compares it with the
  // versions in its table. A new player starts at the current one.
  keys = Economy::currentEconVersion;
  last_treasure = now - TimeSpan::Days(1);
  // One interval back, so that the waiting time has just run out, in line with next_wheel_spin.
  last_wheel_spin = now - TimeSpan::Seconds(Economy::getPeriodicIntervalSeconds());
  next_wheel_spin = now;
  profile_name = SocialSlots::getRandomName();
  profile_location = DefaultProfileLocation;
}

void PlayerProperties::LoadFromLocal() {
  // Set before the read, so that a missing key leaves the present moment and not an empty time.
  last_treasure = last_wheel_spin = GameClock::UtcNow();
  StoredFields::Load(ClassInfo::Of<PlayerProperties>(), this);
  if (profile_location == "Ziduvivozo, USA") profile_location = DefaultProfileLocation;  // renamed
  for (DateTime* past : {&last_treasure, &last_wheel_spin, &last_more_games_bonus})
    Moment::Limit(*past);
  // Without a readable time the next spin is derived from the last one: 10:00 and an interval of
  // 3600 seconds give 11:00. It has to follow the limiting above, as it builds on last_wheel_spin.
  if (!DateTime::Parse(Preferences::GetText("player_next_wheel_spin"))) {
    next_wheel_spin = last_wheel_spin + TimeSpan::Seconds(Economy::periodicIntervalSeconds);
  }
  // The token isn't in the field table: it is kept in the key store, and Save writes it back
  // there.
  fb_access_token = KeyStore::Recall(kTokenName);
  LoadChests();
  LoadMachineTotals();
  // Needs the stored keys value to tell which upgrades are still to be made, so it runs after the
  // fields are read.
  UpgradePlayerEconVersion();
}

void PlayerProperties::Save() const {
  // What is kept of a release event waits untouched until the event is known again.
  StoredFields::Save(ClassInfo::Of<PlayerProperties>(), this,
                     ReleaseEventSlots::Current() ? "" : "release_event_");
  // The fixed arrays are written as a list, in the text form that LoadChests reads back.
  auto write = [](const char* key, const std::array<int, kChests>& chests) {
    Preferences::Set(key, WriteText(JsonList<int>(chests.begin(), chests.end())));
  };
  write(kChestValuesKey, chest_values);
  write(kChestStatesKey, chest_states);
  KeyStore::Keep(kTokenName, fb_access_token);
  Preferences::Save();
}

void PlayerProperties::LoadChests() {
  auto read = [](const char* key) {
    return TextForm<JsonList<int>>::Read(Preferences::GetText(key)).value_or(JsonList<int>());
  };
  JsonList<int> values = read(kChestValuesKey), states = read(kChestStatesKey);
  // A missing list, or a first value below 1, means that no chests were stored. Both arrays then
  // keep what they hold, even if states were found.
  if (values.empty() || values.front() < 1) return;
  // Both lists are brought to exactly kChests entries, since the copies below would otherwise run
  // past the arrays or leave old entries behind.
  values.resize(kChests);
  states.resize(kChests);
  std::ranges::copy(values, chest_values.begin());
  std::ranges::copy(states, chest_states.begin());
}

// The machines that were there when the totals began never count as newly played.
void PlayerProperties::LoadMachineTotals() {
  // Asks whether the key exists, not whether the map is empty. Once totals have been saved, a
  // machine without an entry is a new one.
  if (Preferences::Has(kMachineTotalsKey)) return;
  // With these zeros in place AddWinningToMachine finds an entry for each such machine and reports
  // nothing new to the goals.
  for (const std::string& machine : MachineSlots::levelNames()) machineTotals[machine] = 0;
}

// Some economies were scaled up; a balance from before is scaled with them, once.
void PlayerProperties::UpgradePlayerEconVersion() {
  if (GlobalGameNames::currentGame != GlobalGameNames::GameNames::Canopex) return;
  struct Upgrade {
    CanopexGames::GameNames game;
    int version;
    int factor;
  };
  using enum CanopexGames::GameNames;
  // Rows of one game must stand in rising order of version: a higher one first would lift keys
  // past the lower one, whose factor would then be skipped.
  static constexpr Upgrade kUpgrades[] = {
      {Pellwick, 101, 5},    {Auremont, 102, 100}, {Lindqvast, 101, 10},
      {Hollowmere, 101, 10}, {Skarnholt, 101, 5},  {Ambercoft, 101, 150},
      {Ambercoft, 102, 10},  {Emberlis, 101, 10},  {Marlowgrave, 101, 200000},
  };
  Player& player = Player::Instance();
  // Each row that applies lifts keys to its version, so it can't apply again, and a game with two
  // rows climbs through both. Ambercoft at version 100 with 10 credits gets 1500 and then 15000;
  // from version 101 only the factor 10 is left.
  for (const Upgrade& upgrade : kUpgrades) {
    if (upgrade.game != CanopexGames::currentGame || keys >= upgrade.version) continue;
    // SetCredits and not AddCredits, so that the scaling isn't booked as a gain of free credits.
    player.SetCredits(player.credits() * upgrade.factor);
    if (upgrade.game == Auremont) {
      // Experience is scaled too, but held at 99% of what the level needs, so that the upgrade
      // alone doesn't complete it: with 1000 needed, at most 990.
      player.SetExperience(
          std::min(player.experience() * upgrade.factor, (Economy::xpNeeded * 0.99_d).Truncate()));
    }
    keys = upgrade.version;
  }
}

// --- machines

void PlayerProperties::RemoveFavoriteMachine(const std::string& machine) {
  auto found = std::ranges::find(favorite_machines, machine);
  if (found != favorite_machines.end()) favorite_machines.erase(found);
  // The mark isn't a machine. When it is all that remains, the list is emptied, so that it doesn't
  // pass for a list with a favorite in it.
  if (favorite_machines.size() == 1 && favorite_machines.front() == kFavoritesInfo) {
    favorite_machines.clear();
  }
}

void PlayerProperties::AddWinningToMachine(const std::string& machine, const Decimal& amount) {
  // try_emplace leaves an existing total as it is and tells whether the entry was made just now.
  // The goals thus hear of a machine at its first entry, when its total already holds the amount.
  auto [total, isNew] = machineTotals.try_emplace(machine, 0);
  total->second += amount;
  if (isNew) GoalSlots::PlayedNewMachine(machine);
}

// --- power-ups

void PlayerProperties::PurchasedPowerups(int amount) {
  // A name counts as often as it occurs in the sample, and one that was not owned before starts
  // from 0.
  for (const std::string& powerup : PowerItemsModel::GetSample(amount)) ++powerups[powerup];
}

void PlayerProperties::RemovePowerup(const std::string& powerup) {
  auto found = powerups.find(powerup);
  // A name without an entry is passed over, where the subscript operator would create one.
  if (found != powerups.end()) --found->second;
}

int PlayerProperties::GetPowerupQuantity(const std::string& powerup) const {
  auto found = powerups.find(powerup);
  // An unknown name counts as zero, and asking for it adds no entry to the map.
  return found == powerups.end() ? 0 : found->second;
}

int PlayerProperties::GetPowerupTotalQuantity() const {
  return std::accumulate(powerups.begin(), powerups.end(), 0,
                         [](int sum, const auto& powerup) { return sum + powerup.second; });
}

// --- chests, wheel, timers and events

void PlayerProperties::SaveTreasures(DateTime lastTreasure, int chances,
                                     const std::array<int, kChests>& values,
                                     const std::array<int, kChests>& states) {
  // Changes memory alone; the chests and the timer reach the preferences with the next Save.
  last_treasure = lastTreasure;
  treasure_chances = chances;
  chest_values = values;
  chest_states = states;
}

void PlayerProperties::SaveWheelSpins(int spins, DateTime lastSpin) {
  // The time of the next spin is not derived here and stays as it was.
  wheel_spins = spins;
  last_wheel_spin = lastSpin;
}

void PlayerProperties::ResetLastMoreGames() {
  // Never() opens the timer for the server's value, as UpdateTimers leaves any other time alone.
  // It is put into the preferences at once, so the reset doesn't wait for a full Save.
  last_more_games_bonus = Never();
  Preferences::Set(kMoreGamesKey, last_more_games_bonus.ToText());
}

void PlayerProperties::ResetLastVipGift() {
  // Opened for the server in the same way, but a diff without a gift time leaves it at Never().
  last_vip_gift_collected = Never();
  Preferences::Set(kVipGiftKey, last_vip_gift_collected.ToText());
}

void PlayerProperties::ReleaseEventUpdate() {
  auto event = ReleaseEventSlots::Current();
  // With no event at hand the last known values stay, so that ReleaseEventLoad can still restore
  // them later.
  if (!event) return;
  releaseEventMachineName = event->machineName;
  releaseEventWinnings = event->totalWinnings;
  releaseEventRewardCollected = event->rewardCollected;
}

void PlayerProperties::ReleaseEventLoad() {
  auto event = ReleaseEventSlots::Current();
  // The machine's name must match, otherwise winnings from one event would be handed to another.
  if (!event || event->machineName != releaseEventMachineName) return;
  ReleaseEventSlots::Restore(releaseEventWinnings, releaseEventRewardCollected);
}

void PlayerProperties::InitNewWeekendBenefitData() {
  weekendBenefitTimeStamp = -1;
  weekendBenefitExtended = 0;
  // Cleared in the preferences as well, since a load before the next Save would bring the old
  // values back.
  Preferences::Remove("WeekendBenefit_ts");
  Preferences::Remove("WeekendBenefit_ex");
}

void PlayerProperties::SaveImportedUserStats() const {
  // These three go out without the rest of the properties, under the keys of the field table, so
  // the ordinary load reads them back.
  Preferences::Set("imported_user", WriteText(importedUser));
  Preferences::Set("imported_user_old_support_id", importedUserOldSupportId);
  Preferences::Set("imported_last_transfer", coinsLastTransfer.ToText());
}

// --- statistics

Decimal PlayerProperties::AverageBet() const { return Ratio(total_spent, paid_spins, 1); }
// 950 won for 1000 spent give 0.95; four places keep hundredths of a percent.
Decimal PlayerProperties::RTP() const { return Ratio(total_won, total_spent, 4); }
// Divided by the same total_spent as RTP, so that both ratios have one base.
Decimal PlayerProperties::FreespinRTP() const { return Ratio(freespin_won, total_spent, 4); }

void PlayerProperties::SetCreditsPurchased(const Decimal& amount) {
  // AddCredits passes what remains after a loss, which can be below zero when more was lost than
  // had been purchased.
  credits_purchased = std::max(amount, Decimal(0));
}

std::string PlayerProperties::LastSeenDateString() {
  // The date has no field in this class: it lives in the preferences alone, and reads "unknown"
  // until it is set.
  return Preferences::GetText("last_seen_date", "unknown");
}
void PlayerProperties::SetLastSeenDateString(std::string_view date) {
  Preferences::Set("last_seen_date", date);
}

// --- the server's copy

void PlayerProperties::Encode(Json& player) {
  // These are the server's names, which can differ from the keys in the preferences: SeasonGift is
  // "season_gift" here and "player_season_gift" there. A renamed entry has to be changed in Update
  // as well.
  player.Set("queensFavorLevel", queensFavorLevel);
  player.Set("season_gift", SeasonGift);
  player.Set("gdpr_consent", gdprConsent);
  // -1 means that there is no jackpot to send. The exchange puts it back to -1, so one value goes
  // into one Encode only; calling Encode just to look at the data would use it up.
  if (SyncJackpot != -1) player.Set("jackpot", std::exchange(SyncJackpot, -1).ToText());
  player.Set("second_jackpot", twoJackpotWedges);
  player.Set("last_more_games", last_more_games_bonus.ToText());
  player.Set("vip_unlocked_machines",
             Json::List(vip_unlocked_machines.begin(), vip_unlocked_machines.end()));
  player.Set("last_vip_gift_collected", last_vip_gift_collected.ToText());
  player.Set("fb_access_token", fb_access_token);
  player.Set("keys", keys);
  // The goals give the crowns when they have them. Otherwise the number that Update left in the
  // preferences is sent, or 0 when there is none to read.
  player.Set("hp_master_crowns", GoalSlots::playerMasters().value_or(
                                     Decimal::ParseOr(Preferences::GetText(kMastersKey), 0)));
  player.Set("adventure_challenge", adventureChallengeId);
  player.Set("nrng_times", total_nrng_times);
  player.Set("release_event_name", releaseEventMachineName);
  player.Set("release_event_winnings", releaseEventWinnings);
  player.Set("release_event_reward_collected", releaseEventRewardCollected);
  player.Set("release_event_last_rank", releaseEventLastRank);
}

void PlayerProperties::UpdateData(const Json& diff) {
  UpdateTimers(diff);
  if (const Json& value = diff["keys"]; !value.IsNone()) {
    // Never below the current version: an older number from the server could make the next load
    // scale the balance a second time. 101 from the server against a current 102 gives 102.
    keys = std::max(value.AsInt(), Economy::currentEconVersion);
  }
}

void PlayerProperties::UpdateTimers(const Json& diff) {
  DateTime now = GameClock::UtcNow();
  // Only a reset timer is filled; a known local time is not overwritten. If the server sends no
  // readable time, a day ago is taken, which also ends the Never() state.
  if (last_more_games_bonus == Never()) {
    last_more_games_bonus =
        DateTime::Parse(diff["last_more_games"].AsText()).value_or(now - TimeSpan::Days(1));
  }
  // Here a missing key changes nothing, while a text that can't be read counts as now.
  if (const Json& gift = diff["last_vip_gift_collected"];
      last_vip_gift_collected == Never() && !gift.IsNone()) {
    last_vip_gift_collected = DateTime::Parse(gift.AsText()).value_or(now);
  }
}

void PlayerProperties::Update(const Json& diff) {
  UpdateData(diff);
  // Reads one key into a field of whatever type the field has. A missing key leaves the field
  // alone, and so does an unreadable value, which is logged with its key.
  auto take = [&](const char* key, auto& field) {
    const Json& value = diff[key];
    if (value.IsNone()) return;
    using Value = std::remove_reference_t<decltype(field)>;
    if (auto read = To<Value>(std::any(value)))
      field = *std::move(read);
    else
      D::LogClientError(Str("The server's ", key, " can't be read: ", value.AsText()));
  };
  auto takeNames = [&](const char* key, JsonList<std::string>& names) {
    // Anything but a list changes nothing, whereas an empty list does empty the names.
    if (!diff[key].IsList()) return;
    names.clear();
    for (const Json& name : diff[key].Items()) names.push_back(name.AsText());
  };
  takeNames("vip_unlocked_machines", vip_unlocked_machines);
  takeNames("favorite_machines", favorite_machines);
  take("queensFavorLevel", queensFavorLevel);
  // Can only rise: 2 from the server against 3 here stays 3. The present value is also the
  // fallback for a missing number.
  SeasonGift = std::max(SeasonGift, diff["season_gift"].AsInt(SeasonGift));
  take("gdpr_consent", gdprConsent);
  // Only a positive number is taken, so a zero from the server doesn't wipe out the wedges.
  if (int wedges = diff["second_jackpot"].AsInt(); wedges > 0) twoJackpotWedges = wedges;
  if (const Json& crowns = diff["hp_master_crowns"]; !crowns.IsNone()) {
    // Crowns go straight to the goals when these already hold a number. Until then they wait in
    // the preferences, where Encode finds them.
    if (GoalSlots::playerMasters())
      GoalSlots::SetPlayerMasters(crowns.AsDecimal());
    else
      Preferences::Set(kMastersKey, crowns.AsText());
  }
  take("adventure_challenge", adventureChallengeId);
  take("release_event_name", releaseEventMachineName);
  take("release_event_winnings", releaseEventWinnings);
  take("release_event_reward_collected", releaseEventRewardCollected);
  take("release_event_last_rank", releaseEventLastRank);
  if (diff["machine_ranks"].IsMap()) {
    // The server's map replaces the ranks as a whole, so a machine that it no longer names
    // disappears. Without a map the old ranks stay.
    releaseEventMachineRanks.clear();
    for (const auto& [machine, rank] : diff["machine_ranks"].Entries()) {
      releaseEventMachineRanks[machine] = rank.AsInt();
    }
  }
  // Both notices follow the last field, so that whoever listens reads merged values throughout.
  NotificationCenter::PostNotification(nullptr, kServerDataReceived);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
}
