/*
 * Drives the game one step at a time and holds what it walks: rosters of components by hook,
 * services by phase, delayed calls and things to destroy. The order in Step is the contract that
 * other code relies on: input, starts, fixed ticks, frames, routines, delayed calls, tweens,
 * clips, late frames, drawing, then destruction and saving. Lists can grow while they are walked,
 * so loops go by index, and removals are marked first and swept afterwards.
 */
#include "runtime/scene/Frame.h"

#include <array>
#include <cmath>
#include <vector>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Running.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

namespace {

// tickDebt is game time not yet spent on fixed ticks.
double now = 0, realNow = 0, tickDebt = 0;
float timeScale = 1;
long frame = 0;
bool quitting = false;
constexpr double kTick = 1.0 / 50;

std::array<Roster, 3> hooks = {{{0}, {1}, {2}}};  // in the order of the bits in Describe.h
std::vector<Ref<Component>> toStart;

std::array<std::vector<std::function<void()>>, 6>& Works() {
  // Built on first use, so static objects of other files can join in whatever order they are
  // initialised. There is one slot for each phase, so a new phase needs a larger array.
  static std::array<std::vector<std::function<void()>>, 6> works;  // joined before main
  return works;
}

void Work(Frame::Phase phase) {
  for (const auto& work : Works()[static_cast<std::size_t>(phase)]) {
    // Caught for each service, so one that fails does not keep the others from running.
    try {
      work();
    } catch (...) {
      LogHandlerError("a service of the frame");
    }
  }
}

struct Doomed {
  Ref<Object> object;
  Ref<Component> component;
  // In game time. A negative value marks an entry already dealt with; real ones cannot be
  // negative, as neither the clock nor the wait is.
  double due;
};
std::vector<Doomed> doomed;
std::vector<std::unique_ptr<Object>> buriedObjects;
std::vector<std::unique_ptr<Component>> buriedComponents;

// What is freed may bury more.
void FreeBuried() {
  // The list is emptied before its old contents are freed, so a destructor that buries something
  // adds to a fresh list and not to the one being torn down.
  std::exchange(buriedComponents, {});
  std::exchange(buriedObjects, {});
}

struct DelayedCall {
  Ref<Component> owner;
  std::string operation;
  double due, interval;
  // The frame in which it was asked for; it does not run in that one.
  long since;
  bool cancelled = false;
};
std::vector<DelayedCall> calls;

}  // namespace

double Time::Now() { return now; }
double Time::RealNow() { return realNow; }
float Time::Delta() { return kStep * timeScale; }
long Time::Frame() { return frame; }
float Time::Scale() { return timeScale; }
void Time::SetScale(float scale) { timeScale = std::max(0.f, scale); }

void Frame::At(Phase phase, std::function<void()> work) {
  Works()[static_cast<std::size_t>(phase)].push_back(std::move(work));
}

void Frame::Join(Component* component) {
  // Without a class table the overridden hooks are unknown, so it joins all three lists. With
  // hooks of 5 it joins lists 0 and 2.
  unsigned wanted = component->class_ ? component->class_->hooks : ~0u;
  for (int i = 0; i < 3; ++i) {
    if (wanted & 1u << i) hooks[i].Join(component);
  }
  if (!component->started_) toStart.push_back(component);
}

void Frame::Leave(Component* component) {
  for (Roster& roster : hooks) roster.Leave(component);
}

// Those created meanwhile start in the same frame.
static void StartAll(auto&& start) {
  for (std::size_t i = 0; i < toStart.size(); ++i) {
    // One that was disabled meanwhile is dropped here; it comes back through Join when it is
    // enabled again.
    if (toStart[i] && toStart[i]->IsEnabled()) start(toStart[i].Get());
  }
  toStart.clear();
}

void Frame::Step() {
  ++frame;
  realNow += Time::kStep;
  now += Time::Delta();

  Work(Phase::Input);
  StartAll([](Component* component) {
    // A component switched off and on before its start is listed twice, but starts once.
    if (std::exchange(component->started_, true)) return;
    Guarded(component, "OnStart", [&] { component->OnStart(); });
  });

  auto run = [](int list, const char* name, void (Component::*hook)()) {
    Roster& walked = hooks[list];
    // The count is fixed beforehand, so those that join during the walk wait for the next one.
    // Slots may be null until Sweep.
    for (std::size_t i = 0, count = walked.components.size(); i < count; ++i) {
      Component* component = walked.components[i];
      // Made after the starts of this frame: no hook of the frame may come before OnStart.
      if (!component || !component->started_) continue;
      Guarded(component, name, [&] { (component->*hook)(); });
    }
    walked.Sweep();
  };

  tickDebt += Time::Delta();
  // A frame of 0.05 seconds runs two ticks and carries 0.01 over to the next; at time scale 0
  // there are none.
  for (; tickDebt >= kTick; tickDebt -= kTick) {
    run(2, "OnFixedTick", &Component::OnFixedTick);
    Routines::Run({RoutineWait::Kind::FixedTick});
  }
  run(0, "OnFrame", &Component::OnFrame);
  using Kind = RoutineWait::Kind;
  Routines::Run({Kind::Frame, Kind::Seconds, Kind::RealSeconds, Kind::Condition, Kind::Other});
  DelayedCalls::Run();
  Work(Phase::Tweens);
  Work(Phase::Clips);
  run(1, "OnLateFrame", &Component::OnLateFrame);
  Work(Phase::Late);
  Work(Phase::Draw);
  Routines::Run({Kind::EndOfFrame});
  try {
    Scenes::CarryOut();
  } catch (...) {
    LogHandlerError("the loading of a scene");
  }

  // Walked to the live end, so what a destruction dooms without a delay still goes in this frame.
  for (std::size_t i = 0; i < doomed.size(); ++i) {
    if (doomed[i].due > now) continue;
    // Taken out by value, since the hooks below may add to the list and move its entries.
    Doomed one = std::exchange(doomed[i], {{}, {}, -1});
    if (one.object) one.object->DestroyNow();
    if (Component* component = one.component) {
      component->End();
      component->Die();
      Object* owner = component->owner_;
      for (auto& kept : owner->components_) {
        // Only buried here; the memory stays valid until FreeBuried, after all destructions of
        // this frame.
        if (kept.get() == component) Running::Bury(std::move(kept));
      }
      std::erase(owner->components_, nullptr);
    }
  }
  std::erase_if(doomed, [](const Doomed& one) { return one.due < 0; });
  FreeBuried();
  Work(Phase::Save);
}

static void TellAll(const char* name, auto&& hook) {
  for (Component* component : Scenes::FindAll<Component>()) {
    // Asked again for each one, as the hook of an earlier component may have destroyed or disabled
    // it.
    if (!component->IsDestroyed() && component->IsEnabled()) {
      Guarded(component, name, [&] { hook(component); });
    }
  }
}

void Frame::Pause(bool paused) {
  TellAll("OnAppPause", [&](Component* component) { component->OnAppPause(paused); });
}
void Frame::Focus(bool focused) {
  TellAll("OnAppFocus", [&](Component* component) { component->OnAppFocus(focused); });
}
void Frame::Quit() {
  if (std::exchange(quitting, true)) return;
  TellAll("OnAppQuit", [](Component* component) { component->OnAppQuit(); });
  Work(Phase::Save);
}
bool Frame::IsQuitting() { return quitting; }

void Frame::Reset() {
  quitting = true;  // nobody makes anything new on the way out
  // The scenes go first, because closing them may still use the lists emptied below.
  Scenes::CloseAll();
  Routines::Clear();
  DelayedCalls::Clear();
  toStart.clear();
  doomed.clear();
  FreeBuried();
  for (Roster& roster : hooks) roster.Sweep();
  now = realNow = tickDebt = 0;
  timeScale = 1;
  frame = 0;
  quitting = false;
}

void Running::DestroyLater(Object* object, float seconds) {
  // With 0 seconds it is due at once, even when game time stands still; a longer wait stops with
  // the time scale.
  doomed.push_back({object, nullptr, now + std::max(0.f, seconds)});
}
void Running::DestroyLater(Component* component) { doomed.push_back({nullptr, component, now}); }
void Running::Bury(std::unique_ptr<Object> object) { buriedObjects.push_back(std::move(object)); }
void Running::Bury(std::unique_ptr<Component> component) {
  buriedComponents.push_back(std::move(component));
}

void DelayedCalls::Add(Component* owner, std::string_view operation, double first,
                       double interval) {
  // Checked when the call is asked for, so that the error shows up there and not seconds later.
  if (!owner->Class() || !owner->Class()->FindOperation(operation)) {
    Log::Error(Str(owner->ClassName(), " has no operation ", operation, " to call later"));
    return;
  }
  calls.push_back(
      {owner, std::string(operation), now + std::max(0.0, first) - 1e-6, interval, frame});
}

void DelayedCalls::Cancel(const Component* owner, std::string_view operation) {
  for (DelayedCall& call : calls) {
    if (call.owner.Get() == owner && (operation.empty() || call.operation == operation)) {
      // Marked only, as this may be called from an operation that Run has just started; Run erases
      // it at its end.
      call.cancelled = true;
    }
  }
}

bool DelayedCalls::IsPending(const Component* owner, std::string_view operation) {
  for (const DelayedCall& call : calls) {
    if (!call.cancelled && call.owner.Get() == owner && call.operation == operation) return true;
  }
  return false;
}

void DelayedCalls::Run() {
  for (std::size_t i = 0, count = calls.size(); i < count; ++i) {
    DelayedCall& call = calls[i];
    Component* owner = call.owner;
    if (!owner) call.cancelled = true;
    // A call for 0 seconds made in frame 7 is already due then, but waits for frame 8.
    if (call.cancelled || call.due > now || call.since >= frame) continue;
    // Marked before it runs: it may ask whether it is pending, or schedule itself anew.
    std::string operation = call.operation;
    if (call.interval > 0)
      call.due = std::max(now, call.due + call.interval);
    else
      call.cancelled = true;
    // May add calls and so move the list; the entry is not touched after this, and the name was
    // copied for the same reason.
    owner->Call(operation);
  }
  std::erase_if(calls, [](const DelayedCall& call) { return call.cancelled; });
}

void DelayedCalls::Clear() { calls.clear(); }
