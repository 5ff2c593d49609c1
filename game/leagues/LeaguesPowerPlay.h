#pragma once
// A power play multiplies the league points of every spin. A member has a few free minutes a day;
// when they end an extension is offered, which is sold as the perk TimedSale19_LeaguePowerPlay.
// kPowerPlayStarted and kPowerPlayfinish follow every change, and are posted again at each scene
// load.
#include <string>

#include "core/DateTime.h"
#include "core/Enum.h"
#include "game/purchases/PurchaseKinds.h"

class StoredMoment;

NAMED_ENUM(LeaguesPowerPlayState, FREE, EXTENSION)

class LeaguesPowerPlay {
 public:
  static constexpr int DEFAULT_DURATION = 7, DEFAULT_EXTENSION = 120, DEFAULT_MULTIPLIER = 2;

  // --- from the server and the knob "lpp"
  bool enabled = false;
  int free = DEFAULT_DURATION, extension = DEFAULT_EXTENSION;  // minutes
  int multiplier = DEFAULT_MULTIPLIER;
  bool hasVideo = false;  // the free one begins with a rewarded video

  void init();
  void Reload();  // from the stored expiries

  int SecondsLeft() const;
  int GetRemainingTime();  // the same, and ends a period that has run out
  bool IsInPowerPlay() { return GetRemainingTime() > 0; }
  bool IsInFreePowerPlay() const { return IsFree() && SecondsLeft() > 0; }
  bool IsInPaidPowerPlay() const { return !IsFree() && SecondsLeft() > 0; }
  bool IsFreeFinished() const { return !IsFree() || (freeActivated && SecondsLeft() == 0); }
  bool IsExtensionFinished() const { return IsFree() || (freeActivated && SecondsLeft() == 0); }

  // --- each starts a period, or lengthens the one that runs
  void FreePowerPlayActive();                  // once a day
  void ExtensionPowerPlayActive(int minutes);  // -1: `extension`
  void AdminPowerPlayActive(int minutes);      // an award of the inbox

  bool CheckAndUpdateStatus();  // true: a new day has brought a new free one
  static void OfferExtension(TrackerPurchasePoints entryPoint);
  static bool IsPopedExtensionInEventManchineOnce();  // today
  static void SetPopedExtensionInEventManchineOnce(bool offered);
  std::string ExtensionText() const;  // "FOR 2 HOURS"

  // --- for analytics
  static int FreePowerPlayPurchaseTotalTimes();
  static int ExtensionPowerPlayPurchaseTotalTimes();
  static int ExtensionPowerPlayPurchaseTotalTimesPreviousday();
  static bool DoPurchasePreviousday();

  LeaguesPowerPlayState state = LeaguesPowerPlayState::FREE;
  bool freeActivated = false, extensionActivated = false;
  DateTime expireTime;
  int duration = DEFAULT_DURATION;  // minutes
  bool PurchaseWhenActive = false;

 private:
  bool IsFree() const { return state == LeaguesPowerPlayState::FREE; }
  void Lengthen(int minutes, const StoredMoment& end);
  void Announce(bool running);
  void BeginNewDay();
  static void CheckTrackingOnNewDay();

  bool wasRunning_ = false;
};
