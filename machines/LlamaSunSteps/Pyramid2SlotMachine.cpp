#include "machines/LlamaSunSteps/Pyramid2SlotMachine.h"

#include <algorithm>

REGISTER_MACHINE(Pyramid2, Pyramid2SlotMachine)

void Pyramid2SlotMachine::InitPick() {
  for (const Json& package : data().Table("packages").Items()) {
    packages.push_back({package["spins"].AsInt(), package["multiplier"].AsInt()});
  }
}

// The return is reckoned with the last package's draw going to the one before it.
void Pyramid2SlotMachine::freegameSelectPackage(int packagenumber) {
  packageSelected = std::clamp(packagenumber, 0, static_cast<int>(packages.size()) - 2);
  freespinsGained = freegameSpins = packages[packageSelected].spins;
  freegameMult = packages[packageSelected].multiplier;
}

void Pyramid2SlotMachine::ActuatePyramidResults() {
  if (freespinFeatureTriggered) {
    freegameSelectPackage(RandomSet::singleInRange(0, static_cast<int>(packages.size()) - 1));
  } else if (spinType == SpinType::FREESPIN && numFreespinSymbols >= freespinSymbolsToTrigger) {
    freespinsGained = 2 * freegameSpins;  // a retrigger brings the package twice
  }
}
