/*
 * Plays clips written as XML on the fixture's object and compares fields, calls and complaints at
 * known times. A test writes its clip files first, then names one in a ClipPlayer or a
 * StateMachine and steps the frames by hand. Calls made by a clip leave their mark in Lamp's
 * heard, so their order and number can be read from one string.
 */
#include <filesystem>
#include <fstream>

#include "runtime/Resources.h"
#include "runtime/motion/Clip.h"
#include "runtime/motion/ClipPlayer.h"
#include "runtime/motion/ClipRun.h"
#include "runtime/motion/StateMachine.h"
#include "runtime/scene/Template.h"
#include "tests/runtime/motion/MotionTest.h"

namespace {

// Clips come from a folder of their own.
class ClipTest : public MotionTest {
 protected:
  // The process number in the folder's name keeps test programs that run side by side out of each
  // other's files.
  ClipTest() : folder_(std::filesystem::temp_directory_path() / Str("clips", getpid())) {
    std::filesystem::create_directories(folder_ / "clips");
    before_ = Resources::Root();
    Resources::SetRoot(folder_.string());
  }
  ~ClipTest() override {
    Resources::SetRoot(before_);
    std::filesystem::remove_all(folder_);
  }
  void Write(const std::string& name, const char* xml) {
    std::ofstream(folder_ / "clips" / (name + ".xml")) << xml;
  }
  // The object is off while the player is added, so clip and handler are in place before switching
  // it on starts the clip.
  ClipPlayer* Player(const char* clip) {
    object->SetActive(false);
    auto* player = object->Add<ClipPlayer>();
    player->clip = clip;
    player->onFinished.Add(lamp, [this] { diary += "finished "; });
    object->SetActive(true);
    return player;
  }

 private:
  std::filesystem::path folder_;
  std::string before_;
};

TEST_F(ClipTest, MovesFieldsBelowAndCallsOnTheWay) {
  // Numbers and places glide between keys, while words and switches hold until their next key. An
  // ease after a value shapes the way to that key: at 0.25 Star's scale is half way to 3, QuadIn
  // makes that a quarter, and 1 + 2 * 0.25 = 1.5.
  Write("show", R"xml(
    <Clip ease="Linear">
      <Object alpha="0: 0; 1: 1" word="0: ready; 0.5: go" at="0.5: 0 0; 1: 10 20"/>
      <Object name="Star" scale="0: 1; 0.5: 3 QuadIn; 1: 2" active="0: true; 0.8: false"/>
      <Call at="0" call="Ring"/>
      <Call at="0.5" call="Take(7)"/>
      <Call at="1" call="#Star.Take(9)"/>
    </Clip>)xml");
  // Star lies two levels down, so the clip has to look deeper than the direct children.
  Object* star = Object::Make("Star", Object::Make("Sky", object));
  auto* starLamp = star->Add<Lamp>();
  ClipPlayer* player = Player("show");
  EXPECT_EQ(lamp->alpha, 0);  // before the first picture
  Run(0.25f);
  EXPECT_NEAR(lamp->alpha, 0.25f, 1e-3f);
  EXPECT_EQ(lamp->word, "ready");
  EXPECT_NEAR(star->Scale().x, 1.5f, 0.01f);
  EXPECT_EQ(lamp->heard, "ring ");
  lamp->word = "kept";  // the game's own word stays until the next key
  Run(0.1f);
  EXPECT_EQ(lamp->word, "kept");
  Run(0.4f);
  EXPECT_EQ(lamp->word, "go");
  // 45 frames have passed, or 0.75 seconds: half way from 0 0 to 10 20.
  EXPECT_NEAR(object->Position().y, 10, 0.1f);
  EXPECT_TRUE(player->IsPlaying("show"));
  Run(0.25f);
  EXPECT_FALSE(star->IsOn());
  EXPECT_EQ(lamp->heard, "ring 7 ");
  // Star was switched off at 0.8 and still gets the call at 1.
  EXPECT_EQ(starLamp->heard, "9 ");
  EXPECT_EQ(diary, "finished ");
  EXPECT_FALSE(player->IsPlaying());
  // Rewind shows the first picture but doesn't play: a second later no further call has been
  // heard.
  player->Rewind();
  EXPECT_EQ(lamp->alpha, 0);
  Run(1);
  EXPECT_EQ(lamp->heard, "ring 7 ");
  EXPECT_EQ(complaints, "");
}

TEST_F(ClipTest, LoopsMissNoCallAndMayEndThemselves) {
  Write("loop", R"xml(<Clip loop="true" length="0.1"><Call at="0.1" call="Ring"/></Clip>)xml");
  Write("end", R"xml(
    <Clip loop="true" length="0.1">
      <Call at="0.05" call="PlayClip(loop)"/>
      <Call at="0.06" call="Ring"/>
    </Clip>)xml");
  ClipPlayer* player = Player("loop");
  // Six frames at triple speed cover 0.3 seconds of a clip 0.1 long, so its last moment passes
  // three times and each pass must ring.
  player->speed = 3;
  Run(0.1f);
  EXPECT_EQ(lamp->heard, "ring ring ring ");
  player->speed = 1;
  player->PlayClip("end");
  lamp->heard.clear();
  // Three frames bring "end" to 0.05, where its own call hands the player over to "loop". Neither
  // clip has come to its Ring by then.
  Run(0.05f);
  EXPECT_TRUE(player->IsPlaying("loop"));
  EXPECT_EQ(lamp->heard, "");
}

TEST_F(ClipTest, NamesWhatAClipGetsWrong) {
  struct Case {
    const char* xml;
    const char* complaint;
  };
  int number = 0;
  for (const Case& c : std::initializer_list<Case>{
           {"<Clip><Object name='Nobody' at='0: 1 2'/></Clip>", "no object Nobody below Thing"},
           {"<Clip><Object size='0: 1'/></Clip>", "Thing has no field size"},
           {"<Clip><Object alpha='0: much'/></Clip>", "alpha can't be \"much\""},
           {"<Clip><Object alpha='0 1'/></Clip>", "a key is \"time: value\", not \"0 1\""},
           {"<Clip><Call at='0' call='Sing'/></Clip>", "nothing on Thing can Sing"},
           {"<Clip><Call at='0' call='#Bird.Sing'/></Clip>", "no object #Bird"},
           {"<Clip><Track/></Clip>", "a clip has no Track"},
           {"<Clip", "clips/wrong"}}) {
    // A name for each case, so that none can meet the clip of an earlier one.
    std::string name = Str("wrong", number++);
    Write(name, c.xml);
    // Emptied each time, or a complaint from an earlier case could satisfy this one.
    complaints.clear();
    auto* player = object->Add<ClipPlayer>();
    player->clip = name;
    player->Call("Check");
    EXPECT_NE(complaints.find(c.complaint), std::string::npos) << c.xml << "\n" << complaints;
  }
}

TEST_F(ClipTest, AStateMachineFollowsItsParameters) {
  Write("in", "<Clip><Object alpha='0: 0; 0.2: 1'/></Clip>");
  Write("level", "<Clip ease='Linear'><Object level='0: 0; 2: 100'/></Clip>");
  // A state may name a clip after the colon, and "by" lets a parameter set the place in that clip
  // instead of time. A transition waits for its condition; In > Idle has none and follows when the
  // clip "in" is over. The &amp; is XML's spelling of a plain &.
  Object* made = Template::MakeFromText(R"(
    <Object name="Window"><Lamp/>
      <StateMachine states="Hidden; In: in; Idle; Glow: level by Intensity; done"
        transitions="Hidden > In: PlayIn; In > Idle; Idle > Glow: open &amp; count >= 2;
                     any > done: PlayOut &amp; !locked"/>
    </Object>)");
  auto* machine = made->Get<StateMachine>();
  Run(0.2f);
  EXPECT_EQ(machine->State(), "Hidden");
  machine->Trigger("PlayIn");
  Frame::Step();
  EXPECT_EQ(machine->State(), "In");
  EXPECT_EQ(made->Get<Lamp>()->alpha, 0);
  Run(0.2f);
  EXPECT_TRUE(machine->IsIn("Idle"));
  machine->Set("open", true);
  machine->Set("count", 1);
  // open holds but count is 1, and both parts of the condition are needed.
  Run(0.1f);
  EXPECT_TRUE(machine->IsIn("Idle"));
  machine->Set("count", 2);
  machine->Set("Intensity", 0.25f);
  Run(0.1f);
  // Intensity 0.25 means a quarter of the clip's two seconds, and a quarter of the way to 100 is
  // 25.
  EXPECT_EQ(made->Get<Lamp>()->level, 25);
  machine->Set("locked", true);
  // The trigger isn't lost while locked bars the way: it waits, and fires once locked is false.
  machine->Trigger("PlayOut");
  Run(0.1f);
  EXPECT_TRUE(machine->IsIn("Glow"));
  machine->Set("locked", false);
  Run(0.1f);
  EXPECT_TRUE(machine->IsIn("done"));
  // Switching off and on again starts over from the first state.
  made->SetActive(false);
  made->SetActive(true);
  EXPECT_TRUE(machine->IsIn("Hidden"));
  EXPECT_EQ(complaints, "");
  machine->SetTransitions("Hidden > Nowhere");
  EXPECT_NE(complaints.find("no such states: \"Hidden > Nowhere\""), std::string::npos);
}

}  // namespace
