/*
 * Simulates a swarm of particles held in live_ and draws it. Advance scales the frame's time and
 * passes it to Go, which first moves what is alive and then lets EmitFor add what bursts and rate
 * bring. Add is the one place where particles are made, also for Emit and EmitAt, and it drops
 * them once `maximum` is reached. Draw makes two triangles of each visible particle and hands them
 * to the canvas picture by picture.
 */
#include "runtime/motion/Particles.h"

#include <algorithm>
#include <cmath>

#include "core/Text.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Advancing.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(Particles, Widget)
void Particles::Describe(ClassTable<Particles>& t) {
  // Goes through the setter, because names_ alone draws nothing: the pictures have to be looked up
  // as well.
  t.Field("pictures", &Particles::Pictures, &Particles::SetPictures)
      .Field("blend", &Particles::blend);
  t.Field("rate", &Particles::rate).Field("bursts", &Particles::bursts);
  t.Field("duration", &Particles::duration).Field("loop", &Particles::loop);
  t.Field("playOnEnable", &Particles::playOnEnable).Field("prewarm", &Particles::prewarm);
  t.Field("emits", &Particles::emits).Field("maximum", &Particles::maximum);
  t.Field("simulationSpeed", &Particles::simulationSpeed).Field("inWorld", &Particles::inWorld);
  t.Field("shape", &Particles::shape)
      .Field("area", &Particles::area)
      .Field("edge", &Particles::edge);
  t.Field("direction", &Particles::direction).Field("spread", &Particles::spread);
  t.Field("startSpeed", &Particles::startSpeed).Field("startSize", &Particles::startSize);
  t.Field("startTurn", &Particles::startTurn).Field("startColour", &Particles::startColour);
  t.Field("spin", &Particles::spin).Field("flip", &Particles::flip).Field("life", &Particles::life);
  t.Field("thickness", &Particles::thickness);
  t.Field("gravity", &Particles::gravity).Field("drag", &Particles::drag);
  t.Field("sizeOverLife", &Particles::sizeOverLife);
  t.Field("colourOverLife", &Particles::colourOverLife);
  t.Call("Play", &Particles::Play).Call("Stop", &Particles::Stop).Call("Clear", &Particles::Clear);
  t.Call("PlayAlone", &Particles::PlayAlone).Call("StopAlone", &Particles::StopAlone);
  t.Call("Emit", &Particles::Emit);
}

namespace {

constexpr float kDegree = 3.14159265f / 180;

Vec2 Towards(float degrees) { return {std::cos(degrees * kDegree), std::sin(degrees * kDegree)}; }

// After the clips, so that what is thrown starts where its object is seen.
Advancing<Particles> systems(Frame::Phase::Clips);

}  // namespace

void Particles::SetPictures(const std::vector<std::string>& names) {
  names_ = names;
  pictures_.clear();
  // pictures_ runs parallel to names_. Particles store an index into it, so those alive whose
  // index lies beyond a shorter new list are no longer drawn.
  for (const std::string& name : names) pictures_.push_back(Picture::Find(name));
}

void Particles::ForAllBelow(void (Particles::*work)()) {
  for (Particles* each : Owner()->GetAllBelow<Particles>(Inactive::Include)) (each->*work)();
}

bool Particles::IsAlive() const {
  auto all = Owner()->GetAllBelow<Particles>();
  return std::ranges::any_of(all, [](auto* each) { return each->playing_ || each->Count() > 0; });
}

void Particles::OnEnabled() {
  systems.Join(this);
  // Starts only itself; those below follow their own playOnEnable.
  if (playOnEnable) PlayAlone();
}

void Particles::OnDisabled() {
  playing_ = false;
  live_.clear();
}

void Particles::PlayAlone() {
  // fresh_ lets the first step include bursts at time 0. Particles still in the air from before
  // are kept.
  playing_ = fresh_ = true;
  time_ = due_ = 0;
  if (!prewarm || !loop) return;
  // After the longest life as many die as are born, so more steps would change little. A life of 2
  // takes about 40 steps.
  for (float passed = 0; passed < life.high; passed += 0.05f) Go(0.05f);
}

void Particles::Advance() {
  // Goes on after a stop until the last particle has gone.
  if (playing_ || !live_.empty()) Go(Time::Delta() * simulationSpeed);
}

void Particles::Go(float seconds) {
  if (seconds <= 0) return;
  // Moves before emitting, since Add already carries new ones along by their age; the other way
  // round they would move twice.
  Move(seconds);
  if (playing_) EmitFor(seconds);
}

void Particles::EmitFor(float seconds) {
  // Bursts fire when later than `from` and no later than `to`, so each fires once a round. -1 lets
  // those at 0 in.
  float from = std::exchange(fresh_, false) ? -1 : time_;
  time_ += seconds;
  float to = loop ? time_ : std::min(time_, duration);
  Random& random = Random::Looks();
  auto burst = [&](float after, float until) {
    for (const Burst& each : bursts) {
      if (!emits || each.time <= after || each.time > until) continue;
      Emit(static_cast<int>(std::lround(each.count.Draw(random))));
    }
  };
  float ends = duration;
  // One step may cross the end of a round, even several times. With duration 1, going from 0.9 by
  // 0.3 fires the bursts after 0.9 up to 1, then those from 0 to 0.2. A duration of 0 would never
  // leave this loop, hence the test.
  while (loop && duration > 0 && time_ >= ends) {
    burst(from, ends);
    from = -1;
    time_ -= duration;
    to = time_;
  }
  burst(from, to);
  bool over = !loop && time_ >= duration;
  if (emits && !over) {
    // The fraction is carried over: a rate of 30 at 60 frames a second adds 0.5 each time, one
    // particle every second frame.
    due_ += rate * seconds;
    // A random age within the step spreads them along their way instead of in clumps.
    for (; due_ >= 1; --due_) Add(std::nullopt, random.Range(0, seconds));
  }
  // Tested after the bursts, so one at the very end still keeps it playing.
  if (over && live_.empty()) playing_ = false;
}

void Particles::Emit(int count) {
  while (count-- > 0) Add(std::nullopt, 0);
}

void Particles::EmitAt(Vec3 world, int count) {
  // Add takes `at` as it is, so it must already be in the space where the particles live.
  Vec2 at = inWorld ? world.XY() : Owner()->ToLocal(world).XY();
  while (count-- > 0) Add(at, 0);
}

void Particles::Add(std::optional<Vec2> at, float age) {
  if (Count() >= maximum) return;
  Random& random = Random::Looks();
  Vec2 place;
  // Steps of the golden ratio fan out evenly, however few there are.
  fan_ = std::fmod(fan_ + 0.618034f + random.Range(-0.04f, 0.04f), 1.f);
  // With direction 90 and spread 40 the angles run from 70 to 110.
  float angle = direction + spread * (fan_ - 0.5f);
  switch (shape) {
    case ParticleShape::Point:
      break;
    case ParticleShape::Line:
      place.x = random.Range(-0.5f, 0.5f) * area.x;
      break;
    case ParticleShape::Circle:
      angle = fan_ * 360;
      // The root makes up for outer rings being larger; without it particles would crowd in the
      // middle. A draw of 0.25 lands at half the radius.
      place = Towards(angle) * (area.x / 2 * (edge ? 1 : std::sqrt(random.Range(0, 1))));
      break;
    case ParticleShape::Rectangle: {
      place = {random.Range(-0.5f, 0.5f) * area.x, random.Range(-0.5f, 0.5f) * area.y};
      if (!edge) break;
      // For 300 by 100, three of four land on the two long sides.
      float side = random.Range(0, area.x + area.y);  // a long side gets more
      float end = random.Next(2) == 0 ? -0.5f : 0.5f;
      if (side < area.x)
        place.y = end * area.y;
      else
        place.x = end * area.x;
      break;
    }
  }
  Particle& made = live_.emplace_back();
  made.velocity = Towards(angle) * startSpeed.Draw(random);
  made.size = startSize.Draw(random);
  made.turn = startTurn.Draw(random);
  made.spin = spin.Draw(random);
  made.flips = flip.Draw(random);
  made.flip = made.flips != 0 ? random.Range(0, 1) : 0;
  // Kept above 0 because Draw divides by it.
  made.life = std::max(0.001f, life.Draw(random));
  made.left = made.life - age;
  made.colour = startColour;
  made.picture = random.Next(static_cast<int>(pictures_.size()));
  // Once released they ignore their object, so its place, rotation and scale are applied here,
  // once.
  if (inWorld) {
    const Affine& world = Owner()->World();
    place = world.Point(place).XY();
    made.velocity = world.Vector(made.velocity).XY();
    made.size *= world.x.Length();
  }
  made.position = at.value_or(place) + made.velocity * age;
}

void Particles::Move(float seconds) {
  Vec2 pull = gravity * seconds;
  // The power makes drag independent of the frame rate: at 0.5, two steps of half a second each
  // keep 0.707 of the speed, together half.
  float keep = drag > 0 ? std::pow(std::max(0.f, 1 - drag), seconds) : 1;
  for (Particle& each : live_) {
    each.left -= seconds;
    each.velocity = (each.velocity + pull) * keep;
    each.position = each.position + each.velocity * seconds;
    each.turn += each.spin * seconds;
    each.flip += each.flips * seconds;
  }
  std::erase_if(live_, [](const Particle& each) { return each.left <= 0; });
}

void Particles::Draw(Canvas& canvas) {
  if (live_.empty() || pictures_.empty()) return;
  // Shared by all systems and cleared for each picture, so its memory is reused.
  static std::vector<Canvas::Corner> corners;
  for (std::size_t picture = 0; picture < pictures_.size(); ++picture) {
    Vec2 natural = pictures_[picture].Size();
    if (natural.x <= 0 || natural.y <= 0) continue;
    // Told in units of the picture drawn at its usual size, so that the canvas takes one that is
    // about as large as it shows.
    float unit =
        std::max(0.01f, (startSize.low + startSize.high) / 2 / std::max(natural.x, natural.y));
    Affine place = inWorld ? Affine() : Owner()->World();
    // Positions and sizes below are divided by `unit`, which this cancels. A picture 200 wide with
    // sizes 50 to 80 has unit 0.325; a size of 65 is then told as 200.
    place.x = place.x * unit;
    place.y = place.y * unit;
    corners.clear();
    for (const Particle& each : live_) {
      if (each.picture != static_cast<int>(picture)) continue;
      float age = 1 - each.left / each.life;
      Colour tone = each.colour * colourOverLife.At(age) * colour;
      float size = each.size * sizeOverLife.At(age) / unit;
      if (tone.a <= 0 || size <= 0) continue;
      // The longer side gets the size: 200 by 100 at size 50 has halves of 25 and 12.5.
      Vec2 half = natural * (size / std::max(natural.x, natural.y) / 2);
      Vec2 along = Towards(each.turn), up{-along.y, along.x}, at = each.position / unit;
      auto add = [&](Vec2 centre, Colour paint) {
        Vec2 x = along * half.x, y = up * half.y;
        Canvas::Corner quad[4] = {{centre - x - y, {0, 0}, paint},
                                  {centre + x - y, {1, 0}, paint},
                                  {centre + x + y, {1, 1}, paint},
                                  {centre - x + y, {0, 1}, paint}};
        for (int corner : {0, 1, 2, 0, 2, 3}) corners.push_back(quad[corner]);
      };
      if (each.flips != 0) {  // from the side it shows its rim, and is a little in the shade
        Vec2 tilt = Towards(each.flip * 360);
        float facing = std::abs(tilt.x), light = 0.8f + 0.2f * facing;
        // Edge on, a sliver of 12% remains, so that it doesn't blink out.
        half.y *= std::max(0.12f, facing);
        // The rim goes in before the face, which then covers it. It shifts furthest edge on: by 5
        // for thickness 0.1 and size 50.
        if (thickness > 0) {
          add(at - up * (tilt.y * (tilt.x < 0 ? -1.f : 1.f) * thickness * size),
              tone * Colour{0.72f, 0.5f, 0.36f, 1});
        }
        tone = tone * Colour{light, light, light, 1};
      }
      add(at, tone);
    }
    if (!corners.empty()) canvas.DrawTriangles(pictures_[picture], place, corners, blend);
  }
}

std::optional<Particles::Burst> TextForm<Particles::Burst>::Read(std::string_view text) {
  text = Trim(text);
  // All after the first blank is the count: "0.5 10 20" is 10 to 20 at 0.5.
  std::size_t blank = std::min(text.find(' '), text.size());
  auto time = ParseFloat(text.substr(0, blank));
  auto count = TextForm<Range>::Read(text.substr(blank));
  return time && count ? std::optional(Particles::Burst{*time, *count}) : std::nullopt;
}

std::string TextForm<Particles::Burst>::Write(const Particles::Burst& burst) {
  return Str(burst.time, " ", TextForm<Range>::Write(burst.count));
}
