/*
 * Makes tweens and runs them. A factory such as Move builds a Motion, which knows how to show an
 * amount from start to end, and Make wraps it in a Playing that the list `playing` owns until it
 * is over or a sequence takes it as a part. The Tween handed back merely refers to that Playing,
 * and the setters write straight into it. Once a frame Advance moves what is in the list and then
 * clears out what has ended. Kill, Complete and IsMoving for a target search the same list, down
 * into the parts of sequences.
 */
#include "runtime/motion/Tween.h"

#include <algorithm>

#include "core/Random.h"
#include "runtime/motion/MovingField.h"
#include "runtime/motion/Playing.h"
#include "runtime/motion/Route.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Signal.h"
#include "runtime/scene/Time.h"

namespace {

// A slot is null after Take has moved its tween into a sequence. It stays until Advance tidies up,
// so that indices hold while the list is being walked.
std::vector<std::unique_ptr<Playing>> playing;  // in the order of their start

void Advance() {
  // What starts meanwhile moves from the next frame on.
  for (std::size_t i = 0, count = playing.size(); i < count; ++i) {
    // A handler may start a tween and make the list grow, which moves the slots but not the
    // Playing behind them; hence the plain pointer and the index.
    Playing* tween = playing[i].get();
    if (!tween) continue;
    try {
      tween->Advance(tween->realTime ? Time::kStep : Time::Delta());
    } catch (...) {
      LogHandlerError("a tween");
      // A handler that throws costs its own tween, and the rest still move in this frame.
      tween->End();
    }
  }
  // Freed in one go after the list is in order again: a handler's last breath may start a tween.
  std::vector<std::unique_ptr<Playing>> over;
  for (auto& tween : playing) {
    if (tween && tween->over) over.push_back(std::move(tween));
  }
  std::erase(playing, nullptr);
}
// Set up before main: the comma runs the registration and gives the constant its value.
[[maybe_unused]] const bool joined = (Frame::At(Frame::Phase::Tweens, Advance), true);

template <class Work>
void ForEach(const Living* target, Work&& work) {
  auto visit = [&](auto& self, Playing* tween) -> void {
    // A sequence that serves the target itself is handled as a whole and its parts aren't visited.
    // Otherwise the search goes inside, so that killing one object's movement can leave the
    // sequence around it running.
    if (tween->Serves(target)) return work(tween);
    for (std::size_t i = 0; i < tween->parts.size(); ++i) self(self, tween->parts[i].tween.get());
  };
  // `count` keeps out tweens that `work` starts; the second test holds should the list have become
  // shorter meanwhile.
  for (std::size_t i = 0, count = playing.size(); i < count && i < playing.size(); ++i) {
    if (playing[i]) visit(visit, playing[i].get());
  }
}

// --- places, turns and sizes

enum class Pose { Position, WorldPosition, Turn, Scale };

Vec3 Get(const Object* object, Pose pose) {
  switch (pose) {
    case Pose::Position:
      return object->Position();
    case Pose::WorldPosition:
      return object->WorldPosition();
    case Pose::Turn:
      return object->Turn();
    case Pose::Scale:
      return object->Scale();
  }
  return {};
}

void Set(Object* object, Pose pose, Vec3 value) {
  switch (pose) {
    case Pose::Position:
      return object->SetPosition(value);
    case Pose::WorldPosition:
      return object->SetWorldPosition(value);
    case Pose::Turn:
      return object->SetTurn(value);
    case Pose::Scale:
      return object->SetScale(value);
  }
}

struct Axes {
  bool x = true, y = true, z = true;
};

class PoseMotion final : public Tween::Motion {
 public:
  PoseMotion(Object* object, Pose pose, Vec3 to, Axes axes = {})
      : object_(object), pose_(pose), axes_(axes), to_(to) {}
  void Begin(bool relative) override {
    // The start is read here and not in the constructor, so a movement sets out from wherever the
    // object has got to by then. When relative, a start of 100 and a `to` of 50 end at 150.
    from_ = Get(object_, pose_);
    if (relative) to_ = from_ + to_;
  }
  void Show(float amount) override {
    if (!object_) return;
    // The present pose is read afresh so that axes left out keep their value: MoveX and MoveY can
    // run on one object together, neither undoing the other.
    Vec3 now = Get(object_, pose_), next = Lerp(from_, to_, amount);
    Set(object_, pose_,
        {axes_.x ? next.x : now.x, axes_.y ? next.y : now.y, axes_.z ? next.z : now.z});
  }

 private:
  Ref<Object> object_;
  Pose pose_;
  Axes axes_;
  Vec3 from_, to_;
};

class PathMotion final : public Tween::Motion {
 public:
  PathMotion(Object* object, Pose pose, std::span<const Vec3> points, bool smooth)
      : object_(object), pose_(pose), smooth_(smooth), points_(points.begin(), points.end()) {}
  void Begin(bool relative) override {
    Vec3 from = Get(object_, pose_);
    if (relative) {
      for (Vec3& point : points_) point = from + point;
    }
    // The route has to start where the object stands, or it would jump to the first point. If that
    // is the first point already, a second copy isn't added.
    if (points_.empty() || points_.front() != from) points_.insert(points_.begin(), from);
    route_ = Route(std::move(points_), smooth_);
  }
  void Show(float amount) override {
    if (object_) Set(object_, pose_, route_.At(amount));
  }

 private:
  Ref<Object> object_;
  Pose pose_;
  bool smooth_;
  std::vector<Vec3> points_;
  Route route_;
};

// Adds to the pose whatever else moves it, and takes back what it added.
class OffsetMotion : public Tween::Motion {
 public:
  OffsetMotion(Object* object, Pose pose) : object_(object), pose_(pose) {}
  // The swings shape their own course; a gentle end would stretch the last of them.
  Curve NaturalEase() const final { return Ease::Linear; }
  void Show(float amount) final { Put(Offset(amount)); }
  // Taking the offset back to zero leaves what other movements did in the meantime.
  void Abandon() final { Put({}); }

 protected:
  virtual Vec3 Offset(float amount) const = 0;

 private:
  void Put(Vec3 offset) {
    if (!object_ || offset == offset_) return;
    // Just the difference is added. If 5 was added before and 8 is due now, the pose moves by 3,
    // and a movement running beside it is kept.
    Set(object_, pose_, Get(object_, pose_) + (offset - offset_));
    offset_ = offset;
  }
  Ref<Object> object_;
  Pose pose_;
  Vec3 offset_;
};

class Punch final : public OffsetMotion {
 public:
  // Ten a second for half a second gives floor(5) - 1 = 4 half swings, to alternate sides; there
  // is at least one, as Offset divides by the number.
  Punch(Object* object, Pose pose, Vec3 by, float seconds, int vibrato, float elasticity)
      : OffsetMotion(object, pose),
        by_(by),
        elasticity_(elasticity),
        swings_(std::max(1.f, std::floor(static_cast<float>(vibrato) * seconds) - 1)) {}

 protected:
  Vec3 Offset(float amount) const override {
    // No offset at either end, so that a finished punch leaves the pose as it found it.
    if (amount <= 0 || amount >= 1) return {};
    float swing = std::floor(amount * swings_);  // each smaller than the one before
    // With 4 swings and an amount of 0.375, the place is 1.5 and `swing` is 1. The sine is -1 and
    // the fading 0.75, so the height is -0.75; an elasticity of 0.5 halves that again.
    float height = std::sin(amount * swings_ * 3.14159265f) * (1 - swing / swings_);
    return by_ * (height < 0 ? height * elasticity_ : height);
  }

 private:
  Vec3 by_;
  float elasticity_, swings_;
};

class Shake final : public OffsetMotion {
 public:
  Shake(Object* object, Pose pose, Vec3 strength, float seconds, int vibrato, bool fadeOut)
      : OffsetMotion(object, pose), strength_(strength), fadeOut_(fadeOut) {
    // Offset blends between two neighbours and subtracts 2 from the size, so there must be at
    // least two kicks.
    auto count = static_cast<std::size_t>(std::max(2.f, static_cast<float>(vibrato) * seconds));
    Random& random = Random::Looks();
    float angle = random.Range(0, 6.2831853f);
    for (std::size_t i = 0; i < count; ++i) {
      // x and y lie on a circle of radius 1 and z switches between 1 and -1; the strength for each
      // axis is multiplied in later.
      kicks_.push_back({std::cos(angle), std::sin(angle), i % 2 == 0 ? 1.f : -1.f});
      angle += 3.14159265f + random.Range(-1.5f, 1.5f);  // roughly to the other side
    }
    // Resting first and last kicks let the shake set out from the pose and come back to it without
    // a jump.
    kicks_.front() = kicks_.back() = {};
  }

 protected:
  Vec3 Offset(float amount) const override {
    if (amount <= 0 || amount >= 1) return {};
    // With 5 kicks, an amount of 0.3 lies at 1.2: a fifth of the way from kick 1 to kick 2.
    float at = amount * static_cast<float>(kicks_.size() - 1);
    // An amount just below 1 can round up to the last kick, which has no next one to blend with.
    auto i = std::min(static_cast<std::size_t>(at), kicks_.size() - 2);
    Vec3 kick = Lerp(kicks_[i], kicks_[i + 1], at - static_cast<float>(i));
    return Vec3(kick.x * strength_.x, kick.y * strength_.y, kick.z * strength_.z) *
           (fadeOut_ ? 1 - amount : 1);
  }

 private:
  Vec3 strength_;
  bool fadeOut_;
  std::vector<Vec3> kicks_;
};

// --- described fields

class FieldMotion final : public Tween::Motion {
 public:
  FieldMotion(MovingField field, MovingField::Numbers to) : field_(field), to_(to) {}
  void Begin(bool relative) override {
    from_ = field_.Get();
    // `relative` sits in the loop's condition: without it the loop ends before its first step and
    // `to_` stays absolute.
    for (std::size_t i = 0; i < 4 && relative; ++i) to_[i] += from_[i];
  }
  void Show(float amount) override {
    MovingField::Numbers now;
    for (std::size_t i = 0; i < 4; ++i) now[i] = Lerp(from_[i], to_[i], amount);
    field_.Set(now);
  }

 private:
  MovingField field_;
  MovingField::Numbers from_{}, to_;
};

// None without such a field: the tween then only takes its time, and nobody waits for ever.
template <class Target>
std::unique_ptr<Tween::Motion> MoveField(Target* target, const char* name,
                                         const MovingField::Numbers& to) {
  // Without a target no field is looked up; Make then refuses the tween as well.
  MovingField field = target ? MovingField::Need(target, name) : MovingField();
  return field ? std::make_unique<FieldMotion>(field, to) : nullptr;
}

}  // namespace

std::unique_ptr<Playing> Playing::Take(Playing* tween) {
  // Searched from the back, where a tween made just now for a sequence is found at once. One that
  // already belongs to a sequence isn't in the list, so it gives null and can't be taken twice.
  for (std::size_t i = playing.size(); i-- > 0;) {
    if (playing[i].get() == tween) return std::move(playing[i]);
  }
  return nullptr;
}

Tween Tween::Make(const Living* target, float seconds, std::unique_ptr<Motion> motion) {
  Tween tween;
  // No target gives an empty handle, on which the setters, Kill and Complete do nothing, so a
  // chain of calls needs no check.
  if (!target) return tween;
  auto made = std::make_unique<Playing>(target, std::max(0.f, seconds));
  // The ease must be asked for before the motion is moved away below.
  if (motion) made->curve = motion->NaturalEase();
  made->motion = std::move(motion);
  tween.playing_ = made.get();
  playing.push_back(std::move(made));
  return tween;
}

// --- movements

Tween Tween::Move(Object* object, Vec2 to, float seconds) {
  // The Vec2 becomes a Vec3 whose z mustn't be applied; the axes hold it back.
  return Make(object, seconds,
              std::make_unique<PoseMotion>(object, Pose::Position, to, Axes{true, true, false}));
}
Tween Tween::Move(Object* object, Vec3 to, float seconds) {
  return Make(object, seconds, std::make_unique<PoseMotion>(object, Pose::Position, to));
}
Tween Tween::MoveX(Object* object, float to, float seconds) {
  return Make(
      object, seconds,
      std::make_unique<PoseMotion>(object, Pose::Position, Vec3(to, 0), Axes{true, false, false}));
}
Tween Tween::MoveY(Object* object, float to, float seconds) {
  return Make(
      object, seconds,
      std::make_unique<PoseMotion>(object, Pose::Position, Vec3(0, to), Axes{false, true, false}));
}
Tween Tween::MoveInWorld(Object* object, Vec3 to, float seconds) {
  return Make(object, seconds, std::make_unique<PoseMotion>(object, Pose::WorldPosition, to));
}
Tween Tween::Scale(Object* object, float to, float seconds) {
  return Scale(object, Vec3(to, to, to), seconds);
}
Tween Tween::Scale(Object* object, Vec3 to, float seconds) {
  return Make(object, seconds, std::make_unique<PoseMotion>(object, Pose::Scale, to));
}
Tween Tween::Turn(Object* object, float degrees, float seconds) {
  return Make(object, seconds,
              std::make_unique<PoseMotion>(object, Pose::Turn, Vec3(0, 0, degrees),
                                           Axes{false, false, true}));
}
Tween Tween::Turn(Object* object, Vec3 degrees, float seconds) {
  return Make(object, seconds, std::make_unique<PoseMotion>(object, Pose::Turn, degrees));
}

Tween Tween::Path(Object* object, std::span<const Vec3> points, float seconds, Way way) {
  return Make(object, seconds,
              std::make_unique<PathMotion>(object, Pose::Position, points, way == Way::Smooth));
}
Tween Tween::PathInWorld(Object* object, std::span<const Vec3> points, float seconds, Way way) {
  return Make(
      object, seconds,
      std::make_unique<PathMotion>(object, Pose::WorldPosition, points, way == Way::Smooth));
}

Tween Tween::PunchPosition(Object* object, Vec3 by, float seconds, int vibrato, float elasticity) {
  // The seconds go in twice: as the tween's time and, with `vibrato`, for the number of swings.
  return Make(object, seconds,
              std::make_unique<Punch>(object, Pose::Position, by, seconds, vibrato, elasticity));
}
Tween Tween::PunchScale(Object* object, Vec3 by, float seconds, int vibrato, float elasticity) {
  return Make(object, seconds,
              std::make_unique<Punch>(object, Pose::Scale, by, seconds, vibrato, elasticity));
}
Tween Tween::PunchTurn(Object* object, Vec3 by, float seconds, int vibrato, float elasticity) {
  return Make(object, seconds,
              std::make_unique<Punch>(object, Pose::Turn, by, seconds, vibrato, elasticity));
}

Tween Tween::ShakePosition(Object* object, Vec3 strength, float seconds, int vibrato,
                           bool fadeOut) {
  return Make(object, seconds,
              std::make_unique<Shake>(object, Pose::Position, strength, seconds, vibrato, fadeOut));
}
Tween Tween::ShakeTurn(Object* object, Vec3 strength, float seconds, int vibrato, bool fadeOut) {
  return Make(object, seconds,
              std::make_unique<Shake>(object, Pose::Turn, strength, seconds, vibrato, fadeOut));
}

Tween Tween::Alpha(Component* component, float to, float seconds) {
  return Make(component, seconds, MoveField(component, "alpha", {to}));
}
Tween Tween::Alpha(Object* object, float to, float seconds) {
  // The target is the object even where the field belongs to one of its components, so
  // Kill(object) finds this tween.
  return Make(object, seconds, MoveField(object, "alpha", {to}));
}
Tween Tween::Colour(Component* component, ::Colour to, float seconds) {
  return Make(component, seconds, MoveField(component, "colour", {to.r, to.g, to.b, to.a}));
}
Tween Tween::Colour(Object* object, ::Colour to, float seconds) {
  return Make(object, seconds, MoveField(object, "colour", {to.r, to.g, to.b, to.a}));
}

// --- how they run

Tween Tween::Ease(Curve curve) const {
  // Takes the place of the natural ease set in Make, for punches and shakes too.
  if (playing_) playing_->curve = std::move(curve);
  return *this;
}
Tween Tween::Delay(float seconds) const {
  if (playing_) playing_->delay = std::max(0.f, seconds);
  return *this;
}
Tween Tween::Relative() const {
  if (playing_) playing_->relative = true;
  return *this;
}
Tween Tween::Loop(int times) const {
  // Any negative number becomes -1, for ever, and 0 becomes 1, so a tween runs through at least
  // once.
  if (playing_) playing_->loops = times < 0 ? -1 : std::max(1, times);
  return *this;
}
Tween Tween::PingPong(int times) const {
  if (playing_) playing_->pingPong = true;
  return Loop(times);
}
Tween Tween::Speed(float factor) const {
  // 0 is the lowest, so a tween can be held but not sent backwards.
  if (playing_) playing_->speed = std::max(0.f, factor);
  return *this;
}
Tween Tween::RealTime() const {
  if (playing_) playing_->realTime = true;
  return *this;
}

static void AddHandler(Playing* tween, Playing::Moment moment, const Living* owner,
                       std::function<void()> handler) {
  // Handlers add up; a second OnComplete doesn't replace the first. Each has its own owner, which
  // needn't be the tween's target.
  if (tween) tween->handlers.push_back({moment, owner, std::move(handler)});
}
Tween Tween::OnStart(const Living* owner, std::function<void()> handler) const {
  AddHandler(playing_, Playing::Moment::Start, owner, std::move(handler));
  return *this;
}
Tween Tween::OnStep(const Living* owner, std::function<void()> handler) const {
  AddHandler(playing_, Playing::Moment::Step, owner, std::move(handler));
  return *this;
}
Tween Tween::OnComplete(const Living* owner, std::function<void()> handler) const {
  AddHandler(playing_, Playing::Moment::Complete, owner, std::move(handler));
  return *this;
}

// --- the end

bool Tween::IsRunning() const { return playing_ && playing_->target; }

void Tween::Kill() const {
  if (playing_) playing_->End();
}

static void CompleteNow(Playing* tween) {
  // With the target gone there is nothing to show, so it ends without Finish.
  if (!tween->target) return tween->End();
  // Handlers called on the way may free the tween, so Finish asks first whether it is still there.
  Ref<Playing> alive = tween;
  // An endless tween has no finite length to seek to. In round 2, counted from 0, it gets 3 loops,
  // and so ends with the round it is in; this must come before Length.
  if (tween->loops < 0) tween->loops = static_cast<int>(tween->round) + 1;
  tween->Seek(tween->Length());
  if (alive) tween->Finish();
}
void Tween::Complete() const {
  if (playing_) CompleteNow(playing_);
}

void Tween::Kill(const Living* target) {
  ForEach(target, [](Playing* tween) { tween->End(); });
}
void Tween::Complete(const Living* target) { ForEach(target, CompleteNow); }
bool Tween::IsMoving(const Living* target) {
  bool moving = false;
  ForEach(target, [&](Playing*) { moving = true; });
  // Null isn't moving, whatever the search turned up.
  return moving && target;
}

RoutineWait Finished(Tween tween) {
  // The handle is copied into the condition, so the caller's may go. A killed tween, or an empty
  // handle, lets the routine go on as well.
  return Until([tween] { return !tween.IsRunning(); });
}
