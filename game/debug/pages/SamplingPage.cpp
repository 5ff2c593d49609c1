// Plays the current machine without a view, to see what it returns and how unevenly; and opens the
// sampler of all machines.
#include "core/Text.h"
#include "game/debug/DebugConsole_Instantiator.h"
#include "game/debug/pickers/DebugLevelSelect.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/SampledMachine.h"
#include "game/staff/StaffPage.h"

namespace {

// None in the lobby of a player who hasn't been to any.
SampledMachine* CurrentMachine() {
  // Null stands for both a missing engine and an engine without a machine, so callers have one
  // thing to test.
  SlotsEngine* engine = SlotsEngine::IfMade();
  return engine && engine->machine() ? &SampledMachine::Of(*engine->machine()) : nullptr;
}

std::string getSampleResultsString() {
  return CurrentMachine() ? CurrentMachine()->samplingResults : "";
}

// Hands over the function itself, so results written after the HUD has opened can still reach it.
// Sample relies on this, as it opens the HUD before it sets the text.
void ShowSampleResults() { StaffSlots::ShowHud("Sample Results", getSampleResultsString, true); }

void ResetSampling() {
  SampledMachine* machine = CurrentMachine();
  // Nothing is cleared while the played machine is sampling, so a run does not lose its data
  // halfway.
  if (!machine || PlayedMachine().sampling) return;
  machine->samplingResults = "Sample data cleared";
  machine->ResetSampling();
}

void Sample(int spins) {
  if (!CurrentMachine()) return;
  ShowSampleResults();
  // Written before the run starts, so it cannot overwrite what the run reports. For 10000 spins it
  // reads "Running 10,000 samples".
  CurrentMachine()->samplingResults = Format("Running {0:#,##0} samples", {spins});
  DebugConsole_Instantiator::Instance()->StartRunSamples(spins);
  StaffSlots::HidePanel();
}

const StaffOptions samplingOptions("DebugOptions_Sampling", [](StaffPage& page) {
  page.Title("Sampling").ListedUnder("ENG HACKS", 0);
  page.Category("Sample");
  page.Button("Machine Sampler Window...", DebugMachineSamplerWindow::Open).Sort(1);

  page.Category("Sample Current Machine");
  page.Button("Clear Sample Data", ResetSampling);
  // The labels count in thousands, and the handler multiplies back: "1000k Plays" asks for
  // 1,000,000 spins.
  for (int thousands : {1, 10, 100, 1000}) {
    page.Button(Str(thousands, "k Plays"), [thousands] { Sample(thousands * 1000); });
  }
  page.Category("Sample Results");
  page.Button("Show Results", ShowSampleResults);

  struct Volatility {
    const char* category;
    int spinsPerSet;
    std::vector<int> thousandsOfSets;
  };
  // The longer the sets, the fewer of them are offered, as the work is the product of both: 100
  // spins by 10,000 sets is 1,000,000 spins, and 10,000 by 1,000 is 10,000,000.
  for (const Volatility& run : {Volatility{"Volatil 100sp", 100, {1, 10}},
                                {"Volatil 500sp", 500, {1, 10}},
                                {"Volatil 1ksp", 1000, {1}},
                                {"Volatil 3ksp", 3000, {1}},
                                {"Volatil 10ksp", 10000, {1}}}) {
    page.Category(run.category);
    for (int thousands : run.thousandsOfSets) {
      // Both numbers are copied into the handler. The list of runs is gone once the page is built,
      // and the press comes later.
      page.Button(Str("x ", thousands, "k"), [spins = run.spinsPerSet, thousands] {
        if (!CurrentMachine()) return;
        DebugConsole_Instantiator::Instance()->StartRunVolitility(spins, thousands * 1000);
      });
    }
  }
});

}  // namespace
