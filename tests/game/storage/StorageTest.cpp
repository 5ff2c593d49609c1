#include "game/app/data/DataUtilities.h"
#include "game/app/data/Reward.h"
#include "game/storage/KnobsModel.h"
#include "tests/game/app/AppTest.h"

namespace {

using StorageTest = AppTest;

TEST_F(StorageTest, KnobsThatWereSentReplaceTheBuiltInOnesWhole) {
  EXPECT_TRUE(KnobsModel::DailyGoalsEnabled());  // each from the file of its feature
  EXPECT_TRUE(KnobsModel::showJackpotLobby());
  EXPECT_TRUE(KnobsModel::getKnobsData().Has("sales_logic"));
  Preferences::Set("gameplay", R"({"jl_ui": true})");
  EXPECT_FALSE(KnobsModel::DailyGoalsEnabled());
  EXPECT_EQ(KnobsModel::getKnobsData().Write(), R"({"gameplay":{"jl_ui":true}})");
}

TEST_F(StorageTest, DataAreShownAndReadAsPeopleWriteThem) {
  EXPECT_EQ(PrettyPrint::printJSON(Json::Parse(R"({"a": [1, 2]})")),
            "{\n\t\"a\" : [\n\t\t1,\n\t\t2\n\t]\n}");
  EXPECT_EQ(PrettyPrint::printJSON(Json::Parse(R"([1, "x", []])"), true, true),
            "[ \t1 (int), \t\"x\", \t[ \t] ]");
  EXPECT_EQ(EnumUtil::ParseEnum<Consumable>("KEYS"), Consumable::keys);
  EXPECT_TRUE(Objectionable::Valid("Lucky Lassie"));
  EXPECT_FALSE(Objectionable::Valid("xBASTARDx"));
}

}  // namespace
