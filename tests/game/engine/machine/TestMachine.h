/*
 * Lets a test lay out a finished grid by hand and have it tallied without spinning the reels. The
 * machine takes its data from JSON, the built-in text or one the test passes, while it is
 * constructed; Show then writes the symbols and runs the counting steps over them. The using
 * declarations open single steps of SlotMachine to tests that want to go on from there.
 */
#pragma once
// A machine whose grid a test writes itself: five reels, three rows, one stop on every strip.
#include <string_view>

#include "core/Json.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"

class TestMachine : public SlotMachine {
 public:
  explicit TestMachine(std::string_view json = kData, MachineHost* testHost = nullptr)
      : file_(Json::Parse(json)) {
    // InitMachineData reads file_, so the JSON has to be parsed in the initializer list, before
    // this call. The line level below depends on the loaded lines: three with kData.
    Init(MachineType::Stacked, testHost);
    spinType = SpinType::NORMAL;
    spinBetLevel = 1;
    spinLineLevel = numberOfLines();
  }

  // Rows from the top, symbols separated by spaces; then all is tallied.
  void Show(std::initializer_list<std::string_view> rows) {
    int row = 0;
    for (std::string_view text : rows) {
      for (int reel = 0; reel < numberOfReels; ++reel) {
        // A symbol takes two characters and a space, so reel 2 starts at 2 * 3 = 6 and "02 03 04
        // 05 06" gives it "04". Each row needs a symbol for every reel.
        slotResults[reel][row] = Symbol::Parse(text.substr(static_cast<std::size_t>(reel) * 3, 2));
      }
      ++row;
    }
    PrepMachine();
    CountSymbols();
    Tally();
  }

  using SlotMachine::ActuateResults;
  using SlotMachine::AddNearMisses;
  using SlotMachine::CalcPayout;
  using SlotMachine::CalcReelSpinModifiers;
  using SlotMachine::ExciteTrigger;
  using SlotMachine::PotentialLinePayout;
  using SlotMachine::SetBigWin;
  using SlotMachine::SetFinalPayout;
  using SlotMachine::Tally;

  static constexpr std::string_view kData = R"({
    "reels": 5, "rows": 3, "lines": ["11111", "00000", "22222"],
    "strips": [["02 03 04 05 06 07 08 09 10 wi bo mg sc", "02 03 04 05 06 07 08 09 10 wi bo mg sc",
                "02 03 04 05 06 07 08 09 10 wi bo mg sc", "02 03 04 05 06 07 08 09 10 wi bo mg sc",
                "02 03 04 05 06 07 08 09 10 wi bo mg sc"]],
    "pays": {"02": [0, 5, 20, 50], "03": [2, 5, 20, 50], "04": [0, 5, 20, 50],
             "05": [1, 10, 40, 100], "05wi": [0, 30, 0, 0], "06": [0, 7, 0, 0],
             "07": [0, 15, 0, 0], "ab": [0, 3, 9, 27], "08": [0, 0, 0, 0], "09": [0, 6, 9, 12],
             "10": [0, 8, 9, 10], "wi": [0, 50, 250, 2000], "sc": [0, 1, 5, 50],
             "bo": [0, 2, 5, 10], "mg": [0, 0, 0, 0]},
    "families": {"06": "ab", "07": "ab"},
    "freeSpins": {"symbols": 3}, "miniGame": {"symbols": 3}
  })";

 protected:
  void InitMachineData() override { UseMachineData(MachineData::Read(file_, "test")); }

 private:
  Json file_;
};
