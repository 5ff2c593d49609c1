#pragma once
// Work that spreads over frames, written as a coroutine of a component:
//
//   Routine CoinShower::Rain() {
//     for (int i = 0; i < 20; ++i) {
//       Drop();
//       co_await Seconds(0.1f);
//     }
//     co_await Fade();                          // another routine
//     co_await Until([this] { return Empty(); });
//   }
//   ... Start(Rain());
//
// GCC 12 destroys twice what a nameless lambda or a struct written in braces holds, when it stands
// in the same expression as co_await. Give such a thing a name first, unless it holds plain values
// only; Until insists on it.
//
// The first stretch runs inside Start. Parameters are copied into the routine: pass values and
// Refs, never references to what may go. An error ends the routine, through all that await it, and
// is logged. A routine that is stopped by what it does itself goes no further than its next await.
#include <coroutine>
#include <cstdint>
#include <exception>
#include <functional>
#include <type_traits>
#include <utility>

struct RoutineHandle {
  std::uint64_t id = 0;  // 0 is none
  bool IsRunning() const;
};

struct RoutineTask;

class [[nodiscard]] Routine {
 public:
  struct promise_type {
    RoutineTask* task = nullptr;
    std::coroutine_handle<promise_type> caller;  // awaits this one
    std::exception_ptr error;

    Routine get_return_object() {
      return Routine(std::coroutine_handle<promise_type>::from_promise(*this));
    }
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
      bool await_ready() noexcept { return false; }
      std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> ended) noexcept;
      void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  Routine() = default;
  Routine(Routine&& other) noexcept : handle_(std::exchange(other.handle_, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~Routine() {
    if (handle_) handle_.destroy();
  }

  // Awaiting a routine runs it as a part of the one that waits.
  bool await_ready() const noexcept { return !handle_; }
  std::coroutine_handle<> await_suspend(Handle caller) noexcept;
  void await_resume() const {
    if (handle_ && handle_.promise().error) std::rethrow_exception(handle_.promise().error);
  }

 private:
  friend struct RoutineTask;
  friend class Routines;
  explicit Routine(Handle handle) : handle_(handle) {}
  Handle handle_ = nullptr;
};

// What a routine can wait for.
struct RoutineWait {
  enum class Kind { Frame, EndOfFrame, FixedTick, Seconds, RealSeconds, Condition, Other };
  Kind kind = Kind::Frame;
  double until = 0;
  std::function<bool()> condition;
  std::uint64_t other = 0;
  long since = 0;  // the count of such moments when the wait began

  bool await_ready() const noexcept { return false; }
  bool await_suspend(Routine::Handle waiting);  // false when there is nothing to wait for
  void await_resume() const noexcept {}
};

RoutineWait NextFrame();
RoutineWait EndOfFrame();  // after drawing
RoutineWait FixedTick();
RoutineWait Seconds(float seconds);
RoutineWait RealSeconds(float seconds);  // whatever the time scale

template <class T>
concept NamedOrPlain = std::is_lvalue_reference_v<T> || std::is_trivially_destructible_v<T>;
RoutineWait UntilTrue(std::function<bool()> condition);
template <NamedOrPlain Condition>
RoutineWait Until(Condition&& condition) {  // asked at once, then every frame
  return UntilTrue(std::forward<Condition>(condition));
}

RoutineWait Finished(RoutineHandle routine);  // one that was started elsewhere
