/*
 * Reduces a machine's lock flags and the player's level to one yes or no, and writes the records
 * out as log text.
 */
#include "game/lobby/row/MachineLockedInfo.h"

#include "core/Text.h"
#include "game/player/Player.h"

bool MachineLockedInfo::IsLocked() const {
  // These locks outrank both unlock flags below.
  if ((DownloadOnly && !Downloaded) || IsExpired || GenerallyLocked) return true;
  if (VipEarlyUnlocked || newTemporaryUnlocked) return false;
  // Reaching the level is enough unless ComingSoon is set: with 20 needed, 19 is locked and 20
  // isn't.
  return ComingSoon || Player::Instance().level() < UnlockLevel;
}

std::string MachineLockedInfo::ToText() const {
  return Str("[MachineLockedInfo] ComingSoon=", ComingSoon, ", TimedRelease=", TimedRelease,
             ", ReleaseDate=", ReleaseDate, ", IsExpired=", IsExpired,
             ", LimitedRelease=", LimitedRelease, ", ExpirationDate=", ExpirationDate,
             ", DownloadOnly=", DownloadOnly, ", Downloaded=", Downloaded,
             ", UnlockLevel=", UnlockLevel, ",");
}

std::string MachineStatePayload::ToText() const {
  return Str("[MachineStatePayload] IsNew=", IsNew, ", LockedState=", LockedState.ToText());
}
