/*
 * Runs three effects of light along lines, each begun when its component is enabled. LineRacer
 * loops a chain of tweens through its path points. LineRendererPoints reads its points from the
 * child objects, and its Strike routine sets how many of them show and the width that Draw uses.
 * TrailRenderSwirls switches on trails, a turn and a tween of scale, and OnTweenScaleComplete
 * winds them down after a wait.
 */
#include "game/reels/lights/LineEffects.h"

#include <algorithm>

#include "core/Log.h"
#include "game/reels/lights/LightTrails.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Sequence.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(LineRacer, Component)
REGISTER_COMPONENT(LineRendererPoints, Widget)

// --- the racer

void LineRacer::Describe(ClassTable<LineRacer>& t) {
  t.Field("racerObject", &LineRacer::racerObject).Field("pathPoints", &LineRacer::pathPoints);
  t.Field("particles", &LineRacer::particles).Field("tweenTimeScale", &LineRacer::tweenTimeScale);
  t.Call("SetupTimeScale", &LineRacer::SetupTimeScale);
}

void LineRacer::SetupTimeScale(float valor) {
  tweenTimeScale = valor;
  if (particles) particles->rate = valor * 40;
}

void LineRacer::OnEnabled() {
  // Hidden until Race has put it on the first point, so it isn't seen where it stood before.
  racerObject->SetActive(false);
  Start(Race());
}

// The sequence loops, so it has to be ended here.
void LineRacer::OnDisabled() { sequence_.Kill(); }

Routine LineRacer::Race() {
  co_await NextFrame();  // until it stands on its reel
  auto corner = [this](std::size_t i) {
    // Tweens move the racer within its parent, so the world place is converted. This happens while
    // the lap is built; points that move later aren't followed.
    return racerObject->Parent()->ToLocal(pathPoints.at(i % pathPoints.size())->WorldPosition());
  };
  // The path needs at least one point, since at(0) throws on an empty one.
  racerObject->SetWorldPosition(pathPoints.at(0)->WorldPosition());
  racerObject->SetActive(true);
  if (particles) particles->Play();
  Sequence lap(this);
  // The index runs to the size itself and wraps: with 4 points the legs lead to 1, 2, 3 and back
  // to 0, which closes the lap for the loop.
  for (std::size_t i = 1; i <= pathPoints.size(); ++i) {
    lap.Append(Tween::Move(racerObject, corner(i), 1).Ease(Ease::CubicIn)).Wait(0.01f);
  }
  // The time scale is read only here, so a later SetupTimeScale changes the particles at once but
  // the speed with the next race. The default 0.75 gives a factor of 3.
  sequence_ = lap.Loop().Speed(tweenTimeScale * 4);
}

// --- lightning

void LineRendererPoints::Describe(ClassTable<LineRendererPoints>& t) {
  using Bolt = LineRendererPoints;
  t.Field("displayLength", &Bolt::displayLength).Field("maxLength", &Bolt::maxLength);
  t.Field("duration", &Bolt::duration).Field("lineWidth", &Bolt::lineWidth);
  t.Field("enableObjectWhenComplete", &Bolt::enableObjectWhenComplete);
  t.Field("appearSound", &Bolt::appearSound).Call("RefreshLine", &Bolt::RefreshLine);
}

void LineRendererPoints::RefreshLine() {
  // Rebuilt from the children in each call, so a greater share brings back points that a smaller
  // one cut off.
  linePoints_.clear();
  for (const Object* point : Owner()->Children()) linePoints_.push_back(point->Position().XY());
  if (linePoints_.empty()) return Log::Error("Lightning of length 0");
  // The clamp keeps the resize from growing the list. The count is rounded down: 0.33 of 10 points
  // shows 3, but 0.33 of 3 points shows none.
  displayLength = std::clamp(displayLength, 0.f, 1.f);
  linePoints_.resize(
      static_cast<std::size_t>(displayLength * static_cast<float>(linePoints_.size())));
}

void LineRendererPoints::Reach(float part) {
  // Overwrites displayLength: with maxLength 0.8, a part of 0.5 shows 0.4 of the points.
  displayLength = part * maxLength;
  RefreshLine();
}

Routine LineRendererPoints::Strike() {
  // The waits and changes below add up to 8 steps: a duration of 0.8 gives steps of 0.1136 and
  // about 0.91 seconds in all.
  float step = duration * 0.142f;
  SlotsSoundManager::PlaySound(appearSound, "UI", true);
  Reach(0.33f);
  co_await ChangeWidth(0, 3 * lineWidth, step);
  Reach(0.5f);
  co_await ChangeWidth(0.5f, lineWidth, step / 2);
  Reach(0.75f);
  co_await Seconds(step);
  Reach(1);
  co_await Seconds(step);
  co_await ChangeWidth(lineWidth, 2 * lineWidth, step / 2);
  // Falls between the swell to double width and the return, so the other object appears while the
  // bolt is at its widest.
  if (enableObjectWhenComplete) enableObjectWhenComplete->SetActive(true);
  co_await ChangeWidth(2 * lineWidth, lineWidth, step);
  co_await Seconds(2 * step);
  co_await ChangeWidth(lineWidth, 0, step);
  SetActive(false);
}

Routine LineRendererPoints::ChangeWidth(float from, float to, float seconds) {
  for (float t = 0; t < 1;) {
    // The cap at 1 makes the last step land exactly on the target width.
    t = std::min(1.f, t + Time::Delta() / seconds);
    width_ = 125 * Lerp(from, to, t);
    co_await NextFrame();
  }
}

void LineRendererPoints::Draw(Canvas& canvas) {
  Picture beam = Picture::Find("reelfx/beam");
  const Affine& place = Owner()->World();
  // At lineWidth 0.2 width_ is 25, so the coloured beam is 62.5 wide and the core over it 17.5.
  canvas.DrawLine(beam, place, linePoints_, width_ * 2.5f, {colour, Blend::Add});
  canvas.DrawLine(beam, place, linePoints_, width_ * 0.7f, {Colour(), Blend::Add});
}

// --- a swirl

// Trails that turn and spread whenever it is shown, then fade.
class TrailRenderSwirls : public Component {
 public:
  static void Describe(ClassTable<TrailRenderSwirls>& t) {
    using Swirls = TrailRenderSwirls;
    t.Field("trailrenderers", &Swirls::trailrenderers).Field("tweenScale", &Swirls::tweenScale);
    t.Field("rotateComp", &Swirls::rotateComp).Field("waitBeforeReset", &Swirls::waitBeforeReset);
    t.Call("DoEffect", &Swirls::DoEffect);
    t.Call("OnTweenScaleComplete", &Swirls::OnTweenScaleComplete);
  }

  void OnEnabled() override { DoEffect(); }

  void DoEffect() {
    // Ends a Reset that still waits from an earlier run; it would switch the trails off in the
    // middle of this one.
    StopAll();
    rotateComp->SetEnabled(true);
    tweenScale->Restart(true);
    SetEnableTrailRenderer(true);
  }
  void OnTweenScaleComplete() { Start(Reset()); }
  void SetEnableTrailRenderer(bool isEnabled) {
    for (TrailRenderer* trail : trailrenderers) trail->SetEnabled(isEnabled);
  }

 private:
  Routine Reset() {
    rotateComp->SetEnabled(false);
    // Trails drop their points when disabled, so they stay on through this wait to fade by
    // themselves.
    co_await Seconds(waitBeforeReset);
    SetEnableTrailRenderer(false);
    tweenScale->Reset();
    tweenScale->SetEnabled(false);
  }

  std::vector<Ref<TrailRenderer>> trailrenderers;
  Ref<TweenScale> tweenScale;
  Ref<Component> rotateComp;  // the first on its object
  float waitBeforeReset = 2;
};
REGISTER_COMPONENT(TrailRenderSwirls, Component)
