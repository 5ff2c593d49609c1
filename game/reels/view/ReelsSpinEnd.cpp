// The second half of a spin: what is shown between the last reel's stop and the next spin. Two
// tables tell the order, before and after the payout; each step ends before the next begins.
#include <algorithm>
#include <span>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/FreeSpinsDue.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/FiveOfAKind.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineLook.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Signal.h"

namespace {

constexpr const char* kSpinEnd = "ReelsManager.OnSlotsEngine_SpinEnded";
constexpr const char* kDelay = "ReelsManager.OnSlotsEngine_SpinEnded.delay";
constexpr const char* kCards = "Earn_CardCollections_pack";
constexpr const char* kRespinDelay = "Respin.EndRespinDelayed";

using Reels = ReelsManager&;

struct Step {
  const char* name;
  Routine (*show)(Reels);
};

// One that fails is logged, and the spin goes on.
Routine Show(std::span<const Step> steps, Reels reels) {
  for (const Step& step : steps) {
    try {
      co_await step.show(reels);
    } catch (...) {
      LogHandlerError(Str("the end of a spin, ", step.name).c_str());
    }
  }
}

MachineReelsHandler& Handler(Reels reels) { return *reels.currentmachineReelsHandler(); }

Colour FromBytes(int r, int g, int b) {
  return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255, 1};
}

// Symbols that win wherever they lie, by the turn in which they are shown; those of one turn as
// they stand on the reels. Those that have won free spins leap before kAfterLeap.
struct ScatterKind {
  Symbol symbol;
  int turn;
  Colour colour;
};
constexpr int kAfterLeap = 3;
const ScatterKind kScatterKinds[] = {
    {"js", 0, FromBytes(176, 0, 0)},
    {"jm", 0, FromBytes(66, 2, 180)},
    {"je", 0, FromBytes(143, 10, 154)},
    {"mg", 1, {}},
    {"bo", 2, {}},
    {"sc", 3, {}},
    {"jp", 4, FromBytes(255, 235, 4)},
};

const ScatterKind* ScatterKindOf(Symbol symbol) {
  auto* kind = std::ranges::find(kScatterKinds, symbol, &ScatterKind::symbol);
  return kind == std::end(kScatterKinds) ? nullptr : kind;
}

struct ScatterWin {
  const ScatterKind* kind;
  std::vector<SymbolCoordinates> cells = {};
};

std::vector<ScatterWin> ScatterWins(const MachineReelsHandler& handler) {
  const MachineFront& machine = handler.machine;
  std::vector<ScatterWin> wins;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      const ScatterKind* kind = ScatterKindOf(handler.WinsLike(machine.GetSymbol(reel, row)));
      if (!kind || !machine.scatterWinningSymbols.Has(reel, row)) continue;
      auto win = std::ranges::find(wins, kind, &ScatterWin::kind);
      if (win == wins.end()) win = wins.insert(win, ScatterWin{kind});
      win->cells.push_back({reel, row});
    }
  }
  std::ranges::stable_sort(wins, {}, [](const ScatterWin& win) { return win.kind->turn; });
  return wins;
}

// --- steps before the controller pays

Routine LeapOut(Reels) {
  if (!PlayedMachine().freespinFeatureTriggered) co_return;
  FreeSpinSlots::ShowTrigger();
  co_await Seconds(0.75f);
}

Routine PickPrize(Reels) {
  if (!FreeSpinSlots::hasPrizeSelection() || !PlayedMachine().freespinFeatureTriggered) co_return;
  FreeSpinSlots::ShowChoosePrize(0);
  co_await Until([] { return !FreeSpinSlots::isChoosingPrize(); });
  co_await Seconds(0.2f);
}

// --- steps after it has paid

bool HasWon(Reels reels) {
  return PlayedMachine().GetBigWinPayoutValue(reels.isFreeSpin()).Sign() > 0;
}

// The field below the reels must not give away what a celebration is about to count up to.
bool IsAmountASecret(Reels reels) {
  return HasWon(reels) && !reels.bigWinBeforeResults &&
         (WinEffects::Instance()->IsCelebrated() || reels.jackpotWonThisSet);
}

Routine TakeOldFrames(Reels) {
  for (int i = 0; i < 3; ++i) co_await NextFrame();
  if (MachineTypeDefinition::Current().keepsFrames) co_return;
  WinBoxes::Instance()->ShowUnderneithSymbol(true);
  co_await NextFrame();
  WinBoxes::Instance()->HideOnlyCyclingWins(true);
  co_await Seconds(0.1f);
}

Routine Celebrate(Reels reels) {
  WinEffects::Instance()->PlayWinEffects();
  co_await Until([&reels] { return !reels.playingBigWinEffect; });
}

Routine CelebrateFirst(Reels reels) {
  reels.isPreHighlighting = false;
  if (!HasWon(reels) || !reels.bigWinBeforeResults) co_return;
  co_await Celebrate(reels);
  co_await Seconds(0.2f);
  WinEffects::Instance()->PlayAfterBigWinEffects();
}

Routine ShowLines(Reels reels) {
  if (PlayedMachine().finalCreditPayout.Sign() > 0) FreeSpinSlots::HideTrigger();
  reels.HighlightWinningLines();
  co_await Seconds(0.08f);
  reels.LockSymbols(true);
  WinBoxes::Instance()->ClearLocks();
  WinBoxes::Instance()->SynchronizeEffects();
}

// One window of theirs follows the other, a moment later.
Routine WaitForJackpot() {
  constexpr int kMostMissing = 10;
  for (int missing = 0; missing < kMostMissing; ++missing) {
    if (ProgressiveJackpotSlots::IsWinShown()) missing = 0;
    co_await NextFrame();
  }
}

Routine CelebrateLines(Reels reels) {
  if (!HasWon(reels) || reels.bigWinBeforeResults) co_return;
  if (reels.jackpotWonThisSet) co_await WaitForJackpot();
  // Before it covers the reels, the player sees what has won, unless he is in a hurry.
  if (WinEffects::Instance()->CoversReels() && !reels.spinCancelled) co_await Seconds(0.9f);
  co_await Celebrate(reels);
}

Routine SendCoins(Reels reels) {
  if (!HasWon(reels)) co_return;
  if (!reels.bigWinBeforeResults) WinEffects::Instance()->PlayAfterBigWinEffects();
  if (reels.spinCancelled || WinEffects::Instance()->SendsCoins())  // they have just arrived
    reels.WinPost();
  else
    reels.CallLater("WinPost", reels.winDelay);
}

Routine TellMoreFreeSpins(Reels) {
  const MachineFront& machine = PlayedMachine();
  if (machine.spinType != SpinType::FREESPIN || machine.freespinsGained <= 0) co_return;
  co_await Until([] { return !Scenes::Find<FiveOfAKind>(); });  // the ribbon would lie on it
  co_await FreeSpinSlots::ShowRetrigger();
}

Routine EndFreeSpins(Reels reels) {
  if (PlayedMachine().spinType != SpinType::FREESPIN || IsFeatureNext()) co_return;
  FreeSpinSlots::EndFreeSpin();
  reels.spinStyle = MachineLook::Current().spinStyle;
}

Routine DealCards(Reels) {
  if (CardPackSlots::CanGetSpinEndCardPack()) SlotsEngine::Instance()->AddOverlay(kCards);
  co_return;
}

// Their window comes when all else has been shown, be it long after these steps.
Routine OfferFreeSpins(Reels reels) {
  if (!AreFreeSpinsDue(PlayedMachine()) || !Handler(reels).OpensFreeSpinStart()) co_return;
  FreeSpinSlots::ShowFreeSpinWindow();
  reels.spinStyle =
      reels.spinStyle == SpinStyle::Staggered ? SpinStyle::Classic : SpinStyle::Staggered;
}

}  // namespace

Routine ReelsManager::PostspinAnims() {
  static constexpr Step kSteps[] = {
      {"symbols that change", [](Reels r) { return r.handler_->PostspinAnimsBeforTallySymbols(); }},
      {"frames around symbols of features",
       [](Reels r) { return r.AddScatterWins(true), Routine(); }},
      {"symbols that leap for free spins", LeapOut},
      {"frames around jackpots", [](Reels r) { return r.AddScatterWins(false), Routine(); }},
      {"the machine's feature",
       [](Reels r) { return r.handler_->PostspinAnimsAfterTallySymbols(); }},
      {"a prize to pick", PickPrize},
  };
  onPostspinAnims.Emit();
  return Show(kSteps, *this);
}

Routine ReelsManager::ShowResults() {
  static constexpr auto showAmount = [](Reels r, bool wasSecret) {
    if (IsAmountASecret(r) == wasSecret) r.ShowWinLabels();
    return Routine();
  };
  static constexpr Step kSteps[] = {
      {"old frames", TakeOldFrames},
      {"the machine's prize", [](Reels r) { return r.handler_->OnSpinEndedBeforeBigWin(); }},
      {"a celebration in place of the lines", CelebrateFirst},
      {"the amount", [](Reels r) { return showAmount(r, false); }},
      {"what lines wait for", [](Reels r) { return r.handler_->OnSpinEndedBeforeWinLine(); }},
      {"lines", ShowLines},
      {"a celebration", CelebrateLines},
      {"the amount that it has counted", [](Reels r) { return showAmount(r, true); }},
      {"coins", SendCoins},
      {"more free spins", TellMoreFreeSpins},
      {"the end of free spins", EndFreeSpins},
      {"a pack of cards", DealCards},
      {"the start of free spins", OfferFreeSpins},
      {"what follows the lines", [](Reels r) { return r.handler_->OnSpinEndedAfterWinLine(); }},
  };
  payout = machine().finalCreditPayout;
  bet = machine().currentPlayPrice();
  return Show(kSteps, *this);
}

Routine ReelsManager::Postspin() {
  co_await PostspinAnims();
  PostspinComplete();
}

void ReelsManager::PostspinComplete() { SlotsEngine::Instance()->PostspinFinished(); }

Routine ReelsManager::EndSpin() {
  SlotsEngine& engine = *SlotsEngine::Instance();
  engine.AddOverlay(kSpinEnd);
  co_await ShowResults();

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
  NotificationCenter::PostNotification(this, kSpinEnded);
  if (extraWaitTimeAfterResults_ > 0) co_await Seconds(extraWaitTimeAfterResults_);
  if (engine.HasOverlay(kCards)) {
    co_await Until([] { return !IsPlayCovered(); });  // a machine's wheel pays as it closes
    co_await LetWinBeSeen();
    if (!CardPackSlots::GetCardCollectionPack()) engine.RemoveOverlay(kCards);
  }
  engine.RemoveOverlay(kSpinEnd);
}

void ReelsManager::AddScatterWins(bool beforeLeap) {
  const MachineLook& look = MachineLook::Current();
  for (const auto& [kind, cells] : ScatterWins(*handler_)) {
    if ((kind->turn < kAfterLeap) != beforeLeap) continue;
    Colour colour = kind->colour;
    if (kind->symbol == MachineFront::SYMBOL_FREESPIN) {
      colour = look.GetSpecialSymbolColor(
          "bo", machine().freespinFeatureTriggered ? Colour{0, 1, 1, 1} : Colour{1, 0, 1, 1});
    }
    ReelWinCycler::Instance()->AddWinProperty(
        {.reelSymbolPos = cells, .colour = colour, .cyclWithOthers = false});
  }
}

// What is celebrated has been counted up by now; of a jackpot's spin the lines are still to come.
void ReelsManager::ShowWinLabels() {
  auto show = [this](WinLabelType label, const Decimal& amount, const std::string& prefix = "") {
    const bool isCounted = jackpotWonThisSet || WinEffects::Instance()->IsCelebrated();
    const Decimal& counted = jackpotWonThisSet ? machine().jackpotCreditValue : amount;
    WinValueDisplay::Show(label, amount, prefix, isCounted ? counted : 0);
  };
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
    show(WinLabelType::SECONDARY, payout, "+");
  } else if (total || payoutForMW.Sign() <= 0) {
    if (!total && OwnAnswers::Of(machine()).IsPrizeASecret()) return;
    show(WinLabelType::PRIMARY, payout);
  } else {
    show(WinLabelType::PRIMARY, payoutForMW);
  }
}

void ReelsManager::WinPost() {
  Survive([&] { handler_->WinPost(); });
  NotificationCenter::PostNotification(this, kPlayerWin);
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
