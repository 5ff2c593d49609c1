#pragma once
// Many small pictures that are thrown out, fall and fade: coins, confetti, sparkles, dust.
//
//   <Particles pictures="ui/coin" bursts="0 30" duration="1" loop="false"
//              direction="90" spread="40" startSpeed="900 1300" startSize="50 80"
//              life="1.5 2" gravity="0 -1800" flip="1 3"/>
//
// assets/templates/effects has ready ones; one without pictures conducts those below it. Angles are
// in degrees, 0 to the right and 90 up; sizes in units of the screen. `colour` and `alpha` tint all
// that is there, `startColour` what comes.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/draw/Picture.h"
#include "runtime/motion/Curve.h"
#include "runtime/motion/Gradient.h"
#include "runtime/motion/Range.h"
#include "runtime/widgets/Widget.h"

enum class Blend;

NAMED_ENUM(ParticleShape, Point, Line, Circle, Rectangle)

struct Particle {
  Vec2 position;  // in the object's space, or in the world's when the particles stay there
  Vec2 velocity;
  float size = 0;             // at the start; `sizeOverLife` multiplies it
  float turn = 0, spin = 0;   // degrees, and a second
  float flip = 0, flips = 0;  // tumbling as a coin does: rounds, and a second
  float life = 1, left = 1;   // seconds; none left ends it
  Colour colour;
  int picture = 0;
};

class Particles : public Widget {
 public:
  static void Describe(ClassTable<Particles>& t);
  void OnEnabled() override;
  void OnDisabled() override;
  void Draw(Canvas& canvas) override;

  // --- when they come
  float rate = 0;  // a second
  struct Burst {   // "time count" or "time least most", several separated by commas
    float time = 0;
    Range count;
  };
  std::vector<Burst> bursts;
  float duration = 1;  // of one round
  bool loop = true;
  bool playOnEnable = true;
  bool prewarm = false;  // starts as if it had been playing for long
  bool emits = true;     // off: plays on, and nothing new comes
  int maximum = 1000;    // alive at once
  float simulationSpeed = 1;

  // --- where, and how thrown. A circle throws outwards, the others in `direction`.
  ParticleShape shape = ParticleShape::Point;
  Vec2 area;          // of a rectangle; x is a line's length, or a circle's width
  bool edge = false;  // only from the outline of a circle or rectangle
  float direction = 90, spread = 360;
  Range startSpeed{100}, startSize{40}, startTurn, spin, flip;
  Colour startColour;
  Range life{1};
  bool inWorld = false;  // they stay behind when the object moves

  // --- what becomes of them
  Vec2 gravity;
  float drag = 0;  // the part of its speed that a particle loses a second
  Curve sizeOverLife{std::vector<Curve::Key>{{0, 1}}};
  Gradient colourOverLife;
  float thickness = 0;  // of one that flips, as a part of its size: coins have a rim
  Blend blend{};        // Add makes light
  const std::vector<std::string>& Pictures() const { return names_; }
  void SetPictures(const std::vector<std::string>& names);  // each particle draws one of them

  // Those on the objects below play, stop and end with it, or not.
  void Play() { ForAllBelow(&Particles::PlayAlone); }
  void Stop() { ForAllBelow(&Particles::StopAlone); }  // what is in the air goes on
  void Clear() { ForAllBelow(&Particles::ClearAlone); }
  void PlayAlone();  // from the start of a round
  void StopAlone() { playing_ = false; }
  void ClearAlone() { live_.clear(); }
  void Emit(int count);  // now, playing or not
  void EmitAt(Vec3 world, int count = 1);

  bool IsPlaying() const { return playing_; }  // until the last one of the last round is gone
  bool IsAlive() const;  // playing or with something in the air, here or below
  int Count() const { return static_cast<int>(live_.size()); }
  std::vector<Particle>& Live() { return live_; }  // to read and change, until the next frame

 private:
  template <class>
  friend class Advancing;
  void ForAllBelow(void (Particles::*work)());
  void Advance();
  void Go(float seconds);
  void EmitFor(float seconds);
  void Move(float seconds);
  void Add(std::optional<Vec2> at, float age);

  std::vector<std::string> names_;
  std::vector<Picture> pictures_;
  std::vector<Particle> live_;
  float time_ = 0, due_ = 0, fan_ = 0;
  bool playing_ = false, fresh_ = false, joined_ = false;
};

template <>
struct TextForm<Particles::Burst> {
  static std::optional<Particles::Burst> Read(std::string_view text);
  static std::string Write(const Particles::Burst& burst);
};
