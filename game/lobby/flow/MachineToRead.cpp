/*
 * Builds a separate set of rules for a level, worded through the localization and set to the
 * level's factory mode.
 */
#include "game/lobby/flow/MachineToRead.h"

#include "game/app/data/Localization.h"
#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/MachineHost.h"
#include "game/lobby/catalogue/LevelDefinition.h"

namespace {

class Reader : public MachineHost {
  std::string Localize(std::string_view key, std::string_view fallback) const override {
    return Localization::Get(key, fallback);
  }
};

}  // namespace

std::unique_ptr<MachineFront> MachineToRead(const LevelDefinition& level) {
  // Static, since the machine is given its address and may outlive this call.
  static Reader reader;
  auto machine = MachineFront::Create(level.machineType, &reader);
  if (machine) machine->SetFactoryMode(level.factoryMode);
  return machine;
}
