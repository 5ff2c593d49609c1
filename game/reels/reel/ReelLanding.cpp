// What is seen and heard as a reel lands, while others may still spin.
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/HiddenRows.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"

// Picks one symbol for the landing sound while it highlights the excited cells. The first excited
// symbol wins, but "wi" gives way to a later excited one: an excited "wi" followed by an excited
// "bo" ends as "bo". Without an excited cell, a "wi" is enough.
void Reel::PrehighlightSymbols() {
  std::string landed;  // whose sound is heard
  int hidden = HiddenRows(machine());
  // Hidden rows are left out at both ends: 5 rows with 1 hidden leave rows 1 to 3.
  for (int row = hidden; row < machine().VisibleRows(reelNumber) - hidden; ++row) {
    std::string symbol = machine().GetSymbol(reelNumber, row).ToText();
    if (machine().excitedSymbols.Has(reelNumber, row)) {
      // A cancelled spin skips the highlight, but the sound is still chosen.
      if (!reelsManager_->spinCancelled) WinBoxes::Instance()->Prehighlight(reelNumber, row);
      if (landed.empty() || landed == "wi") landed = symbol;
    }
    if (landed.empty() && symbol == "wi") landed = symbol;
  }
  Survive([&] { reelsManager_->currentmachineReelsHandler()->OnReelLanded(*this, landed); });

  const SoundClip& own = SlotsSoundManager::GetMachineSound(MachineSoundNormalType::reelStopSound);
  if (own.empty()) {
    SlotsSoundManager::reels().stop.PlayNext("UI", reelNumber);
  } else {
    constexpr float kHigherEach = 0.03f;
    // Each reel sounds a little higher than the one before: reel 0 plays at 1, reel 4 at 1.12.
    SlotsSoundManager::PlaySFX(own, {.pitch = 1 + kHigherEach * static_cast<float>(reelNumber),
                                     .pan = SoundSequence::PanOf(reelNumber),
                                     .group = "UI"});
  }
  if (!landed.empty()) PlayLandingSound(landed);
}

void Reel::PlayLandingSound(const std::string& symbol) {
  if (symbol == "sp" || symbol == "sc") {
    SlotsSoundManager::reels().scatterStop.PlayNext("UI", reelNumber);
  } else if (symbol == "bo") {
    SlotsSoundManager::reels().bonusStop.PlayNext("UI", reelNumber);
  } else if (symbol == "mg" || symbol == "js" || symbol == "je" || symbol == "jm") {
    SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().getStar, "UI");
  } else {
    // Takes "wi" and whatever other excited symbol has no branch above.
    SlotsSoundManager::PlaySound(SlotsSoundManager::rewards().getWild, "UI");
  }
}
