#include <benchmark/benchmark.h>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"

namespace {

class Spinner : public Component {
 public:
  void OnFrame() override { Owner()->SetTurn(Owner()->Turn().z + 1); }
};
REGISTER_COMPONENT(Spinner, Component)

Object* Crowd(long count) {
  Object* crowd = Object::Make("Crowd");
  for (long i = 0; i < count; ++i) Object::Make("Spinner", crowd)->Add<Spinner>();
  return crowd;
}

void FrameOfObjects(benchmark::State& state) {
  Frame::Reset();
  Crowd(state.range(0));
  for (auto _ : state) Frame::Step();
  Frame::Reset();
}
BENCHMARK(FrameOfObjects)->Arg(2000)->Unit(benchmark::kMicrosecond);

void SwitchObjectsOffAndOn(benchmark::State& state) {
  Frame::Reset();
  Object* crowd = Crowd(state.range(0));
  for (auto _ : state) {
    crowd->SetActive(false);
    crowd->SetActive(true);
    Frame::Step();
  }
  Frame::Reset();
}
BENCHMARK(SwitchObjectsOffAndOn)->Arg(2000)->Arg(10000)->Unit(benchmark::kMicrosecond);

void MakeAndDestroyObjects(benchmark::State& state) {
  Frame::Reset();
  for (auto _ : state) {
    Crowd(state.range(0))->DestroyNow();
    Frame::Step();
  }
  Frame::Reset();
}
BENCHMARK(MakeAndDestroyObjects)->Arg(2000)->Arg(10000)->Unit(benchmark::kMicrosecond);

void FindByType(benchmark::State& state) {
  Frame::Reset();
  Crowd(2000);
  for (auto _ : state) benchmark::DoNotOptimize(Scenes::Find<Spinner>());
  Frame::Reset();
}
BENCHMARK(FindByType);

}  // namespace
