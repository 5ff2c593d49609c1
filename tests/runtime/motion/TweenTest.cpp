/*
 * Runs tweens and sequences frame by frame and checks values in mid-flight, at the end and after a
 * kill. Handlers write into diary, which shows both their order and that they ran no more often
 * than expected. Linear ease is set where a value half way is compared, so that the number follows
 * from the time alone.
 */
#include "runtime/motion/Sequence.h"
#include "runtime/motion/Tween.h"
#include "tests/runtime/motion/MotionTest.h"

namespace {

class TweenTest : public MotionTest {};

TEST_F(TweenTest, MovesWithEaseAndDelayAndReportsOnce) {
  object->SetPosition(Vec3(0, 0, -20));
  // A target of two numbers leaves the depth alone, so -20 must survive. After the delay of 0.25
  // another 0.25 is half of the way: 50.
  Tween tween = Tween::Move(object, Vec2{100, 50}, 0.5f).Ease(Ease::Linear).Delay(0.25f);
  tween.OnStart(lamp, [&] { diary += "start "; }).OnComplete(lamp, [&] { diary += "end "; });
  Run(0.25f);
  EXPECT_NEAR(object->Position().x, 0, 0.01f);
  Run(0.25f);
  EXPECT_NEAR(object->Position().x, 50, 0.01f);
  EXPECT_TRUE(tween.IsRunning());
  EXPECT_TRUE(Tween::IsMoving(object));
  Run(0.25f);
  EXPECT_EQ(object->Position(), Vec3(100, 50, -20));
  EXPECT_FALSE(tween.IsRunning());
  Run(1);
  EXPECT_EQ(diary, "start end ");
}

TEST_F(TweenTest, FadesColoursAndTurnsMoreThanARound) {
  Tween::Alpha(object, 0, 0.2f);
  Tween::Colour(lamp, {0, 0.5f, 0, 1}, 0.2f);
  Tween::Turn(object, 720, 0.2f).Ease(Ease::Linear);
  Run(0.1f);
  // The turn isn't shortened to the nearest equal angle: half of 720 is a full 360.
  EXPECT_NEAR(object->Turn().z, 360, 0.1f);
  Run(0.1f);
  EXPECT_EQ(lamp->alpha, 0);
  EXPECT_EQ(lamp->colour, (Colour{0, 0.5f, 0, 1}));
  Object* bare = Object::Make("Bare");
  Tween::Alpha(bare, 0, 0.1f).OnComplete(bare, [&] { diary += "end"; });  // nobody waits for ever
  Run(0.1f);
  EXPECT_EQ(diary, "end");
  EXPECT_NE(complaints.find("Nothing on Bare has a field alpha"), std::string::npos);
}

TEST_F(TweenTest, LoopsPingPongsAndHolds) {
  float value = 0;
  auto step = [&](float v) { value = v; };
  // Two legs of 0.5 each: at 0.75 the value is half way back, and it ends at 0, where it began.
  Tween there = Tween::Value(lamp, 0, 10, 0.5f, step).Ease(Ease::Linear).PingPong(2);
  Run(0.75f);
  EXPECT_NEAR(value, 5, 0.01f);
  Run(0.25f);
  EXPECT_NEAR(value, 0, 0.01f);
  EXPECT_FALSE(there.IsRunning());
  Tween endless = Tween::Value(lamp, 0, 10, 0.5f, step).Ease(Ease::Linear).Loop();
  // 200 full rounds and half of one more: a drift from adding up frames would show here.
  Run(100.25f);
  EXPECT_NEAR(value, 5, 0.01f);
  endless.Speed(0);
  Run(1);
  EXPECT_NEAR(value, 5, 0.01f);
  // Complete goes to the end value even for an endless tween that stands still.
  endless.Complete();
  EXPECT_FLOAT_EQ(value, 10);
  EXPECT_FALSE(endless.IsRunning());
}

TEST_F(TweenTest, EndsSilentlyWithItsTargetAndItsHandlersOwner) {
  Object* flyer = Object::Make("Flyer");
  Tween::Move(flyer, Vec2{9, 9}, 0.1f).OnComplete(lamp, [&] { diary += "target gone "; });
  // Only the handler depends on flyer. The tween itself goes on and brings object to its end.
  Tween::Move(object, Vec2{9, 9}, 0.1f).OnComplete(flyer, [&] { diary += "owner gone "; });
  Run(0.05f);
  flyer->DestroyNow();
  Run(0.1f);
  EXPECT_EQ(diary, "");
  EXPECT_EQ(object->Position(), Vec3(9, 9));
  // A null target gives a tween that isn't running and can still be chained.
  EXPECT_FALSE(Tween::Move(flyer = nullptr, Vec2{1, 1}, 1).Delay(1).IsRunning());
}

TEST_F(TweenTest, KillsByTargetWithOrWithoutTheEnd) {
  auto start = [&] {
    Tween::MoveX(object, 100, 1).Ease(Ease::Linear).OnComplete(lamp, [&] { diary += "end "; });
    Tween::Scale(object, 3, 1);
    Run(0.5f);
  };
  start();
  // Kill leaves the object where it is, without the end handler; Complete below jumps to the end
  // values and calls it.
  Tween::Kill(object);
  Run(1);
  EXPECT_NEAR(object->Position().x, 50, 0.1f);
  EXPECT_EQ(diary, "");
  start();
  Tween::Complete(object);
  EXPECT_EQ(object->Position().x, 100);
  EXPECT_EQ(object->Scale(), Vec3(3, 3, 3));
  EXPECT_EQ(diary, "end ");
}

TEST_F(TweenTest, HandlersMayKillAndStartTweensAndFail) {
  Tween other = Tween::Scale(object, 3, 1);
  int steps = 0;
  std::function<void()> again = [&] {
    if (++steps == 50) throw std::runtime_error("on purpose");
    // Kills and starts tweens from within a tween's own handler, so the list of tweens changes
    // while it is being stepped. A tween of no length calls this again when it ends, until the
    // fiftieth time throws.
    Tween::Kill(object);
    for (int i = 0; i < 20; ++i) Tween::Move(object, Vec2{1, 1}, 5).OnComplete(lamp, [] {});
    Tween::Value(lamp, 0, 1, 0, [](float) {}).OnComplete(lamp, again);
  };
  // This one ends itself from its own step.
  Tween self = Tween::Value(lamp, 0, 1, 1, [&](float) { self.Kill(); });
  again();
  Run(1);
  EXPECT_EQ(steps, 50);
  EXPECT_FALSE(other.IsRunning());
  EXPECT_FALSE(self.IsRunning());
  // The target goes away in the very handler that announces the start.
  Tween::MoveX(object, 5, 1).OnStart(object, [&] { object->DestroyNow(); });
  Run(0.1f);
  EXPECT_NE(complaints.find("on purpose"), std::string::npos);
}

TEST_F(TweenTest, ASequenceKeepsItsTimesRoundAfterRound) {
  // One round lasts 0.5: the first move takes 0 to 0.2 with the scale joined to its start, "there"
  // comes at 0.2, the wait lasts until 0.3 and the second move until 0.5. CallAt counts from the
  // round's start, so "half" comes first although it is written later.
  Tween chain = Sequence(lamp)
                    .Append(Tween::MoveX(object, 10, 0.2f).Ease(Ease::Linear))
                    .Join(Tween::Scale(object, 2, 0.1f))
                    .Call([&] { diary += "there "; })
                    .Wait(0.1f)
                    .Append(Tween::MoveX(object, 30, 0.2f).Ease(Ease::Linear))
                    .CallAt(0.1f, [&] { diary += "half "; })
                    .Loop(2)
                    .OnComplete(lamp, [&] { diary += "end"; });
  Run(0.1f);
  EXPECT_NEAR(object->Position().x, 5, 0.01f);
  EXPECT_FLOAT_EQ(object->Scale().x, 2);
  Run(0.15f);
  EXPECT_EQ(object->Position().x, 10);
  Run(0.15f);
  EXPECT_NEAR(object->Position().x, 20, 0.01f);
  Run(0.2f);  // the second round begins where the first did
  // 0.6 is 0.1 into the second round. The first move has to start from 0 again, not from the 30 it
  // was left at.
  EXPECT_NEAR(object->Position().x, 5, 0.01f);
  EXPECT_EQ(diary, "half there half ");
  Run(0.4f);
  EXPECT_EQ(object->Position().x, 30);
  EXPECT_EQ(diary, "half there half there end");
  EXPECT_FALSE(chain.IsRunning());
}

TEST_F(TweenTest, SequencesHoldSequencesAndRoutinesWaitForThem) {
  // The routine outlasts this call, so it takes what it needs as parameters, which are copied into
  // its frame.
  auto show = [](Ref<Object> object, std::string* diary) -> Routine {
    Sequence steps(object);
    steps.Append(Tween::MoveX(object, 1, 0.1f).Relative()).Call([=] { *diary += "step "; });
    Sequence whole(object);
    // Three legs go there, back and there again. The call at the end of steps runs on the two
    // forward legs only, so "step" comes twice, and the relative move ends at 1 instead of adding
    // up.
    whole.Append(steps.PingPong(3)).Call([=] { *diary += "turn "; });
    co_await Finished(whole.Append(Tween::MoveY(object, 5, 0.1f)));
    *diary += "over";
  };
  lamp->Start(show(object, &diary));
  Run(0.15f);
  EXPECT_NEAR(object->Position().x, 0.75f, 0.01f);  // on its way back, gently
  Run(0.15f);
  EXPECT_EQ(diary, "step step turn ");
  EXPECT_EQ(object->Position().x, 1);
  Run(0.15f);
  EXPECT_EQ(diary, "step step turn over");
}

TEST_F(TweenTest, ASequencePassesOverWhatIsGoneAndEndsWithItsOwner) {
  Object* coin = Object::Make("Coin");
  auto chain = [&](const Living* owner) {
    Sequence(owner).Append(Tween::Move(coin, Vec2{1, 1}, 0.1f)).Call([&] { diary += "release "; });
  };
  // The two chains differ in their owner alone. With lamp the lost coin's move is passed over and
  // the call still comes; with coin the whole chain ends silently.
  chain(lamp);
  chain(coin);
  Run(0.05f);
  coin->DestroyNow();
  Run(0.1f);
  EXPECT_EQ(diary, "release ");
}

TEST_F(TweenTest, PunchesAndShakesLeaveNoTrace) {
  object->SetScale(1);
  Tween::PunchScale(object, {1, 1, 0}, 0.5f);
  Tween::ShakePosition(object, {20, 20, 0}, 0.5f, 30);
  // The move and the shake share the position, so the shake must add to it rather than set it.
  // Only the height is measured, as x also holds the move.
  Tween::MoveX(object, 100, 0.5f).Ease(Ease::Linear);
  float largest = 0, furthest = 0;
  for (int i = 0; i < 29; ++i) {
    Frame::Step();
    largest = std::max(largest, object->Scale().x);
    furthest = std::max(furthest, std::abs(object->Position().y));
  }
  EXPECT_GT(largest, 1.8f);
  EXPECT_GT(furthest, 5);
  EXPECT_LT(furthest, 21);
  // The thirtieth frame ends the half second, and scale and height are back at their start.
  Frame::Step();
  EXPECT_NEAR(object->Scale().x, 1, 1e-5f);
  EXPECT_NEAR(object->Position().y, 0, 1e-4f);
  Tween::PunchTurn(object, {0, 0, 30}, 1);
  Frame::Step(3);
  EXPECT_NE(object->Turn().z, 0);
  // Killing a punch half way takes its offset back, unlike a move, which stays where it was
  // stopped.
  Tween::Kill(object);
  EXPECT_NEAR(object->Turn().z, 0, 1e-4f);
}

TEST_F(TweenTest, PathsRunEvenlyThroughTheirPoints) {
  std::vector<Vec3> corners = {{100, 0}, {100, 300}};
  // The way is 100 across and 300 up, 400 in all. Half the time covers 200 of it, which ends 100
  // up the second side: speed follows length, not the number of points.
  Tween::Path(object, corners, 1, Tween::Way::Straight).Ease(Ease::Linear);
  Run(0.5f);
  EXPECT_NEAR(object->Position().x, 100, 0.5f);
  EXPECT_NEAR(object->Position().y, 100, 0.5f);
  Run(0.5f);
  EXPECT_EQ(object->Position(), Vec3(100, 300));
  std::vector<Vec3> bow = {{200, 400}, {300, 300}};
  // Without a Way the path is bent through its points. Steps in a linear ease may differ by 15
  // percent at most.
  Tween::Path(object, bow, 1).Ease(Ease::Linear);
  float slowest = 1e9f, fastest = 0;
  for (int i = 0; i < 60; ++i) {
    Vec3 before = object->Position();
    Frame::Step();
    float step = (object->Position() - before).Length();
    slowest = std::min(slowest, step);
    fastest = std::max(fastest, step);
  }
  EXPECT_LT(fastest / slowest, 1.15f);
  EXPECT_EQ(object->Position(), Vec3(300, 300));
}

TEST_F(TweenTest, RealTimeIgnoresTheTimeScale) {
  // Game time stands still, so only the tween on real time may arrive.
  Time::SetScale(0);
  Tween::MoveX(object, 10, 0.1f).RealTime();
  Tween::MoveY(object, 10, 0.1f);
  Run(0.2f);
  EXPECT_EQ(object->Position(), Vec3(10, 0));
}

}  // namespace
