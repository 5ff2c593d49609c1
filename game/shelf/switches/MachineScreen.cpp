// More that parts of the machine's screen may do as its bars go, or the reels take all of it.
#include <algorithm>

#include "game/ui/behaviours/FullScreenReactions.h"
#include "game/ui/behaviours/StatusBars.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Panel.h"

// Switches the widget beside it.
class ToggleStatusBarRenderer : public ToggleStatusBarBase {
 public:
  void Toggle(bool direction) override {
    if (auto* widget = Get<Widget>()) widget->SetEnabled(direction);
  }
};
REGISTER_COMPONENT(ToggleStatusBarRenderer, ToggleStatusBarBase)

// Switches other objects.
class ToggleStatusBarActive : public ToggleStatusBarBase {
 public:
  static void Describe(ClassTable<ToggleStatusBarActive>& t) {
    t.Field("targets", &ToggleStatusBarActive::targets);
  }
  std::vector<Ref<Object>> targets;

  void Toggle(bool direction) override {
    for (const Ref<Object>& target : targets) {
      if (target) target->SetActive(direction);
    }
  }
  bool CanBeLocked() const override { return false; }
};
REGISTER_COMPONENT(ToggleStatusBarActive, ToggleStatusBarBase)

// Fades the widget or panel beside it, or all below, where no panel rules them together.
class SetAlphaOnFullScreen : public FullScreenReaction {
 public:
  static void Describe(ClassTable<SetAlphaOnFullScreen>& t) {
    using Self = SetAlphaOnFullScreen;
    t.Field("normalAlpha", &Self::normalAlpha).Field("fullscreenAlpha", &Self::fullscreenAlpha);
    t.Field("duration", &Self::duration).Field("tween", &Self::tween);
    t.Field("doRecursively", &Self::doRecursively);
    t.Field("ignoreHierarchy", &Self::ignoreHierarchy);
    t.Field("alphaOverrides", &Self::alphaOverrides).Field("alphaValues", &Self::alphaValues);
  }
  float normalAlpha = 1, fullscreenAlpha = 0, duration = 0.5f;
  bool tween = true, doRecursively = false;
  std::vector<Ref<Object>> ignoreHierarchy;  // these, and all below them, stay as they are
  // Those that come back to an alpha of their own, and these alphas; 1 where they run out.
  std::vector<Ref<Object>> alphaOverrides;
  std::vector<float> alphaValues;

  float ApplyAlpha(const Object* go, bool faded) const {
    if (faded) return fullscreenAlpha;
    for (std::size_t i = 0; i < alphaOverrides.size(); ++i) {
      if (alphaOverrides[i] == go) return i < alphaValues.size() ? alphaValues[i] : 1;
    }
    return normalAlpha;
  }

 protected:
  void Toggle(bool fullScreen) override { Fade(Owner(), fullScreen); }

 private:
  void Fade(Object* object, bool isFaded) {
    bool ignored = std::any_of(ignoreHierarchy.begin(), ignoreHierarchy.end(),
                               [&](const Ref<Object>& o) { return o.Get() == object; });
    if (ignored) return;
    if (object->Get<Panel>() || object->Get<Widget>()) {
      Tween::Alpha(object, ApplyAlpha(object, isFaded), tween ? duration : 0);
    }
    if (!doRecursively) return;
    for (Object* child : object->Children()) Fade(child, isFaded);
  }
};
REGISTER_COMPONENT(SetAlphaOnFullScreen, FullScreenReaction)
