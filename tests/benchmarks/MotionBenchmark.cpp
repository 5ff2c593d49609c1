#include <benchmark/benchmark.h>

#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Object.h"

namespace {

void FrameOf500Particles(benchmark::State& state) {
  Frame::Reset();
  auto* particles = Object::Make("Fx")->Add<Particles>();
  particles->life = 1e6f;
  particles->flip = 1;
  particles->gravity = {0, -900};
  particles->Emit(500);
  for (auto _ : state) Frame::Step();
  Frame::Reset();
}
BENCHMARK(FrameOf500Particles);

void FrameOf500Tweens(benchmark::State& state) {
  Frame::Reset();
  for (int i = 0; i < 500; ++i) {
    Tween::Move(Object::Make("Coin"), Vec2{100, 100}, 1).Ease(Ease::BackOut).PingPong();
  }
  for (auto _ : state) Frame::Step();
  Frame::Reset();
}
BENCHMARK(FrameOf500Tweens);

}  // namespace
