/*
 * Checks which file Resources picks when several could answer, and how Stage copes with faulty
 * templates. Each test writes its files below a root of its own, then asks for them by path or by
 * template name. Root and variant are shared by the whole process, so the fixture puts both back.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "runtime/Resources.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

namespace {

class ResourcesTest : public testing::Test {
 protected:
  ResourcesTest() { Resources::SetRoot(root_); }
  ~ResourcesTest() override {
    Resources::SetVariant("");
    Resources::SetRoot(former_);
    std::filesystem::remove_all(root_);
  }
  void Write(const std::string& path, const std::string& text) {
    std::filesystem::create_directories((root_ / path).parent_path());
    std::ofstream(root_ / path) << text;
  }

  // Read before the constructor's body sets the new root; any later, root_ itself would be
  // restored at the end.
  std::string former_ = Resources::Root();
  std::filesystem::path root_ = std::filesystem::path(std::getenv("HOME")) / "assets";
};

TEST_F(ResourcesTest, MountedFilesAreFoundAndListedBehindTheVariantsAndTheCommonOnes) {
  // On the left is a place below the root, on the right the path it answers to, with the star
  // carried across: machines/Age/art/deep/01.svg is found as art/machines/Age/deep/01.svg.
  Write("mounts.json", R"({"machines/*/art": "art/machines/*", "machines/*/texts": "texts",
                           "../homes/*/rules.json": "homes/*/rules.json"})");
  Write("../homes/Age/rules.json", "rules");
  Write("../homes/Age/Age.cpp", "code");
  Write("machines/Age/art/deep/01.svg", "age");
  Write("machines/Age2/art/02.svg", "age 2");
  Write("machines/Age/texts/en/Age.txt", "own");
  Write("machines/Age/texts/en/App.txt", "own");
  Write("texts/en/App.txt", "common");
  Write("game/Bar/texts/en/Age.txt", "variant");

  using Names = std::vector<std::string>;
  EXPECT_EQ(Resources::ReadText("art/machines/Age/deep/01.svg"), "age");
  // 02.svg belongs to Age2: a star stands for a whole folder name, so Age must not pick it up.
  EXPECT_FALSE(Resources::FindFile("art/machines/Age/02.svg"));
  EXPECT_EQ(Resources::ReadText("homes/Age/rules.json"), "rules");
  EXPECT_EQ(Resources::List("homes", ""), Names{"Age/rules.json"});
  EXPECT_EQ(Resources::List("art/machines/Age", ".svg"), Names{"deep/01"});
  EXPECT_EQ(Resources::List("art", ".svg"), (Names{"machines/Age/deep/01", "machines/Age2/02"}));
  // App.txt lies in two places but is listed once.
  EXPECT_EQ(Resources::List("texts/en", ".txt"), (Names{"Age", "App"}));
  EXPECT_EQ(Resources::ReadText("texts/en/App.txt"), "common");
  EXPECT_EQ(Resources::ReadText("texts/en/Age.txt"), "own");
  Resources::SetVariant("Bar");
  EXPECT_EQ(Resources::ReadText("texts/en/Age.txt"), "variant");
}

TEST_F(ResourcesTest, ATemplateBuiltOnItselfIsNamed) {
  // Hen holds an Egg whose base is Hen again. Make has to break the circle and still return an
  // object.
  Write("templates/Hen.xml", R"(<Object name="Hen"><Object name="Inside" base="Egg"/></Object>)");
  Write("templates/Egg.xml", R"(<Object name="Egg" base="Hen"/>)");
  Stage stage;
  EXPECT_TRUE(stage.Make("Hen"));
  EXPECT_NE(stage.Complaints().find("Hen > Egg > Hen"), std::string::npos);
}

struct Touchy : Component {
  static void Describe(ClassTable<Touchy>& t) {
    t.Field("mood", &Touchy::Mood, &Touchy::SetMood).Field("size", &Touchy::size);
  }
  int Mood() const { return 0; }
  void SetMood(int) { throw std::runtime_error("not today"); }
  int size = 0;
};
REGISTER_COMPONENT(Touchy, Component)

TEST_F(ResourcesTest, ASetterThatThrowsCostsASceneOneField) {
  // mood stands before size, so size can be 3 only if reading goes on after the setter has thrown.
  Write("templates/scenes/Room.xml",
        R"(<Object><Object name="Guest"><Touchy mood="1" size="3"/></Object></Object>)");
  Stage stage;
  stage.OpenScene("Room");
  ASSERT_TRUE(stage.Find("Guest"));
  EXPECT_EQ(stage.Find("Guest")->Get<Touchy>()->size, 3);
  EXPECT_NE(stage.Complaints().find("not today"), std::string::npos);
}

}  // namespace
