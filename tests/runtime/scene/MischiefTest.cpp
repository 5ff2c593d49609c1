// Trees whose components do anything at any moment: destroy, switch, move, add, load, throw.
// However wild it gets, each component hears its hooks in their order and none after its end.
#include <gtest/gtest.h>

#include <map>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

namespace {

// What an imp has heard; outlives it.
struct Life {
  // Flags for the hooks heard so far; a new hook is checked against them. An imp that never woke
  // keeps all four false.
  bool created = false, enabled = false, started = false, destroyed = false;
  std::string heard;
};

Random dice(1);
int deeds;  // left in this frame
std::map<int, Life> lives;
// A Ref turns empty when its object is destroyed, so entries stay in the list and are tested
// before use.
std::vector<Ref<Object>> objects;
Signal<int> signal;

// Checks in its hooks that the hook is due, then does a random deed, which may call further hooks
// before this one returns. The flags in Life are therefore changed before Act, so that a nested
// hook is judged by the new state: an imp that destroys itself in OnEnabled must already count as
// enabled when OnDisabled comes.
class Imp : public Component {
 public:
  static void Describe(ClassTable<Imp>& t) { t.Call("Ring", &Imp::Ring).Call("Take", &Imp::Take); }
  // The size is read before the entry is added, so ids run 0, 1, 2 and no two imps of a round
  // share a Life.
  Imp() : id_(static_cast<int>(lives.size())) { lives[id_]; }

  void OnCreated() override {
    Expect("created", !life().created);
    life().created = true;
    Act();
  }
  void OnEnabled() override {
    Expect("enabled", life().created && !life().enabled && Owner()->IsActive());
    life().enabled = true;
    Act();
  }
  void OnStart() override {
    Expect("start", life().enabled && !life().started);
    life().started = true;
    Act();
  }
  void OnFrame() override { Frequent("frame"); }
  void OnLateFrame() override { Frequent("late"); }
  void OnFixedTick() override { Frequent("tick"); }
  void OnDisabled() override {
    Expect("disabled", life().enabled);
    life().enabled = false;
    Act();
  }
  void OnDestroyed() override {
    Expect("destroyed", life().created && !life().enabled);
    life().destroyed = true;
    Act();
  }
  void OnAppPause(bool) override {
    Expect("pause", life().enabled);
    Act();
  }
  // Reached by messages, delayed calls and the signal, which must not find an imp that has ended;
  // the Ref would be empty then.
  void Ring() {
    EXPECT_TRUE(Ref<Imp>(this));
    Act();
  }
  void Take(int) { Ring(); }

 private:
  Life& life() const { return lives[id_]; }
  void Frequent(const char* hook) {
    Expect(hook, life().enabled && life().started);
    // Acts one time in eight, so that the hooks of a frame leave some deeds to the others.
    if (dice.Next(8) == 0) Act();
  }
  void Expect(const char* hook, bool right) {
    // Written down before the check, so that a failure also shows the hook that came at the wrong
    // time.
    life().heard += Str(" ", hook);
    EXPECT_TRUE(right && !life().destroyed) << "imp " << id_ << ":" << life().heard;
  }

  Routine Wander(int depth) {
    // Shared data in the condition, compared after the waits: it has to live as long as the
    // routine does. The condition has a name because Until takes one with such a capture only as
    // an lvalue.
    auto hold = std::make_shared<int>(id_);
    auto enough = [this, hold] {
      Act();
      return *hold == id_ && dice.Next(3) == 0;
    };
    for (int i = 0; i < 3; ++i) {
      // Next(5) gives 0 to 4, so from depth 3 on a routine can't start another one inside itself
      // and the nesting ends.
      int wait = dice.Next(depth < 3 ? 6 : 5);
      if (wait == 0) co_await NextFrame();
      if (wait == 1) co_await EndOfFrame();
      if (wait == 2) co_await FixedTick();
      if (wait == 3) co_await Seconds(0.03f);
      if (wait == 4) co_await Until(enough);
      if (wait == 5) co_await Wander(depth + 1);
      // Switching an object off ends its routines, so one that goes on after a wait must find its
      // owner active.
      EXPECT_TRUE(Owner()->IsActive());
      Act();
    }
  }

  // Picks from the list, or makes a new object when the one picked is gone. That new one isn't
  // added to the list.
  static Object* Anyone() {
    Object* object = objects[static_cast<std::size_t>(dice.Next(static_cast<int>(objects.size())))];
    return object ? object : Object::Make("New");
  }

  // One thing of many, to itself or to anyone.
  void Act() {
    // Deeds set off hooks and hooks do deeds, which could go on without end. With deeds at 60,
    // sixty pass and the rest return here.
    if (--deeds < 0) return;
    using Deed = void (*)(Imp& self, Object* one, Object* other);
    static constexpr Deed all[] = {
        [](Imp&, Object* one, Object*) { one->SetActive(false); },
        [](Imp&, Object* one, Object*) { one->SetActive(true); },
        [](Imp&, Object* one, Object*) { one->SetActiveWithChildren(dice.Next(2) == 0); },
        [](Imp&, Object* one, Object*) { one->DestroyNow(); },
        [](Imp&, Object* one, Object*) { one->Destroy(dice.Next(2) == 0 ? 0 : 0.05f); },
        [](Imp&, Object* one, Object* other) { one->SetParent(other, dice.Next(2) == 0); },
        [](Imp&, Object* one, Object*) { one->MoveToRoot(); },
        [](Imp&, Object* one, Object*) { one->KeepAcrossLoads(); },
        [](Imp&, Object* one, Object*) { one->SetIndex(dice.Next(3)); },
        [](Imp&, Object* one, Object*) { one->Add<Imp>(); },
        [](Imp&, Object* one, Object*) {
          objects.push_back(Object::Make("New", one));
          if (objects.back()) objects.back()->Add<Imp>();
        },
        [](Imp&, Object* one, Object*) { one->SendToAllBelow("Ring"); },
        [](Imp&, Object* one, Object*) { one->Call("Take", 5); },
        [](Imp& self, Object*, Object*) { self.SetEnabled(!self.IsOn()); },
        [](Imp& self, Object*, Object*) { self.Destroy(); },
        [](Imp& self, Object*, Object*) { self.Start(self.Wander(0)); },
        [](Imp& self, Object*, Object*) { self.StopAll(); },
        [](Imp& self, Object*, Object*) { self.CallLater("Ring", 0.04f * dice.Next(2)); },
        [](Imp& self, Object*, Object*) { self.CallEvery("Ring", 0, 0.02f); },
        [](Imp& self, Object*, Object*) { self.CancelCalls(); },
        [](Imp& self, Object*, Object*) { signal.Add(&self, [&self](int) { self.Ring(); }); },
        [](Imp&, Object*, Object*) { signal.Emit(1); },
        [](Imp& self, Object* one, Object*) {
          // Acts while the tween runs and destroys an object at its end, so this deed reaches into
          // later frames.
          Tween::Value(&self, 0, 1, 0.05f, [&self](float) { self.Act(); }).OnComplete(one, [one] {
            one->Destroy();
          });
        },
        [](Imp&, Object*, Object*) {
          if (dice.Next(10) == 0) Scenes::Load("Anywhere");
          if (dice.Next(10) == 0) Scenes::LoadBeside("Beside");
        },
        [](Imp&, Object*, Object*) { throw std::runtime_error("mischief"); },
    };
    // Two times in three the deed falls on the imp's own object, often in the middle of one of
    // that object's hooks.
    Object* one = dice.Next(3) == 0 ? Anyone() : Owner();
    all[dice.Next(std::size(all))](*this, one, Anyone());
  }

  int id_;
};
REGISTER_COMPONENT(Imp, Component)

TEST(MischiefTest, WhateverHooksDoEachHearsItsOwnInOrder) {
  Log::Quiet(true);
  // Stops after the first seed that fails; the trace names it, and the same seed rolls the same
  // dice again.
  for (unsigned seed = 1; seed <= 100 && !testing::Test::HasFailure(); ++seed) {
    SCOPED_TRACE(seed);
    // Comes before lives is cleared: an imp that ended later would write itself into the new map
    // under an old id.
    Frame::Reset();
    dice = Random(seed);
    lives.clear();
    objects = {Object::Make("First")};
    for (int frame = 0; frame < 40; ++frame) {
      deeds = 60;
      objects.push_back(Object::Make("More"));
      objects.back()->Add<Imp>();
      // The first imp may have destroyed this object or added another behind it, so the last entry
      // is looked up and tested again.
      if (objects.back() && dice.Next(2) == 0) objects.back()->Add<Imp>();
      // The scale is 0, 1 or 2; at 0 game time stands still while frames go on.
      if (dice.Next(10) == 0) Time::SetScale(static_cast<float>(dice.Next(3)));
      Frame::Step();
      if (dice.Next(10) == 0) Frame::Pause(true);
      for (const Ref<Object>& object : objects) {
        if (!object) continue;
        // Checked between frames, when no hook is running: an object is active if it is on and its
        // parent, if any, is active.
        EXPECT_EQ(object->IsActive(),
                  object->IsOn() && (!object->Parent() || object->Parent()->IsActive()));
        for (const auto& component : object->Components()) {
          EXPECT_EQ(component->IsEnabled(), object->IsActive() && component->IsOn());
        }
      }
    }
    // The hooks called by the reset get deeds of their own, so that clearing up is disturbed too.
    deeds = 60;
    Frame::Reset();
    for (const auto& [id, life] : lives) {
      EXPECT_FALSE(life.enabled) << id << life.heard;
      // Equal rather than both true, since an imp on an object that was never active was neither
      // created nor destroyed.
      EXPECT_EQ(life.created, life.destroyed) << id << life.heard;
    }
  }
  // The listeners hold references to imps that are gone by now.
  signal.Clear();
  Log::Quiet(false);
}

}  // namespace
