// Brass Star Railway
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/presentation/minigames/MiniGameManager.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/effects/ReelsEffectsManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"
#include "machines/BrassStarRailway/screens/BrassfellWindows.h"
#include "machines/BrassStarRailway/screens/TallWilds.h"
#include "runtime/scene/Template.h"

// The collect feature ends in a window, a full board in the prize pick and the window again; the
// next spin waits for all of that.
class BrassfellReelsHandler : public MachineReelsHandler {
  using WinType = UIBrassfellWins::WinType;
  const BrassfellSlotMachine& brassfell() const { return *PlayedBrassfell(); }

  void Init() override {
    lastSymbolFX_ =
        Template::Make("machines/BrassStarRailway/LastCell", WinBoxes::Instance()->Owner());
    lastSymbolFX_->SetScale(MachineLook::Current().symbolScale);
    tallWilds_ = ReelsEffectsManager::Instance()->Setup<TwoThreeColumnExpansionEffectHandler>();
  }

  Routine OnSpinStart() override {
    // The tall wilds of the last spin go at once, before the wait; the locks are counted one frame
    // later.
    tallWilds_->HideAll();
    co_await NextFrame();
    // Only a board with exactly one free cell goes on: with 5 reels of 3 rows that means 14 locks.
    // With 13 or 15 nothing is lit, so the loops below place the effect once at most.
    if (machine.symbolsLocked.Count() != machine.numberOfReels * machine.numberOfRows - 1)
      co_return;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      for (int row = 0; row < machine.numberOfRows; ++row) {
        if (machine.symbolsLocked.Has(reel, row)) continue;
        const Object* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row)->Owner();
        // Switched off and on again even if it still beats from the spin before, since being
        // switched on is what refills its beats. It moves while it is off.
        lastSymbolFX_->SetActive(false);
        lastSymbolFX_->SetWorldPosition(box->WorldPosition());
        lastSymbolFX_->SetActive(true);
      }
    }
  }

  Routine PostspinAnimsAfterTallySymbols() override {
    // More free spins have the same fanfare, and get it later.
    const bool isFree =
        machine.spinType == SpinType::FREESPIN || machine.spinType == SpinType::RESPIN;
    // A trigger within a free spin or respin is left out here, but the start of the collect
    // feature passes in any kind of spin. When both hold, there is still one wait and one fanfare.
    const bool startsFreeSpins = machine.freespinFeatureTriggered && !isFree;
    if (!startsFreeSpins && !brassfell().collectFeatureStart) co_return;
    co_await Seconds(2);
    SlotsSoundManager::PlayMachineSoundImmediately(MachineSoundNormalType::freespinsStart);
  }

  Routine OnSpinEndedAfterWinLine() override {
    if (brassfell().collectFeatureStart) {
      ControlBars::HideAndLock();
      SlotsSoundManager::PlayMachineSound(MachineSoundNormalType::bgMusicMinigame1, true);
      FreeSpinUI::Instance()->SpinHUDSetActive(false);
    }
    tallWilds_->CheckExpension();
    co_await Seconds(0.5f);
    if (machine.spinType == SpinType::FREESPIN && machine.freespinsGained > 0)
      FreeSpinUI::Instance()->RetriggerFreeSpin();
    if (!brassfell().collectFeatureEnd) co_return;
    // The callback runs when the window starts to close, and leads by way of PlayMiniGame to
    // EndCollectFeature.
    UIBrassfellWins::Instance()->OnOpenWinType(WinType::COLLECT,
                                               brassfell().collectFeatureRunningTotal,
                                               [this] { reelsManager->PlayMiniGame(); });
    // This overlay still counts while EndCollectFeature waits, so the wait there ends at one and
    // not at zero.
    SlotsEngine::Instance()->AddOverlay("Respin.EndRespinDelayed");
  }

  void PlayMiniGame() override {
    // One callback for both ways out: a board that isn't full runs it at once, a full one hands it
    // to the prize pick.
    auto end = [this] { reelsManager->Start(EndCollectFeature()); };
    if (!brassfell().IsBoardFull()) return end();
    MiniGameManager::Instance()->OpenMiniGame(end);
  }

  Routine EndCollectFeature() {
    WinBoxes::Instance()->HideLocks();  // or they would stay through the free spins
    // Free spins are asked only once to go on, and refuse while another window holds the reels.
    if (brassfell().collectInFree)
      co_await Until([] { return SlotsEngine::Instance()->GetOverlayCount() <= 1; });
    // Read before OnRespinDelayedFinished, so that nothing which that call sets going can change
    // the answer.
    const bool wasLastFreeSpin =
        brassfell().collectInFree && machine.GetTokenCount(SpinType::FREESPIN) == 0;
    if (!brassfell().collectInFree)
      SlotsSoundManager::PlayConnection(MachineLook::Current().levelName);
    reelsManager->OnRespinDelayedFinished();
    if (!wasLastFreeSpin) co_return;
    ControlBars::HideAndLock();
    reelsManager->spinStyle = MachineLook::Current().spinStyle;
    FreeSpinUI::Instance()->EndFreeSpin();
  }

  // --- respins are about two symbols; the others stay in the dark
  float SymbolBackgroundAlpha(std::string_view symbol) const override {
    constexpr float kDark = 0.3f;
    // In a respin "07" gets 0.3 while "mg" and "sc" keep 1; in other spins every symbol gets 1.
    return machine.spinType == SpinType::RESPIN && symbol != "mg" && symbol != "sc" ? kDark : 1;
  }
  Colour SymbolTint(std::string_view symbol) const override {
    // Takes the background's value, so symbol and tile darken alike: "07" in a respin is tinted
    // 0.3, 0.3, 0.3 and stays opaque.
    float light = SymbolBackgroundAlpha(symbol);
    return {light, light, light, 1};
  }

  // --- wins and free spins have shows of their own
  bool HasOwnWinEffects() const override { return true; }
  void PlayOwnWinEffects() override { WinEffects::Instance()->SaveRecord(); }
  bool ShowsFreeSpinTrigger(bool isRetrigger) const override {
    return !isRetrigger && !brassfell().collectFeatureEnd;
  }
  bool OpensFreeSpinStart() const override { return !brassfell().collectFeatureEnd; }
  bool ShowOwnFreeSpinResults(const Decimal& won) override {
    // No callback goes along, since closing a FREE window settles the results by itself, in
    // UIBrassfellWins::OnClosing.
    UIBrassfellWins::Instance()->OnOpenWinType(WinType::FREE, won);
    return true;
  }

  Ref<Object> lastSymbolFX_;
  Ref<TwoThreeColumnExpansionEffectHandler> tallWilds_;
};
REGISTER_REELS_HANDLER(Brassfell, BrassfellReelsHandler)
