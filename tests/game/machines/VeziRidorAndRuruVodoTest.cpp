/*
 * Checks the bonus, the jackpot pools and the bought free spins of two machines, above all what
 * outlasts the game. The device keeps a map of stored texts, and each call of Harbour or Mint
 * opens a new machine on it, so a second machine shows what the first one saved. PlayForced queues
 * a paid spin and hands it to PlayToken, which alters the drawn grid before it is settled. Other
 * tests write the stored text themselves, to start from a given balance or a damaged save.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

#include "game/engine/machine/MachineType.h"
#include "machines/CoinPressWorks/RuruVodoSlotMachine.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"

namespace {

// A device: what one machine stores, the next finds.
struct PickersDevice : MachineHost {
  // The transparent comparison lets GetText look up a string_view without building a string first.
  std::map<std::string, std::string, std::less<>> stored;
  DebugSwitches debug;
  bool isSpinning = false;

  const DebugSwitches& Debug() const override { return debug; }
  bool IsSpinningOrRedeeming() const override { return isSpinning; }
  std::string GetText(std::string_view key, std::string_view fallback) const override {
    auto found = stored.find(key);
    return found == stored.end() ? std::string(fallback) : found->second;
  }
  void SetText(std::string_view key, std::string_view value) override {
    stored[std::string(key)] = value;
  }

  VeziRidorSlotMachine& Harbour() { return Open<VeziRidorSlotMachine>(MachineType::VeziRidor); }
  RuruVodoSlotMachine& Mint() { return Open<RuruVodoSlotMachine>(MachineType::RuruVodo); }
  // With that stored under whatever key it uses.
  RuruVodoSlotMachine& Mint(const std::string& progress) {
    // The sample round makes a machine write its progress, and the entry it leaves is overwritten.
    // The map is emptied first so that begin() can only be that entry. The machine returned is a
    // new one, which loads the replaced text.
    stored.clear();
    Mint().SampleRound(1);
    stored.begin()->second = progress;
    return Mint();
  }

 private:
  template <class T>
  T& Open(MachineType type) {
    // Machines are kept until the device goes, and only their pointers move when the vector grows,
    // so tests may hold references to several at once. T must be the class that CreateMachine
    // makes for the type.
    return static_cast<T&>(*machines_.emplace_back(SlotMachine::CreateMachine(type, this)));
  }
  std::vector<std::unique_ptr<SlotMachine>> machines_;
};

// The force has to come after the reels are drawn, or the draw would overwrite it, and before the
// retally, which works out the wins of the changed grid.
void PlayToken(SlotMachine& machine, void (SlotMachine::*force)() = nullptr) {
  machine.RunMachineReelsSpinning();
  if (force) (machine.*force)();
  machine.RetallyAfterMod();
  machine.RunMachineReelsStopped();
  machine.RunMachinePayout();
}

void PlayForced(SlotMachine& machine, const Decimal& betLevel, void (SlotMachine::*force)()) {
  machine.InsertToken(SpinType::NORMAL, betLevel, 1);
  PlayToken(machine, force);
}

using MintPath = RuruVodoSlotMachine::Path;

}  // namespace

TEST(VeziRidorRules, OnlyAGreatBetWinsAndEmptiesAPool) {
  PickersDevice device;
  device.stored["ve_ri_save"] = R"(["12.5", "300", "4000"])";
  auto& machine = device.Harbour();
  PlayForced(machine, 250000, &SlotMachine::AddFeature4);
  // 250000 * 40 * 100, without the pool: this bet is still too low to win it.
  EXPECT_EQ(machine.minigameHitCreditValue, 1'000'000'000);
  PlayForced(machine, 500000, &SlotMachine::AddFeature4);
  // Each bet adds a fifth of its level to every pool, so the third holds 4000 + 50000 + 100000
  // when it is won. The other two keep their 150000 on top of what they had.
  EXPECT_EQ(machine.minigameHitCreditValue, 2'000'000'000 + 4000 + 50000 + 100000);
  EXPECT_EQ(LocalJackpots::ReadAmounts(device.stored["ve_ri_save"]),
            (std::vector<Decimal>{150012.5_d, 150300, 0}));
}

TEST(VeziRidorRules, TheTrapsHoldEachPrizeOnce) {
  PickersDevice device;
  auto& machine = device.Harbour();
  for (int trip = 0; trip < 30; ++trip) {
    PlayForced(machine, 1, &SlotMachine::AddFreespinScatter);
    ASSERT_EQ(machine.NextToken(), SpinType::NONE);
    // -1 means there is nothing to pick, here because the player has not yet chosen between prizes
    // and free games.
    ASSERT_EQ(machine.PickPrize(), -1);
    machine.SelectPrizePick();
    machine.SelectFreeGames();  // too late
    machine.SubselectPrizeCount();
    std::multiset<int> prizes;
    Decimal won;
    // A prize of 0 stands for the wheel, whose value is looked up instead. At bet level 1 the
    // others are multiples of 40, so 80 is counted as 2 and 480 as 12. The loop ends when the
    // picks run out and a negative value comes back.
    for (Decimal prize; (prize = machine.PickPrize()) >= 0; prizes.insert(prize.ToInt() / 40)) {
      won += prize.IsZero() ? machine.wheelValues.at(machine.wheelResultIndex) : prize;
    }
    // The traps left unopened must hold the rest, so that picked and remaining prizes together
    // make each of the twelve once.
    for (Decimal prize; (prize = machine.RemainingPrize()) >= 0;) prizes.insert(prize.ToInt() / 40);
    EXPECT_EQ(prizes, (std::multiset<int>{0, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12}));
    EXPECT_EQ(machine.CollectPrizes(), won);
    EXPECT_EQ(machine.NextToken(), SpinType::NONE);
  }
}

TEST(VeziRidorRules, ABonusOutlastsTheGameUntilItIsCollected) {
  PickersDevice device;
  PlayForced(device.Harbour(), 7, &SlotMachine::AddFreespinScatter);

  auto& choosing = device.Harbour();
  ASSERT_TRUE(choosing.ResumeBonus());
  choosing.SelectPrizePick();
  choosing.SubselectPrizeCount();
  choosing.PickPrize();

  auto& picking = device.Harbour();
  ASSERT_TRUE(picking.ResumeBonus());
  // The resumed value includes at least the smallest fixed prize, 2 * 40 at bet level 7, which is
  // 560.
  EXPECT_GE(picking.freespinHitCreditValue, choosing.freespinHitCreditValue + 2 * 7 * 40);

  auto& collecting = device.Harbour();
  ASSERT_TRUE(collecting.ResumeBonus());
  EXPECT_EQ(collecting.CollectPrizes(), picking.freespinHitCreditValue);
  // Collecting also removes the stored bonus, so it cannot be paid twice.
  EXPECT_FALSE(device.Harbour().ResumeBonus());

  // From broken JSON to well-formed lists with contents no bonus can have: none may be resumed.
  for (const char* damaged : {"[", "[]", R"(["x"])", R"(["7", "0"])", R"(["7", "99", "0"])"}) {
    device.stored["ve_ri_bonus"] = damaged;
    EXPECT_FALSE(device.Harbour().ResumeBonus()) << damaged;
  }
}

TEST(VeziRidorRules, ChosenFreeSpinsOutlastTheGameButNotThoseOfATournament) {
  PickersDevice device;
  auto& first = device.Harbour();
  PlayForced(first, 7, &SlotMachine::AddFreespinScatter);
  first.SelectFreeGames();
  // One spin is played before the game is left, so the stored count has to follow the spins and
  // not just the choice.
  PlayToken(first);

  auto& second = device.Harbour();
  ASSERT_TRUE(second.ResumeBonus());
  EXPECT_EQ(second.tokens.size(), first.tokens.size());
  EXPECT_EQ(second.NextTokenBetLevel(), 7);
  while (!second.tokens.empty()) PlayToken(second);
  EXPECT_FALSE(device.Harbour().ResumeBonus());

  second.InsertToken(SpinType::TOURNAMENT, 7000, 1);
  PlayToken(second, &SlotMachine::AddFreespinScatter);
  ASSERT_EQ(second.bonusPhase, VeziRidorSlotMachine::BonusPhase::SelectBonus);
  // The tournament's bonus is open in its own game, but nothing of it may be found by the next
  // one.
  EXPECT_FALSE(device.Harbour().ResumeBonus());
}

// The stored list starts with the coins and the sum of the bets that earned them; their quotient
// is the bet of the bought spins. A purchase costs 2100 coins: 21499 / 2150 is just under 10, so
// the bet is 9, and 50 coins with a sum of 21499 - 2100 * 9 = 2599 remain. An average below 1,
// such as 1050 / 2100, is kept as 0.5.
TEST(RuruVodoRules, SpinsAreBoughtAtTheAverageBet) {
  const struct {
    const char* stored;
    Decimal bet;  // 0: refused
    const char* left = "";
  } cases[] = {{R"(["2099", "20990"])", 0},
               {R"(["2150", "21500"])", 10, R"(["50","500","1","0"])"},
               {R"(["2150", "21499"])", 9, R"(["50","2599","1","0"])"},
               {R"(["2100", "1050", "99", "x"])", 0.5_d, R"(["0","0","0","0"])"},
               {"{damaged", 0}};
  for (const auto& [stored, bet, left] : cases) {
    SCOPED_TRACE(stored);
    PickersDevice device;
    auto& machine = device.Mint(stored);
    ASSERT_EQ(machine.ActivateFeature(MintPath::Low), !bet.IsZero());
    if (bet.IsZero()) continue;
    EXPECT_EQ(machine.NextTokenBetLevel(), bet);
    // Both sides are read as amounts, so the way the numbers are written does not matter.
    EXPECT_EQ(LocalJackpots::ReadAmounts(device.stored.begin()->second),
              LocalJackpots::ReadAmounts(left));
  }
}

TEST(RuruVodoRules, EverySeventhPurchaseOfAPathIsItsFinale) {
  PickersDevice device;
  auto& machine = device.Mint(R"(["60000", "60000"])");
  auto buy = [&](MintPath path) {
    EXPECT_TRUE(machine.ActivateFeature(path));
    // A second purchase must fail while the spins of the first are still waiting.
    EXPECT_FALSE(machine.ActivateFeature(path));
    // One digit a spin, so the text shows both how many spins there were and how many reels were
    // wild in each.
    std::string wildReels;  // of each spin
    while (machine.NextToken() == SpinType::FREESPIN) {
      PlayToken(machine);
      wildReels += std::to_string(std::ranges::count(machine.wildStacks, true));
    }
    return wildReels;
  };
  // Each path counts its own purchases. The eighth shows that the count starts over after the
  // finale.
  for (int purchase = 1; purchase <= 8; ++purchase) {
    EXPECT_EQ(buy(MintPath::Low), purchase == 7 ? "22222" : "11111111");
    EXPECT_EQ(buy(MintPath::High), purchase == 7 ? "333" : "22222");
  }
  // Enough coins remain for the cheap path: eight purchases of each cost 8 * (2100 + 4800) = 55200
  // of the 60000. So it is the spinning that refuses this one.
  device.isSpinning = true;
  EXPECT_FALSE(machine.ActivateFeature(MintPath::Low));
}

TEST(RuruVodoRules, BoughtSpinsOutlastTheGame) {
  PickersDevice device;
  auto& first = device.Mint(R"(["4800", "14400"])");
  ASSERT_TRUE(first.ActivateFeature(MintPath::High));
  PlayToken(first);

  auto& second = device.Mint();
  ASSERT_TRUE(second.ResumeBoughtSpins());
  EXPECT_EQ(second.collectedCurrency(), 0);
  EXPECT_EQ(second.activeFeature, RuruVodoSlotMachine::FGFeature::HighCost);
  // The path gives five spins and the first game has played one. Their bet is 14400 / 4800 = 3.
  EXPECT_EQ(second.GetTokenCount(SpinType::FREESPIN), 4);
  EXPECT_EQ(second.NextTokenBetLevel(), 3);
  while (second.NextToken() != SpinType::NONE) PlayToken(second);
  EXPECT_FALSE(device.Mint().ResumeBoughtSpins());
}

TEST(RuruVodoRules, SamplingLeavesThePlayersCoinsAlone) {
  PickersDevice device;
  auto& machine = device.Mint(R"(["2500", "2500"])");
  const auto before = device.stored;
  machine.sampling = true;
  for (int spin = 0; spin < 500; ++spin) machine.SampleRound(1);
  // Free spins must have come up, or the run would not show that they leave the balance alone.
  EXPECT_GT(machine.sample.fg.spins, 0);
  machine.sampling = false;
  EXPECT_EQ(machine.collectedCurrency(), 2500);
  EXPECT_EQ(device.stored, before);
}
