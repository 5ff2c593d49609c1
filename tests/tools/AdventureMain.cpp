// Authors the adventure. Its designer writes the machines, and each challenge's type, sub-type and
// number of slots, into assets/adventure/challenges.json; this fills in the rest:
//
//   author_adventure sample      plays the machines and writes math.json
//   author_adventure machines    deals machines and goals to the challenges
//   author_adventure goals       picks all goals anew
//
// A seed may follow. The test AdventureJourney then says whether each goal can be reached in time.
#include <cmath>
#include <cstdio>
#include <fstream>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/goals/adventure/AdventureChallenge.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/Resources.h"
#include "runtime/app/Stage.h"

namespace {

constexpr int kPaidSpins = 1'000'000;

AdventureMathTypeData Sample(MachineType type) {
  using enum AdventureGoal;
  using Data = AdventureMathTypeData;
  struct Count {
    float Data::* figure;
    AdventureChallenge::AdventureMachine task;
    Decimal sum = 0;
  };
  auto collect = [](const char* symbol) {
    return AdventureChallenge::AdventureMachine{.goalType = COLLECT_X_SYMBOLS, .symbol = symbol};
  };
  Count counts[] = {{&Data::normalRTP, {.goalType = WIN_X}},
                    {&Data::freeSpinRTP, {.goalType = WIN_X_DURING_FREE_SPINS}},
                    {&Data::fiveOfAKindChance, {.goalType = GET_X_FIVE_OF_A_KIND}},
                    {&Data::high6Chance, collect("05")},
                    {&Data::high5Chance, collect("06")},
                    {&Data::high4Chance, collect("07")},
                    {&Data::high3Chance, collect("08")},
                    {&Data::high2Chance, collect("09")},
                    {&Data::high1Chance, collect("10")},
                    {&Data::wildChance, collect("wi")},
                    {&Data::bonusChance, collect("bo")}};
  const AdventureChallenge::AdventureMachine freeSpinsTask{.goalType = SPIN_X_FREE_SPINS};
  double triggers = 0, freeSpins = 0;

  auto machine = SlotMachine::CreateMachine(type);
  machine->sampling = true;
  for (int spin = 0; spin < kPaidSpins; ++spin) {
    const double before = freeSpins;
    machine->InsertToken(SpinType::NORMAL, 1, 1);
    while (!machine->tokens.empty()) {
      machine->RunMachineReelsSpinning();
      machine->RunMachineReelsStopped();
      machine->RunMachinePayout();
      for (Count& count : counts) count.sum += count.task.GetTaskProgress(*machine);
      freeSpins += freeSpinsTask.GetTaskProgress(*machine).ToDouble();
    }
    triggers += freeSpins > before;
  }

  auto perSpin = [](double sum) { return float(std::round(sum / kPaidSpins * 1e4) / 1e4); };
  Data data{.machineType = type};
  for (const Count& count : counts) {
    const bool isCoins = count.figure == &Data::normalRTP || count.figure == &Data::freeSpinRTP;
    const Decimal unit = isCoins ? machine->PlayPriceForBetLevel(1) : 1;
    data.*count.figure = perSpin((count.sum / unit).ToDouble());
  }
  data.triggerFreeSpins = perSpin(triggers);
  data.freeSpinQty = triggers > 0 ? static_cast<int>(std::lround(freeSpins / triggers)) : 0;
  return data;
}

std::string OneALine(const Json& list) {
  std::vector<std::string> lines;
  for (const Json& item : list.Items()) lines.push_back("  " + item.Write());
  return Str("[\n", Join(lines, ",\n"), "\n]");
}

bool Write(const char* file, const std::string& text) {
  const std::string path = Str(Resources::Root(), "/adventure/", file);
  std::ofstream out(path);
  if (out << text << std::endl) return true;
  Log::Error(path + " can't be written.");
  return false;
}

int Author(const std::string& work) {
  AdventureChallengeSet set = AdventureChallengeSet::Load();

  if (work == "sample") {
    AdventureMathTypeDataSet figures;
    for (const std::string& name : set.machineList) {
      const LevelDefinition* level = LevelManager::getLevelDefinition(name, true);
      if (!level) {
        Log::Error(Str("No machine is called ", name, "."));
        return 1;
      }
      figures.mathTypeDataList.push_back(Sample(level->machineType));
    }
    return Write("math.json", OneALine(figures.ToJson())) ? 0 : 1;
  }
  if (work != "machines" && work != "goals") {
    std::fputs("usage: author_adventure sample|machines|goals [SEED]\n", stderr);
    return 2;
  }
  const AdventureMathTable math = AdventureMathTypeDataSet::Load().CreateMathTypeDataTable();
  if (work == "machines") set.SetupMachines(math);
  if (!(work == "goals" ? set.RerollChallengeSetGoals(math) : set.CheckNoEmptyMachine())) return 1;
  const Json file = set.ToJson();
  const std::string text = Str("{\"machineList\": ", OneALine(file["machineList"]),
                               ",\n\"challenges\": ", OneALine(file["challenges"]), "}");
  return Write("challenges.json", text) ? 0 : 1;
}

}  // namespace

int main(int count, char** arguments) {
  Stage stage;
  Random::Rules().Seed(count > 2 ? ParseInt(arguments[2]).value_or(1) : 1);
  const int result = Author(count > 1 ? arguments[1] : "");
  std::fputs(stage.Complaints().c_str(), stderr);  // the stage keeps the log to itself
  return result;
}
