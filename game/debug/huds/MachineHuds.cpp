// Windows of text about the machine that is played.
#include "core/Text.h"
#include "game/app/data/DataUtilities.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/debug/huds/MachineFacts.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/view/ReelWinCycler.h"
#include "game/staff/HudRow.h"
#include "machines/SaltFlatThrottle/ConstantDrainSlotMachine.h"
#include "machines/UnicornWeather/ZovaZivuSlotMachine.h"

// Turns the state of the engine and of the machine in play into text for the staff windows. The
// MachineFacts functions each write one piece and can be called from elsewhere; the functions
// after them join pieces into whole windows, which the last block registers as rows. Nothing is
// cached, so a call reads the engine as it stands. The two engine windows stop early when there is
// no machine, and the helpers rely on that: they take the machine or engine by reference and don't
// test again.
std::string MachineFacts::LastSlotResults(const MachineFront& machine) {
  std::string text = "\n";
  for (int row = 0; row < machine.numberOfRows; ++row) {
    text += "  ";
    // Rows are the outer loop although GetSymbol takes the reel first, so the text has the shape
    // of the reels: three rows and five reels give three lines of five symbols.
    for (int reel = 0; reel < machine.numberOfReels; ++reel) {
      text += Str(machine.GetSymbol(reel, row), "   ");
    }
    text += "\n";
  }
  return text;
}

std::string MachineFacts::BigWinFactors(const MachineFront& machine) {
  return Format("{0:n1}x, {1:n1}x, {2:n1}x",
                {machine.bigWinSmallFactor, machine.bigWinMediumFactor, machine.bigWinLargeFactor});
}

std::string MachineFacts::Overlays() {
  // The engine has to exist here. StateFacts gets here after that has been settled; another caller
  // must see to it itself.
  const SlotsEngine& engine = *SlotsEngine::Instance();
  std::string names = "\n";
  for (int i = 0; i < engine.GetOverlayCount(); ++i) names += engine.GetOverlayName(i) + "\n";
  return names;
}

std::string MachineFacts::LockedStars(const MachineFront& machine) {
  // A machine of another class makes the cast null, and the empty result makes
  // getDebugSlotsEngineString leave out its "locked" block.
  const auto* stars = dynamic_cast<const ZovaZivuSlotMachine*>(&machine);
  if (!stars) return "";
  Json locked = Json::MakeList();
  // freespinStarsLocked is read once per reel, so it needs an entry for each of the numberOfReels.
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    locked.Add(Json(stars->freespinStarsLocked[reel]));
  }
  return PrettyPrint::printJSON(locked);
}

namespace {

std::string getLastSpinString() {
  const SlotsEngine& engine = *SlotsEngine::Instance();
  // The breakdown is read through the machine, so without one there is no text.
  if (!engine.machine()) return "";
  return Str("Start Balance: ", engine.debugStartBalance,       //
             "\nSpin Cost       : ", engine.debugSpinCost,      //
             "\nBet Level       : ", engine.debugBetLevel,      //
             "\nTotal Payout : ", engine.debugTotalPayout,      //
             "\nDonated       : ", engine.debugDonationAmount,  //
             "\nEnd Balance  : ", engine.debugEndBalance,       //
             "\n---- Breakdown ----: ", engine.machine()->debugBreakdown, "\n");
}

// As far as the machine is one of those that have more to tell.
std::string OwnFacts(MachineFront& machine) {
  auto* drain = dynamic_cast<ConstantDrainSlotMachine*>(&machine);
  if (!drain) return "";
  // This has to come before debugPrintMeter is read in the next line. Unlike the other facts, this
  // one calls into the machine to prepare its text.
  drain->SetupDebugPrintMeter();
  return Str("tach: ", drain->debugPrintMeter, "\n");
}

std::string FreeSpinFacts(const MachineFront& machine) {
  std::string text =
      Format("\n<b>Free Spins / Respins</b>: \n  featureTriggered: {0}\n  hitCreditValue: {1:n1}\n",
             {machine.freespinFeatureTriggered, machine.freespinHitCreditValue});
  // The free spin panel may not exist. Its two lines are then left out, while the machine's own
  // figures still appear.
  if (const FreeSpinUI* panel = FreeSpinUI::Instance()) {
    text += Str("  isChoosingPrize: ", panel->isChoosingPrize,
                "\n  FreeSpinUI.status: ", EnumName(panel->status()), "\n");
  }
  return text + Str("  totalRespinPayout: ", machine.totalRespinPayout, "\n");
}

std::string StateFacts(const SlotsEngine& engine) {
  using enum SlotsEngineState;
  std::string text = "\n<b>SlotsEngine States</b>: \n";
  // Each state is asked for by itself, so several can show as set together. To show a further
  // state, add its name to this list.
  for (auto state : {AUTOSPIN, RESPIN, REDEEMING, SPINNING, OVERLAY}) {
    text += Str("  ", EnumName(state), ": ", engine.HasState(state), "\n");
  }
  return Str(text, "  current overlays: ", MachineFacts::Overlays(), "\n");
}

std::string getDebugSlotsEngineString() {
  // The level is checked before the engine instance is dereferenced, and the machine after it;
  // keep that order.
  if (!GameLevelLoadLogic::InGame()) return "Cannot show: No Machine\n";
  const SlotsEngine& engine = *SlotsEngine::Instance();
  if (!engine.machine()) return "";
  MachineFront& machine = *engine.machine();
  const std::string stars = MachineFacts::LockedStars(machine);
  const bool inFreeSpins = ReelsViewSlots::IsInFreeSpins();
  // The pieces appear in the order written, but C++ doesn't fix which operand of + is evaluated
  // first, so no helper here may count on another having run before it. The numbers in braces
  // start again at {0} in each Format call, so a new value shifts just those of its own block.
  return OwnFacts(machine) +
         Format(
             "<b>Last Results</b>: {0}\n  spinType: <b>{1}</b>\n  NextToken: {2}\n\n"
             "  machine.type: {3}\n  machine.price: {4:#,##0}\n",
             {MachineFacts::LastSlotResults(machine), EnumName(machine.spinType),
              EnumName(machine.NextToken()), EnumName(machine.type), engine.machinePrice()}) +
         Format(
             "  lineLevelSelection: {0:n0}\n  betLevelSelection: {1:n0}\n"
             "  currentPlayPrice: {2:n1}\n  finalCreditPayout: <b>{3:n1}</b>\n"
             "  creditWinningsMult: {4}x\n",
             {machine.lineLevelSelection, SlotsEngine::betLevelSelection,
              machine.currentPlayPrice(), machine.finalCreditPayout, machine.creditWinningsMult}) +
         (stars.empty() ? "" : Str("locked:\n: ", stars, "\n")) +
         Format(
             "  RNG directive: {0}\n  RNG retried: {1}\n\n<b>Big Win</b>: \n"
             "  Big Win Factors: {2}\n  Big Win: {3} (#{4}) ({5:n1})\n",
             {machine.lastSpinControl, machine.lastSpinRetried ? "yes" : "no",
              MachineFacts::BigWinFactors(machine), machine.bigWin ? "<i>Yes</i>" : "No",
              machine.GetBigWinNumber(false), machine.GetBigWinPayoutValue(inFreeSpins)}) +
         FreeSpinFacts(machine) + StateFacts(engine) +
         Format(
             "<b>Misc</b>: \n  SlotsEngine Spin Attempts: {0}\n"
             "  Freespin Respin Count (LTO Perk): {1:n0}\n",
             {engine.spinAttempts(), machine.freespinRetryCount});
}

std::string getReelWinCyclerString() {
  const ReelWinCycler* cycler = ReelWinCycler::Instance();
  return cycler ? cycler->GetDebugInfo() : "No ReelWinCycler in scene";
}

const StaffOptions machineHuds("DebugOptions_DebugHUDs", [](StaffPage& page) {
  page.Category("Debug HUDs");
  AddHud(page, "Slots Engine", getDebugSlotsEngineString).Sort(1);
  AddHud(page, "Last Spin Breakdown", getLastSpinString).Sort(2);
  page.Category("UI");
  AddHud(page, "ReelWinCycler", getReelWinCyclerString).Sort(54);
});

}  // namespace
