// The player's balance, level and bucket, and the way back to a new player.
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/bonuses/perks/BonusPerk.h"
#include "game/bonuses/perks/BonusPerkAwardWindow.h"
#include "game/debug/DebugConsole_Instantiator.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "game/leagues/LeaguesManager.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/social/graph/SocialManager.h"
#include "game/staff/StaffPage.h"
#include "game/storage/DataStoring.h"
#include "game/sync/ServerHandler.h"
#include "game/tournaments/rules/BYOCTournamentManager.h"
#include "platform/billing/BillingPlugin.h"
#include "runtime/Preferences.h"

namespace {

Player& Me() { return Player::Instance(); }

// The new balance is worked out by a function at the moment of the press, so it starts from the
// credits and bet of that moment and not from those when the page was built.
void AddCreditsButton(StaffPage& page, const char* label,
                      Decimal (*balance)(const MachineFront& machine)) {
  page.Button(label, [balance] {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    // Most amounts below are counted in bets, which need a machine. The check covers the whole row
    // of buttons, so "initial" is refused without one too, although its function ignores the
    // machine.
    if (!GameLevelLoadLogic::InGame() || !machine)
      return StaffSlots::DisplayMessage("Credits are adjustments not available right now", 3);
    PlayerScore::SetCredits(balance(*machine));
    Me().SaveState(true);
  });
}

// Down to whole spins at the lowest bet.
Decimal InWholeSpins(const Decimal& amount, const MachineFront& machine) {
  // Truncate drops the fraction before multiplying back. With a betBaseMult of 30, an amount of
  // 1000 gives 33.33, then 33, then 990. An amount below one multiple becomes 0. The multiplier
  // must not be zero.
  return (amount / machine.betBaseMult()).Truncate() * machine.betBaseMult();
}

// The level is set and saved before anyone hears of it, so listeners to ExperienceChanged and
// kLevelUp find the new one in place. Economy gets the level read back from the player, not the
// argument, so the two agree even if SetLevel settles on another value. Going down takes this same
// path, so kLevelUp is posted for a lower level as well.
void SetPlayerLevel(int level) {
  Me().SetLevel(level);
  Me().SaveState(true);
  Economy::setLevel(Me().level(), false);
  PlayerScore::ExperienceChanged().Emit({0, true});
  BonusPerk::Refresh();
  NotificationCenter::PostNotification(nullptr, kLevelUp);
}

void RefreshLobby() {
  // The manager can be absent, and then there are no buttons to bring up to date.
  if (auto* machines = MachineStateManager_03::Instance()) machines->OnCheckMachineButtonStates();
}

void AddLevelDownButton(StaffPage& page, const char* label, int (*level)(int from)) {
  page.Button(label, [level] {
    // Level 1 is the floor. Without this check "-" would turn 1 into 0, and so would "-25%", since
    // 1 * 3 / 4 is 0 in whole numbers.
    if (Me().level() > 1) SetPlayerLevel(level(Me().level()));
    RefreshLobby();
  });
}

// The bucket is kept twice, in the player and in the preferences, and both must change together.
// The preferences are saved before the flush is requested.
void SetBucket(const char* bucket) {
  Me().playerBucket = bucket;
  Preferences::Set("player_bucket", bucket);
  Preferences::Save();
  ServerHandler::RequestDataFlush();
}

// What the servers know of the player. They are asked first, while it is known who asks.
void ResetOnServers() {
  AchievementLevelingManager::Instance()->ResetLevel();
  SocialManager& social = *SocialManager::Instance();
  if (social.IsAvailable()) social.ResetPlayer();
  if (LeaguesDataController* leagues = LeaguesManager::DAO()) {
    leagues->ResetMembership("donations");
    leagues->ResetMembership();
  }
}

// Both refusals come before the first deletion, so a refused reset leaves everything as it was.
// The achievements manager is tested here because ResetOnServers uses it without a check. After
// the servers come the stored data, then the player in memory, then the flush that carries the
// reset flag.
void ResetPlayer() {
  if (!AchievementLevelingManager::Instance()) {
    return StaffSlots::DisplayMessage("Cannot reset the player right now (try changing scenes)", 3);
  }
  if (!DataStoring::OwnsDataFolder())
    return StaffSlots::DisplayMessage("The data folder is not this game's: nothing is reset", 3);
  ResetOnServers();
  if (auto* tournaments = BYOCTournamentManager::Instance()) tournaments->resetData();

  Preferences::RemoveAll();
  DataStoring::DeleteBaseDirectory();
  DataStoring::DeleteFolder("scrapbooks");
  Me().HardReset();
  PlayerScore::ResetToDefaultLevel();
  PlayerScore::ResetPurchaseStatus();
  ServerHandler::RequestDataFlush({.reset = true});

  // Features still hold the old player's goals, missions and journeys. What they save from now on
  // stays in memory, and goes with it.
  Preferences::Close();
  DebugConsole_Instantiator::Instance()->StartExitApp(3);
}

const StaffOptions playerPage("DebugOptions_Player", [](StaffPage& page) {
  page.Title("Player").ListedUnder("QA Hacks", 3);
  page.Category("Support ID");
  page.Value("", [] { return Me().support; });

  page.Category("Credits");
  page.Value("current:", [] { return FormatNumber(Me().credits(), Game::numberFormatInt); })
      .Sort(-1);
  using M = const MachineFront&;
  // Halves first and rounds after: 1000 credits at a betBaseMult of 30 become 500, then 16 whole
  // multiples, so 480.
  AddCreditsButton(page, "-50%", [](M m) { return InWholeSpins(Me().credits() / 2, m); });
  AddCreditsButton(page, "initial", [](M) { return Decimal(Economy::initialCredits); });
  // A balance smaller than the bet stops at zero: 20 credits less a bet of 50 leave 0, not -30.
  AddCreditsButton(page, "-bet",
                   [](M m) { return std::max(Me().credits() - m.currentPlayPrice(), Decimal(0)); });
  AddCreditsButton(page, "+50%", [](M m) { return InWholeSpins(Me().credits() * 1.5_d, m); });
  AddCreditsButton(page, "+10 bet", [](M m) { return Me().credits() + m.currentPlayPrice() * 10; });
  AddCreditsButton(page, "+bet", [](M m) { return Me().credits() + m.currentPlayPrice(); });

  page.Category("Level");
  page.Value("current:", [] { return Str(Me().level()); }).Sort(-1);
  // Whole-number division rounds down, so even small levels move: 10 becomes 7, 3 becomes 2 and 2
  // becomes 1.
  AddLevelDownButton(page, "-25%", [](int level) { return level * 3 / 4; });
  AddLevelDownButton(page, "-", [](int level) { return level - 1; });
  page.Button("+", [] {
    SetPlayerLevel(Me().level() + 1);
    RefreshLobby();
  });
  page.Button("+25", [] { SetPlayerLevel(Me().level() + 25); });
  page.Button("+100", [] { SetPlayerLevel(Me().level() + 100); });
  page.Button("Reset Player", ResetPlayer);

  page.Category("Bucket");
  page.Value("current:", [] { return Me().playerBucket; }).Sort(-1);
  page.Button("A", [] { SetBucket("A"); });
  page.Button("B", [] { SetBucket("B"); });

  page.Category("PurchasesBridge");
  // On means that no fault is set. Anything other than None reads as off, while switching off
  // always chooses Cancels.
  page.Toggle(
      "current Purchases result set:", [] { return BillingPlugin::fault == BillingFault::None; },
      [](bool on) { BillingPlugin::fault = on ? BillingFault::None : BillingFault::Cancels; });
  page.Category("Bonus gift");
  page.Toggle("Use Powerplay Bonus Perk", &BonusPerkAwardWindow::PowerplayBonusPerk);
});

}  // namespace
