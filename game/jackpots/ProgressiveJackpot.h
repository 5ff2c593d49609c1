#pragma once
// One of the nine prize pools that all players share. The server keeps their true values; between
// its answers they grow on the device, whenever somebody looks:
//
//   if (ProgressiveJackpot::IsInitialized())
//     label->SetText(ProgressiveJackpot::Of(JackpotPool::Mega).TotalText());
//
// Standard, Mega and Epic can be won on most machines, and are multiplied by the player's level and
// offers. The others belong to one machine each, whose rules reach them through their MachineHost.
// What they begin with, in cheapest packs or in their machine's lowest bets, is in
// assets/economy/jackpot_pools.json.
#include <array>
#include <string>
#include <utility>

#include "core/Decimal.h"
#include "core/Json.h"
#include "core/Slot.h"
#include "game/engine/machine/JackpotPool.h"
#include "runtime/scene/Signal.h"
#include "runtime/widgets/PlainText.h"

struct JackpotSlots {
  static inline constinit Slot<bool()> IsFiveTimesSaleActive;
  static inline constinit Slot<std::string()> MyMemberId;  // as others know the player
};

class ProgressiveJackpot {
 public:
  static constexpr int kPools = 9, kTiers = 3;

  static bool IsInitialized();  // loads them, the first time; ask before all else
  static ProgressiveJackpot& Of(JackpotPool name) { return Jackpots()[static_cast<int>(name)]; }
  static ProgressiveJackpot& Of(JackpotTier tier) { return Jackpots()[static_cast<int>(tier)]; }
  static bool IsAvailableForTotalBet(const Decimal& totalBet);

  Decimal TotalValue();     // what a win pays
  std::string TotalText();  // "(5x) 1,200": the factor of an offer stands apart
  Decimal ClaimJackpot();   // empties it and tells the server
  static inline Decimal ClaimedTotalValue;

  PlainText LastWinName, LastWinMachine;
  std::string LastWinFbId, LastWinMemberId;
  int LastWinImage = 1, LastWinTime = 0;
  Decimal LastWinValue;
  static inline Signal<JackpotTier> OnWinner;  // another player

  // --- the server (JackpotSync.cpp)
  static void LoadJackpots();
  static void SyncJackpots();
  static void requestResponse(const Json& answer);

  // --- for analytics
  static void JackpotClickInLobby() { ++jackpotUIClickLobby_; }
  static void JackpotClickInGameScene() { ++jackpotUIClickGamescene_; }
  static int GetJackpotUIClickLobbyAndRest() { return std::exchange(jackpotUIClickLobby_, 0); }
  static int GetJackpotUIClickGamesceneAndRest() {
    return std::exchange(jackpotUIClickGamescene_, 0);
  }

 private:
  static std::array<ProgressiveJackpot, kPools>& Jackpots();
  static void RequestRecalc();
  static void RestartTicks(float rate);
  static void StoreJackpots();

  bool IsTier() const { return static_cast<int>(jackpotName_) < kTiers; }
  std::string Key() const;  // at the server, and in the table
  void SetDefaults();
  void IncJackpot(const Decimal& pack);
  void CalcJackpot();
  void SendClaim(const Decimal& amount) const;
  bool loadResponseData(const Json& served);  // true: it names a new winner
  void Read(const Json& record, const std::string& prefix);
  void Write(Json& record, const std::string& prefix) const;

  JackpotPool jackpotName_ = JackpotPool::Standard;
  Decimal baseValue_, totalValue_;
  std::string totalText_;
  // In cheapest packs: after a win, the least and most of a tick, and where it starts over.
  Decimal defaultValueFactor_, incMinFactor_, incMaxFactor_, maxValueFactor_;

  static constexpr float kDefaultRate = 0.3f;
  static inline float incRate_ = kDefaultRate;  // seconds a tick
  static inline double nextIncTime_ = 0;
  static inline bool initialized_ = false;
  static inline int jackpotUIClickLobby_ = 0, jackpotUIClickGamescene_ = 0;
};
