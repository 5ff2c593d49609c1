#pragma once
// Where a lower floor of the house calls a higher one. The lower floor declares the slot with a
// neutral answer; the higher one fills it, at any time, even before main:
//
//   struct VipSlots { static inline constinit Slot<int(int points)> Level; };   // below: 0
//   VipSlots::Level = [](int points) { return VipHandler::GetVIPLevel(points); };   // above
#include <utility>

template <class Signature>
class Slot;

template <class R, class... Args>
class Slot<R(Args...)> {
 public:
  using Function = R (*)(Args...);

  constexpr Slot(Function neutral = [](Args...) -> R { return R(); })
      : function_(neutral), neutral_(neutral) {}
  Slot(const Slot&) = delete;
  Slot& operator=(const Slot&) = delete;

  R operator()(Args... args) const { return function_(std::forward<Args>(args)...); }
  void operator=(Function function) { function_ = function ? function : neutral_; }
  Function Current() const { return function_; }  // for a test to put back
  bool IsFilled() const { return function_ != neutral_; }

 private:
  Function function_;
  Function neutral_;
};
