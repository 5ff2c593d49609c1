#include <gtest/gtest.h>

#include <cstdlib>
#include <string>
#include <vector>

#include "game/goals/mystery_box/MysteryBoxCard.h"
#include "runtime/app/Stage.h"
#include "runtime/motion/Particles.h"

namespace {

struct FirstPickCounts : MysteryBoxDealer {
  bool ClickCard(int) override { return ++picks == 1; }
  void UpdateMulti() override {}
  Particles* getSharedParticleSystem() override { return sparks; }
  int picks = 0;
  Ref<Particles> sparks;
};

TEST(MysteryBoxCardTest, CountedPicksSparkleOthersDarkenAndASevenFills) {
  Stage stage;
  auto* dealer = Object::Make("Dealer")->Add<FirstPickCounts>();
  dealer->sparks = stage.Make("mystery_box/Sparks")->Get<Particles>();
  std::vector<MysteryBoxCard*> cards;
  for (int value : {1, 2, 3, 4}) {
    cards.push_back(stage.Make("mystery_box/Card")->Get<MysteryBoxCard>());
    cards.back()->Init(value, dealer);
    cards.back()->Owner()->SetPosition(Vec2{260.f * static_cast<float>(value - 3), 0});
  }
  stage.Wait(1);
  for (int i : {0, 0, 1}) cards[i]->OnClick();
  dealer->Start(cards[2]->RevealMe());
  cards[2]->OnClick();
  ASSERT_TRUE(stage.WaitUntil([&] { return dealer->sparks->Count() > 0; }));
  EXPECT_EQ(dealer->sparks->Count(), 200);
  stage.Wait(0.5f);
  EXPECT_EQ(dealer->picks, 2);
  for (int i : {0, 1, 2}) {
    EXPECT_EQ(cards[i]->goldSprite->colour.r < 1, i > 0);
    EXPECT_NEAR(cards[i]->Owner()->Scale().x, 1, 0.001);
  }

  auto* seven = stage.Make("mystery_box/Seven")->Get<SevenFillEffect>();
  seven->Owner()->SetPosition(Vec2{600, 0});
  const RoutineHandle filling = seven->Start(seven->FillImage(dealer->sparks));
  stage.Wait(1.2f);
  if (const char* folder = std::getenv("SKARNHOLT_PICTURES")) {
    stage.Save(std::string(folder) + "/MysteryBox.png");
  }
  ASSERT_TRUE(stage.WaitUntil([&] { return !filling.IsRunning(); }));
  EXPECT_EQ(seven->foregroundImage->amount, 1);
  EXPECT_EQ(seven->Owner()->Position().x, 600);
}

}  // namespace
