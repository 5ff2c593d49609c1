// Brings outcome control into the states that take players days to reach.
#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/player/Player.h"
#include "game/staff/StaffPage.h"
#include "runtime/Preferences.h"

// Saves at once, so the date is not left waiting for some later save.
static void StoreDate(const char* key, DateTime date) {
  Preferences::Set(key, date.ToText());
  Preferences::Save();
}

// The date lives both in the player and in the preferences; changing one alone would leave the two
// telling different stories.
static void SetLastLoad() {
  Player::Instance().lastLoad = GameClock::UtcNow() - TimeSpan::Days(8);
  StoreDate("player_last_login", Player::Instance().lastLoad);
}

// The back-dated session is stored before setPlayerSession runs, so that call already finds it in
// the preferences.
static void SetEarlySess() {
  StoreDate("player_last_session", GameClock::UtcNow() - TimeSpan::Hours(5));
  SlotsRNGGod::setPlayerSession();
}

static const StaffOptions rngOptions("DebugOptions_RNGGod", [](StaffPage& page) {
  page.Title("RNG God").ListedUnder("QA Hacks", 6);
  page.Category("RNG God");
  page.Button("Set Last Load -8 days", SetLastLoad);
  page.Button("Set Early Session", SetEarlySess);
  // Sets the count instead of adding to it: two presses still leave 50.
  page.Button("Set Mini Boosted Spins", [] { SlotsRNGGod::fifthBoostedSpins = 50; });
  page.Button("Add Engagement Day", SlotsRNGGod::debugAddDayForEngagement);
  page.Button("Try Next Lucky Day", SlotsRNGGod::debugTryNextLuckyDay);
  page.Button("Make Lucky Day", SlotsRNGGod::debugMakeLuckyDay);
  page.Button("Set New App Version", SlotsRNGGod::debugSetNewAppVersion);
  page.Button("Long Sess Short Timer", SlotsRNGGod::debugLongSessShortTimer);
  page.Button("Toggle Long Sess Enable", SlotsRNGGod::debugLongSessEnable);
});
