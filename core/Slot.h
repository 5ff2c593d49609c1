#pragma once
// Where a lower floor of the house calls a higher one. The lower floor declares the slot with a
// neutral answer; the higher one fills it, at any time, even before main:
//
//   struct VipSlots { static inline constinit Slot<int(int points)> Level; };   // below: 0
//   FILL_SLOTS { VipSlots::Level = [](int points) { return VipHandler::GetVIPLevel(points); }; }
//
// A slot holds one function, and filling it twice ends the program. Where several features
// answer, declare a SlotList:
//
//   static inline constinit SlotList<void()> CloseWindows;   // below: CloseWindows() calls all
//   SceneSlots::CloseWindows.Add([] { SaleWindow::Close(); });   // above, each for itself
#include <algorithm>
#include <source_location>
#include <type_traits>
#include <utility>
#include <vector>

[[noreturn]] void SlotFilledTwice(std::source_location where);

// Runs its block before main: FILL_SLOTS { VipSlots::Level = ...; }
#define FILL_SLOTS FILL_SLOTS_AS(__COUNTER__)
#define FILL_SLOTS_AS(number) FILL_SLOTS_NAMED(number)
#define FILL_SLOTS_NAMED(number)                                                   \
  static void FillSlots##number();                                                 \
  [[maybe_unused]] static const bool filled##number = (FillSlots##number(), true); \
  static void FillSlots##number()

template <class Signature>
class Slot;

template <class R, class... Args>
class Slot<R(Args...)> {
 public:
  using Function = R (*)(Args...);

  // A function, and where it comes from.
  struct Filling {
    template <std::convertible_to<Function> F>
    Filling(F function, std::source_location where = std::source_location::current())
        : function(function), where(where) {}
    Function function;
    std::source_location where;
  };

  constexpr explicit Slot(Function neutral) : function_(neutral), neutral_(neutral) {}
  constexpr Slot() : Slot([](Args...) -> R { return R(); }) {}
  Slot(const Slot&) = delete;

  R operator()(Args... args) const { return function_(std::forward<Args>(args)...); }
  bool IsFilled() const { return function_ != neutral_; }

  void operator=(Filling filling) {
    if (filled_ && filled_ != filling.function) SlotFilledTwice(filling.where);
    function_ = filled_ = filling.function;
  }

  // For tests: another function for a while.
  void Replace(Function function) { function_ = function; }
  void Restore() { function_ = filled_ ? filled_ : neutral_; }

 private:
  Function function_;
  Function neutral_;
  Function filled_ = nullptr;
};

template <class Signature>
class SlotList;

template <class R, class... Args>
class SlotList<R(Args...)> {
  static_assert(std::is_void_v<R> || std::is_same_v<R, bool>);

 public:
  using Function = R (*)(Args...);

  // A lower `order` is called earlier; equals in no order that one may rely on.
  void Add(Function function, int order = 0) {
    auto later = std::ranges::upper_bound(entries_, order, {}, &Entry::order);
    entries_.insert(later, {function, order});
  }

  // Calls them all; a question ends at the first that answers true.
  R operator()(Args... args) const {
    for (const Entry& entry : entries_) {
      if constexpr (std::is_void_v<R>) {
        entry.function(args...);
      } else if (entry.function(args...)) {
        return true;
      }
    }
    return R();
  }

 private:
  struct Entry {
    Function function;
    int order;
  };
  std::vector<Entry> entries_;
};
