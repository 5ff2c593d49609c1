#pragma once
// What the player has besides credits: keys and chests, the profile, lists of machines, and the
// statistics of a lifetime. A part of Player, saved with every full save.
#include <array>
#include <map>
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Decimal.h"
#include "core/Json.h"
#include "game/player/StoredFields.h"

class PlayerProperties {
 public:
  static void Describe(ClassTable<PlayerProperties>& t);

  void CreateNew();
  void LoadFromLocal();
  void Save() const;

  // --- the server's copy
  void Encode(Json& player);
  void UpdateData(const Json& diff);  // what is always taken
  void Update(const Json& diff);      // what is taken from a server that is ahead

  // --- machines
  void AddFavoriteMachine(const std::string& machine) { favorite_machines.push_back(machine); }
  void RemoveFavoriteMachine(const std::string& machine);
  void AddWinningToMachine(const std::string& machine, const Decimal& amount);
  JsonList<std::string> favorite_machines;
  JsonList<std::string> vip_unlocked_machines;
  JsonList<std::string> locations;               // bought ones
  std::map<std::string, Decimal> machineTotals;  // what each machine paid

  // --- power-ups, by id
  void PurchasedPowerups(int amount);
  void RemovePowerup(const std::string& powerup);
  int GetPowerupQuantity(const std::string& powerup) const;
  int GetPowerupTotalQuantity() const;
  std::map<std::string, int> powerups;
  std::map<int, DateTime> eggs;  // no longer given, and not kept

  // --- treasure chests and the bonus wheel
  static constexpr int kChests = 9;
  void SaveTreasures(DateTime lastTreasure, int chances, const std::array<int, kChests>& values,
                     const std::array<int, kChests>& states);
  void SaveTreasuresFromServer(int newChances) { treasure_chances += newChances; }
  void SaveWheelSpins(int spins, DateTime lastSpin);
  DateTime last_treasure;
  int treasure_chances = 0;
  std::array<int, kChests> chest_values{}, chest_states{};
  DateTime last_wheel_spin, next_wheel_spin;
  int wheel_spins = 0;
  int twoJackpotWedges = 0;  // the second jackpot wedge of the wheel is owned

  // --- timers and events of single features
  void ResetLastMoreGames();
  void ResetLastVipGift();
  void ReleaseEventUpdate();  // takes over what the running event knows
  void ReleaseEventLoad();    // and gives it back after a restart
  void InitNewWeekendBenefitData();
  DateTime last_more_games_bonus = Never(), last_vip_gift_collected = Never();
  std::string releaseEventMachineName;
  Decimal releaseEventWinnings;
  bool releaseEventRewardCollected = false;
  int releaseEventLastRank = -1;
  std::map<std::string, int> releaseEventMachineRanks;  // of the server, not kept
  int weekendBenefitTimeStamp = -1;
  int weekendBenefitExtended = 0;

  // --- progress that came from another account
  void SaveImportedUserStats() const;
  bool importedUser = false;
  std::string importedUserOldSupportId;
  Decimal coinsLastTransfer;  // the balance right after it

  // --- the profile
  std::string profile_name;
  int profile_avatar_id = -1;
  std::string profile_location;
  std::string offline_fb_id;
  std::string fb_access_token;  // kept by the system, never on disk
  std::string appleUserId;
  bool gdprConsent = false;
  static constexpr bool ShouldShowGdprConsent() { return false; }
  static constexpr const char* DefaultProfileLocation = "Maplebrook, USA";

  int coins = 10;
  int keys = 10;  // also the version of the economy that the balance is counted in
  int queensFavorLevel = 1;
  int adventureChallengeId = 1;
  int SeasonGift = 1;
  int numSubscriptionsPurchased = 0;
  int oocVersionUsed = 1;    // of the out-of-credits flow, in this run
  Decimal SyncJackpot = -1;  // goes to the server once
  bool PurchaseHackUser = false;

  // --- statistics
  Decimal AverageBet() const;
  Decimal RTP() const;
  Decimal FreespinRTP() const;
  void SetCreditsPurchased(const Decimal& amount);  // never below 0
  static std::string LastSeenDateString();
  static void SetLastSeenDateString(std::string_view date);
  Decimal best_balance, biggest_win;
  Decimal total_spins, paid_spins, total_spent, total_won, freespin_won, big_wins,
      freespin_feature_hits, jackpot_wins, tournaments_wins, average_normalized_bet;
  Decimal credits_purchased;  // what is left of bought credits; every spend lowers it
  int total_multWheel_Spins = 0;
  Decimal total_multWheel_Wins;
  int total_luck_taps = 0;
  int total_videos_watched = 0;
  int total_nrng_times = 0;
  // Double or nothing: games and wins by colour (2x) and suit (4x), guesses and cards drawn.
  Decimal twinvale_2x_total, twinvale_4x_total, twinvale_2x_wins, twinvale_4x_wins;
  int timesBlack = 0, timesRed = 0, timesClub = 0, timesSpade = 0, timesHeart = 0, timesDiamond = 0;
  int resultsBlack = 0, resultsRed = 0, resultsClub = 0, resultsSpade = 0, resultsHeart = 0,
      resultsDiamond = 0;
  bool received_newb_donation = false;
  int num_donations_collected = 0;
  Decimal totalDonationsReceived, totalDonationsSent;
  int totalDonatedToUser = 0, totalUserDonatedTo = 0;

 private:
  static DateTime Never() { return DateTime::FromUnix(0); }  // the server's time is taken then
  void LoadChests();
  void LoadMachineTotals();
  void UpgradePlayerEconVersion();
  void UpdateTimers(const Json& diff);
};
