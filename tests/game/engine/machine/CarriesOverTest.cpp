#include <gtest/gtest.h>

#include <map>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/CarriesOver.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

struct Device : MachineHost {
  std::map<std::string, std::string, std::less<>> texts;
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    const auto found = texts.find(key);
    return std::string(found == texts.end() ? fallback : found->second);
  }
  void SetText(std::string_view key, std::string_view text) override {
    texts[std::string(key)] = text;
  }
};

std::string Play(SlotMachine& machine, const Random& dice) {
  Random::Rules() = dice;
  machine.InsertToken(SpinType::NORMAL, 100, 1);
  machine.RunMachineReelsSpinning();
  std::string shown;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.VisibleRows(reel) && !machine.reelsLocked[reel]; ++row)
      shown += machine.slotResults[reel][row].ToText();
  }
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
  return Str(shown, " pays ", machine.finalCreditPayout, " and ", machine.tokens.size(), " spins");
}

// A spin that a kill has cut off is drawn again by a new machine, which knows only this of the
// last.
TEST(CarriesOver, APaidSpinNeedsNothingElseOfThoseBeforeIt) {
  for (const MachineType type : MachineTypes()) {
    if (type == MachineType::ConstantDrain) continue;  // it matters how fast he has played
    Device device;
    const auto machine = SlotMachine::CreateMachine(type, &device);
    int others = 0;
    for (int spin = 0; spin < 1000; ++spin) {
      Luggage packed;
      if (auto* past = dynamic_cast<CarriesOver*>(machine.get())) past->CarryOver(packed);
      Device next = device;
      const int lines = machine->lineLevelSelection;
      const Random dice = Random::Rules();
      const auto played = Play(*machine, dice);
      const Random after = Random::Rules();
      const auto again = SlotMachine::CreateMachine(type, &next);
      again->SetLineLevel(lines);
      Luggage luggage(packed.Packed());
      if (auto* past = dynamic_cast<CarriesOver*>(again.get())) past->CarryOver(luggage);
      others += Play(*again, dice) != played;
      Random::Rules() = after;
      for (int won = 0; won < 1000 && !machine->tokens.empty(); ++won) {
        machine->RunMachineReelsSpinning();
        machine->RunMachineReelsStopped();
        machine->RunMachinePayout();
      }
    }
    EXPECT_EQ(others, 0) << EnumName(type);
  }
}

}  // namespace
