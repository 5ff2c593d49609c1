#pragma once
// One thing to get done: spin 30 times, win a million at once, reach level 5.
#include <optional>
#include <string>

#include "core/Decimal.h"
#include "core/Enum.h"
#include "core/Json.h"

NAMED_ENUM(ChallengeType, CollectLoginBonus, PlayNewMachine, Spin, SpinOnMachine, GetBigWin,
           BetAboveAmount, WinAboveAmount, BigWinAboveAmount, WinAboveAmountInFreeSpins,
           PlaceInTournament, WinTwinvale, RespinFreeSpins, WinJackpot, FacebookTask,
           ShareToTwitter, HaveAmountCredits, RecordWinAmount, RecordCreditBalance,
           RecordPlayerLevel, RecordEmailAdded, RecordVIPLevel, RecordHousePrizeLevel,
           EarnFreeSpins, EarnVIPPoints, LevelUp, GainVIPLevel, ReturnDaysInARow,
           CompleteSilverDailys, Win10XMultiplierWheel, PlayAnyAmountMachines,
           UnlockAndPlayAMachine, SubscribeCorbelltide, JoinClub, PaidSpins)

struct ChallengeTask {
  // Both stop at the target, and say whether this call left the task there.
  bool gainProgress(const Decimal& amount);  // nothing once it is complete
  bool setProgress(const Decimal& value);    // nothing once a sticky one is complete
  bool isComplete() const { return progress >= target; }
  float getPercent() const;  // from 0 to 1
  void reset();

  Json serialize() const;
  static std::optional<ChallengeTask> deserialize(const Json& stored);  // none when damaged

  int id = 0;
  ChallengeType subject{};
  Decimal progress;
  Decimal target = 1;
  bool sticky = true;
  bool accumulate = true;  // else `reset` leaves the progress
  Decimal param;           // the least amount that counts, or the worst place
  std::string extra;       // the machine that counts, or those that were counted, each with a comma
  std::string notif;       // posted when it is complete
};
