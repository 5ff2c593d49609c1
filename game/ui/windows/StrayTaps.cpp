#include "game/ui/windows/StrayTaps.h"

#include <algorithm>

#include "game/app/AppComponent.h"
#include "game/ui/windows/WindowSlots.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"

namespace {

constexpr const char* kGlass = "Glass";

// Lies over a button and keeps the finger from it.
class Glass : public TapArea {
 public:
  static void Describe(ClassTable<Glass>&) {}
  Rect Area() override { return Owner()->Parent()->Get<Button>()->Area(); }
  void OnEnabled() override { depth = Owner()->Parent()->Get<Button>()->depth + 1; }
};
REGISTER_COMPONENT(Glass, TapArea)

class NoStrayTaps : public Component {
 public:
  static void Describe(ClassTable<NoStrayTaps>&) {}

  void OnEnabled() override {
    isAskedFor_ = Pointer::IsClicking() && !IsStrayTap();
    seenAt_ = Time::RealNow();
    Cover(!isAskedFor_);
  }
  void OnDisabled() override { Cover(false); }

  // The time counts from when the player can see it.
  void OnLateFrame() override {
    constexpr double kFirstMoment = 0.8;
    const Object* window = WindowStack::WindowOf(Owner());
    if (!window || WindowStack::IsAskedFor(window)) return Cover(IsStrayTap());
    if (!IsSeen(window)) seenAt_ = Time::RealNow(), isAskedFor_ = false;
    Cover(!isAskedFor_ && Time::RealNow() - seenAt_ < kFirstMoment);
  }

 private:
  static bool IsSeen(const Object* window) {
    const std::vector<Object*> windows = WindowStack::FromTop();
    const auto covers = [](const Object* above) {
      return WindowStack::TakesTheScreen(above) && above->GetBelow<TapArea>();
    };
    return std::none_of(windows.begin(), std::ranges::find(windows, window), covers) &&
           !WindowSlots::IsCurtainDown() &&
           std::ranges::none_of(AppComponent::All(), &AppComponent::CoversTheGame);
  }
  void Cover(bool on) {
    if (!glass_ && on) (glass_ = Object::Make(kGlass, Owner()))->Add<Glass>();
    if (glass_) glass_->SetActive(on);
  }

  Ref<Object> glass_;
  double seenAt_ = 0;
  bool isAskedFor_ = false;  // by a tap in its window
};
REGISTER_COMPONENT(NoStrayTaps, Component)

}  // namespace

void RefuseStrayTaps(Object* button, bool on) { button->Get<NoStrayTaps>()->SetEnabled(on); }

bool LeadsToPayment(const Object* button) {
  const auto* taps = button->Get<NoStrayTaps>();
  return taps && taps->IsEnabled();
}

bool IsTapRefused(const Object* button) {
  const Object* glass = button->Child(kGlass);
  return glass && glass->IsOn();
}
