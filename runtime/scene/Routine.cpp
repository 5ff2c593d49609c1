/*
 * Runs coroutines as routines that belong to components. Start runs a routine at once up to its
 * first wait; after that, each call of Run looks at the waits of the given kinds and resumes the
 * routines whose wait is over. A routine that awaits another hands control straight to it within
 * the same task, and gets it back when the inner one ends. Stopping marks the task, and Sweep
 * removes marked tasks when no routine is running.
 */
#include "runtime/scene/Routine.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "runtime/scene/Running.h"
#include "runtime/scene/Time.h"

// One started routine with all that it awaits: a chain of which `current` is the innermost.
struct RoutineTask {
  std::uint64_t id = 0;
  Ref<Component> owner;
  Routine root;
  Routine::Handle current;
  RoutineWait* wait = nullptr;  // lives in the frame of `current`
  bool running = false, stopped = false, done = false;
};

namespace {

std::vector<std::unique_ptr<RoutineTask>> tasks;  // in the order of their start, so by id
std::uint64_t lastId = 0;
int runningTasks = 0;
long endsOfFrame = 0, ticks = 0;

// A wait is over in a later moment of its kind than the one in which it began.
long Moment(RoutineWait::Kind kind) {
  if (kind == RoutineWait::Kind::EndOfFrame) return endsOfFrame;
  if (kind == RoutineWait::Kind::FixedTick) return ticks;
  return Time::Frame();
}

// The binary search relies on ids that only grow and on removal that keeps the order. Ids start at
// 1, so the 0 of an empty handle finds nothing.
RoutineTask* FindTask(std::uint64_t id) {
  auto found = std::lower_bound(tasks.begin(), tasks.end(), id,
                                [](const auto& task, std::uint64_t id) { return task->id < id; });
  return found != tasks.end() && (*found)->id == id ? found->get() : nullptr;
}

bool IsOver(const RoutineWait& wait) {
  // Even a wait of zero seconds lasts until a later frame, and a condition is not asked again in
  // the frame in which the wait began.
  if (Moment(wait.kind) <= wait.since) return false;
  switch (wait.kind) {
    case RoutineWait::Kind::Seconds:
      return Time::Now() >= wait.until;
    case RoutineWait::Kind::RealSeconds:
      return Time::RealNow() >= wait.until;
    case RoutineWait::Kind::Condition:
      return wait.condition();
    case RoutineWait::Kind::Other:
      return !Routines::IsRunning(wait.other);
    default:
      return true;
  }
}

// A stopped task goes at once unless it is on the stack.
void Drop(RoutineTask& task) {
  task.stopped = true;
  // A running coroutine can't be destroyed under its own feet; Resume or Run calls Drop again once
  // it is off the stack.
  if (!task.running) task.root = Routine();
}

void Resume(RoutineTask& task) {
  task.running = true;
  ++runningTasks;
  // The wait lives in the coroutine's frame and is gone once that goes on, so the pointer is
  // cleared first; the next wait sets it anew.
  task.wait = nullptr;
  Guarded(task.owner, "a routine", [&] {
    task.current.resume();
    if (task.done) task.root.await_resume();  // throws what ended it
  });
  --runningTasks;
  task.running = false;
  if (task.done || task.stopped) Drop(task);
}

std::coroutine_handle<> Continue(const RoutineTask& task) {
  // The no-op handle returns control to Resume, which then drops the task. So a routine that stops
  // itself goes no further than its next await of a routine or its end.
  if (task.stopped) return std::noop_coroutine();
  return task.current;
}

void Sweep() {
  // Resume still holds a reference to its task while a routine runs, so a sweep from inside one
  // must not erase any.
  if (runningTasks == 0) std::erase_if(tasks, [](const auto& task) { return task->stopped; });
}

}  // namespace

std::coroutine_handle<> Routine::promise_type::Final::await_suspend(
    std::coroutine_handle<promise_type> ended) noexcept {
  promise_type& promise = ended.promise();
  // Without a caller this was the outermost routine and the task is done; otherwise the caller
  // becomes the innermost again and goes on at once.
  if (!promise.caller) {
    promise.task->done = true;
    return std::noop_coroutine();
  }
  promise.task->current = promise.caller;
  return Continue(*promise.task);
}

std::coroutine_handle<> Routine::await_suspend(Handle caller) noexcept {
  RoutineTask& task = *caller.promise().task;
  handle_.promise().task = &task;
  handle_.promise().caller = caller;
  task.current = handle_;
  return Continue(task);
}

bool RoutineWait::await_suspend(Routine::Handle waiting) {
  RoutineTask& task = *waiting.promise().task;
  bool over =
      kind == Kind::Condition ? condition() : kind == Kind::Other && !Routines::IsRunning(other);
  // A condition that already holds, or a routine that has already ended, costs no frame. A stopped
  // task suspends all the same, so that control gets back to Resume.
  if (over && !task.stopped) return false;
  since = Moment(kind);
  task.wait = this;
  return true;
}

RoutineWait NextFrame() { return {}; }
RoutineWait EndOfFrame() { return {RoutineWait::Kind::EndOfFrame}; }
RoutineWait FixedTick() { return {RoutineWait::Kind::FixedTick}; }
RoutineWait Seconds(float seconds) {
  // The microsecond taken off absorbs rounding: Seconds(0.5) begun at 1.0 ends from 1.499999 on,
  // not a frame late.
  return {RoutineWait::Kind::Seconds, Time::Now() + static_cast<double>(seconds) - 1e-6};
}
RoutineWait RealSeconds(float seconds) {
  return {RoutineWait::Kind::RealSeconds, Time::RealNow() + static_cast<double>(seconds) - 1e-6};
}
RoutineWait UntilTrue(std::function<bool()> condition) {
  return {RoutineWait::Kind::Condition, 0, std::move(condition)};
}
RoutineWait Finished(RoutineHandle routine) {
  return {RoutineWait::Kind::Other, 0, nullptr, routine.id};
}

bool RoutineHandle::IsRunning() const { return Routines::IsRunning(id); }

RoutineHandle Routines::Start(Component* owner, Routine routine) {
  if (!routine.handle_) return {};
  auto task = std::make_unique<RoutineTask>();
  RoutineTask& started = *task;
  started.id = ++lastId;
  started.owner = owner;
  started.current = routine.handle_;
  routine.handle_.promise().task = &started;
  started.root = std::move(routine);
  tasks.push_back(std::move(task));
  Resume(started);
  // A routine that ended or was stopped before its first wait gives the empty handle.
  return {started.stopped ? 0 : started.id};
}

void Routines::Stop(RoutineHandle routine) {
  if (RoutineTask* task = FindTask(routine.id)) Drop(*task);
}

void Routines::StopAll(const Component* owner) {
  for (std::size_t i = 0; i < tasks.size(); ++i) {
    if (!tasks[i]->stopped && tasks[i]->owner.Get() == owner) Drop(*tasks[i]);
  }
}

void Routines::Run(std::initializer_list<RoutineWait::Kind> kinds) {
  // The count rises before the waits are checked. A wait begun at 4 is over at 5; if the routine
  // then waits for the same kind again, it begins at 5 and lasts until the next call. Only the
  // first kind in the list is counted.
  if (*kinds.begin() == RoutineWait::Kind::EndOfFrame) ++endsOfFrame;
  if (*kinds.begin() == RoutineWait::Kind::FixedTick) ++ticks;
  // The count is taken beforehand, so routines started during this pass are not looked at until
  // the next one. The list may grow meanwhile, but the tasks themselves stay where they are.
  for (std::size_t i = 0, count = tasks.size(); i < count; ++i) {
    RoutineTask& task = *tasks[i];
    if (task.stopped || task.running || !task.wait) continue;
    if (std::find(kinds.begin(), kinds.end(), task.wait->kind) == kinds.end()) continue;
    bool over = false, failed = true;
    task.running = true;  // the condition may stop its own routine
    Guarded(task.owner, "a routine's condition", [&] {
      over = IsOver(*task.wait);
      failed = false;
    });
    task.running = false;
    // `failed` stays true if the check throws, which ends the routine instead of asking again each
    // frame.
    if (failed || task.stopped)
      Drop(task);
    else if (over)
      Resume(task);
  }
  Sweep();
}

bool Routines::IsRunning(std::uint64_t id) {
  RoutineTask* task = FindTask(id);
  // A stopped task may still be in the list until the next sweep, but no longer counts as running.
  return task && !task->stopped;
}

void Routines::Clear() {
  for (std::size_t i = 0; i < tasks.size(); ++i) Drop(*tasks[i]);
  Sweep();
}
