/*
 * Checks the catalogue of machines: that the listed machines can be built and have art, that dates
 * decide what is listed and how it is marked, and that the choice of a machine holds once the way
 * in has begun. The tests share one catalogue, the singleton, and one clock, which stays where a
 * test froze it until the teardown thaws it. The lists are cleared after each change of day,
 * before they are asked for again.
 */
#include <gtest/gtest.h>

#include "core/DateTime.h"
#include "game/engine/machine/SlotMachine.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Frame.h"

namespace {

class LevelManagerTest : public testing::Test {
 protected:
  LevelManager& Catalogue() { return *LevelManager::Instance(); }
  // A catalogue of these alone.
  void List(LevelManager::Levels levels) {
    Catalogue();
    kept_ = std::exchange(LevelManager::cachedLevels, std::move(levels));
    Catalogue().RebuildLevelsList();
    Catalogue().ClearCachedLevels();
  }
  void TearDown() override {
    SystemClock::Thaw();
    if (!kept_.empty()) LevelManager::cachedLevels = kept_;
    Frame::Reset();
  }

 private:
  LevelManager::Levels kept_;
};

TEST_F(LevelManagerTest, EveryMachineOfTheGameCanBePlayed) {
  LevelManager& catalogue = Catalogue();
  EXPECT_GE(catalogue.AllMachines().size(), 11u);
  EXPECT_EQ(catalogue.AllMachines().front()->unlockLevel, 1);
  for (const LevelDefinition* level : catalogue.AllMachines()) {
    SCOPED_TRACE(level->levelName);
    auto machine = SlotMachine::CreateMachine(level->machineType);
    ASSERT_TRUE(machine);
    machine->SetFactoryMode(level->factoryMode);
    // The atlas found under the name machine is shared by the levels, so each round has to load
    // its own level's art before Find.
    LevelAtlasLoader::LoadAtlases(level);
    const Atlas* art = Atlas::Find("machine");
    for (Symbol symbol : machine->allSymbols) {
      EXPECT_TRUE(art->Has(symbol.ToText())) << symbol.ToText();
    }
  }
}

TEST_F(LevelManagerTest, ReleaseDatesListAndAnnounceMachines) {
  LevelDefinition soon, broken, old;
  soon.levelName = "Soon";
  soon.enabled = false;
  // Read as 10 March 2030 in spite of the mixed separators. The machine is disabled, so it is this
  // date that brings it into the list.
  soon.releaseDate = "3-10.0- 30";
  broken.levelName = "Broken";
  // There is no month 13 and no day 40; such a date must not hide the machine on any of the days
  // below.
  broken.releaseDate = "13/40/2030";
  old.levelName = "Old";
  old.expirationDate = "2030-03-12";
  List({&soon, &broken, &old});

  struct Case {
    DateTime now;
    bool listed, comingSoon, isNew, expired;
  };
  // Counted from 10 March, the 24th is 14 days later and still new, the 25th no longer; five days
  // ahead the machine is not even listed.
  for (const Case& c : {Case{{2030, 3, 5}, false, false, false, false},
                        {{2030, 3, 8, 12}, true, true, false, false},
                        {{2030, 3, 10}, true, false, true, false},
                        {{2030, 3, 24}, true, false, true, true},
                        {{2030, 3, 25}, true, false, false, true}}) {
    SCOPED_TRACE(c.now.ToText());
    SystemClock::Freeze(c.now);
    Catalogue().ClearCachedLevels();
    EXPECT_EQ(Catalogue().EasyMachines().count("Soon") == 1, c.listed);
    EXPECT_EQ(Catalogue().EasyMachines().count("Broken"), 1u);
    EXPECT_EQ(LevelManager::isMachineComingsoon(&soon), c.comingSoon);
    EXPECT_EQ(LevelManager::isMachineNew(&soon), c.isNew);
    EXPECT_EQ(LevelManager::isMachineExpired(&old), c.expired);
  }
  List({});
}

TEST_F(LevelManagerTest, NothingChangesTheMachineOnTheWayIn) {
  LevelManager& catalogue = Catalogue();
  ASSERT_TRUE(catalogue.SetCurrentLevel("Knight", true));
  EXPECT_EQ(Atlas::Find("machine")->Shown()->Name(), "machines/Dragonkeep");
  catalogue.StartTransitionToLevel();
  // Refused because the transition has started: the art and the name must go on belonging to the
  // same machine.
  EXPECT_FALSE(catalogue.SetCurrentLevel("Sorrelwick", true));
  EXPECT_EQ(LevelManager::currentLevelName(), "Knight");
  Frame::Step(60);
  EXPECT_FALSE(catalogue.transitionStarted);
}

}  // namespace
