// Windows of text, which features list by themselves, and the overlays of the reels.
#include "game/debug/reels/ReelOverlays.h"
#include "game/staff/StaffPage.h"

namespace {

// The overlay is looked up afresh whenever the switch is read or flipped, so the row follows
// whichever overlay exists at that moment. While there is none the switch reads off, and flipping
// it does nothing.
template <class Overlay>
StaffOption& AddOverlaySwitch(StaffPage& page, const char* label) {
  return page.Toggle(
      label, [] { return FindReelOverlay<Overlay>() && FindReelOverlay<Overlay>()->isPlaying(); },
      [](bool on) {
        if (auto* overlay = FindReelOverlay<Overlay>()) on ? overlay->Play() : overlay->Stop();
      });
}

const StaffOptions hudsPage("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Title("Debug HUDs").ListedUnder("QA Hacks", 20);
  page.Category("Debug HUDs");
  AddOverlaySwitch<ReelFXTypeDebugReelArrays>(page, "SlotMachine Arrays");
  page.Category("UI");
  AddOverlaySwitch<ReelFXTypeDebugReelsManager>(page, "Reels Manager HUD").Sort(105);
});

}  // namespace
