#pragma once
// What holds for the session, whatever the scene: formats of amounts, the yardsticks by which
// features scale their prizes, autospin, jackpot levels, and the tournament that is being played.
// The component stands in the first scene and lasts; it posts kCurrentSceneDetected for each.
//
// Its nested parts have headers of their own: ZuzEdara.h, the card draw, and Larkholm.h, the timed
// win challenge.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/singletons/SceneSingleton.h"

class Game : public SceneSingleton<Game> {
 public:
  static void Describe(ClassTable<Game>& t);
  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnDataReady();

  class ZuzEdara;
  class Larkholm;

  static inline const char* numberFormat = "#,##0.00";
  static inline const char* numberFormatInt = "#,##0";
  static bool useMetricDisplay();  // labels shorten large amounts
  static inline std::string levelName;
  static inline bool playing_miniGame = false;
  static inline int double_xp_spins = 0;
  static inline bool NewSceneNotifFlag = false;  // cleared by whoever reads it

  static void StartAutoSpin();
  static void StopAutoSpin();
  static int numberOfBonusSpins();
  static void InitBonusSpins();    // when a machine is set
  static Decimal GetAverageBet();  // the price of a spin at the bet that this session goes by

  // --- credits of the store's packs by price, 0 without a catalogue
  static Decimal base199CreditPackSize();
  static Decimal base499CreditPackSize() { return PackSize(4.99f); }
  static Decimal base999CreditPackSize() { return PackSize(9.99f); }
  static Decimal base1999CreditPackSize() { return PackSize(19.99f); }
  static Decimal base4999CreditPackSize() { return PackSize(49.99f); }
  static Decimal base9999CreditPackSize() { return PackSize(99.99f); }

  // --- jackpots grow with the balance and the VIP level
  struct JackpotLevelInfo {
    int multiplier;  // percent on top
    int vipLevelReq;
    int creditBalanceReqPackPercent;  // of the cheapest pack
  };
  static const std::vector<JackpotLevelInfo>& jackpotLevels();
  static int CurrentJackpotLevelIndex();
  static bool isJackpotLevelIndexSatisfied(int index);
  static int HighestJackpotLevelIndex();
  static Decimal getJackpotLevelMultiplier();

  // --- a tournament of 40 spins against simulated players
  struct TourneyPlayer {
    int id;  // -1 is the player
    Decimal score;
  };
  static void initTournamentSystem();
  static void activateTourneyWithCurrentLevel();
  static void activateTournamentMode(const std::string& name);
  static void playedTournamentSpin();             // the payout is in the player's score already
  static Decimal getTournamentPayout(int place);  // 0 is the first
  static Decimal getTournamentExp(int place);
  static TourneyPlayer& tournamentPlayer();
  static const std::vector<TourneyPlayer>& tournamentPlayers();  // the best first

  static constexpr int tournamentTotalPlayers = 100;
  static inline bool tournamentMode = false;
  static inline bool wasPlayingTournamentMode = false;
  static inline int tournamentSpins = 0;  // left
  static inline std::string tournamentName;
  static inline Decimal tournamentBuyin;

 private:
  static Decimal PackSize(float price);
  static void CalcAverageBet();
  static void FinishTournament(int place);
  void OnSceneLoaded(const std::string& scene);

  static inline Decimal averageBetLevel_;  // 0 until it is chosen
  static inline int tournamentMinPlace_ = tournamentTotalPlayers;
  double nextServerFlushSeconds_ = 60;
  float intervalServerFlushSeconds_ = -1;  // off
};
