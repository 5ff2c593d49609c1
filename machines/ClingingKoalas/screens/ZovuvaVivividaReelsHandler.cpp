// Clinging Koalas
#include "game/app/bus/NotificationCenter.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/reel/ReelSymbol.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxHighlighter.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "game/ui/behaviours/StatusBars.h"
#include "machines/ClingingKoalas/ZovuvaVivividaSlotMachine.h"
#include "machines/ClingingKoalas/screens/ZovuvaVivividaLocks.h"
#include "runtime/scene/Describe.h"

// Stands while a streak of respins lasts.
class FreeSpinRespinMessage : public Component {
 public:
  static void Describe(ClassTable<FreeSpinRespinMessage>& t) {
    t.Field("banner", &FreeSpinRespinMessage::banner_);
  }
  void Show() {
    SetActive(true);
    CallRespins(*banner_);
  }
  void Hide() { SetActive(false); }

 private:
  Ref<Object> banner_;
};
REGISTER_COMPONENT(FreeSpinRespinMessage, Component)

// Cells turn into what the pairs have dropped, and the bet is held while any of them clings.
class ZovuvaVivividaReelsHandler : public MachineReelsHandler {
  using Locks = ReelFXTypeZovuvaVivivida;
  static constexpr float kDropSeconds = 1.3f;

  void Init() override {
    reelsManager->reelFX()->LoadOnDemand("ZovuvaVivividaSymbolEffects (ReelFX)");
  }

  // Only the outer reels are stopped; twigs on the inner ones stay visible while the reels turn.
  Routine OnSpinStart() override {  // the pairs leave with their reels
    reelsManager->reelFX()->Stop<Locks>(0);
    reelsManager->reelFX()->Stop<Locks>(machine.numberOfReels - 1);
    co_return;
  }

  Routine PostspinAnimsBeforTallySymbols() override {
    bool isHeld = false;
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      // On the outer reels featureThisSpin marks the pair itself, which does not change, so only
      // inner cells are swapped.
      for (int row = 0; row < machine.numberOfRows && !rules_.IsOuterReel(reel); ++row) {
        if (rules_.featureThisSpin.Has(reel, row)) ShowDrop(reel, row);
      }
      isHeld |= rules_.featureThisSpin.AnyOnReel(reel) || machine.symbolsLocked.AnyOnReel(reel);
      if (isHeld) {
        reelsManager->reelFX()->Play<Locks>(reel);
      } else {
        reelsManager->reelFX()->Stop<Locks>(reel);
      }
    }
    // By now every reel has been looked at, so one drop or one remaining lock anywhere is enough
    // to hold the bet.
    HoldBet(isHeld);
    if (!rules_.featureThisSpin.Any()) co_return;
    SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound("drop"));
    // The pause lets the cells finish turning before the tally goes on. A cancelled spin skips it,
    // and a spin without drops has already returned.
    if (!reelsManager->spinCancelled) co_await Seconds(kDropSeconds);
  }

  // The rules have already put the dropped symbol into the grid, while the reel still shows what
  // it stopped on. A win box that is up over the cell is swapped too, so that both show the same
  // symbol.
  void ShowDrop(int reel, int row) {
    const std::string symbol = machine.GetSymbol(reel, row).ToText();
    reelsManager->SwapSymbol(reel, row, symbol, true, AnimatedSwapStyle::AnimatedFlipX, false);
    WinBoxHighlighter* box = WinBoxes::Instance()->GetWinBoxHighlighter(reel, row);
    if (box->IsShowing()) box->DoSwapAnimation(symbol);
  }

  Routine OnSpinEndedAfterWinLine() override {
    reelsManager->LockSymbols(false);  // the view drops them when no spin is queued
    const bool wasRespin = machine.spinType == SpinType::RESPIN;
    // The next token tells whether the streak continues, since the rules queue one respin at a
    // time.
    const bool goesOn = machine.NextToken() == SpinType::RESPIN;
    if (wasRespin) ChallengeTracker::FreeSpinsEarned(1);
    auto* message = FreeSpinUI::Instance()->Panel<FreeSpinRespinMessage>();
    // Only a change matters: a paid spin followed by a respin shows the message, and a respin
    // followed by none hides it. Between two respins it just stays.
    if (wasRespin == goesOn || !message) co_return;
    goesOn ? message->Show() : message->Hide();
    // The top status bar gives way to the message and returns when it goes.
    NotificationCenter::PostNotification(reelsManager,
                                         goesOn ? kHideTopStatusBar : kShowTopStatusBar);
  }

  // The same object as machine, seen as its own type and read only. The cast throws if the handler
  // is made for another machine.
  const ZovuvaVivividaSlotMachine& rules_ = dynamic_cast<ZovuvaVivividaSlotMachine&>(machine);
};
REGISTER_REELS_HANDLER(ZovuvaVivivida, ZovuvaVivividaReelsHandler)
