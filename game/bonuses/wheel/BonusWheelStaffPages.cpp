#include <algorithm>

#include "core/Text.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/bonuses/BonusResets.h"
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/BonusCollect.h"
#include "game/staff/StaffPage.h"

namespace {

// How often each wedge comes up; nothing is paid.
class BonusWheelSampler {
 public:
  static inline std::string CurrentSample = "not sampled";

  static void SampleBonusWheel(int spins) {
    const BonusWheelManager* wheel = BonusWheelManager::Instance();
    if (!wheel) return;
    for (int i = 0; i < spins; ++i, ++totalSpins) {
      const int wedge = wheel->Roll();
      auto row = std::ranges::find(samplesByIndex, wedge, &Count::first);
      row == samplesByIndex.end() ? samplesByIndex.push_back({wedge, 1}) : void(++row->second);
    }
    CurrentSample = Format("Total Spins Spun: {0}\n", {totalSpins});
    for (auto [wedge, count] : samplesByIndex) {
      CurrentSample += Str("amount ", FormatNumber(wheel->bonusWheelValues()[wedge], "#,##0"),
                           " = ", 100.f * count / totalSpins, "%\n");
    }
  }

  static void ResetSampling() {
    samplesByIndex.clear();
    totalSpins = 0;
    CurrentSample = "not sampled";
  }

 private:
  using Count = std::pair<int, int>;
  static inline std::vector<Count> samplesByIndex = [] {
    std::vector<Count> all;
    for (int wedge = 0; wedge < BonusWheelManager::kWedges; ++wedge) all.push_back({wedge, 0});
    return all;
  }();
  static inline int totalSpins = 0;
};

const StaffOptions wheelSamplingOptions("DebugOptions_BonusWheel_Sampling", [](StaffPage& page) {
  page.Title("Bonus Wheel Sampling").ListedUnder("QA Hacks", 8);
  page.Category("Current Sample");
  page.Value("", [] { return BonusWheelSampler::CurrentSample; }).Sort(-2);
  page.Category("Sample Bonus Wheel");
  page.Button("Sample Wheel Spins (10000)", [] { BonusWheelSampler::SampleBonusWheel(10000); })
      .Sort(5);
  page.Button("Clear Sample Data", BonusWheelSampler::ResetSampling).Sort(6);
});

const StaffOptions wheelLobbyOptions("DebugOptions_Lobby", [](StaffPage& page) {
  page.Title("Lobby").ListedUnder("QA Hacks", 4, "Main/Lobby");
  page.OnlyIf(GameLevelLoadLogic::InLobby, "Only available in the Main Menu / Lobby scene");
  page.Category("Lobby");
  page.Toggle("Get Jackpot (Bonus Wheel)", &SlotsRNGGod::engagementWheelJackpot);
  page.Button("Download All Machines", [] {
    if (auto* machines = MachineStateManager_03::Instance()) machines->QACK_DownloadMachines();
  });
});

const StaffOptions wheelResetOptions("DebugOptions_Resets", [](StaffPage& page) {
  using Wheel = BonusWheelManager;
  page.Title("Resets").ListedUnder("QA Hacks", 1);
  page.Category("ENG HACKS");
  page.Toggle(
      "Disable Bonus Wheel (STFU)",
      [] { return Wheel::Instance() && Wheel::Instance()->IsActive(); },
      [](bool on) {
        if (Wheel::Instance()) Wheel::Instance()->SetActive(on);
      });
  page.Category("Resets");
  page.Button("Bonus Collect: 30sec Reset", [] {
    if (Wheel::Instance()) Wheel::Instance()->HackResetTimeToShortTimeRemaining();
  });
  page.Button("Reset All Bonuses", [] {
    Wheel::HardReset();
    BonusCollect::HardReset();
    BonusResets::All();
  });
});

}  // namespace
