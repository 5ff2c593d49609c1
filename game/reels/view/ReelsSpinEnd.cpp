// The second half of a spin: what is shown between the last reel's stop and the next spin.
#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/celebrations/CelebrationNeighbours.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"

namespace {

constexpr const char* kSpinEnd = "ReelsManager.OnSlotsEngine_SpinEnded";
constexpr const char* kDelay = "ReelsManager.OnSlotsEngine_SpinEnded.delay";
constexpr const char* kCards = "Earn_CardCollections_pack";
constexpr const char* kRespinDelay = "Respin.EndRespinDelayed";

Colour FromBytes(int r, int g, int b) {
  return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255, 1};
}

// Symbols that win wherever they lie, by the turn in which they are shown; those of one turn as
// they stand on the reels. The pause that a free-spin trigger makes comes before kAfterPause.
struct ScatterKind {
  Symbol symbol;
  int turn;
  Colour colour;
};
constexpr int kAfterPause = 3;
const ScatterKind kScatterKinds[] = {
    {"js", 0, FromBytes(176, 0, 0)},
    {"jm", 0, FromBytes(66, 2, 180)},
    {"je", 0, FromBytes(143, 10, 154)},
    {"mg", 1, {}},
    {"bo", 2, {}},
    {"sc", 3, {}},
    {"jp", 4, FromBytes(255, 235, 4)},
};

const ScatterKind* ScatterKindOf(Symbol symbol, MachineType type) {
  if (symbol == "10" && type == MachineType::RurIdedaza) symbol = "sc";
  if ((symbol == "jj" || symbol == "jr") && type == MachineType::VideravEdorev) symbol = "jp";
  auto* kind = std::ranges::find(kScatterKinds, symbol, &ScatterKind::symbol);
  return kind == std::end(kScatterKinds) ? nullptr : kind;
}

struct ScatterWin {
  const ScatterKind* kind;
  std::vector<SymbolCoordinates> cells = {};
};

std::vector<ScatterWin> ScatterWins(const SlotMachine& machine) {
  std::vector<ScatterWin> wins;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      const ScatterKind* kind = ScatterKindOf(machine.GetSymbol(reel, row), machine.type);
      if (!kind || !machine.scatterWinningSymbols.Has(reel, row)) continue;
      auto win = std::ranges::find(wins, kind, &ScatterWin::kind);
      if (win == wins.end()) win = wins.insert(win, ScatterWin{kind});
      win->cells.push_back({reel, row});
    }
  }
  std::ranges::stable_sort(wins, {}, [](const ScatterWin& win) { return win.kind->turn; });
  return wins;
}

}  // namespace

// --- before the controller pays

Routine ReelsManager::Postspin() {
  co_await Survive(PostspinAnims());
  PostspinComplete();
}

Routine ReelsManager::PostspinAnims() {
  onPostspinAnims.Emit();
  co_await Survive(handler_->PostspinAnimsBeforTallySymbols());
  AddScatterWins(true);
  if (machine().freespinFeatureTriggered) co_await Seconds(0.75f);
  AddScatterWins(false);
  co_await Survive(handler_->PostspinAnimsAfterTallySymbols());
  if (FreeSpinSlots::hasPrizeSelection() && machine().freespinFeatureTriggered) {
    FreeSpinSlots::ShowChoosePrize(0);
    co_await Until([] { return !FreeSpinSlots::isChoosingPrize(); });
    co_await Seconds(0.2f);
  }
}

void ReelsManager::PostspinComplete() { SlotsEngine::Instance()->PostspinFinished(); }

void ReelsManager::AddScatterWins(bool beforePause) {
  const MachineLook& look = MachineLook::Current();
  for (const auto& [kind, cells] : ScatterWins(machine())) {
    if ((kind->turn < kAfterPause) != beforePause) continue;
    Colour colour = kind->colour;
    if (kind->symbol == SlotMachine::SYMBOL_FREESPIN) {
      colour = look.GetSpecialSymbolColor(
          "bo", machine().freespinFeatureTriggered ? Colour{0, 1, 1, 1} : Colour{1, 0, 1, 1});
    }
    ReelWinCycler::Instance()->AddWinProperty(
        {.reelSymbolPos = cells, .colour = colour, .cyclWithOthers = false});
  }
}

// --- after it has paid

Routine ReelsManager::EndSpin() {
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.AddOverlay(kSpinEnd);
  co_await Survive(ShowResults());

  SlotsSoundManager::ResetGrenadeSound();
  SlotsSoundManager::ResetSoundSequences();
  if (spinState_ == ReelsSpinState::EndOfSpin || spinState_ == ReelsSpinState::Nudging) {
    ChangeSpinState(ReelsSpinState::Idle);
  }
  if (machine().finalCreditPayout.Sign() > 0 && IsFeatureNext()) {
    engine.AddOverlay(kDelay);
    if (!spinCancelled) co_await Seconds(respinWaitTime);
    engine.RemoveOverlay(kDelay);
  }
  NotificationCenter::PostNotification(this, "OnSpinEnded");
  if (extraWaitTimeAfterResults_ > 0) co_await Seconds(extraWaitTimeAfterResults_);
  if (engine.HasOverlay(kCards) && !CardPackSlots::GetCardCollectionPack()) {
    engine.RemoveOverlay(kCards);
  }
  engine.RemoveOverlay(kSpinEnd);
}

Routine ReelsManager::ShowResults() {
  payout = machine().finalCreditPayout;
  bet = machine().currentPlayPrice();
  for (int i = 0; i < 3; ++i) co_await NextFrame();
  if (handler_->type != MachineType::DerazudIdudaz2 &&
      handler_->type != MachineType::VuzuriZevazu) {
    WinBoxes::Instance()->ShowUnderneithSymbol(true);
    co_await NextFrame();
    WinBoxes::Instance()->HideOnlyCyclingWins(true);
    co_await Seconds(0.1f);
  }
  co_await Survive(handler_->OnSpinEndedBeforeBigWin());
  isPreHighlighting = false;

  bool hasWon = machine().GetBigWinPayoutValue(isFreeSpin()).Sign() > 0;
  if (hasWon && bigWinBeforeResults) {
    WinEffects::Instance()->PlayWinEffects();
    co_await Until([this] { return !playingBigWinEffect; });
    co_await Seconds(0.2f);
    WinEffects::Instance()->PlayAfterBigWinEffects();
  }
  // The field below the reels must not give away what a celebration is about to count up to.
  bool labelsWait = hasWon && !bigWinBeforeResults && WinEffects::Instance()->IsCelebrated();
  if (!labelsWait) ShowWinLabels();
  co_await Survive(handler_->OnSpinEndedBeforeWinLine());
  HighlightWinningLines();
  co_await Seconds(0.08f);

  LockSymbols(true);
  WinBoxes::Instance()->ClearLocks();
  WinBoxes::Instance()->SynchronizeEffects();
  if (hasWon) {
    if (!bigWinBeforeResults) {
      WinEffects::Instance()->PlayWinEffects();
      co_await Until([this] { return !playingBigWinEffect; });
      if (labelsWait) ShowWinLabels();
      WinEffects::Instance()->PlayAfterBigWinEffects();
    }
    if (spinCancelled)
      WinPost();
    else
      CallLater("WinPost", winDelay);
  }

  if (machine().spinType == SpinType::FREESPIN && !IsFeatureNext()) {
    FreeSpinSlots::EndFreeSpin();
    spinStyle = MachineLook::Current().spinStyle;
  }
  if (CardPackSlots::CanGetSpinEndCardPack()) SlotsEngine::Instance()->AddOverlay(kCards);
  if (machine().freespinFeatureTriggered && handler_->OpensFreeSpinStart()) {
    FreeSpinSlots::ShowFreeSpinWindow();
    spinStyle = spinStyle == SpinStyle::Staggered ? SpinStyle::Classic : SpinStyle::Staggered;
  }
  co_await Survive(handler_->OnSpinEndedAfterWinLine());
}

void ReelsManager::ShowWinLabels() {
  SpinType type = machine().spinType, next = machine().NextToken();
  const Decimal* total = nullptr;
  if (type == SpinType::FREESPIN && next == SpinType::FREESPIN) {
    total = &machine().totalFreespinPayout;
  } else if (type == SpinType::RESPIN || (type != SpinType::NORMAL && next == SpinType::RESPIN)) {
    total = &machine().totalRespinPayout;
  }
  if (total && payoutForMW > *total) total = nullptr;  // the wheel has multiplied it
  if (total && *total != payout) {
    WinValueDisplay::Show(WinLabelType::PRIMARY, *total);
    WinValueDisplay::Show(WinLabelType::SECONDARY, payout, "+");
  } else if (total || payoutForMW.Sign() <= 0) {
    // The wheels of these machines show their prize themselves.
    bool hasWheel = machine().type == MachineType::RovuzuduvIvoza ||
                    machine().type == MachineType::RovuzuduvIvoza2;
    if (!total && hasWheel && machine().minigameHitCreditValue.Sign() > 0) return;
    WinValueDisplay::Show(WinLabelType::PRIMARY, payout);
  } else {
    WinValueDisplay::Show(WinLabelType::PRIMARY, payoutForMW);
  }
}

void ReelsManager::WinPost() {
  Survive([&] { handler_->WinPost(); });
  NotificationCenter::PostNotification(this, "OnPlayerWin");
  if (isFreeSpin()) FreeSpinSlots::UpdateFreeSpinsText();
}

void ReelsManager::OnRespinDelayedFinished() {
  SlotsEngine::Instance()->RemoveOverlay(kRespinDelay);
  if (machine().freespinFeatureTriggered) {
    FreeSpinSlots::ShowFreeSpinWindow();
  } else if (machine().GetTokenCount(SpinType::FREESPIN) > 0) {
    FreeSpinSlots::OnStartFreeSpinPressed();
  } else {
    ControlBars::UnlockAndShow();
  }
}
