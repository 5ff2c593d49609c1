/*
 * Counts living particles at known frames to check bursts, rate, limits and movement, then tries
 * the ready effects on a Stage. The fixture builds its Particles from template text, so the fields
 * are read as they would be from a file.
 */
#include "runtime/app/Stage.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Template.h"
#include "tests/runtime/motion/MotionTest.h"

namespace {

class ParticlesTest : public MotionTest {
 protected:
  // The fields go into the XML as they are, so they must be well-formed attributes.
  static Particles* Make(const std::string& fields) {
    Object* made = Template::MakeFromText("<Object name='Fx'><Particles " + fields + "/></Object>");
    return made ? made->Get<Particles>() : nullptr;
  }
};

TEST_F(ParticlesTest, BurstsAndRateKeepTheirTimes) {
  Particles* fx = Make("bursts='0 5, 0.5 3 3' rate='10' duration='1' loop='false' life='0.3'");
  Frame::Step();
  EXPECT_EQ(fx->Count(), 5);
  Run(0.45f);
  // Ten a second with a life of 0.3 leaves about three in the air.
  EXPECT_NEAR(fx->Count(), 3, 1);  // the burst is gone, the stream goes on
  Run(0.05f);
  EXPECT_NEAR(fx->Count(), 6, 1);
  Run(0.6f);
  // At about 1.1 seconds the duration is over, but the last particles, born near 1, live until
  // 1.3.
  EXPECT_TRUE(fx->IsPlaying());
  Run(0.3f);
  EXPECT_FALSE(fx->IsAlive());
  fx->loop = true;
  fx->rate = 0;
  // With a life of 100 nothing dies during the run, so Count is the sum of all bursts: those at 0,
  // 1, 2 and 3 give five each, those at 0.5, 1.5 and 2.5 three each.
  fx->life = 100;
  fx->Play();
  Run(3.1f);
  EXPECT_EQ(fx->Count(), 4 * 5 + 3 * 3);
}

TEST_F(ParticlesTest, StopsClearsAndEmitsWithTheOnesBelow) {
  Particles* fx = Make("rate='60' life='1' maximum='20' playOnEnable='false'");
  auto* below = Object::Make("Below", fx->Owner())->Add<Particles>();
  // Particles added in code play at once unless stopped; fx was told not to by its template.
  below->Stop();
  below->rate = 60;
  Run(0.2f);
  EXPECT_EQ(fx->Count() + below->Count(), 0);
  fx->Play();
  Run(0.9f);
  // 54 frames would bring about 54 particles, but maximum holds fx at 20. The one below has
  // started with it and has no such limit set.
  EXPECT_EQ(fx->Count(), 20);
  EXPECT_GT(below->Count(), 40);
  fx->StopAlone();
  Run(1.2f);
  EXPECT_EQ(fx->Count(), 0);
  EXPECT_GT(below->Count(), 40);
  fx->Clear();
  EXPECT_EQ(below->Count(), 0);
  fx->Stop();
  // Emit works on a stopped effect too, here called by name through the object.
  fx->Owner()->Call("Emit", 7);
  EXPECT_EQ(fx->Count(), 7);
  fx->SetActive(false);
  EXPECT_FALSE(fx->IsAlive());
}

TEST_F(ParticlesTest, TheyFallTurnAndMayBeLedByCode) {
  Particles* fx = Make(R"(playOnEnable='false' direction='0' spread='0' startSpeed='100' life='2'
                          gravity='0 -100' spin='90' startSize='8')");
  fx->Owner()->SetPosition(Vec2{50, 50});
  fx->EmitAt({60, 50, 0});
  Run(1);
  ASSERT_EQ(fx->Count(), 1);
  Particle& one = fx->Live().front();
  // Positions count from the owner here: 60 - 50 = 10, and a second at speed 100 makes 110. Height
  // starts at 0 and falls by half of 100.
  EXPECT_NEAR(one.position.x, 110, 0.5f);
  EXPECT_NEAR(one.position.y, -50, 1.5f);
  EXPECT_NEAR(one.turn, 90, 0.1f);
  one.left = 0;
  Frame::Step();
  EXPECT_EQ(fx->Count(), 0);
  fx->inWorld = true;
  fx->startSpeed = 0;
  fx->gravity = {};
  fx->Emit(1);
  // A particle in world space stays where it was born when its owner moves away.
  fx->Owner()->SetPosition(Vec2{500, 0});
  Run(0.1f);
  EXPECT_EQ(fx->Live().front().position, (Vec2{50, 50}));
}

TEST(Effects, EveryReadyEffectShowsAndEnds) {
  for (const std::string& path : Template::List("effects")) {
    Stage stage;
    Object* effect = stage.Make(path);
    int most = 0;
    for (int i = 0; i < 60; ++i) {
      stage.Step();
      int count = 0;
      for (Particles* each : effect->GetAllBelow<Particles>()) count += each->Count();
      // The peak is kept because a short burst may be over before the sixty frames are.
      most = std::max(most, count);
    }
    EXPECT_GT(most, 4) << path;
    effect->Call("Stop");
    stage.Wait(11);
    EXPECT_FALSE(effect->Get<Particles>()->IsAlive()) << path;
    EXPECT_EQ(stage.Complaints(), "") << path;
  }
}

}  // namespace
