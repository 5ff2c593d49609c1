// What holds for all machines: their returns stay, they never get stuck, no coin goes wrong, and
// every sound is heard.
//   ./test 'EveryMachine*Knight'
#include <gtest/gtest.h>

#include <fstream>
#include <optional>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/pieces/SpinSwitches.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "runtime/scene/Describe.h"
#include "tests/game/machines/MachineFolders.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/SoundLedger.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Books what the rules ask and pay, and takes the staff's switches back after one spin.
class RulesLedger : public Component {
 public:
  static void Describe(ClassTable<RulesLedger>& t) {
    t.Call(kSlotsEngineSpinStarted, &RulesLedger::SpinStarted);
    t.Call(kSlotsEngineSpinEnded, &RulesLedger::SpinEnded);
    t.Call(kCheckStatus, &RulesLedger::PicksPaid);
    t.Call(kMenuLoadingSoon, &RulesLedger::Leave);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this, kSlotsEngineSpinStarted);
    NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
    NotificationCenter::AddObserver(this, kCheckStatus);
    NotificationCenter::AddObserver(this, kMenuLoadingSoon);
  }
  void SpinStarted() {
    const MachineFront& machine = PlayedMachine();
    SlotsEngine::Instance()->debug = {};
    if (machine.spinType != SpinType::NORMAL) return;
    if (!machine.noCharge()) balance -= machine.PlayPriceForBetLevel(machine.spinBetLevel);
    ++paidSpins;
  }
  void SpinEnded() { balance += PlayedMachine().finalCreditPayout; }
  void PicksPaid() { balance += PlayedMachine().freespinHitCreditValue; }  // after their spin

  void Leave() { hasLeft = true; }

  Decimal balance = Player::Instance().credits();
  int paidSpins = 0;
  bool hasLeft = false;  // the machine
};
REGISTER_COMPONENT(RulesLedger, Component)

class MachinePlayer {
 public:
  explicit MachinePlayer(const std::string& machine) : machine_(machine) {}

  void Play(bool onAutospin) {
    ASSERT_TRUE(game_.EnterLobby());
    game_.SetLevel(kLevel);
    PlayerScore::SetCredits(kCredits);
    ASSERT_TRUE(game_.EnterMachine(machine_) && game_.CloseWindows());
    ledger_ = Object::Make("Ledger")->Add<RulesLedger>();
    sounds_.emplace();
    finger_.IgnoreWhatIsThere();

    for (const ForcedFeature& feature : kForcedFeatures) {
      if (feature.info && (PlayedMachine().*feature.info).empty()) continue;
      SCOPED_TRACE(feature.name);
      Player::Instance().SetExperience(0);  // a new level would pay, too
      if (PlayedMachine().noCharge()) Player::Instance().adsSpins = 2;  // autospin uses them up
      const int before = ledger_->paidSpins;
      Engine().debug.*feature.force = true;
      if (onAutospin) {
        Game::StartAutoSpin();  // as the button does, which wheels ask
        auto hasGoneOn = [&] {
          return ledger_->paidSpins > before + 1 || (ledger_->paidSpins > before && IsAtRest());
        };
        ASSERT_TRUE(PlayUntil(hasGoneOn, feature.name, kPatience)) << State();
        Game::StopAutoSpin();
      } else {
        ASSERT_TRUE(game_.Tap("Controls/Spin")) << State();
        ASSERT_TRUE(game_.WaitUntil([&] { return ledger_->paidSpins > before; })) << State();
        PressTheBackKey();
        ASSERT_FALSE(ledger_->hasLeft) << State();
      }
      ASSERT_TRUE(PlayUntil([&] { return StaysAtRest(); }, feature.name, 1)) << State();
      ASSERT_EQ(Player::Instance().credits(), ledger_->balance);
      if (!PlayedMachine().noCharge()) continue;
      ASSERT_EQ(Player::Instance().adsSpins, 2 - (ledger_->paidSpins - before));
    }
    EXPECT_EQ(game_.Complaints(), "");
    EXPECT_EQ(sounds_->Faults(), "");
  }

 private:
  static constexpr int kLevel = 25;  // the last without advertisements
  static constexpr long long kCredits = 1'000'000'000'000;
  static constexpr int kPatience = 8, kMostSeconds = 1200;

  static SlotsEngine& Engine() { return *SlotsEngine::Instance(); }
  static bool IsAtRest() {
    return Engine().IsIdle() && Engine().GetOverlayCount() == 0 &&
           PlayedMachine().NextToken() == SpinType::NONE &&
           FreeSpinSlots::Status() == FreeSpinStatus::Disabled &&
           ReelsManager::Instance()->GetSpinState() == ReelsSpinState::Idle &&
           AbstractWindowsManager::Instance()->GetActiveWindowsCount() == 0;
  }
  bool StaysAtRest() {
    return IsAtRest() && !game_.WaitUntil([] { return !IsAtRest(); }, 3);
  }
  // From the moment the reels stand; what they have won isn't left by it.
  void PressTheBackKey() {
    auto stand = [&] {
      const ReelsManager& reels = *ReelsManager::Instance();
      return IsAtRest() ||
             (reels.GetSpinState() == ReelsSpinState::EndOfSpin && reels.GetReelsSpinning() == 0);
    };
    game_.WaitUntil(stand, 60);
    for (int press = 0; press < 8 && !IsAtRest() && !ledger_->hasLeft; ++press) {
      game_.Press("Escape");
      game_.Wait(0.4f);
    }
  }
  static std::string State() {
    return Str("engine ", EnumName(Engine().state()), ", hold '", Engine().GetOverlayName(0),
               "', free spins ", EnumName(FreeSpinSlots::Status()), ", window '",
               AbstractWindowsManager::Instance()->DebugGetCurrentWindowName(), "'");
  }

  // Every few seconds the player presses something that the feature has brought along.
  bool PlayUntil(const std::function<bool()>& isDone, const char* feature, int pause) {
    for (int seconds = 0; seconds < kMostSeconds; seconds += pause) {
      if (game_.WaitUntil(isDone, static_cast<float>(pause))) return true;
      if (pause == 1 && seconds % 6 == 5 && seconds < 30)
        TakePicture(Str(machine_, "-", feature, "-", seconds / 6));
      finger_.PressSomethingNew(game_);
    }
    return false;
  }

  std::string machine_;
  WholeGame game_;
  Ref<RulesLedger> ledger_;
  CuriousFinger finger_;
  std::optional<SoundLedger> sounds_;
};

class EveryMachine : public testing::TestWithParam<std::string> {};
INSTANTIATE_TEST_SUITE_P(, EveryMachine, testing::ValuesIn(MachineLevels()),
                         [](const auto& info) { return info.param; });

TEST_P(EveryMachine, PlaysItsFeaturesByHand) { MachinePlayer(GetParam()).Play(false); }
TEST_P(EveryMachine, PlaysItsFeaturesOnAutospin) { MachinePlayer(GetParam()).Play(true); }

TEST_P(EveryMachine, ReturnsWhatItDid) {
  std::ifstream file(ReturnsFile(GetParam()));
  std::string known;
  std::getline(file, known);

  SampleOrder order = SampleOrderFor(GetParam());
  order.spins = kSpinsOfReturns;
  const SampleStats stats = SampleMachine(order);
  EXPECT_EQ(ReturnsOf(stats), known)
      << "Show by `./sample " << GetParam() << " --spins 20000000` that the new figures are right. "
      << "Then write them down: ./sample " << GetParam() << " --returns";
  EXPECT_LT(stats.Return() - 3 * stats.ReturnError(), 1) << "it pays more than it takes";
}

TEST_P(EveryMachine, LosesWhenItShouldAndTeasesWithNoWholeJackpot) {
  struct Host : MachineHost {
    bool IsJackpotAvailable(const Decimal&) const override { return true; }
  } host;
  const SampleOrder order = SampleOrderFor(GetParam());
  const auto machine = SlotMachine::CreateMachine(order.type, &host);
  machine->SetFactoryMode(order.mode);
  for (int spin = 0; spin < 3000; ++spin) {
    machine->tokens.clear();
    machine->InsertToken(SpinType::NORMAL, 1, 1);
    machine->RunMachineReelsSpinning();
    machine->jackpotHit = false;
    if (machine->supportsJackpot()) machine->RunJackpotSystem();
    int shown = 0;
    for (int reel = 0; reel < machine->numberOfReels; ++reel) {
      shown += machine->HasSymbolInReel(SlotMachine::SYMBOL_JACKPOT_STD, reel) ||
               machine->HasSymbolInReel(SlotMachine::SYMBOL_JACKPOT_MEGA, reel) ||
               machine->HasSymbolInReel(SlotMachine::SYMBOL_JACKPOT_EPIC, reel);
    }
    const int whole = std::min(machine->numberOfReels, machine->lineRules.maxLength);
    ASSERT_TRUE(machine->jackpotHit || shown < whole) << "a whole jackpot pays nothing";

    if (machine->jackpotCreditValue > 0) continue;  // what has been claimed stays won
    machine->SetLoss();
    const bool isPotDue = machine->scatterCreditValue > 0 && machine->numScatterSymbols == 0;
    machine->RunMachinePayout();
    if (isPotDue) continue;  // whatever the reels show
    ASSERT_EQ(machine->finalCreditPayout, 0) << "a loss pays";
  }
}

}  // namespace
