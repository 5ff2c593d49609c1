#include "machines/FoggyCaseFiles/PISlotMachine.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/logs/TMRLogger.h"

REGISTER_MACHINE(PI, PISlotMachine)

namespace {
constexpr int kCaseClosedStrips = 2;
}  // namespace

void PISlotMachine::InitMachineData() {
  SlotMachine::InitMachineData();
  prefKey = Str("pi_", data().name);
  const auto stored = DetectiveCase::loadJson(host().GetText(prefKey, ""));
  currentCase = stored ? *stored : DetectiveCase::generateCase(data().tables);
}

int PISlotMachine::PortraitOf(const DetectiveCase::Suspect& suspect) const {
  const Json::List& names = data().Table("suspectNames").Items();
  const auto name = std::ranges::find(names, Json(suspect.name));
  return name == names.end() ? 0 : static_cast<int>(name - names.begin());
}

void PISlotMachine::OneTimeSpinPrep() {
  evidenceFound.clear();
  revealsSuspect = false;
  if (spinType != SpinType::FREESPIN) inCaseClosedBonus = false;
}

void PISlotMachine::PrepMachine() {
  SlotMachine::PrepMachine();
  if (inCaseClosedBonus) currentReelData = kCaseClosedStrips;
}

void PISlotMachine::SetMultiplier() {
  creditWinningsMult = inCaseClosedBonus ? std::max(Decimal(1), currentCase.caseClosedMult) : 1;
}

void PISlotMachine::ActuateResults() {
  const bool investigates = spinType == SpinType::FREESPIN && !inCaseClosedBonus;
  // Free spins that are played again may have outlived their suspect, or the whole case.
  const bool hasSuspect = freespinSuspect && !freespinSuspect->revealed;
  if (freespinFeatureTriggered || (investigates && !hasSuspect)) ChooseSuspect();
  if (investigates) CollectEvidence();
  SlotMachine::ActuateResults();
}

void PISlotMachine::ChooseSuspect() {
  RandomSet open;
  for (int i = 0; i < std::ssize(currentCase.suspectList); ++i) {
    DetectiveCase::Suspect& suspect = currentCase.suspectList[i];
    if (!suspect.hasAllEvidence()) {
      open.add(i);
    } else if (suspect.guilty || !suspect.revealed) {
      freespinSuspect = &suspect;  // the game was left before the reveal, or before its bonus ended
      return;
    }
  }
  freespinSuspect = &currentCase.suspectList[open.roll()];
}

void PISlotMachine::CollectEvidence() {
  CellSet won;
  for (CellSet way : waysWinningSymbols) won |= way;
  for (int row = 0; row < numberOfRows; ++row) {
    const Symbol symbol = slotResults[0][row];
    if (!won.Has(0, row) || !freespinSuspect->needEvidence(symbol)) continue;
    freespinSuspect->gotEvidence(symbol);
    evidenceFound.push_back(symbol);
    ++freespinsGained;
  }
}

void PISlotMachine::SetFinalPayout() {
  SlotMachine::SetFinalPayout();
  if (spinType == SpinType::FREESPIN && NextToken() == SpinType::NONE) EndFreeSpins();
  if (!sampling) store();
}

void PISlotMachine::EndFreeSpins() {
  if (inCaseClosedBonus) {
    currentCase = DetectiveCase::generateCase(data().tables);
    freespinSuspect = nullptr;
    inCaseClosedBonus = false;
    return;
  }
  if (!freespinSuspect->hasAllEvidence()) return;
  revealsSuspect = !freespinSuspect->revealed || freespinSuspect->guilty;
  if (!freespinSuspect->revealed) currentCase.caseClosedMult += freespinSuspect->Reveal();
  if (freespinSuspect->guilty) BeginCaseClosedBonus();
}

void PISlotMachine::BeginCaseClosedBonus() {
  inCaseClosedBonus = true;
  InsertToken(SpinType::FREESPIN, spinBetLevel, kCaseClosedSpins);
  freespinRetryCount = 1;  // a replay would give only the spins that began it all
}

void PISlotMachine::store() {
  std::string text = currentCase.getJson();
  if (text == lastprinted) return;
  host().SetText(prefKey, text);
  TMRLogger::Log(text);
  lastprinted = std::move(text);
}
