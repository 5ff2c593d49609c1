// Machines that keep the spins that they have won, and go on with them at the next visit.
#include <gtest/gtest.h>

#include <optional>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/LocalJackpots.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/engine/machine/OwnAnswers.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/player/Player.h"
#include "platform/Device.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/SaveOfAKilledGame.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// A machine, the preference in which it keeps its spins, and the amounts to put there as if an
// earlier visit had left them.
struct KeptSpins {
  const char* machine;
  const char* key;
  std::vector<Decimal> record;
};

// Two numbers lead, then come two for each cell, of which the first six cells hold {1, 0} and the
// others {0, 0}. A board of 15 cells is thus 32 numbers long.
std::vector<Decimal> Board(int cells) {
  std::vector<Decimal> board{100, 3};  // at this bet, so many respins
  for (int cell = 0; cell < cells; ++cell) board.insert(board.end(), {cell < 6 ? 1 : 0, 0});
  return board;
}

const KeptSpins kKeptSpins[] = {
    {"VideravEdorev", "VideravEdorev_respins", Board(15)},
    {"ZarArururorid", "ZarArururorid_respins", Board(25)},
    {"UpfrontRespinJackpot", "UpfrontRespinJackpot_respins", Board(25)},
    {"VeziRidor", "ve_ri_bonus", {100, 8}},
    {"RuruVodo", "ru_vo_saveRuruVodo_bought", {1, 5, 100}},
};

// Goes through every machine type and holds its own answer against the table both ways, so a
// machine that starts or stops resuming its spins has to be entered or removed here.
TEST(ResumedSpins, AreThoseOfATable) {
  for (const MachineType type : MachineTypes()) {
    const auto machine = SlotMachine::CreateMachine(type);
    EXPECT_EQ(OwnAnswers::Of(*machine).ResumesWonSpins(),
              std::ranges::count(kKeptSpins, EnumName(type), &KeptSpins::machine) > 0)
        << EnumName(type);
  }
}

// Else he would be killed until he likes what comes.
TEST(ResumedSpins, AfterAKillTheOneThatShowedHasBeenPlayed) {
  ASSERT_TRUE(Device::ClaimDataFolder());
  for (const KeptSpins& kept : kKeptSpins) {
    SCOPED_TRACE(kept.machine);
    const std::string save = Str(Device::DataFolder(), "/", kept.machine);
    // Optional, so that this game can be ended and another opened in its place within the same
    // turn of the loop.
    std::optional<WholeGame> game(std::in_place, WholeGame::Options{.save = save});
    ASSERT_TRUE(game->EnterLobby());
    game->SetLevel(200);
    // Has to be there before the machine is entered, where it is picked up.
    Preferences::Set(kept.key, LocalJackpots::WriteAmounts(kept.record));
    ASSERT_TRUE(game->EnterMachine(kept.machine));
    game->CloseWindows();  // level 200 has brought gifts

    auto isOpen = [] { return SlotsEngine::Instance()->HasState(SlotsEngineState::SPINNING); };
    CuriousFinger finger;
    // Some machines want a press before they go on, so each poll tries something new until a spin
    // runs.
    auto begins = [&] {
      if (!isOpen()) finger.PressSomethingNew(*game);
      return isOpen();
    };
    ASSERT_TRUE(game->WaitUntil(begins, 60));
    ASSERT_NE(PlayedMachine().spinType, SpinType::NORMAL);
    game->Wait(0.3f);
    // Copied while the reels still turn. The first game then plays the spin to its end and shows
    // what the copy must already contain.
    const std::string killed = SaveOfAKilledGame(save);
    ASSERT_TRUE(game->WaitUntil([&] { return !isOpen(); }, 60));
    const Decimal credits = Player::Instance().credits();
    const std::string left = Preferences::GetText(kept.key);
    // An empty record on both sides would also be equal, and prove nothing.
    EXPECT_NE(left, "");

    // The first game is destroyed before the second is built. No lobby is entered, so the balance
    // is what the save alone holds.
    game.emplace(WholeGame::Options{.save = killed});
    EXPECT_EQ(Player::Instance().credits(), credits);
    EXPECT_EQ(Preferences::GetText(kept.key), left);
  }
}

}  // namespace
