/*
 * Measures how fast the player spins and turns that into a number of random wilds. OnTimeProcess
 * ages the recent spins each frame and derives the meter and the speed; OneTimeSpinPrep adds the
 * new spin and fixes the speed for free spins or samples. TallyMinigameFeature then draws whether
 * wilds come, and ActuateResults plants them and counts the lines again. The speed is the index
 * into the wild tables, so its enum and the table names must keep the same order.
 */
#include "machines/SaltFlatThrottle/ConstantDrainSlotMachine.h"

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SampleFormats.h"
#include "game/engine/machine/SamplersChoice.h"
#include "game/engine/machine/StaffGrid.h"
#include "runtime/scene/Time.h"

REGISTER_MACHINE(ConstantDrain, ConstantDrainSlotMachine)

FILL_SLOTS { StaffGrid::Add("wildAppear", &ConstantDrainSlotMachine::wildAppear); }

namespace {

constexpr float SPIN_TIME_HISTORY_FULL = 20, SPIN_TIME_HISTORY_DROP = 40;  // seconds
constexpr float FULL_START = 1.3f, FULL_END = 0.7f;
constexpr std::array<float, 5> SPIN_SPEED_THRESHOLDS = {3, 7, 13, 20, 28};  // spins a minute
constexpr int kMeterBands = 4;
constexpr float kMeterOnAutospin = 0.65f;

constexpr const char* kWildTables[] = {"TACH_25", "TACH_50", "AUTO", "TURBO", "FREESPINS"};
constexpr const char* kSampledSpeeds[] = {"25% tach", "50% tach", "auto", "turbo"};
constexpr const char *kPlainMainGame = "MG w/o feat", *kPlainFreeGame = "FG w/o feat",
                     *kWildFreeGame = "FG feat";

// A spin counts less as it ages.
float WeightOfSpin(float age) {
  if (age < SPIN_TIME_HISTORY_FULL) {
    return std::lerp(FULL_START, FULL_END, age / SPIN_TIME_HISTORY_FULL);
  }
  return FULL_END * (SPIN_TIME_HISTORY_DROP - age) /
         (SPIN_TIME_HISTORY_DROP - SPIN_TIME_HISTORY_FULL);
}

}  // namespace

void ConstantDrainSlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  for (int speed = 0; speed < kPlaySpeeds; ++speed) {
    wildCountRollers_[speed] = data().Weights(kWildTables[speed]);
  }
}

// --- the tachometer

void ConstantDrainSlotMachine::OnTimeProcess() {
  const SlotsEngine& engine = *SlotsEngine::Instance();
  ProcessSpinTimes({.seconds = Time::Delta(),
                    .isHeld = engine.GetOverlayCount() > 0 || IsPlayCovered(),
                    .isAutospin = engine.HasState(SlotsEngineState::AUTOSPIN),
                    .isTurbo = engine.HasState(SlotsEngineState::TURBOSPIN)});
}

void ConstantDrainSlotMachine::ProcessSpinTimes(const Pace& pace) {
  // The pace is stored even when the rest is skipped, because OneTimeSpinPrep measures with it
  // again.
  pace_ = pace;
  const bool isFree = spinType == SpinType::FREESPIN || NextToken() == SpinType::FREESPIN;
  // While play is held or free spins run, the ages stand still, so the player doesn't lose speed
  // by waiting. Samples set their speed themselves.
  if (sampling || pace.isHeld || isFree) return;

  for (float& age : recentSpinTimes_) age += pace.seconds;
  std::erase_if(recentSpinTimes_, [](float age) { return age >= SPIN_TIME_HISTORY_DROP; });
  float spins = 0;
  for (float age : recentSpinTimes_) spins += WeightOfSpin(age);

  const auto& marks = SPIN_SPEED_THRESHOLDS;
  // Weights that sum to 3 make 9 spins a minute. That lies in band 1, a third of the way from 7 to
  // 13, so the meter shows 1.333 / 4 = 0.333. The clamp keeps the share within a band between 0
  // and 1.
  const float rate = std::clamp(spins / SPIN_TIME_HISTORY_FULL * 60, marks.front(), marks.back());
  int band = 0;
  while (band + 1 < kMeterBands && rate >= marks[band + 1]) ++band;
  const float within = (rate - marks[band]) / (marks[band + 1] - marks[band]);
  playSpeedMeter = (static_cast<float>(band) + within) / kMeterBands;
  currentPlaySpeed = static_cast<PlaySpeed>(band);

  // Turbo goes before autospin when both are on. They replace the result after it was measured, so
  // the ages go on and the true rate is there when they end.
  if (pace.isTurbo) {
    playSpeedMeter = 1;
    currentPlaySpeed = PlaySpeed::TURBO;
  } else if (pace.isAutospin) {
    playSpeedMeter = kMeterOnAutospin;
    currentPlaySpeed = PlaySpeed::AUTO;
  }
}

void ConstantDrainSlotMachine::SetupDebugPrintMeter() {
  debugPrintMeter = "[";
  for (int cell = 0; cell < 100; ++cell) {
    const bool isMark = cell > 0 && cell % 25 == 0;
    debugPrintMeter += isMark ? '|' : playSpeedMeter * 100 >= static_cast<float>(cell) ? 'I' : ' ';
  }
  debugPrintMeter += "]\n";
  for (float age : recentSpinTimes_) debugPrintMeter += Str(age, "\n");
}

// --- a spin

void ConstantDrainSlotMachine::OneTimeSpinPrep() {
  if (!sampling) {
    // New spins go to the end, which keeps the oldest first. Measuring again at once lets this
    // spin count towards its own wilds.
    recentSpinTimes_.push_back(0);
    ProcessSpinTimes(pace_);
  } else if (spinType == SpinType::NORMAL) {
    currentPlaySpeed = static_cast<PlaySpeed>(sampledSpeed_ = SamplersChoice::Of(kMeterBands));
  }
  // This comes last, so it overrules both the tachometer and the sampled speed.
  if (spinType == SpinType::FREESPIN) currentPlaySpeed = PlaySpeed::FREESPINS;
}

void ConstantDrainSlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  wildAppear.Clear();
}

void ConstantDrainSlotMachine::TallyMinigameFeature() {
  minigameHitCreditValue = minigameCreditValue = 0;
  const int oneIn = spinType == SpinType::FREESPIN ? 3 : 20;
  // The feature needs no symbols: it comes in one of 20 paid spins and one of 3 free ones. It pays
  // through the lines, so its own credits stay zero.
  minigameFeatureTriggered = RandomSet::singleInRange(1, oneIn) == 1;
  anyFeatureHit |= minigameFeatureTriggered;
}

void ConstantDrainSlotMachine::SetNearHit() {
  ExciteTrigger(SYMBOL_FREESPIN, 0, data().freeSpins.reels,
                [](int, int found) { return 2.0f * static_cast<float>(found); });
}

void ConstantDrainSlotMachine::ActuateResults() {
  if (minigameFeatureTriggered) {
    AddRandomWilds();
    // The wilds change the grid, so the lines must be counted again before the base acts on the
    // results.
    TallyLines();
  }
  SlotMachine::ActuateResults();
}

// Anywhere but over a jackpot that was won.
void ConstantDrainSlotMachine::AddRandomWilds() {
  // The cap keeps the loop below from running forever when the table asks for more wilds than
  // there is room. A won jackpot takes one row off: five reels by three rows leave 10 cells, not
  // 15.
  const int cells = numberOfReels * (jackpotHit ? numberOfRows - 1 : numberOfRows);
  const int wildsAppearing =
      std::min(wildCountRollers_[static_cast<int>(currentPlaySpeed)].roll(), cells);
  // What counts is the cells filled and not the draws, so a cell drawn twice doesn't use up a
  // wild.
  while (wildAppear.Count() < wildsAppearing) {
    const int reel = RandomSet::singleInRange(0, numberOfReels - 1);
    const int row = RandomSet::singleInRange(0, numberOfRows - 1);
    if (jackpotHit && IsJackpotSymbol(slotResults[reel][row])) continue;
    SetSymbol(reel, row, SYMBOL_WILD);
    wildAppear.Add(reel, row);
  }
}

// A spin that comes back brings as many wilds as it had shown.
void ConstantDrainSlotMachine::CarryOver(Luggage& each) {
  int speed = static_cast<int>(currentPlaySpeed);
  // The value travels as an int that the luggage may overwrite. The clamp then keeps it a valid
  // index for the wild tables.
  each(speed);
  currentPlaySpeed = static_cast<PlaySpeed>(std::clamp(speed, 0, kPlaySpeeds - 1));
}

void ConstantDrainSlotMachine::AddFreespinScatter() {
  PlantSymbols(SYMBOL_FREESPIN, numberOfReels, data().freeSpins.reels);
}

// --- sampling

void ConstantDrainSlotMachine::LogSample() {
  SlotMachine::LogSample();
  const bool isFree = spinType == SpinType::FREESPIN;
  if (!isFree && spinType != SpinType::NORMAL) return;
  if (!minigameFeatureTriggered) {
    return sample.Count(isFree ? kPlainFreeGame : kPlainMainGame, finalCreditPayout);
  }
  sample.Count(isFree ? kWildFreeGame : kSampledSpeeds[sampledSpeed_], finalCreditPayout);
  const int wilds = wildAppear.Count();
  // The space before numbers below ten keeps the names equally wide.
  sample.Count(Str(isFree ? "FG " : "MG ", wilds < 10 ? " " : "", wilds, " wild"),
               finalCreditPayout);
}

// Also what comes back to a player who keeps to one speed.
void ConstantDrainSlotMachine::PrintSampling() {
  SlotMachine::PrintSampling();
  auto won = [this](std::string_view name) {
    // A name that was not counted in the run gives zero.
    auto note = std::ranges::find(sample.notes, name, &SampleStats::Note::name);
    return note == sample.notes.end() ? Decimal() : note->win;
  };
  const Decimal atAnySpeed = won(kPlainMainGame) + won(kPlainFreeGame) + won(kWildFreeGame);
  std::string speeds;
  for (const char* speed : kSampledSpeeds) {
    // Paid samples are shared among four speeds, so the wins at one speed are taken four times, as
    // if all spins had been played at it. With 100 spent, 5 won at turbo make 20%. Wins without
    // the feature and those of free spins don't depend on the speed and are added as they are.
    const Decimal feature = kMeterBands * won(speed);
    speeds += Str("\n    ", speed, " RTP  --  ",
                  SampleFormats::Percent(feature + atAnySpeed, sample.spend),
                  "\n        feature RTP  :  ", SampleFormats::Percent(feature, sample.spend));
  }
  samplingResults += speeds;
  Log::Info(speeds);
}
