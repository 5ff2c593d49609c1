/*
 * Maps progress from 0 to 1 onto eased progress. Evaluate settles the ends and Linear, splits the
 * ease's number into a family and a direction, and gets Out and InOut by mirroring what In
 * returns. Strength matters to Back and Elastic only, and 0 or less picks their default.
 */
#include "runtime/motion/Ease.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// The In form of each family; the others are made from it by mirroring.
enum class Family { Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };

float Bounce(float t) {  // falls onto 1 and bounces there, ever lower
  constexpr float kFall = 7.5625f;
  struct Arc {
    // In units of 1/2.75: where the arc ends and where its lowest point lies; `low` is the value
    // there. The second arc sinks to 0.75 at 1.5 and is back at 1 at 2.
    float end, middle, low;
  };
  for (Arc arc : {Arc{1, 0, 0}, Arc{2, 1.5f, 0.75f}, Arc{2.5f, 2.25f, 0.9375f}}) {
    if (t >= arc.end / 2.75f) continue;
    t -= arc.middle / 2.75f;
    return kFall * t * t + arc.low;
  }
  t -= 2.625f / 2.75f;
  return kFall * t * t + 0.984375f;
}

float In(Family family, float t, float strength) {
  switch (family) {
    case Family::Sine:
      return 1 - std::cos(t * kPi / 2);
    case Family::Quad:
      return t * t;
    case Family::Cubic:
      return t * t * t;
    case Family::Quart:
      return t * t * t * t;
    case Family::Quint:
      return t * t * t * t * t;
    case Family::Expo:
      // The power alone would start at 0.00098; the small term brings that close to 0 and vanishes
      // at 1.
      return std::pow(2.f, 10 * (t - 1)) - 0.001f * (1 - t);
    case Family::Circ:
      return 1 - std::sqrt(1 - t * t);
    case Family::Back: {
      float overshoot = strength > 0 ? strength : 1.70158f;
      // Runs below 0 first: about -0.088 at 0.5 with the default.
      return t * t * ((overshoot + 1) * t - overshoot);
    }
    case Family::Elastic: {
      // The length of one swing, in units of t.
      float wave = strength > 0 ? strength : 0.3f;
      return -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1 - wave / 4) * 2 * kPi / wave);
    }
    case Family::Bounce:
      return 1 - Bounce(1 - t);
  }
  return t;
}

}  // namespace

float Evaluate(Ease ease, float t, float strength) {
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::Linear) return t;
  // Relies on the order of Ease: Linear is 0, then In, Out and InOut of each family, in Family's
  // order. A value of 5 gives index 4: family 1, Quad, and remainder 1, Out.
  int index = static_cast<int>(ease) - 1;
  auto family = static_cast<Family>(index / 3);
  switch (index % 3) {
    case 0:
      return In(family, t, strength);
    case 1:
      return 1 - In(family, 1 - t, strength);
    default:
      // Two half-size copies that meet at 0.5. Quad gives 0.125 at 0.25 and 0.875 at 0.75.
      return t < 0.5f ? In(family, 2 * t, strength) / 2 : 1 - In(family, 2 - 2 * t, strength) / 2;
  }
}
