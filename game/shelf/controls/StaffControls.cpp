// For those who draw and test the screens.
#include "core/Log.h"
#include "game/app/config/CompanyDevices.h"
#include "game/debug/tools/Diagnostics.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TapArea.h"
#include "runtime/widgets/Widget.h"

// Lays a designer's picture over the screen, to compare.
class TMR_MocksViewer : public Component {
 public:
  static void Describe(ClassTable<TMR_MocksViewer>& t) {
    t.Field("currentMock", &TMR_MocksViewer::currentMock);
    t.Call("SetImage", &TMR_MocksViewer::SetImage);
    t.Call("OnOpacitySliderChanged", &TMR_MocksViewer::OnOpacitySliderChanged);
  }

  Ref<Sprite> currentMock;

  // Both calls go straight to currentMock, so the template has to name a sprite there before
  // either is used.
  void SetImage(const std::string& picture) { currentMock->SetPicture(picture); }
  void OnOpacitySliderChanged(float value) { currentMock->SetAlpha(value); }
};
REGISTER_COMPONENT(TMR_MocksViewer, Component)

// A tap area that only staff can press.
class FreeSpinsZeroCheat : public Component {
 public:
  static void Describe(ClassTable<FreeSpinsZeroCheat>&) {}

  // Decided once, at the start: on other devices the area is switched off, and code that enables
  // it later is not overruled. Without a TapArea on the same object nothing happens.
  void OnStart() override {
    auto* area = Get<TapArea>();
    if (area && !CompanyDevices::CompanyDevice()) area->SetEnabled(false);
  }
};
REGISTER_COMPONENT(FreeSpinsZeroCheat, Component)

// Holds the settings of performance reports; none are sent.
class PerformanceGUIDisplay : public Component {
 public:
  // Only the two labels are open to templates. The report settings below are constants of the
  // class and can't be set from there.
  static void Describe(ClassTable<PerformanceGUIDisplay>& t) {
    t.Field("fpsLabel", &PerformanceGUIDisplay::fpsLabel);
    t.Field("memLabel", &PerformanceGUIDisplay::memLabel);
  }
  static constexpr bool sendReports = true;
  static constexpr float reportIntervalSeconds = 10;
  static constexpr int maxDropsReported = 100;
  Ref<FramesPerSecondLabel> fpsLabel;
  Ref<MemoryUseLabel> memLabel;
};
REGISTER_COMPONENT(PerformanceGUIDisplay, Component)

// Logs the chosen moments of its object's life.
class ExecutionOrderTester : public Component {
 public:
  // Each moment has its own switch under the name of its field, so a template can pick them one by
  // one.
  static void Describe(ClassTable<ExecutionOrderTester>& t) {
    using Self = ExecutionOrderTester;
    t.Field("doLog", &Self::doLog).Field("useErrors", &Self::useErrors);
    t.Field("onCreated", &Self::onCreated).Field("onEnabled", &Self::onEnabled);
    t.Field("onStart", &Self::onStart).Field("onFixedTick", &Self::onFixedTick);
    t.Field("onFrame", &Self::onFrame).Field("onLateFrame", &Self::onLateFrame);
    t.Field("onVisible", &Self::onVisible).Field("onInvisible", &Self::onInvisible);
    t.Field("onDisabled", &Self::onDisabled).Field("onDestroyed", &Self::onDestroyed);
  }
  // As it stands, only enabling and disabling are logged, as warnings. doLog silences everything,
  // whatever the other switches say.
  bool doLog = true, useErrors = false, onEnabled = true, onDisabled = true;
  bool onCreated = false, onStart = false, onFixedTick = false, onFrame = false;
  bool onLateFrame = false, onVisible = false, onInvisible = false, onDestroyed = false;

  void OnCreated() override { Tell(onCreated, "OnCreated"); }
  void OnEnabled() override { Tell(onEnabled, "OnEnabled " + Name()); }
  void OnStart() override { Tell(onStart, "OnStart"); }
  void OnFixedTick() override { Tell(onFixedTick, "OnFixedTick"); }
  void OnFrame() override { Tell(onFrame, "OnFrame"); }
  void OnLateFrame() override {
    Tell(onLateFrame, "OnLateFrame");
    // Visibility is worked out each frame, so the work is skipped unless one of its two messages
    // is wanted.
    if (!onVisible && !onInvisible) return;
    // What counts is the overlap of the widget's bounds with the visible part of the scene. An
    // overlap of 0 in width or height is unseen.
    Rect seen = Widget::Bounds(Owner()).Intersect(SceneView::Visible());
    SetVisible(seen.width > 0 && seen.height > 0);
  }
  // A disabled object can't be seen, so it is marked unseen first. A visible one therefore logs
  // OnBecameInvisible before OnDisabled, and can log OnBecameVisible again once it is enabled and
  // seen.
  void OnDisabled() override {
    SetVisible(false);
    Tell(onDisabled, "OnDisabled " + Name());
  }
  void OnDestroyed() override { Tell(onDestroyed, "OnDestroyed"); }

 private:
  // The one gate for all messages. The text is put together by the caller beforehand, even when it
  // is then dropped.
  void Tell(bool wanted, const std::string& moment) const {
    if (doLog && wanted)
      (useErrors ? Log::Error : Log::Warning)("[ExecutionOrderTester] - " + moment);
  }
  void SetVisible(bool visible) {
    // Stores the new state and compares it with the old one, so only a change gets past. As
    // visible_ starts false, an object that begins out of view logs nothing until it has been
    // seen.
    if (std::exchange(visible_, visible) == visible) return;
    visible ? Tell(onVisible, "OnBecameVisible") : Tell(onInvisible, "OnBecameInvisible");
  }
  bool visible_ = false;
};
REGISTER_COMPONENT(ExecutionOrderTester, Component)
