/*
 * Tests objects, components, routines and templates through a component that writes each hook it
 * hears into a shared diary. A test usually makes a sleeping object, sets its component up, wakes
 * it, steps some frames and compares the diary with the expected text. TakeDiary empties it, so a
 * comparison covers just what happened since the one before. The fixture resets the frame loop
 * around each test and collects warnings and errors from the log in complaints. The expected
 * numbers of frames rest on 60 steps a second.
 */
#include <gtest/gtest.h>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"

namespace {

// What happened, in order: "A.created B.enabled ...".
std::string diary;

void Note(const std::string& entry) { diary += (diary.empty() ? "" : " ") + entry; }
std::string TakeDiary() { return std::exchange(diary, {}); }

// A component whose hooks report to the diary and that can be told, by the name of a hook, to
// switch itself off, fail or end there.
class Diarist : public Component {
 public:
  static void Describe(ClassTable<Diarist>& t);
  void OnCreated() override { Tell("created"); }
  void OnEnabled() override { Tell("enabled"); }
  void OnStart() override { Tell("start"); }
  void OnFrame() override { Tell("frame"); }
  void OnDisabled() override { Tell("disabled"); }
  void OnDestroyed() override { Tell("destroyed"); }
  // The entry is written first, so that it stands before those of the hooks it sets off.
  // Destroying the owner comes last, because this component is gone afterwards and none of its
  // members may be touched.
  void Tell(const std::string& what) {
    if (quiet.find(what) == std::string::npos) Note(name + "." + what);
    if (what == offAt) SetActive(false);
    if (what == failAt) throw std::runtime_error("on purpose");
    if (what == dieAt) Owner()->DestroyNow();
  }
  void Ring() { Note(name + ".ring"); }
  void Take(int number) { Note(Str(name, ".take", number)); }

  // Waits for Rest in the middle, so "end" appears only if the inner routine comes to its end
  // without an error.
  Routine Walk() {
    Note("walk");
    co_await NextFrame();
    Note("step");
    co_await Rest();
    Note("end");
  }
  Routine Rest() {
    co_await Seconds(0.1f);
    Note("rested");
    if (failAt == "rest") throw std::runtime_error("no rest");
  }

  // quiet is searched as text, so it may name several hooks, as in "frame start". OnFrame is left
  // out by default, as it would fill the diary.
  std::string name = "A", quiet = "frame", offAt, failAt, dieAt;
  Ref<Diarist> friendOf;
  std::vector<Ref<Object>> crowd;
  Event onRing;
};
REGISTER_COMPONENT(Diarist, Component)
void Diarist::Describe(ClassTable<Diarist>& t) {
  t.Field("name", &Diarist::name).Field("quiet", &Diarist::quiet).Field("offAt", &Diarist::offAt);
  // The name used in templates is "friend", a word that C++ keeps for itself, hence the other name
  // of the member.
  t.Field("friend", &Diarist::friendOf).Field("crowd", &Diarist::crowd);
  t.Field("onRing", &Diarist::onRing);
  t.Call("Ring", &Diarist::Ring).Call("Take", &Diarist::Take);
}

class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    // The reset comes before the diary is cleared, since components left over could still write
    // their last hooks into it.
    Frame::Reset();
    diary.clear();
    Log::Quiet(true);
    listener_ = Log::Listen([this](LogLevel level, std::string_view text) {
      if (level != LogLevel::Info) complaints += std::string(text) + "\n";
    });
  }
  ~SceneTest() override {
    // Objects end while the listener is still there. It must then be removed, because it writes to
    // a member of this fixture.
    Frame::Reset();
    Log::Unlisten(listener_);
    Log::Quiet(false);
  }
  // Stored inactive, as windows are, so that a test can set it up first.
  static Diarist* Sleeping(std::string name, Object* parent = nullptr) {
    // Switched off before the component is added: OnCreated waits for the first activation, so the
    // name is already set when the first entry is written.
    Object* object = Object::Make("Object" + name, parent);
    object->SetActive(false);
    auto* diarist = object->Add<Diarist>();
    diarist->name = std::move(name);
    return diarist;
  }
  std::string complaints;
  int listener_;
};

TEST_F(SceneTest, HooksRunInsideActivationParentsFirst) {
  Diarist* parent = Sleeping("P");
  Diarist* child = Sleeping("C", parent->Owner());
  child->SetActive(true);
  EXPECT_EQ(TakeDiary(), "");  // the parent sleeps
  parent->SetActive(true);
  EXPECT_EQ(TakeDiary(), "P.created P.enabled C.created C.enabled");
  Frame::Step();
  EXPECT_EQ(TakeDiary(), "P.start C.start");
  // A second activation brings neither created nor start again.
  parent->SetActive(false);
  parent->SetActive(true);
  Frame::Step();
  EXPECT_EQ(TakeDiary(), "P.disabled C.disabled P.enabled C.enabled");
  // Destroy waits for the next step, unlike DestroyNow, so the child can still be reached here. In
  // the step the whole tree is disabled before any of it is destroyed.
  parent->Owner()->Destroy();
  EXPECT_TRUE(Ref<Diarist>(child));
  Frame::Step();
  EXPECT_EQ(TakeDiary(), "P.disabled C.disabled P.destroyed C.destroyed");
}

TEST_F(SceneTest, AnObjectMaySwitchItselfOffOrEndInItsOwnHooks) {
  Diarist* first = Sleeping("A");
  auto* second = first->Owner()->Add<Diarist>();
  auto* third = first->Owner()->Add<Diarist>();
  second->name = "B";
  third->name = "C";
  // B switches the object off while its components are being enabled. A and B, which were enabled,
  // hear disabled; C was not reached and isn't even created.
  second->offAt = "enabled";
  first->SetActive(true);
  // The earlier one is disabled again, the later one hears nothing.
  EXPECT_EQ(TakeDiary(), "A.created A.enabled B.created B.enabled A.disabled B.disabled");
  second->offAt.clear();
  second->dieAt = "enabled";
  // The plain pointers are of no use after the next activation, which destroys the object from
  // inside a hook. These Refs notice it.
  Ref<Diarist> late = third;
  Ref<Object> object = first->Owner();
  first->SetActive(true);
  EXPECT_FALSE(object);
  EXPECT_FALSE(late);
  EXPECT_EQ(TakeDiary(), "A.enabled B.enabled A.disabled B.disabled A.destroyed B.destroyed");
  // Going through an empty Ref throws instead of reaching into freed memory.
  EXPECT_THROW(late->Ring(), std::logic_error);
}

TEST_F(SceneTest, AnErrorIsLoggedAndStopsNobodyElse) {
  Diarist* bad = Sleeping("Bad");
  Diarist* good = Sleeping("Good");
  bad->failAt = "enabled";
  bad->SetActive(true);
  good->SetActive(true);
  EXPECT_EQ(TakeDiary(), "Bad.created Bad.enabled Good.created Good.enabled");
  // The message gives class, hook, object and the text of the exception.
  EXPECT_NE(complaints.find("Diarist.OnEnabled on ObjectBad: on purpose"), std::string::npos);
}

TEST_F(SceneTest, MessagesReachActiveObjectsOnlyCallsReachAll) {
  Diarist* a = Sleeping("A");
  EXPECT_EQ(a->Owner()->Send("Ring"), 0);
  // The text "7" is accepted for a parameter of type int, and the object needn't be active.
  EXPECT_TRUE(a->Owner()->Call("Take", std::string("7")));
  a->SetActive(true);
  TakeDiary();
  // The result is the number of components reached; the 5 is dropped because Ring takes nothing.
  EXPECT_EQ(a->Owner()->Send("Ring", 5), 1);  // the operation wants no argument
  EXPECT_EQ(a->Owner()->Send("Unknown"), 0);
  EXPECT_EQ(TakeDiary(), "A.ring");
}

TEST_F(SceneTest, DelayedCallsSurviveDeactivationAndDieWithTheComponent) {
  Diarist* a = Sleeping("A");
  a->SetActive(true);
  TakeDiary();
  a->quiet = "frame start disabled destroyed";
  // A delay of 0 still means the next step, not this moment.
  a->CallLater("Ring", 0);
  EXPECT_TRUE(a->IsCallPending("Ring"));
  EXPECT_EQ(TakeDiary(), "");
  Frame::Step();
  EXPECT_EQ(TakeDiary(), "A.ring");
  EXPECT_FALSE(a->IsCallPending("Ring"));
  // Due after 30 frames and then each 15: nothing in the first 29, then one ring at frame 30, 45
  // and 60, although the object is off.
  a->CallEvery("Ring", 0.5f, 0.25f);
  a->SetActive(false);
  Frame::Step(29);
  EXPECT_EQ(TakeDiary(), "");
  Frame::Step(1 + 15 + 15);
  EXPECT_EQ(TakeDiary(), "A.ring A.ring A.ring");
  a->CancelCalls();
  Frame::Step(60);
  a->CallLater("Ring", 0);
  a->Owner()->DestroyNow();
  Frame::Step(2);
  EXPECT_EQ(TakeDiary(), "");
}

TEST_F(SceneTest, RoutinesRunAtOnceNestAndEndWithTheirObject) {
  Diarist* a = Sleeping("A");
  // An inactive object can't run routines; the handle that comes back is already at its end.
  EXPECT_FALSE(a->Start(a->Walk()).IsRunning());
  a->SetActive(true);
  Frame::Step();
  TakeDiary();
  RoutineHandle walk = a->Start(a->Walk());
  EXPECT_EQ(TakeDiary(), "walk");
  Frame::Step();
  EXPECT_EQ(TakeDiary(), "step");
  // 0.1 seconds are 6 frames, so 5 of them are too few. In the sixth, Rest ends and Walk goes on
  // in the same frame.
  Frame::Step(5);
  EXPECT_EQ(TakeDiary(), "");
  Frame::Step();
  EXPECT_EQ(TakeDiary(), "rested end");
  EXPECT_FALSE(walk.IsRunning());

  // No hook is called "rest", so just the routine fails. The error also ends Walk, which waits for
  // it, and "end" is never written.
  a->failAt = "rest";
  walk = a->Start(a->Walk());
  Frame::Step(10);
  EXPECT_EQ(TakeDiary(), "walk step rested");
  EXPECT_FALSE(walk.IsRunning());
  EXPECT_NE(complaints.find("no rest"), std::string::npos);

  walk = a->Start(a->Walk());
  a->SetActive(false);
  EXPECT_FALSE(walk.IsRunning());
  // Waking the object doesn't bring the routine back; it ended when the object was switched off.
  a->SetActive(true);
  Frame::Step(10);
  EXPECT_EQ(TakeDiary(), "walk A.disabled A.enabled");
}

// Asks whether Until takes a condition of this type. A plain T stands for a temporary, T& for one
// that has a name.
template <class T>
constexpr bool kMayAwait = requires(T condition) { Until(std::forward<T>(condition)); };

// GCC 12 would destroy the text twice.
TEST_F(SceneTest, ANamelessConditionHoldsPlainValuesOnly) {
  auto plain = [number = 1] { return number == 1; };
  auto rich = [text = std::string(100, 'x')] { return text.empty(); };
  static_assert(kMayAwait<decltype(plain)>);
  static_assert(!kMayAwait<decltype(rich)>);
  static_assert(kMayAwait<decltype(rich)&>);
  Diarist* a = Sleeping("A");
  a->SetActive(true);
  // The parameter is a copy inside the routine and has a name there, which makes even the rich
  // condition acceptable.
  auto wait = [](auto condition) -> Routine { co_await Until(condition); };
  // The text is never empty, so the wait has no end and the condition is asked anew while the
  // frames pass.
  RoutineHandle waiting = a->Start(wait(rich));
  Frame::Step(3);
  EXPECT_TRUE(waiting.IsRunning());
}

TEST_F(SceneTest, TheTimeScaleSlowsAllButRealTime) {
  Diarist* a = Sleeping("A");
  a->SetActive(true);
  TakeDiary();
  Time::SetScale(0);
  // The lambda captures nothing, so the routine depends on no closure after the call; real is kept
  // in the routine itself.
  auto wait = [](bool real) -> Routine {
    if (real)
      co_await RealSeconds(0.1f);
    else
      co_await Seconds(0.1f);
    Note(real ? "real" : "game");
  };
  a->quiet = "frame start";
  a->Start(wait(true));
  a->Start(wait(false));
  Frame::Step(30);
  EXPECT_EQ(TakeDiary(), "real");
  // At double speed 0.1 game seconds pass in 0.05 real ones, which are 3 frames. The 30 frames at
  // scale 0 counted for nothing.
  Time::SetScale(2);
  Frame::Step(3);
  EXPECT_EQ(TakeDiary(), "game");
}

TEST_F(SceneTest, TemplatesBindReferencesBeforeAnythingWakes) {
  Object* made = Template::MakeFromText(R"(
    <Object name="Root" at="10 20" active="false">
      <Diarist name="R" friend="#Inner" crowd="#Inner #Leaf" onRing="#Leaf.Take(3); Ring"/>
      <Object name="Inner" scale="2"><Diarist name="I"/>
        <Object name="Leaf" at="5 0"><Diarist name="L"/></Object>
      </Object>
    </Object>)");
  ASSERT_TRUE(made);
  EXPECT_EQ(complaints, "");
  // The root is inactive, so no hook has run, yet the references below are bound, even those to
  // objects that stand later in the text.
  EXPECT_EQ(TakeDiary(), "");
  auto* root = made->Get<Diarist>();
  EXPECT_EQ(root->friendOf->name, "I");
  EXPECT_EQ(root->crowd.size(), 2u);
  // The leaf is 5 to the right of an object with scale 2, thus 10, added to the 10 and 20 of the
  // root.
  EXPECT_EQ(made->FindBelow("Leaf")->WorldPosition(), Vec3(20, 20));
  root->onRing.Fire();
  EXPECT_EQ(TakeDiary(), "L.take3 R.ring");

  Object* copy = Template::Clone(made);
  EXPECT_EQ(copy->Name(), "Root (Clone)");
  // References within the tree point into the copy, not back to the original. The renamed leaf
  // below shows the same for the event.
  EXPECT_EQ(copy->Get<Diarist>()->friendOf->Owner()->Parent(), copy);
  copy->FindBelow("Leaf")->Get<Diarist>()->name = "L2";
  copy->Get<Diarist>()->onRing.Fire();
  EXPECT_EQ(TakeDiary(), "L2.take3 R.ring");
}

TEST_F(SceneTest, ATemplateNamesWhatItGetsWrong) {
  struct Case {
    const char* xml;
    const char* complaint;
  };
  for (const Case& c : std::initializer_list<Case>{
           {"<Object><Nothing/></Object>", "no component Nothing"},
           {"<Object><Diarist age='3'/></Object>", "Diarist has no field age"},
           {"<Object><Diarist friend='#Nobody'/></Object>", "no object #Nobody"},
           {"<Object name='X'><Diarist onRing='Sing'/></Object>", "nothing on X can Sing"},
           {"<Object at='here'/>", "an object has no at=\"here\""},
           {"<Object><Object></Object>", "mismatch"}}) {
    complaints.clear();
    Template::MakeFromText(c.xml);
    // Searched for as a part, since the log may say more around it.
    EXPECT_NE(complaints.find(c.complaint), std::string::npos) << c.xml << "\n" << complaints;
  }
}

TEST_F(SceneTest, PosesFollowTheTree) {
  Object* parent = Object::Make("Parent");
  Object* child = Object::Make("Child", parent);
  parent->SetPosition(Vec2{100, 0});
  parent->SetTurn(90);
  child->SetPosition(Vec2{10, 0});
  // The parent's turn of 90 degrees takes the child's (10, 0) to (0, 10), and its position adds
  // 100 to x.
  EXPECT_NEAR(child->WorldPosition().x, 100, 1e-4);
  EXPECT_NEAR(child->WorldPosition().y, 10, 1e-4);
  Object* other = Object::Make("Other");
  other->SetScale(2);
  // With true the place in the world is kept: under a parent at the origin with scale 2, a world y
  // of 10 becomes a local y of 5.
  child->SetParent(other, true);
  EXPECT_NEAR(child->WorldPosition().y, 10, 1e-4);
  EXPECT_NEAR(child->Turn().z, 90, 1e-3);
  EXPECT_NEAR(child->Position().y, 5, 1e-4);
  child->SetParent(other);
  // Puts parent below child first, so that the next line would close a ring.
  parent->SetParent(child);
  child->SetParent(parent);  // below itself: refused
  EXPECT_EQ(child->Parent(), other);
}

TEST_F(SceneTest, FindsByTypeClassTagAndName) {
  Diarist* a = Sleeping("A");
  a->Owner()->SetTag("Marked");
  EXPECT_FALSE(Scenes::Find<Diarist>());
  EXPECT_EQ(Scenes::Find<Diarist>(Inactive::Include), a);
  a->SetActive(true);
  // A search by base class finds derived components too.
  EXPECT_EQ(Scenes::Find<Component>(), a);
  EXPECT_EQ(Scenes::FindClass("Diarist"), a);
  EXPECT_EQ(Scenes::FindTag("Marked"), a->Owner());
  EXPECT_EQ(Scenes::FindNamed("ObjectA"), a->Owner());
  a->Owner()->DestroyNow();
  EXPECT_FALSE(Scenes::Find<Diarist>());
}

}  // namespace
