/*
 * Slides the size of a TextureView's part from startTiling to endTiling along a curve, advancing
 * in each late frame. Enabling with resetOnEnable starts the run again and shows initialTiling
 * until the next late frame writes over it. Once progress passes 1 the curve is read at its end,
 * so the last tiling stays.
 */
#include <algorithm>

#include "runtime/motion/Curve.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/TextureView.h"

// Changes how often it repeats within the view.
class TweenTextureTiling : public Component {
 public:
  static void Describe(ClassTable<TweenTextureTiling>& t) {
    using Tiling = TweenTextureTiling;
    t.Field("startTiling", &Tiling::startTiling).Field("endTiling", &Tiling::endTiling);
    t.Field("initialTiling", &Tiling::initialTiling).Field("animCurveU", &Tiling::animCurveU);
    t.Field("duration", &Tiling::duration).Field("resetOnEnable", &Tiling::resetOnEnable);
    t.Call("ResetTiling", &Tiling::ResetTiling);
  }

  void OnCreated() override {
    renderer = Get<TextureView>();
    if (!renderer) SetEnabled(false);
  }
  void OnEnabled() override {
    if (!resetOnEnable) return;
    currentTime = 0;
    ResetTiling();
  }
  void OnLateFrame() override {
    // Progress is counted in whole durations, not seconds: with duration 3, a frame of 0.3 seconds
    // adds 0.1. The lower bound keeps a duration of 0 from dividing by zero.
    currentTime += Time::Delta() / std::max(duration, 0.001f);
    Show(Lerp(startTiling, endTiling, animCurveU.At(std::min(currentTime, 1.f))));
  }
  void ResetTiling() {
    if (IsActive() && renderer) Show(initialTiling);
  }

 private:
  void Show(Vec2 tiling) { renderer->part.width = tiling.x, renderer->part.height = tiling.y; }

  Vec2 startTiling{1, 1}, endTiling{2, 2}, initialTiling{1, 1};
  Curve animCurveU{std::vector<Curve::Key>{{0, 0}, {1, 1}}};
  float duration = 3, currentTime = 0;
  bool resetOnEnable = true;
  Ref<TextureView> renderer;
};
REGISTER_COMPONENT(TweenTextureTiling, Component)
