// Chart Room Voyage
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/presentation/chest/ChestPickerUI.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/ChartRoomVoyage/screens/VudovuvUzorUXDisplay.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

// The cast throws std::bad_cast if another machine is being played.
const VudovuvUzorSlotMachine& Voyage() {
  return dynamic_cast<VudovuvUzorSlotMachine&>(PlayedMachine());
}

}  // namespace

// Tells the track's display what the machine did.
class VudovuvUzorUXDisplayHandler : public Component {
 public:
  static constexpr const char* kEffect = "VudovuvUzorUXDisplay (ReelFX)";
  void OnStart() override {
    auto* effect = ReelsManager::Instance()->reelFX()->GetReelFX<ReelFXTypeVudovuvUzor>(0);
    effect->SetActive(true);
    display_ = effect->vudovuvUzorUXDisplay;
    // The markers must exist before AddBonus looks them up by cell. The ship is then put in place
    // without sailing, and empty cells are passed on as well, so that the display matches the
    // whole track.
    display_->CreateMarkers();
    display_->SetProgressPosition(Voyage().shipPos);
    for (int cell = 0; cell < VudovuvUzorSlotMachine::kCells; ++cell) {
      display_->AddBonus(cell, Voyage().bonusTrack[cell]);
    }
  }

  // Needs the shipPos that OneTimeSpinPrep has already moved on, or the ship would sail to the
  // cell it is in.
  void UpdateVudovuvUzorAtStart() { display_->MoveProgressPosition(Voyage().shipPos); }

  void UpdateVudovuvUzorAtEnd() {
    const VudovuvUzorSlotMachine& voyage = Voyage();
    // New bonuses go to their markers before the ship's cell is activated, as one may have landed
    // in that very cell.
    for (int cell : voyage.newBonusLocs) {
      display_->AddBonus(cell, voyage.bonusTrack[cell]);
      ShowAddBonusesAnim(cell, voyage.bonusTrack[cell].kind);
    }
    // A free spin bonus that drifted off has left this cell EMPTY in the machine, but its marker
    // is still lit; the call puts it out all the same.
    display_->ActivateCurrBonus(voyage.bonusTrack[voyage.shipPos].kind, voyage.currentMult());
  }

  void DeactivateCurrBonusUX() { display_->DeactivateCurrBonus(); }

 private:
  void ShowAddBonusesAnim(int cell, TrackBonus bonusType) {
    const VudovuvUzorSlotMachine& voyage = Voyage();
    for (int reel = 0; reel < voyage.numberOfReels; ++reel) {
      for (int row = 0; row < voyage.numberOfRows; ++row) {
        // Each symbol of the kind that placed the bonus sends its own flyer, so three chests send
        // three to one cell. A bonus that only drifted there has no such symbols and appears
        // without flyers.
        if (!voyage.newBonusSymbols.Has(reel, row) ||
            voyage.GetSymbol(reel, row) != VudovuvUzorSlotMachine::SymbolOf(bonusType)) {
          continue;
        }
        display_->ShowAddBonusesAnim(
            SymbolPositionManager::Instance()->GetPosition(CameraSpace::REELS, reel, row + 1), cell,
            bonusType);
      }
    }
  }

  Ref<VudovuvUzorUXDisplay> display_;
};
REGISTER_COMPONENT(VudovuvUzorUXDisplayHandler, Component)

class VudovuvUzorReelsHandler : public MachineReelsHandler {
  void Init() override {
    track_ = ReelsEffectsManager::Instance()->Setup<VudovuvUzorUXDisplayHandler>();
  }

  Routine DoWindUpSpecialAnimations() override {
    track_->UpdateVudovuvUzorAtStart();
    // Waits one frame only, so the ship sails while the reels go on.
    co_await NextFrame();
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    const VudovuvUzorSlotMachine& voyage = Voyage();
    // Read after the results are in, so a free spin bonus that drifted off counts as EMPTY here,
    // and as placed through newBonusLocs.
    const TrackBonus reached = voyage.bonusTrack[voyage.shipPos].kind;
    const bool placed = !voyage.newBonusLocs.empty();
    track_->UpdateVudovuvUzorAtEnd();
    if (placed || reached != TrackBonus::EMPTY) {
      // One sound at most: a placed bonus goes before a reached one.
      SlotsSoundManager::PlaySound(
          SlotsSoundManager::GetMachineSound(placed ? "bonusPlaced" : "bonusReached"), "UI");
    }
    if (reached == TrackBonus::CHEST_BONUS) {
      // Shows the payout with what the multipliers added, then clears the chest's marker after the
      // wait.
      WinValueDisplay::Show(WinLabelType::SECONDARY, voyage.lastChestPayout, "+");
      co_await Seconds(0.85f);
      track_->DeactivateCurrBonusUX();
    } else if (placed || reached == TrackBonus::MULT_BONUS) {
      // Long enough for the flyers, which take 1.35 s, and for the marker, which has grown to full
      // size after 1.68 s.
      co_await Seconds(1.8f);
    }
  }

  bool IsFreeSpinTrigger(int, int) const override { return false; }  // the ship found them
  void OnFreeSpinsStart() override {
    // The panel's method is called by name, so "Show" must match the name given in
    // FreeSpinsVudovuvUzor::Describe.
    FreeSpinUI::Instance()->CallPanel("FreeSpinsVudovuvUzor", "Show");
  }
  // No window says that they have won nothing.
  bool ShowOwnFreeSpinResults(const Decimal&) override {
    // With something won, false is returned and nothing is done here; with nothing won, the free
    // spins are left at once.
    if (machine.totalFreespinPayout.Sign() > 0) return false;
    FreeSpinUI::Instance()->Leave();
    return true;
  }

  Ref<VudovuvUzorUXDisplayHandler> track_;
};
REGISTER_REELS_HANDLER(VudovuvUzor, VudovuvUzorReelsHandler)

FILL_SLOTS {
  ChestPickerUI::Prizes.Add([](const MachineFront& machine, ChestPrize& prize) {
    if (machine.type != MachineType::VudovuvUzor) return false;
    // The chest's own payout, without the extra that PayMultipliers adds to lastChestPayout.
    prize = {machine.minigameHitCreditValue};
    return true;
  });
}

// Beside the common status bar of the free spins: the multiplier that the ship carries.
class FreeSpinsVudovuvUzor : public Component {
 public:
  static void Describe(ClassTable<FreeSpinsVudovuvUzor>& t) {
    using Self = FreeSpinsVudovuvUzor;
    t.Field("multiplierLabel", &Self::multiplierLabel).Call("Show", &Self::Show);
    t.Call(kSpinEnded, &Self::UpdateMultiplierLabel).Call(kFreeSpinsEnd, &Self::Hide);
  }
  void OnCreated() override {
    // Observed from creation on, so the label follows each spin's end; Show also sets it, for the
    // time before the first one.
    NotificationCenter::AddObserver(this, kSpinEnded);
    NotificationCenter::AddObserver(this, kFreeSpinsEnd);
  }

 private:
  void Show() {
    SetActive(true);
    UpdateMultiplierLabel();
  }
  void Hide() { SetActive(false); }
  void UpdateMultiplierLabel() {
    const int multiplier = Voyage().currentMult();
    // The plus stands before a collected sum, so 2 and 3 read "+5"; without multipliers the label
    // is a plain "1".
    multiplierLabel->SetText(Str(multiplier == 1 ? "" : "+", multiplier));
  }

  Ref<Label> multiplierLabel;
};
REGISTER_COMPONENT(FreeSpinsVudovuvUzor, Component)
