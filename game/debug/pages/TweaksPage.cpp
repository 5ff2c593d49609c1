// Details of the reels view that can be switched while it runs. Features add their own rows.
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/time/FrameSkipper.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/lights/InteractiveSpinEffects.h"
#include "game/reels/view/ReelsManager.h"
#include "game/staff/StaffPage.h"
#include "runtime/scene/Scenes.h"

// The numbers are what WinEffects holds as a plain int, so renumbering changes what a choice
// selects. The names are the labels of the choice and are parsed back from it.
NAMED_ENUM(BigWinDebugOverride, Off = 0, CoinExplosion = 1, CoinFlip = 2, Cresendo = 3)

namespace {

// Held as Refs because a skipper may be gone before it is switched on again; each is tested before
// use.
std::vector<Ref<FrameSkipper>> frameSkippers;  // that were switched off last
// Kept apart from the list, which may be empty although the switch is on, when no running skipper
// was found.
bool frameSkippersDisabled = false;

// Switching off remembers exactly the skippers that were on, and switching on restores those and
// no others. One that appears after the search is left alone. The second message counts the
// remembered ones, including any that are gone: if 5 were disabled and 2 have vanished since, it
// says 5 and enables 3.
void DisableAllFrameSkippers(bool disable) {
  frameSkippersDisabled = disable;
  if (disable) {
    frameSkippers.clear();
    for (FrameSkipper* skipper : Scenes::FindAll<FrameSkipper>()) {
      if (!skipper->IsOn()) continue;  // it has its own reason
      skipper->SetEnabled(false);
      frameSkippers.emplace_back(skipper);
    }
    StaffSlots::DisplayMessage(Str("Disabled ", frameSkippers.size(), " FrameSkippers"), 3);
  } else {
    StaffSlots::DisplayMessage(
        Str("Attempting to re-enable ", frameSkippers.size(), " FrameSkippers"), 3);
    for (const Ref<FrameSkipper>& skipper : frameSkippers) {
      if (skipper) skipper->SetEnabled(true);
    }
  }
}

// Neither fetches nor changes the balance: it shows the credits the player object holds, and posts
// the notice that makes listeners redraw. The n0 format groups digits, so 1234567 appears as
// 1,234,567.
void UpdatePlayerStats() {
  StaffSlots::DisplayMessage(
      Format("Updating in game currency display to match back-end value (AKA posting "
             "'UpdatePlayerStats')\n{0:n0}",
             {Player::Instance().credits()}),
      3);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  StaffSlots::HidePanel();
}

const StaffOptions tweaksPage("DebugOptions_UITweaks", [](StaffPage& page) {
  using Reels = ReelsManager;
  page.Title("UI Tweaks").ListedUnder("ENG HACKS", 0);

  page.Category("Overrides");
  std::vector<std::string> looks;
  // The choices are taken from the enum, so a new member turns up in the list without a change
  // here.
  for (const auto& [name, value] : NamesOf(BigWinDebugOverride{}).Members()) looks.push_back(name);
  page.Choice(
      "Big Win Type Override", looks,
      [] {
        const WinEffects* effects = WinEffects::Instance();
        // Without a WinEffects the choice reads as 0, which is Off.
        return EnumName(BigWinDebugOverride(effects ? effects->bigWinOverride : 0));
      },
      [](std::string name) {
        // A choice made while there is no WinEffects is dropped. The parsed name is used unchecked
        // because the names offered are the enum's own.
        if (WinEffects* effects = WinEffects::Instance())
          effects->bigWinOverride = static_cast<int>(*ParseEnum<BigWinDebugOverride>(name));
      });

  page.Category("Performance");
  page.Toggle("Hide Motion Blur On Next Frame", &Reels::hideMotionBlurAtEndOfFrame);
  page.Toggle("Secondary Motion on Spin Cancel", &Reels::secondaryMotionOnSpinCancel);
  // The row works in Decimal and the engine in float, hence a conversion each way. The row's range
  // is 0 to 1, in steps of 0.01.
  page.Number(
          "Spin Cancel Secondary Motion Strength",
          [] { return Decimal(Reels::spinCancelSecondaryMotionStrength); },
          [](Decimal to) { Reels::spinCancelSecondaryMotionStrength = to.ToFloat(); })
      .Range(0, 1, 0.01);
  page.Toggle("Cascading Stop On Spin Cancel", &Reels::cascadeStopOnSpinCancel);

  page.Category("Test UI");
  page.Button("Refresh Player Credits Display...", UpdatePlayerStats).Sort(223);
  page.Toggle("Coinstacks", &Reels::playCoinStackAnimation).Sort(225);
  page.Toggle(
          "Disable All FrameSkippers", [] { return frameSkippersDisabled; },
          DisableAllFrameSkippers)
      .Sort(226);
  page.Button("Tap For Luck - Auto Tap Incessantly",
              [] {
                // Looked for at each press, since the effects belong to the scene; in a scene
                // without them the press does nothing.
                if (auto* luck = Scenes::Find<InteractiveSpinEffects>())
                  luck->ToggleRandomTapsTest();
              })
      .Sort(228);
});

// Nobody has written anything for it.
const StaffOptions sweepstakesPage("DebugOptions_Sweepstakes", [](StaffPage& page) {
  page.Title("Sweepstakes").ListedUnder("QA Hacks", 23);
});

}  // namespace
