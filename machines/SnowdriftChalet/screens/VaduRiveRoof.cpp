// Snowdrift Chalet
#include <algorithm>
#include <cstdlib>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/SnowdriftChalet/VaduRiveSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// The roof below one reel. Snow that lands drops on it and piles in three steps; under a full
// pile a sign counts the wild spins down.
class VaduRiveRoof : public Component {
 public:
  static void Describe(ClassTable<VaduRiveRoof>& t) {
    using Self = VaduRiveRoof;
    t.Field("reel", &Self::reel).Field("steps", &Self::steps).Field("snowball", &Self::snowball);
    t.Field("wild", &Self::wild).Field("spinsLeft", &Self::spinsLeft);
  }
  int reel = 0;
  std::vector<Ref<Object>> steps;
  Ref<Object> snowball, wild;
  Ref<Label> spinsLeft;

  // Compares the machine's pile with the one on show and acts only on a difference. A throw is
  // chosen if a single snow symbol on the reel accounts for the new pile; other changes, such as 3
  // turning to -3, are shown at once.
  void OnFrame() override {
    const auto* machine = dynamic_cast<VaduRiveSlotMachine*>(&PlayedMachine());
    // shown_ changes only when the ball has landed, so without the IsOn test a throw would start
    // again in each frame of the flight.
    if (!machine || snowball->IsOn() || machine->wildReelTokens[reel] == shown_) return;
    const int pile = machine->wildReelTokens[reel];
    for (int row = 0; row < machine->numberOfRows; ++row) {
      const int snow = VaduRiveSlotMachine::TokensOf(machine->GetSymbol(reel, row));
      // With 2 on show, a three gives min(5, 3) = 3, which matches a pile of 3.
      if (snow == 0 || pile != std::min(shown_ + snow, kFull)) continue;
      Start(Throw(row, pile));
      return;
    }
    Show(pile);
  }

 private:
  static constexpr int kFull = VaduRiveSlotMachine::kFullPile;

  Routine Throw(int row, int pile) {
    constexpr float kFlight = 0.4f;
    snowball->SetActive(true);
    snowball->SetWorldPosition(
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1));
    Tween::Move(snowball, Vec3{}, kFlight).Ease(Ease::BackIn);
    co_await Seconds(kFlight);
    snowball->SetActive(false);
    SlotsSoundManager::PlaySound(
        SlotsSoundManager::GetMachineSound(pile == kFull ? "pileFull" : "pileGrows"), "UI");
    // This is the pile as it was at the throw; if the machine's has changed meanwhile, the next
    // OnFrame sees the difference.
    Show(pile);
  }

  void Show(int pile) {
    shown_ = pile;
    const int height = std::abs(pile);  // it melts with the wild spins
    for (int step = 0; step < std::ssize(steps); ++step) steps[step]->SetActive(step < height);
    // On from the moment the pile is full, though its count goes below zero only with the next
    // spin.
    wild->SetActive(pile < 0 || pile == kFull);
    spinsLeft->SetText(height == 1 ? Localization::Get("VaduRive_last")
                                   : Format(Localization::Get("VaduRive_left"), {height}));
  }

  int shown_ = 0;
};
REGISTER_COMPONENT(VaduRiveRoof, Component)
