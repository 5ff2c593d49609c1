#pragma once
// Movements from code. Each starts by itself, runs after the frame's routines and ends silently
// with its target:
//
//   Tween::Move(coin, Vec2{0, 300}, 0.5f).Ease(Ease::BackOut).OnComplete(this, [this] { Land(); });
//   Tween::Value(this, 0, 100, 2, [this](float v) { ShowPercent(v); });
//   Tween::Scale(star, 1.2f, 0.4f).PingPong();      for ever
//   Tween::Kill(coin);                              whatever moves it
//   co_await Finished(Tween::Alpha(panel, 0, 0.3f));
//
// A Tween is a handle: copy it, keep it, forget it; one that is over does nothing. Without an ease
// a movement ends gently (QuadOut). Sequence.h chains several.
#include <functional>
#include <memory>
#include <span>
#include <vector>

#include "runtime/math/Geometry.h"
#include "runtime/motion/Curve.h"
#include "runtime/scene/Component.h"

struct Playing;

class Tween {
 public:
  // --- objects, in the space of their parent. A Vec2 leaves z alone.
  static Tween Move(Object* object, Vec2 to, float seconds);
  static Tween Move(Object* object, Vec3 to, float seconds);
  static Tween MoveX(Object* object, float to, float seconds);
  static Tween MoveY(Object* object, float to, float seconds);
  static Tween MoveInWorld(Object* object, Vec3 to, float seconds);
  static Tween Scale(Object* object, float to, float seconds);
  static Tween Scale(Object* object, Vec3 to, float seconds);
  static Tween Turn(Object* object, float degrees, float seconds);  // any number of rounds
  static Tween Turn(Object* object, Vec3 degrees, float seconds);

  // From where the object stands through all points, at an even pace. A smooth way is a Catmull-Rom
  // curve; a straight one has corners.
  enum class Way { Smooth, Straight };
  static Tween Path(Object* object, std::span<const Vec3> points, float seconds,
                    Way way = Way::Smooth);
  static Tween PathInWorld(Object* object, std::span<const Vec3> points, float seconds,
                           Way way = Way::Smooth);

  // Swings by `by` and back, `vibrato` times a second; elasticity 0 never swings to the other side.
  // Punches and shakes come on top of other movements and leave no trace, even when killed.
  static Tween PunchPosition(Object* object, Vec3 by, float seconds, int vibrato = 10,
                             float elasticity = 1);
  static Tween PunchScale(Object* object, Vec3 by, float seconds, int vibrato = 10,
                          float elasticity = 1);
  static Tween PunchTurn(Object* object, Vec3 by, float seconds, int vibrato = 10,
                         float elasticity = 1);
  static Tween ShakePosition(Object* object, Vec3 strength, float seconds, int vibrato = 10,
                             bool fadeOut = true);
  static Tween ShakeTurn(Object* object, Vec3 strength, float seconds, int vibrato = 10,
                         bool fadeOut = true);

  // --- what has an "alpha" or "colour": a widget, a panel, or the first such on an object
  static Tween Alpha(Component* component, float to, float seconds);
  static Tween Alpha(Object* object, float to, float seconds);
  static Tween Colour(Component* component, ::Colour to, float seconds);
  static Tween Colour(Object* object, ::Colour to, float seconds);

  // --- anything else: `step` gets each value on the way, until `owner` is gone
  template <class Step>
  static Tween Value(const Living* owner, float from, float to, float seconds, Step step) {
    return Make(owner, seconds, std::make_unique<Steps<float, Step>>(from, to, std::move(step)));
  }
  template <class Step>
  static Tween Value(const Living* owner, Vec3 from, Vec3 to, float seconds, Step step) {
    return Make(owner, seconds, std::make_unique<Steps<Vec3, Step>>(from, to, std::move(step)));
  }
  template <class Step>
  static Tween Value(const Living* owner, ::Colour from, ::Colour to, float seconds, Step step) {
    return Make(owner, seconds, std::make_unique<Steps<::Colour, Step>>(from, to, std::move(step)));
  }

  // --- how it runs; best said at once, though speed may change at any time
  Tween Ease(Curve curve) const;
  Tween Delay(float seconds) const;
  Tween Relative() const;                // `to` is added to where it starts
  Tween Loop(int times = -1) const;      // -1 is for ever
  Tween PingPong(int times = -1) const;  // there is one, back another
  Tween Speed(float factor) const;       // 0 holds it
  Tween RealTime() const;                // whatever the game's time scale

  // --- what happens meanwhile, as long as `owner` lives
  Tween OnStart(const Living* owner, std::function<void()> handler) const;  // after the delay
  Tween OnStep(const Living* owner, std::function<void()> handler) const;
  Tween OnComplete(const Living* owner, std::function<void()> handler) const;

  bool IsRunning() const;  // or waiting out its delay
  void Kill() const;       // stays where it is; OnComplete isn't called
  void Complete() const;   // jumps to the end, which is that of this round when it loops for ever
  // All that move this object, or component, or were started with it as owner.
  static void Kill(const Living* target);
  static void Complete(const Living* target);
  static bool IsMoving(const Living* target);

  // What a tween does to its target; `amount` runs from 0 to 1 and may leave that range.
  class Motion {
   public:
    virtual ~Motion() = default;
    virtual Curve NaturalEase() const { return ::Ease::QuadOut; }
    virtual void Begin(bool /*relative*/) {}
    virtual void Show(float amount) = 0;
    virtual void Abandon() {}  // killed on the way
  };

 protected:
  static Tween Make(const Living* target, float seconds, std::unique_ptr<Motion> motion);

  Ref<Playing> playing_;

 private:
  friend class Sequence;
  template <class T, class Step>
  class Steps final : public Motion {
   public:
    Steps(T from, T to, Step step) : from_(from), to_(to), step_(std::move(step)) {}
    void Show(float amount) override { step_(Lerp(from_, to_, amount)); }

   private:
    T from_, to_;
    Step step_;
  };
};

// Waits in a routine until a tween is over or killed.
RoutineWait Finished(Tween tween);
