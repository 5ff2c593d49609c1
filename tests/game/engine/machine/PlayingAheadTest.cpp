#include <gtest/gtest.h>

#include <map>

#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"

namespace {

struct Notebook : MachineHost {
  std::map<std::string, std::string, std::less<>> texts;
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    const auto found = texts.find(key);
    return std::string(found == texts.end() ? fallback : found->second);
  }
  void SetText(std::string_view key, std::string_view text) override {
    texts[std::string(key)] = text;
  }
};

// All that some spins bring, with what features plant in them. Before each step the machine may
// play ahead, and is brought back.
std::string Course(MachineType type, bool playsAhead) {
  Random::Rules().Seed(5);
  Random::Looks().Seed(5);
  Notebook notes;
  const auto machine = SlotMachine::CreateMachine(type, &notes);
  using Step = void (SlotMachine::*)();
  static constexpr Step kSteps[] = {&SlotMachine::RunMachineReelsSpinning,
                                    &SlotMachine::RunMachineReelsStopped,
                                    &SlotMachine::RunMachinePayout};
  auto run = [&](Step step) { (machine.get()->*step)(); };
  auto playAhead = [&](int step) {
    const auto bringBack = machine->Remember();
    const Notebook before = notes;
    const Random dice = Random::Rules();
    for (int steps = 0; steps < 60 && (step > 0 || !machine->tokens.empty()); ++steps) {
      run(kSteps[step]);
      step = (step + 1) % 3;
    }
    bringBack();
    notes = before;
    Random::Rules() = dice;
  };

  static constexpr Step kFeatures[] = {&SlotMachine::AddFreespinScatter,
                                       &SlotMachine::AddMinigameScatter, &SlotMachine::AddFeature3,
                                       &SlotMachine::AddFeature4, &SlotMachine::AddFeature5};
  std::string course;
  for (int spin = 0; spin < 40; ++spin) {
    machine->InsertToken(SpinType::NORMAL, 100, 1);
    for (int won = 0; won < 30 && !machine->tokens.empty(); ++won) {
      for (int step = 0; step < 3; ++step) {
        if (playsAhead) playAhead(step);
        run(kSteps[step]);
        if (step > 0 || won > 0 || spin % 2 == 0) continue;
        run(kFeatures[spin / 2 % 5]);
        machine->RetallyAfterMod();
      }
      for (int reel = 0; reel < machine->numberOfReels; ++reel)
        course += Str(machine->stops[reel], machine->slotResults[reel][0].ToText(), " ");
      course += Str(machine->finalCreditPayout, ", ", machine->tokens.size(), " to come\n");
    }
    machine->tokens.clear();
  }
  for (const auto& [key, text] : notes.texts) course += text;
  return course;
}

TEST(PlayingAhead, ChangesNothing) {
  for (const MachineType type : MachineTypes())
    EXPECT_EQ(Course(type, true), Course(type, false)) << EnumName(type);
}

}  // namespace
