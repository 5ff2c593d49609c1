// Steers the next spins. The switches belong to the engine and the player, and outlast the page;
// features add their own rows to "DebugOptions_ReelCheats".
#include <algorithm>

#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/debug/reels/ReelOverlays.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/Game.h"
#include "game/player/PlayerScore.h"
#include "game/player/ZuzEdara.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/view/ReelsManager.h"
#include "game/staff/CheatSlots.h"
#include "game/staff/StaffPage.h"

namespace {

// Dereferences the engine at each use, so one has to exist whenever a row is read or pressed. The
// OnlyIf condition of the page limits it to the game scene.
DebugSwitches& Switches() { return SlotsEngine::Instance()->debug; }

// The flag is a pointer to a member, applied to the engine's switches at each read and write, so
// the row keeps no copy of the state. The optional callback runs after the flag is stored and gets
// the new state.
StaffOption& AddSwitch(StaffPage& page, std::string label, bool DebugSwitches::* flag,
                       void (*changed)(bool on) = nullptr) {
  auto write = [flag, changed](bool on) {
    Switches().*flag = on;
    if (changed) changed(on);
  };
  return page.Toggle(std::move(label), [flag] { return Switches().*flag; }, write);
}

void AddFeature(StaffPage& page, int number, bool DebugSwitches::* flag,
                std::string MachineFront::* info) {
  // The two formulas interleave the rows, so that each switch is followed by its description:
  // feature 1 takes 10 and 11, feature 5 takes 18 and 19. "Big Wins" starts at 26, which leaves
  // room up to feature 8, at 24 and 25.
  AddSwitch(page, Str("Trigger Feature ", number), flag).Sort(8 + 2 * number);
  auto describe = [info] {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    // A missing machine and an empty description both show as "None".
    return machine && !(machine->*info).empty() ? machine->*info : "None";
  };
  page.Value(Str("Feature ", number), describe).Sort(9 + 2 * number);
}

// The slot is captured by reference and must outlive the page. What it returns is a pointer to the
// flag, which may be null; then the switch reads off and a flip is dropped.
void AddManagersSwitch(StaffPage& page, const char* label, const Slot<bool*()>& flag) {
  page.Toggle(
      label, [&flag] { return flag() && *flag(); },
      [&flag](bool on) {
        if (flag()) *flag() = on;
      });
}

void WarnOfNoGuarantee(bool on) {
  if (on) StaffSlots::DisplayMessage("Disclaimer: Big Wins are not guaranteed!", 3);
}

// The jackpot switch is already set when this runs. It warns about the bet but does not take the
// switch back, and stays silent without a machine.
void WarnOfLowBet(bool) {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  if (!machine || ProgressiveJackpotSlots::IsAvailableForTotalBet(machine->currentPlayPrice()))
    return;
  StaffSlots::DisplayMessage("You need to raise your bet level to qualify for the jackpot!", 3);
}

void ToggleJackpotLevel() {
  // The first name is repeated at the end so that stepping on from the last level needs no special
  // case: "EPIC" at index 2 leads to "MEGA", and "MEGA" at index 3 leads to the second "RNG".
  constexpr std::string_view kRound[] = {"RNG", "STD", "EPIC", "MEGA", "RNG"};
  std::string& level = Switches().debugForceJackpotLevel;
  const auto last = std::end(kRound) - 1;
  // The search stops short of the repeated "RNG", so a match always has a neighbour and found[1]
  // stays inside the array. A level that is not in the round yields last, and is left unchanged.
  const auto found = std::find(std::begin(kRound), last, level);
  if (found != last) level = found[1];
}

void FixedResults() {
  StaffSlots::HidePanel();
  // Without the overlay, the button does no more than hide the panel.
  if (auto* overlay = FindReelOverlay<ReelFXTypeDebugFixedLine>()) overlay->Play();
}

const StaffOptions reelCheats("DebugOptions_ReelCheats", [](StaffPage& page) {
  using S = DebugSwitches;
  page.Title("Reel Cheats").ListedUnder("QA Hacks", 5);
  page.OnlyIf(GameLevelLoadLogic::InGame, "Only available in the Machine / Game scene");

  page.Category("Reel Results");
  AddFeature(page, 1, &S::debugForceFreespin, &MachineFront::freespinSymbolInfo);
  AddFeature(page, 2, &S::debugForceMinigame, &MachineFront::minigameSymbolInfo);
  AddFeature(page, 3, &S::debugForceFeature3, &MachineFront::feature3Info);
  AddFeature(page, 4, &S::debugForceFeature4, &MachineFront::feature4Info);
  AddFeature(page, 5, &S::debugForceFeature5, &MachineFront::feature5Info);
  AddSwitch(page, "Big Wins", &S::debugGetBigWins, WarnOfNoGuarantee).Sort(26);
  page.Button("Set Fixed Reel Results...", FixedResults).Sort(29);
  AddSwitch(page, "Force Loss", &S::debugForceLoss).Sort(30);

  page.Category("Reel Jackpot Cheats");
  AddSwitch(page, "Get The Jackpot", &S::debugForceJackpot, WarnOfLowBet);
  AddSwitch(page, "Get Jackpot Symbols", &S::debugGuaranteeJackpotSymbols);
  page.Value("Jackpot Level:", [] { return Switches().debugForceJackpotLevel; });
  page.Button("Toggle JP Level", ToggleJackpotLevel);

  page.Category("Misc");
  page.Toggle("Ludicrous EXP", &PlayerScore::forceFastExp);
  page.Toggle("No EXP", &PlayerScore::forceNoExp);
  AddSwitch(page, "Force Twinvale", &S::debugForceTwinvale);
  page.Toggle("Force Win Twinvale", &Game::ZuzEdara::cheat);
  page.Toggle("Spare Me Big Win UX", &WinEffects::Hack_SpareMeProlongedBigWinPopups);

  page.Category("Multiplier Wheel");
  AddManagersSwitch(page, "Toggle Guarantee Multiplier Hit",
                    CheatSlots::guaranteeMultiplierHitHack);
  page.Category("Star Jackpot Wheel");
  AddManagersSwitch(page, "Best Reward Available", CheatSlots::guaranteeBestRewardAvailable);
});

}  // namespace
