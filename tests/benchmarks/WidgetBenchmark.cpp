#include <benchmark/benchmark.h>

#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

namespace {

// 3,000 objects in groups of ten; two of each group are widgets, without a picture, so that only
// the walk counts.
void MakeScene() {
  Frame::Reset();
  for (int group = 0; group < 300; ++group) {
    Object* parent = Object::Make("Group");
    parent->SetPosition(Vec2{group * 3.f, 0});
    for (int i = 0; i < 9; ++i) {
      Object* child = Object::Make("Part", parent);
      if (i < 2) child->Add<Sprite>()->depth = i;
    }
  }
}

void BM_DrawScene(benchmark::State& state) {
  MakeScene();
  Screen screen(1280, 720);
  screen.Begin();
  for (auto _ : state) SceneView::Draw(screen);
  Frame::Reset();
}
BENCHMARK(BM_DrawScene)->Unit(benchmark::kMicrosecond);

void BM_WidgetAt(benchmark::State& state) {
  MakeScene();
  for (auto _ : state) benchmark::DoNotOptimize(SceneView::WidgetAt({640, 360}));
  Frame::Reset();
}
BENCHMARK(BM_WidgetAt)->Unit(benchmark::kMicrosecond);

// The showroom as it moves, in a window without a graphics card: one frame of the game and its
// picture.
void BM_SampleScreen(benchmark::State& state) {
  Stage stage(1280, 720);
  stage.OpenScene("Sample");
  stage.Wait(2);
  Screen screen(1280, 720);
  for (auto _ : state) {
    stage.Step();
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
  }
}
BENCHMARK(BM_SampleScreen)->Unit(benchmark::kMillisecond);

}  // namespace
