/*
 * Plain records with a lock verdict and log text; the payload adds display data to the lock state.
 */
#pragma once
// Why a machine is locked, for the log.
#include <string>

struct MachineLockedInfo {
  bool ComingSoon = false, TimedRelease = false;
  // IsLocked reads neither date, just flags and the level.
  std::string ReleaseDate;
  bool IsExpired = false, LimitedRelease = false;
  std::string ExpirationDate;
  bool DownloadOnly = false, Downloaded = false;
  // The default 0 holds back no player whose level is 0 or more.
  int UnlockLevel = 0;
  bool GenerallyLocked = false, VipEarlyUnlocked = false, newTemporaryUnlocked = false;

  bool IsLocked() const;
  bool NewTemporaryUnlocked(const std::string& /*machine*/) { return newTemporaryUnlocked = false; }
  std::string ToText() const;
};

struct MachineStatePayload {
  MachineLockedInfo LockedState;
  bool IsNew = false;
  std::string machineDisplayName;

  std::string ToText() const;
};
