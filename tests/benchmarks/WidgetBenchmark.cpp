#include <benchmark/benchmark.h>

#include "runtime/draw/Screen.h"
#include "runtime/scene/Frame.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

namespace {

// 3,000 objects in groups of ten; two of each group are widgets, without a picture, so that only the
// walk counts.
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

}  // namespace
