// The house prize's rows among the reel cheats.
#include "game/goals/house_prize/HousePrizeManager.h"
#include "game/staff/StaffPage.h"

namespace {

const StaffOptions housePrizeRows("DebugOptions_ReelCheats", [](StaffPage& page) {
  int place = 200;
  auto row = [&](const char* label, void (*work)(HousePrizeManager&)) {
    auto press = [work] {
      if (HousePrizeManager* prize = HousePrizeManager::Instance()) work(*prize);
    };
    page.Button(label, press).Sort(place++);
  };
  page.Category("House Prize");
  row("+40% Wins", [](auto& prize) { prize.GainPercentProgress(0.4_d); });
  row("+1 Level", [](auto& prize) { prize.IncreaseLevel(1); });
  row("+10 Level", [](auto& prize) { prize.IncreaseLevel(10); });
  row("Set To Max Level", [](auto& prize) { prize.SetToMaxLevel(); });
  row("Almost Master", [](auto& prize) {
    if (prize.IsMaxLevel()) prize.ResetTheHousePrize();
    prize.SetToAlmostMaster();
    StaffSlots::DisplayMessage("Set house prize to near level 100, 99% full", 3);
  });
  row("-75% Spins", [](auto& prize) { prize.ReduceSpinsPercent(0.75f); });
  row("Reset House Prize", [](auto& prize) { prize.ResetTheHousePrize(); });
  row("Reset Master Crown", [](auto& prize) { prize.ResetMasterCrown(); });
});

}  // namespace
