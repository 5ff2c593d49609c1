/*
 * Keeps one player in memory and carries him between the preferences and the rest of the game.
 * Initialize hooks the soft fields into the preferences' writes and then loads: without a stored
 * creation mark a new player is built, otherwise the saved fields are laid over defaults. Changes
 * of the balance stop at zero and are announced through ValueChanged. The full and the soft save
 * share one snapshot of the soft fields, by which a soft write sees whether there is anything to
 * do. It does nothing until Load has set the ready mark.
 */
#include "game/player/Player.h"

#include <algorithm>
#include <numeric>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/ValueChanged.h"
#include "game/app/logs/D.h"
#include "game/app/time/GameClock.h"
#include "game/player/CreditsMoved.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Economy.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/TrackerManager.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"
#include "runtime/SaveFile.h"

REGISTER_CLASS(Player)
// The balance has a form of its own, and the soft-saved fields are written more often: see below.
void Player::Describe(ClassTable<Player>& t) {
  // The last text is the key in the preferences, and saved data hang on it: under a changed key
  // the old value is no longer found. Level, experience and VIP points are private, so they are
  // given by getter and setter.
  t.Field("id", &Player::id, "player_id")
      .Field("uuid", &Player::uuid, "player_uuid")
      .Field("support", &Player::support, "player_support")
      .Field("linkCode", &Player::linkCode, "player_link_code")
      .Field("email", &Player::email, "player_email")
      .Field("playerBucket", &Player::playerBucket, "player_bucket")
      .Field("created_at", &Player::created_at, "player_created_at")
      .Field("clientCreated", &Player::clientCreated, "player_client_created")
      .Field("level", &Player::level, &Player::SetLevel, "player_level")
      .Field("experience", &Player::experience, &Player::SetExperience, "player_experience")
      .Field("spins_paid_new", &Player::spins_paid_new, "player_paid_spins_new")
      .Field("amount_paid_new", &Player::amount_paid_new, "player_paid_new")
      .Field("lifetimePlays", &Player::lifetimePlays, "player_lifetime_plays")
      .Field("bonuses_collected", &Player::bonuses_collected, "player_bonuses_collected")
      .Field("last_daily_credits", &Player::last_daily_credits, "player_last_daily_credits")
      .Field("last_daily_amount", &Player::last_daily_amount, "player_last_daily_amount")
      .Field("levelGift", &Player::levelGift, "player_levelGift")
      .Field("no_ads", &Player::no_ads, "player_no_ads")
      .Field("adsCount", &Player::adsCount, "player_adsCount")
      .Field("adsSpins", &Player::adsSpins, "player_adsspins")
      .Field("playerStats", &Player::playerStats, "player_stats")
      .Field("network_promo", &Player::network_promo, "player_network_promo")
      .Field("last_purchase", &Player::last_purchase, "player_last_purchase")
      .Field("max_item_purchased", &Player::max_item_purchased, "player_max_item_purchased")
      .Field("last_item_purchased", &Player::last_item_purchased, "player_last_item_purchased")
      .Field("lastItemPrice", &Player::lastItemPrice, "player_last_item_price")
      .Field("lastPurchasePrice", &Player::lastPurchasePrice, "player_last_purchase_price")
      .Field("network_purchaser", &Player::network_purchaser, "network_purchaser")
      .Field("total_purchased", &Player::total_purchased, "player_total_purchased")
      .Field("totalRevenue", &Player::totalRevenue, "player_total_revenue")
      .Field("num_purchase", &Player::num_purchase, "player_num_purchase")
      .Field("transactionsAverageAmount", &Player::transactionsAverageAmount,
             "player_transactions_average_amount")
      .Field("lastThreePurchases", &Player::lastThreePurchases, "player_last_three_purchases")
      .Field("samePurchases", &Player::samePurchases, "player_same_purchases")
      .Field("totalFreeCreditsCollected", &Player::totalFreeCreditsCollected,
             "player_total_free_credits_collected")
      .Field("total_bonus_wheel", &Player::total_bonus_wheel, "player_total_bonus_wheel")
      .Field("total_bonus_collect", &Player::total_bonus_collect, "player_total_bonus_collect")
      .Field("total_treasure", &Player::total_treasure, "player_total_treasure")
      .Field("total_secret_gift", &Player::total_secret_gift, "player_total_secret_gift")
      .Field("total_clubs", &Player::total_clubs, "player_total_clubs")
      .Field("total_level_up", &Player::total_level_up, "player_total_level_up")
      .Field("total_tournaments", &Player::total_tournaments, "player_total_tournaments")
      .Field("total_rating_flow", &Player::total_rating_flow, "player_total_rating_flow")
      .Field("total_awards", &Player::total_awards, "player_total_awards")
      .Field("total_daily_goals", &Player::total_daily_goals, "player_total_daily_goals")
      .Field("total_gildmoorJackpot", &Player::total_gildmoorJackpot,
             "player_total_gildmoorJackpot")
      .Field("last_free_credits", &Player::last_free_credits, "player_last_free_credits")
      .Field("previous_average_free_daily_credits", &Player::previous_average_free_daily_credits,
             "player_previous_average_daily_credits")
      .Field("average_free_daily_credits", &Player::average_free_daily_credits,
             "player_average_daily_credits")
      .Field("vip_econ", &Player::vip_econ, "vip_econ")
      .Field("vipPoints", &Player::vipPoints, &Player::SetVipPoints, "player_vip_points")
      .Field("isHacker", &Player::isHacker, "player_is_hacker")
      .Field("isTroll", &Player::isTroll, "player_is_troll")
      .Field("hackerType", &Player::hackerType, "player_hacker_type");
}

Player& Player::Instance() {
  static Player player;
  return player;
}

// Without these he would begin anew, or have his coins counted in another economy.
FILL_SLOTS {
  SaveFile::KeysOfThePurse = [] {
    return std::vector<std::string>{"player_client_created", "player_credits", "player_keys",
                                    "player_level"};
  };
}

// --- life

void Player::Initialize() {
  static bool joined = false;
  // The flag outlives the call, so a second Initialize would load again but not register a second
  // hook.
  if (!std::exchange(joined, true)) {
    // Whoever asks for a write: the balance of this moment goes with it.
    Preferences::BeforeWrite([] { Instance().WriteSoftFields(); });
  }
  Instance().Load();
}

void Player::Load() {
  // clientCreated is 1 in a fresh player and goes to the preferences with the first full save, so
  // a value below 1 means that nobody has been saved here.
  firstSession = Preferences::GetInt("player_client_created") < 1;
  if (firstSession)
    CreateNewPlayer(" ");
  else
    LoadFromLocal();
  // The player comes first, because loading the properties may scale his balance and experience,
  // which must be read by then.
  properties = PlayerProperties();
  if (firstSession)
    properties.CreateNew();
  else
    properties.LoadFromLocal();
  CurrencyMode::Load();
  // From here on a write may carry the soft fields. Earlier, a write in the middle of loading
  // would put half-read values over the stored balance.
  isReady_ = true;
  // Replaced only now, since LoadFromLocal needs the previous login to tell how long the player
  // was away.
  Preferences::Set("player_last_login", GameClock::UtcNow().ToText());
  SaveState(true);
}

void Player::HardReset() {
  CreateNewPlayer(id);
  properties = PlayerProperties();
  properties.CreateNew();
}

// The newcomer is built aside and moved over this one at the end, so that what is to be kept can
// still be read from the old one.
void Player::CreateNewPlayer(const std::string& newId) {
  Economy::setLevel(1, false);
  Player fresh;
  // HardReset passes this player's own id by reference; it is copied before *this is replaced.
  fresh.id = newId;
  fresh.uuid = Device::Id();
  // A draw from 1 to 5 gives bucket A, from 6 upwards B.
  fresh.playerBucket = Random::Rules().Next(1, 11) < 6 ? "A" : "B";
  fresh.credits_ = Economy::initialCredits;
  fresh.created_at = fresh.last_free_credits = fresh.lastLoad = GameClock::UtcNow();
  fresh.created_ = true;
  // A reset doesn't undo what was played.
  fresh.spins_paid_new = spins_paid_new;
  fresh.amount_paid_new = amount_paid_new;
  fresh.prevBalance = prevBalance;
  // Load has set this just before the call, and it would be lost with the rest.
  fresh.firstSession = firstSession;
  // A reset in a running game stays ready, otherwise the soft writes would stop.
  fresh.isReady_ = isReady_;
  *this = std::move(fresh);
}

// Begins with the class defaults, sets what should hold for missing keys, then reads the stored
// fields over both. Balance and last login are not in the table and follow by hand.
void Player::LoadFromLocal() {
  DateTime now = GameClock::UtcNow();
  *this = Player();
  isNew = false;  // as only somebody who was created in this run is
  // What holds when a key is missing.
  uuid = Device::Id();  // the server knows nobody without one
  created_at = last_purchase = now - TimeSpan::Days(1);
  last_daily_credits = last_free_credits = now;
  playerBucket = Random::Rules().Next(1, 11) < 6 ? "A" : "B";
  // Below the class default of 3 on purpose: a save without a version is taken as version 1 and
  // converted further down.
  vip_econ = 1;
  StoredFields::Load(ClassInfo::Of<Player>(), this);
  for (DateTime* past : {&created_at, &last_purchase, &last_free_credits}) Moment::Limit(*past);

  std::string balance = Preferences::GetText("player_credits");
  // Cuts the text at its last comma, so "1500,25" is read as 1500. Without a comma rfind gives
  // npos and the whole text is parsed. When that fails, the same key is read as an integer.
  auto read = Decimal::Parse(std::string_view(balance).substr(0, balance.rfind(',')));
  if (!read) Log::Warning("Parsing credits the old way.");
  credits_ = read ? *read : Decimal(Preferences::GetInt("player_credits"));

  // A missing or unreadable login counts as now, which makes the time away zero.
  lastLoad = DateTime::Parse(Preferences::GetText("player_last_login")).value_or(now);
  TimeSinceLastLogin = now - lastLoad;

  Economy::setLevel(level_, false);
  if (vip_econ != kVipEconomy) ConvertVIPVersion(vip_econ, kVipEconomy);
  Log::Info("Player(). Done loading from local");
  loaded_ = true;
}

// Passes on once for each load or creation which of the two it was: true for a loaded player,
// false for a new one. Both marks are then cleared, so a further call returns at once.
void Player::OnDataReady() {
  if (!loaded_ && !created_) return;
  OutcomeSlots::PlayerIsReady(loaded_);
  loaded_ = created_ = false;
}

void Player::Save() {
  WriteSoftFields();  // with the records, which stand among the properties
  StoredFields::Save(ClassInfo::Of<Player>(), this);
  // Comes after the soft write, which may have just left the exact text under the same key, and
  // replaces it with the form without decimals.
  Preferences::Set("player_credits", FormatNumber(credits_, "0"));
  // Marks the present values as written, so that the hook run by the save below doesn't put the
  // exact balance back.
  written_ = SoftFields();
  CurrencyMode::storeData();
  Preferences::Save();
}

void Player::SoftSave() {
  WriteSoftFields();
  Preferences::Save();
}

// Compares seven values with the last snapshot and writes all seven when one differs. Another soft
// field has to be added to SoftFields, to the type of written_ and to the writes here.
void Player::WriteSoftFields() {
  // After a full save the whole balance stands, until the next change.
  if (!isReady_ || written_ == SoftFields()) return;
  written_ = SoftFields();
  Preferences::Set("player_credits", credits_.ToText());
  Preferences::Set("player_experience", experience_.ToText());
  Preferences::Set("player_level", level_);
  Preferences::Set("player_paid_spins_new", spins_paid_new);
  Preferences::Set("player_paid_new", amount_paid_new.ToText());
  Preferences::Set("player_best_balance", properties.best_balance.ToText());
  Preferences::Set("player_biggest_win", properties.biggest_win.ToText());
}

void Player::SaveState(bool fullSave) {
  Save();
  if (fullSave) properties.Save();
}

// --- balance and level

void Player::SetCredits(const Decimal& amount) {
  // Unlike AddCredits this leaves prevBalance, the records and the free-credit totals alone and
  // emits no CreditsMoved.
  credits_ = std::max(amount, Decimal(0));
  if (credits_ < GetMinimumBet()) TrackOOC();
  ValueChanged::Notify("Player", "Credits");
}

void Player::AddCredits(const Decimal& amount, const std::string& source,
                        const Json& externalParams) {
  // Kept before the change, since AddFreeCredits reports it as the balance before the gain.
  prevBalance = credits_;
  // A balance of 100 with an amount of -250 ends at 0. CreditsMoved still carries the full -250.
  credits_ = std::max(credits_ + amount, Decimal(0));
  CreditsMoved().Emit(amount, source);
  if (credits_ < GetMinimumBet()) TrackOOC();
  if (amount < 0) {
    // Losses also run down the purchased credits: with 300 left, a loss of 500 leaves 0, as the
    // setter goes no lower.
    properties.SetCreditsPurchased(properties.credits_purchased + amount);
  } else {
    // An amount of zero comes this way too and is booked as a gain of nothing.
    properties.best_balance = std::max(properties.best_balance, credits_);
    AddFreeCredits(amount, source, externalParams);
  }
  // Sent last, when records and totals already match the new balance.
  ValueChanged::Notify("Player", "Credits");
}

Signal<const Decimal&, const std::string&>& CreditsMoved() {
  // Built at the first call, so a subscriber may connect during startup whatever the order in
  // which the files are initialized.
  static Signal<const Decimal&, const std::string&> moved;
  return moved;
}

// Sends no out-of-credits event, unlike SetCredits and AddCredits when they end below the minimum
// bet.
void Player::ZeroCredits() {
  credits_ = 0;
  ValueChanged::Notify("Player", "Credits");
}

Decimal Player::GetMinimumBet() const {
  // While the economy has no bets, 25 serves as the price and getBet(0) isn't asked for.
  return Economy::getBetCount() < 1 ? 25 : EngineSlots::PlayPrice(Economy::getBet(0));
}

void Player::TrackOOC() const { TrackerManager::track(Events::OUT_OF_CREDITS); }

void Player::SetLevel(int level) {
  // A level of 0 becomes 1, and 250000 becomes 100000.
  level_ = std::clamp(level, 1, kHighestLevel);
  ValueChanged::Notify("Player", "Level");
}

void Player::SetVipPoints(int points) {
  vipPoints_ = points;
  // Announced as the Store's VIPLevel, not under this class's name as level and credits are.
  ValueChanged::Notify("Store", "VIPLevel");
}

// --- purchases

void Player::AddToLastThreePurchases(float amount) {
  while (lastThreePurchases.size() > 2) lastThreePurchases.erase(lastThreePurchases.begin());
  // At most two are left by now, so three stand after the push: 5, 10, 20 and a new 50 become 10,
  // 20, 50.
  lastThreePurchases.push_back(amount);
}

float Player::lastThreePurchaseAvg() const {
  // Without a history the last item's price serves as the average, and nothing is divided by zero.
  if (lastThreePurchases.empty()) return lastItemPrice;
  // The start value 0.f keeps the sum a float; an integer 0 would cut off the cents at each step.
  return std::accumulate(lastThreePurchases.begin(), lastThreePurchases.end(), 0.f) /
         static_cast<float>(lastThreePurchases.size());
}

Decimal Player::AvgBetNew() const {
  // No paid spins give 0 instead of a division by zero; 5000 paid in 200 spins give 25.
  return spins_paid_new == 0 ? 0 : amount_paid_new / spins_paid_new;
}

std::string Player::Country() const { return country.empty() ? Device::Country() : country; }
