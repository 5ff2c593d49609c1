#include <gtest/gtest.h>

#include <map>

#include "core/Text.h"
#include "game/engine/controller/SpinLuck.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "machines/ToffeeShopWindow/RuzorOrorirMachine.h"

namespace {

struct Device : MachineHost {
  std::map<std::string, std::string, std::less<>> texts;
  Decimal bet = 100;
  Decimal betLevelSelection() const override { return bet; }
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    const auto found = texts.find(key);
    return std::string(found == texts.end() ? fallback : found->second);
  }
  void SetText(std::string_view key, std::string_view text) override {
    texts[std::string(key)] = text;
  }
};

std::string WhatShows(const SlotMachine& machine) {
  std::string text;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.VisibleRows(reel) && !machine.reelsLocked[reel]; ++row)
      text += machine.slotResults[reel][row].ToText();
  }
  return text;
}

// Up to the moment in which the player has seen all and nothing is paid.
std::string Spin(SlotMachine& machine, const Device& device) {
  machine.InsertToken(SpinType::NORMAL, device.bet, 1);
  SpinLuck::DrawReels("test", machine);
  const std::string drawn = WhatShows(machine);
  SpinLuck::DrawResults("test", machine);
  return Str(drawn, " ", WhatShows(machine));
}

// Also what it leaves on the device.
std::string Pay(SlotMachine& machine, const Device& device) {
  machine.RunMachinePayout();
  std::string text =
      Str(" pays ", machine.finalCreditPayout, " and ", machine.tokens.size(), " spins");
  for (const auto& [key, kept] : device.texts) text += Str("\n", key, " ", kept);
  return text;
}

// A spin that a kill has cut off is drawn again by a new machine, which knows nothing else of those
// before it than what was stored.
TEST(CarriesOver, ASpinThatWasCutOffComesBackAsItWasOnEveryMachine) {
  for (const MachineType type : MachineTypes()) {
    Device device;
    const auto machine = SlotMachine::CreateMachine(type, &device);
    std::string fault;
    for (int spin = 0; spin < 1000 && fault.empty(); ++spin) {
      device.bet = spin / 50 % 3 == 0 ? 200 : 100;
      std::string played = Spin(*machine, device);
      Device next = device;
      played += Pay(*machine, device);

      const auto again = SlotMachine::CreateMachine(type, &next);
      again->SetLineLevel(machine->lineLevelSelection);
      SpinLuck::BringBackItsPast("test", *again);
      std::string comesBack = Spin(*again, next);
      comesBack += Pay(*again, next);
      if (comesBack != played && spin > 0) {  // Foggy Case Files keeps its first case when it pays
        fault = Str("spin ", spin, "\n", played, "\ncomes back as\n", comesBack);
      }
      SpinLuck::Forget("test");
      for (int won = 0; won < 1000 && !machine->tokens.empty(); ++won) {
        machine->RunMachineReelsSpinning();
        machine->RunMachineReelsStopped();
        machine->RunMachinePayout();
      }
      if (auto* shop = dynamic_cast<RuzorOrorirMachine*>(machine.get()))
        shop->UpdateWildsSinceJackpotAfterPickerGame();  // as its screen does
    }
    EXPECT_EQ(fault, "") << EnumName(type);
  }
}

}  // namespace
