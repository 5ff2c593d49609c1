// Widgets that take the size of what they show.
#include "core/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// ... within a box, in their own proportions.
class LimitWidgetSize : public Component {
 public:
  static void Describe(ClassTable<LimitWidgetSize>& t) {
    using Self = LimitWidgetSize;
    t.Field("sizeLimits", &Self::sizeLimits).Field("limitOnStart", &Self::limitOnStart);
    t.Field("limitAlways", &Self::limitAlways).Call("LimitWidget", &Self::LimitWidget);
    t.Field("alsoLimitMinimumSize", &Self::alsoLimitMinimumSize);
  }
  Vec2 sizeLimits{200, 200};
  bool limitOnStart = true, limitAlways = false;
  bool alsoLimitMinimumSize = false;  // a small one grows

  void LimitWidget() {
    auto* widget = Get<Widget>();
    if (!widget) return;
    bool byScale = widget->IsSizedByScale();
    // Forgets the size from an earlier pass before the natural one is asked for. If that turns out
    // empty, the return below leaves the size cleared.
    if (!byScale) widget->size = {};
    Vec2 natural = widget->NaturalSize();
    if (natural.x <= 0 || natural.y <= 0) return;
    // The tighter side decides. A picture of 400 by 100 in a box of 200 by 200 fits at min(0.5, 2)
    // and becomes 200 by 50. One of 100 by 50 could double, but stays as it is unless small ones
    // may grow.
    float fit = std::min(sizeLimits.x / natural.x, sizeLimits.y / natural.y);
    Vec2 size = natural * (alsoLimitMinimumSize ? fit : std::min(fit, 1.f));
    // For such a widget the scale is the size itself, not a factor on it.
    if (byScale) return Owner()->SetScale(Vec3(size, 1));
    widget->size = size;
  }
  void OnStart() override {
    if (limitOnStart) LimitWidget();
  }
  // Works the size out again in each frame, so a changed picture or box is followed.
  void OnFrame() override {
    if (limitAlways) LimitWidget();
  }
};
REGISTER_COMPONENT(LimitWidgetSize, Component)

// ... exactly, and on whole units.
class MakePixelPerfectOnStart : public Component {
 public:
  static void Describe(ClassTable<MakePixelPerfectOnStart>& t) {
    using Self = MakePixelPerfectOnStart;
    t.Field("doOnEnable", &Self::doOnEnable).Field("doOnStart", &Self::doOnStart);
    t.Field("yieldFrame", &Self::yieldFrame).Field("eventReceiver", &Self::eventReceiver);
    t.Field("callWhenFinished", &Self::callWhenFinished);
    t.Call("DoPixelPerfect", &Self::DoPixelPerfect).Call("PixelPerfect", &Self::PixelPerfect);
  }
  bool doOnEnable = false, doOnStart = true, yieldFrame = false;
  Ref<Object> eventReceiver;  // is told only with `yieldFrame`
  std::string callWhenFinished;

  void DoPixelPerfect(bool delay) {
    if (!delay) return PixelPerfect();
    Start(Later());
  }
  // A sprite first takes the size of its picture; other widgets are only moved. The position is
  // then rounded, so (10.6, -3.2) becomes (11, -3).
  void PixelPerfect() {
    if (!Get<Widget>()) return Log::Warning("No widget found to make pixel perfect");
    if (auto* sprite = Get<Sprite>()) sprite->FitPicture();
    Vec3 at = Owner()->Position();
    Owner()->SetPosition(Vec2{std::round(at.x), std::round(at.y)});
  }
  // With both switches set, the first showing does the work twice, here and in OnStart; later ones
  // do it only here.
  void OnEnabled() override {
    if (doOnEnable) DoPixelPerfect(yieldFrame);
  }
  void OnStart() override {
    if (doOnStart) DoPixelPerfect(yieldFrame);
  }

 private:
  // The fit waits one frame and the message another, so the receiver hears of it a frame after the
  // change. The receiver is checked after the waits, as it may have gone meanwhile. The message is
  // sent even if no widget was found.
  Routine Later() {
    co_await NextFrame();
    PixelPerfect();
    co_await NextFrame();
    if (eventReceiver && !callWhenFinished.empty()) eventReceiver->Send(callWhenFinished);
  }
};
REGISTER_COMPONENT(MakePixelPerfectOnStart, Component)
