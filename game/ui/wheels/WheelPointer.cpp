// The tongue above a wheel: each peg that passes drags it aside and lets it snap back with a tick.
// The pegs stand between the wedges, one of which is under it while the wheel is unturned.
#include <algorithm>
#include <cmath>
#include <string>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"

class WheelPointer : public Component {
 public:
  static void Describe(ClassTable<WheelPointer>& t) {
    t.Field("wheel", &WheelPointer::wheel).Field("pegs", &WheelPointer::pegs);
    t.Field("swing", &WheelPointer::swing).Field("sound", &WheelPointer::sound, "sound");
  }

  Ref<Object> wheel;
  int pegs = 12;
  float swing = 26;  // degrees
  std::string sound;

  void OnEnabled() override { turn_ = wheel ? wheel->Turn().z : 0; }

  void OnLateFrame() override {
    constexpr float kStiffness = 900, kDamping = 22, kShortestTick = 0.045f;
    if (!wheel) return;
    const float before = std::exchange(turn_, wheel->Turn().z);
    const bool wasSet = std::abs(turn_ - before) > 90;  // no wheel is that fast
    if (!wasSet && Wedge(turn_) != Wedge(before)) {
      bend_ = turn_ > before ? -swing : swing;
      speed_ = 0;
      if (!sound.empty() && Time::Now() - ticked_ > kShortestTick) {
        ticked_ = Time::Now();
        Sound::Play(sound, {.pitch = {0.95f, 1.05f}});
      }
    } else {
      const float step = std::min(Time::Delta(), Time::kStep);
      speed_ -= (kStiffness * bend_ + kDamping * speed_) * step;
      bend_ += speed_ * step;
    }
    Owner()->SetTurn(bend_);
  }

 private:
  long Wedge(float turn) const { return std::lround(turn * pegs / 360); }

  float turn_ = 0, bend_ = 0, speed_ = 0;
  double ticked_ = 0;
};
REGISTER_COMPONENT(WheelPointer, Component)
