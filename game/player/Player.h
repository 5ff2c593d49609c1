#pragma once
// The player: balance, level, purchases, free credits, and what the server says of them. One for
// the life of the process, kept in the preferences and in step with the game server.
//
// Every gain of credits goes through AddCredits with a source that names the feature; "Not Tracked"
// keeps a gain out of the analytics. What is written to disk always holds the balance of that very
// moment, so that no crash can part a payment from what it paid for.
#include <deque>
#include <map>
#include <string>
#include <tuple>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Json.h"
#include "game/player/PlayerProperties.h"
#include "game/player/StoredFields.h"

class Player {
 public:
  static void Describe(ClassTable<Player>& t);
  static Player& Instance();

  // --- life
  static void Initialize();  // once, when the app wakes
  void Load();               // or creates a new player
  void OnDataReady();
  void Save();
  void SoftSave();  // balance, experience, paid spins and records only, after frequent gains
  void SaveState(bool fullSave);
  void HardReset();  // a new player with the same id; nothing is saved yet

  // --- balance and level
  const Decimal& credits() const { return credits_; }
  void SetCredits(const Decimal& amount);
  // A signed amount; the balance stays at 0 or above. `externalParams` join the analytics event.
  void AddCredits(const Decimal& amount, const std::string& source = {},
                  const Json& externalParams = {});
  void ZeroCredits();
  Decimal GetMinimumBet() const;  // the price of a spin at the lowest bet

  static constexpr int kHighestLevel = 100000;  // beyond is no level, but a damaged number
  int level() const { return level_; }
  void SetLevel(int level);
  const Decimal& experience() const { return experience_; }  // within the level
  void SetExperience(const Decimal& amount) { experience_ = amount; }
  int vipPoints() const { return vipPoints_; }
  void SetVipPoints(int points);

  // --- free credits
  // Analytics alone; AddCredits does it by itself.
  void TrackFreeCredits(const Decimal& amount, const std::string& source,
                        const Decimal& balanceBefore, const Json& params = {}) const;
  Decimal AverageDailyFreeCredits() const;
  const std::deque<std::string>& DebugTracedCreditGains() const { return tracedCredits_; }

  // --- purchases
  void AddToLastThreePurchases(float amount);
  float lastThreePurchaseAvg() const;
  bool NetworkPurchaser() const { return network_purchaser == "true"; }
  Decimal AvgBetNew() const;
  std::string Country() const;  // the device's, unless another is set

  // --- the server's copy
  Json Encode();
  Json GetDeviceProperties();
  void UpdateData(const Json& diff);
  void ConvertVIPVersion(int fromVersion, int toVersion);
  bool forceUpdateFromServer = false;  // the next merge trusts the server

  std::string id = " ";  // of the server; a space until it gives one
  std::string uuid;      // of the device
  std::string support = "00-00-00";
  std::string linkCode = "000000";
  std::string email;
  std::string country;
  std::string playerBucket;  // "A" or "B"
  DateTime created_at;
  int clientCreated = 1;
  bool isNew = true;          // until the first resume
  bool firstSession = false;  // this run created the player
  DateTime lastLoad;
  TimeSpan TimeSinceLastLogin;

  int spins_paid_new = 0;
  Decimal amount_paid_new;
  int lifetimePlays = 0;
  int bonuses_collected = 0;
  DateTime last_daily_credits;
  int last_daily_amount = 0;
  int levelGift = 0;
  int no_ads = 1;  // 2 and more: without ads
  int adsCount = 0;
  int adsSpins = 0;
  std::map<std::string, Decimal> playerStats;  // named counters of other features
  std::map<std::string, std::string> network_promo;

  DateTime last_purchase;
  std::string max_item_purchased = " ";
  std::string last_item_purchased = " ";
  float lastItemPrice = 0;
  float lastPurchasePrice = 0;
  std::string network_purchaser = "false";
  float total_purchased = 0;  // money
  int totalRevenue = 0;       // the same in cents
  int num_purchase = 0;
  float transactionsAverageAmount = 0;
  JsonList<float> lastThreePurchases;  // the oldest first
  bool samePurchases = true;

  Decimal prevBalance;  // before the last AddCredits
  Decimal totalFreeCreditsCollected;
  Decimal total_bonus_wheel, total_bonus_collect, total_treasure, total_secret_gift, total_clubs,
      total_level_up, total_tournaments, total_rating_flow, total_awards, total_daily_goals,
      total_gildmoorJackpot;
  DateTime last_free_credits;
  Decimal previous_average_free_daily_credits, average_free_daily_credits;

  int vip_econ = kVipEconomy;  // the version that the VIP points are counted in
  bool isHacker = false;
  bool isTroll = false;
  std::string hackerType = "Unknown";
  static constexpr const char* hacker_time_traveler = "Time Traveler";
  static constexpr const char* hacker_suspect = "Suspect";
  static constexpr const char* hacker_purchase = "Purchase Fraud";

  PlayerProperties properties;

 private:
  static constexpr int kVipEconomy = 3;

  void CreateNewPlayer(const std::string& newId);
  void LoadFromLocal();
  void WriteSoftFields();
  auto SoftFields() const {
    return std::tuple(credits_, experience_, level_, spins_paid_new, amount_paid_new,
                      properties.best_balance, properties.biggest_win);
  }
  void TrackOOC() const;

  void AddFreeCredits(const Decimal& amount, const std::string& source, const Json& params);
  void TraceAddedCredits(const Decimal& amount, const std::string& source);

  bool ShouldTakeServerData(const Json& diff) const;
  void TrustServerData(const Json& diff);

  Decimal credits_;
  Decimal experience_;
  int level_ = 1;
  int vipPoints_ = 0;
  bool created_ = false, loaded_ = false;  // in this run, until the data are ready
  bool isReady_ = false;                   // there is a player to be saved
  std::tuple<Decimal, Decimal, int, int, Decimal, Decimal, Decimal> written_;
  std::deque<std::string> tracedCredits_;
};
