#pragma once
// The prize for a streak: three tournaments of one name in a row, each finished in the top 25, pay
// their prizes once more, multiplied. One miss can be bought back.
//
//   if (auto* streak = BYOCTourneyJackpot::get(tourney.name)) streak->addLost(place);
//
// Every change is stored.
#include <list>
#include <string>
#include <vector>

#include "core/DateTime.h"
#include "core/Json.h"

class BYOCTourneyJackpot {
 public:
  static constexpr int WIN_STREAK_JACKPOT = 3, kLastQualifyingPlace = 25;

  static bool isAvailable();
  static BYOCTourneyJackpot* get(const std::string& name);  // made on first use; none while locked
  static void Load();                                       // in place of all that there are

  void reset();
  bool canStreak(DateTime newTime, int durationSeconds) const;
  void addWin(const Decimal& prize, DateTime time, int pos);
  void addLost(int pos);
  void updateStreakTime(DateTime time);  // the second chance; nothing without a miss
  void collect();                        // nothing unless it is full

  bool IsFull() const { return winStreak >= WIN_STREAK_JACKPOT; }
  Decimal Amount() const { return prizePool * prizeMult; }

  std::string tourneyName;
  int winStreak = 0;
  Decimal prizePool, prizeMult = 1;
  DateTime lastStreakTime;         // the end of the last tournament that counted
  std::vector<int> prevPositions;  // one for each win, then the miss
  bool purchasedExtention = false, jackpotLost = false;

 private:
  static void Store();
  Json serialize() const;
  bool deserialize(const Json& record);

  static std::list<BYOCTourneyJackpot> jackpots;
};
