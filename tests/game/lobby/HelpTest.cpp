// What a machine tells of itself: hints on the way in, and its help.
#include <gtest/gtest.h>

#include <utility>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/MachineStatsCluster.h"
#include "game/lobby/flow/SymbolTransitionInfo.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/help/HelpDisplayBook.h"
#include "game/lobby/help/LinesPage.h"
#include "game/lobby/help/PaytablePages.h"
#include "game/lobby/help/PaytableSprites.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "tests/game/whole/Pictures.h"
#include "tests/game/whole/WholeGame.h"

namespace {

TEST(Help, EveryMachineHasItsOwnBookWhichOpensAtTheFirstPage) {
  WholeGame game;
  for (const char* name : {"Stacked", "Sorrelwick", "Age4", "VaveViriz"}) {
    SCOPED_TRACE(name);
    ASSERT_TRUE(game.EnterMachine(name));
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(game.Tap("Paytable"));
    game.Wait(0.6f);
    auto* book = Scenes::Find<HelpDisplayBook>();
    ASSERT_TRUE(book);
    EXPECT_EQ(book->BookPagesCount(), 3);
    EXPECT_EQ(Scenes::FindAll<PaytableSprite>().size(), PlayedMachine().paytableOrder().size());
    EXPECT_FALSE(game.Find("PageLeft"));
    TakePicture(Str(name, "-pays"));
    for (const char* page : {"-features", "-lines"}) {
      ASSERT_TRUE(game.Tap("PageRight"));
      game.Wait(0.4f);
      TakePicture(Str(name, page));
    }
    EXPECT_FALSE(game.Find("PageRight"));
    EXPECT_EQ(Scenes::FindAll<LineHelpBlock>().size(),
              PlayedMachine().waysPay ? 6 : PlayedMachine().PlayedLines().size());
    ASSERT_TRUE(game.CloseWindows());
    ASSERT_TRUE(game.Tap("Paytable"));
    game.Wait(0.6f);
    EXPECT_EQ(book->CurrentPage(), 0);
    ASSERT_TRUE(game.CloseWindows());
  }
  EXPECT_EQ(game.Complaints(), "");
}

TEST(Help, TheNumbersAreToldByWhatASpinCosts) {
  WholeGame game;
  const std::pair<const char*, const char*> notes[] = {
      {"Knight", "Wins pay left to right. Each number multiplies your line bet."},
      {"VaduRive", "Wins pay left to right. Each line pays its number times 1/100 of your bet."},
      {"Qarrowin", "Wins pay left to right. Each number multiplies your bet."},
      {"PI", "Wins pay left to right. Each way pays its number times 1/160 of your bet."},
      {"Deza",
       "A row adds up its balls, wherever they lie, and pays the sum times 1/60 of your bet."}};
  for (const auto& [machine, note] : notes) {
    ASSERT_TRUE(game.EnterMachine(machine) && game.CloseWindows() && game.Tap("Paytable"));
    game.Wait(0.6f);
    EXPECT_EQ(game.Read("Note"), note) << machine;
    ASSERT_TRUE(game.CloseWindows());
  }
}

TEST(Help, ASymbolStandsOnTheTileThatItHasOnTheReels) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Mossaloon") && game.CloseWindows() && game.Tap("Paytable"));
  game.Wait(0.6f);
  EXPECT_TRUE(game.Find("Dress/Tile"));
}

TEST(Help, EntriesShowThePaysOfTheirKey) {
  WholeGame game;
  ASSERT_TRUE(game.EnterMachine("Knight"));
  PlayedMachine().payoutData.Set("05", {0, 10, 50, 200});
  const struct {
    const char *component, *entry;
    int multiplier;
    const char *counts, *prizes;
  } cases[] = {
      {"PaytableSprite", "05", 1, "5\n4\n3", "[2BE915]200[-]\n[2BE915]50[-]\n[2BE915]10[-]"},
      {"PaytableSprite payoutOrder='ASCENDING'", "05:04:05:ANY", 2, "3\n4\n5",
       "[fffc00]20[-]\n[fffc00]100[-]\n[fffc00]400[-]"},
      {"PaytableSprite", "-1:05:05:05:ANY2", 1, "", "[2BE915]50[-]"},
      {"PaytableSprite", "05:ANY9", 1, "", ""},
      {"PaytableSprite", "jp", 1, "", ""},
      {"PaytableSpriteClusterFeatureData", "05", 1, "+4\n3\n2",
       "[2BE915]200[-]\n[2BE915]50[-]\n[2BE915]10[-]"}};
  for (const auto& c : cases) {
    auto* entry =
        Template::MakeFromText(Str("<Object><", c.component, "/></Object>"))->Get<PaytableSprite>();
    entry->Init(c.entry, c.multiplier);
    EXPECT_EQ(entry->countString, c.counts) << c.entry;
    EXPECT_EQ(entry->prizeString, c.prizes) << c.entry;
  }

  // A feature without words shows its pays, and adventures have no jackpot.
  auto& info = PlayedMachine().paytableFocusPageInfo;
  info.push_back({"05", {}, {}});
  LobbySlots::IsAdventureRunning.Replace([] { return true; });
  auto items = Template::Make("help/FeaturesPage")->GetAllBelow<PaytableFocusedItem>();
  LobbySlots::IsAdventureRunning.Restore();
  ASSERT_EQ(items.size(), info.size() - 1);
  EXPECT_FALSE(items.front()->payoutGroup->IsOn());
  EXPECT_TRUE(items.back()->payoutGroup->IsOn());
  EXPECT_EQ(items.back()->paytableSprite->countString, "5\n4\n3");
}

TEST(Help, HintsNameUpToThreeSymbolsAndTheRuleComesLast) {
  WholeGame game;
  ASSERT_TRUE(game.EnterLobby());
  ASSERT_TRUE(game.CloseWindows());
  auto symbolsOf = [](const LevelDefinition& level, MachineType rules) {
    std::vector<std::string> names;
    for (const auto& pair :
         SymbolTransitionInfo::GetSymbolInfoPairs(level, *SlotMachine::CreateMachine(rules))) {
      names.push_back(pair.localizationText.empty() ? "no text" : pair.symbolName);
    }
    return Join(names, " ");
  };
  using enum MachineType;
  const std::pair<MachineType, const char*> cases[] = {
      {Knight, "bo wi js"},       {WaysOne, "bo wi additionalInfo"}, {Deza, "13 bo 00"},
      {CasinoDeluxe, "bo wi 10"}, {Dorerodaru, "mg bo js"},          {ZovozidAruzide, "8x fe"}};
  for (const auto& [type, symbols] : cases) {
    LevelDefinition level;
    level.machineType = type;
    EXPECT_EQ(symbolsOf(level, Knight), symbols) << EnumName(type);
  }

  // A machine's own texts file speaks for symbols that its type has no words for.
  const LevelDefinition& own = *LevelManager::getLevelDefinition("Stacked");
  EXPECT_EQ(symbolsOf(own, Stacked), "bo mg wi");

  // The page of a machine that isn't the current one shows its own.
  for (const auto& [name, lines] : {std::pair{"WaysOne", "243 WAYS PAY"}, {"Knight", "25 LINES"}}) {
    TransitionUI::ShowTransitionInfo(name);
    game.Wait(1);
    TakePicture(Str(name, "-hints"));
    EXPECT_EQ(TransitionUI::Instance()->machineStatsCluster->lines->Text(), lines);
    EXPECT_EQ(game.Read("SymbolHints/First/Text"),
              SymbolTransitionInfo::GetBonusInfo(*ParseEnum<MachineType>(name)));
  }
}

}  // namespace
