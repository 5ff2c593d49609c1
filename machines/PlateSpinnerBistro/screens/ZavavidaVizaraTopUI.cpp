// Plate Spinner Bistro. A rack for two plates above each reel. They fly up from the reels, and each
// wild spin breaks one. What a rack holds is always taken from the machine's tokens.
#include <cstdlib>

#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/screens/BaseMachineAnimationEffects.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/PlateSpinnerBistro/ZavavidaVizaraSlotMachine.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// A plate on its way from a cell to its rack.
class ZavavidaVizaraFlySymbol : public Component {
 public:
  static constexpr float kSeconds = 0.8f;

  void Fly(Vec3 from, Vec3 to) {
    // An earlier flight that is still running would pull the same plate towards its old target, so
    // it is ended before the new one starts.
    Tween::Kill(Owner());
    SetActive(true);
    Owner()->SetWorldPosition(from);
    Owner()->SetScale(1);
    Tween::Scale(Owner(), 0.5f, kSeconds).Ease(Ease::BackIn);
    Tween::MoveInWorld(Owner(), to, kSeconds).Ease(Ease::BackIn).OnComplete(this, [this] {
      SetActive(false);
    });
  }
};
REGISTER_COMPONENT(ZavavidaVizaraFlySymbol, Component)

class ZavavidaVizaraEnergyBar : public Component {
 public:
  static void Describe(ClassTable<ZavavidaVizaraEnergyBar>& t) {
    using Self = ZavavidaVizaraEnergyBar;
    t.Field("up", &Self::up).Field("upBase", &Self::upBase).Field("down", &Self::down);
    t.Field("downBase", &Self::downBase).Field("wildHighlight", &Self::wildHighlight);
    t.Field("breakEffects", &Self::breakEffects).Field("flySymbol", &Self::flySymbol);
    // CallLater finds Refresh by this name, so the two strings must match.
    t.Call("Refresh", &Self::Refresh);
  }
  Ref<Sprite> up, upBase, down, downBase;
  Ref<Object> wildHighlight, breakEffects;
  Ref<ZavavidaVizaraFlySymbol> flySymbol;

  // As a reel's entry in wildReelTokens.
  void SetTokens(int tokens) {
    // Only notes the state; the rack changes at the next Refresh, which lets a plate fly in or
    // break first. The sign matters for the highlight alone: 1 and -1 both show one plate, but
    // only -1 lights it.
    mgCount = std::abs(tokens);
    showingWildHighlight = tokens < 0 || tokens >= ZavavidaVizaraSlotMachine::kTokensForWild;
  }
  void Refresh() {
    down->SetActive(!isHidden && mgCount > 0);
    up->SetActive(!isHidden && mgCount > 1);
    wildHighlight->SetActive(!isHidden && showingWildHighlight);
  }
  void SetColour(Colour colour) {
    for (Sprite* part : {up, upBase, down, downBase}) part->colour = colour;
  }

  void FlyInFrom(Vec3 cell) {
    // The count already includes the arriving plate, so 1 sends it to the lower place and 2 to the
    // upper.
    const Vec3 place = (mgCount > 1 ? up : down)->Owner()->WorldPosition();
    flySymbol->Fly(cell, place);
    // Refresh waits as long as the flight takes, so the plate appears in the rack just as the
    // flying one vanishes.
    CallLater("Refresh", ZavavidaVizaraFlySymbol::kSeconds);
  }

  void BreakSegment() {
    breakEffects->SetActive(false);
    // Here the count is what remains after the break: with one plate left the upper one shatters,
    // with none left the lower one.
    breakEffects->SetPosition((mgCount > 0 ? up : down)->Owner()->Position());
    breakEffects->SetActive(true);
    SlotsSoundManager::PlaySound(SlotsSoundManager::GetMachineSound("plateBreaks"), "UI");
    CallLater("Refresh", 0.3f);
  }

  bool isHidden = false;  // its plates belong to another bet

 private:
  int mgCount = 0;
  bool showingWildHighlight = false;
};
REGISTER_COMPONENT(ZavavidaVizaraEnergyBar, Component)

class ZavavidaVizaraTopUI : public BaseMachineReelsBorderAnimationEffects {
 public:
  static void Describe(ClassTable<ZavavidaVizaraTopUI>& t) {
    using Self = ZavavidaVizaraTopUI;
    t.Field("energyBars", &Self::energyBars);
    t.Field("EnergyBarHighlightColor", &Self::EnergyBarHighlightColor);
    t.Field("EnergyBarDisableColor", &Self::EnergyBarDisableColor);
  }
  std::vector<Ref<ZavavidaVizaraEnergyBar>> energyBars;  // by reel
  Colour EnergyBarHighlightColor, EnergyBarDisableColor;

  void Init() override { ShowTokens(); }

  void OnSlotsEngine_SpinStarted(const Notification&) override {
    // Brings the racks in line with the machine first, which also ends any hiding left from
    // choosing a bet.
    ShowTokens();
    if (machine().spinType != SpinType::NORMAL) return;
    for (int reel = 0; reel < std::ssize(energyBars); ++reel) {
      if (!machine().IsWildReel(reel)) continue;
      // Runs ahead of the machine, which adds the same 1 in ActuateResults. From -2 the rack goes
      // to one plate and keeps its highlight; from -1 it goes to none and the highlight goes out
      // with the delayed Refresh.
      energyBars[reel]->SetTokens(machine().wildReelTokens[reel] + 1);
      energyBars[reel]->BreakSegment();
    }
  }

  // The machine counts when all reels stand, so the plate is not among its tokens yet.
  void OnEngineReelStopping(const Notification& notice) override {
    // The notice counts reels from 1, the tokens and racks from 0.
    const int reel = notice.Get(kEngineReelStopping) - 1;
    // A wild reel is using up its plates in this spin and gains none.
    if (machine().spinType != SpinType::NORMAL || machine().IsWildReel(reel)) return;
    for (int row = 0; row < machine().numberOfRows; ++row) {
      if (machine().GetSymbol(reel, row) != MachineFront::SYMBOL_MINIGAME) continue;
      energyBars.at(reel)->SetTokens(machine().wildReelTokens[reel] + 1);
      // Leaves at the first match, so a reel showing several of these symbols sends up one plate,
      // just as the machine adds one token per reel.
      return energyBars[reel]->FlyInFrom(
          SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1));
    }
  }

  void OnBetSelectionChange(const Notification&) override {
    for (ZavavidaVizaraEnergyBar* bar : energyBars) {
      // Nothing is lost by looking at another bet: the plates are only hidden and come back when
      // the old price is chosen again. The tokens go when a spin is made at a different price, in
      // OneTimeSpinPrep.
      bar->isHidden = machine().currentPlayPrice() != machine().featureBet;
      bar->Refresh();
    }
  }

  void OnFreeSpinsStart(const Notification&) override { SetColour(EnergyBarDisableColor); }
  void OnFreeSpinsEnd(const Notification&) override { SetColour(EnergyBarHighlightColor); }

 private:
  static const ZavavidaVizaraSlotMachine& machine() {
    // Throws if the machine being played is of another type, so this screen belongs to this
    // machine alone.
    return dynamic_cast<ZavavidaVizaraSlotMachine&>(PlayedMachine());
  }
  void ShowTokens() {
    for (int reel = 0; reel < std::ssize(energyBars); ++reel) {
      energyBars[reel]->isHidden = false;
      energyBars[reel]->SetTokens(machine().wildReelTokens[reel]);
      energyBars[reel]->Refresh();
    }
  }
  void SetColour(Colour colour) {
    for (ZavavidaVizaraEnergyBar* bar : energyBars) bar->SetColour(colour);
  }
};
REGISTER_COMPONENT(ZavavidaVizaraTopUI, BaseMachineReelsBorderAnimationEffects)
