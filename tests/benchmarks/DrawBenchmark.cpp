#include <benchmark/benchmark.h>

#include <string>
#include <vector>

#include "runtime/draw/Canvas.h"
#include "runtime/draw/Screen.h"

// Frames at 1280x720 on one core, without a graphics card.
namespace {

struct Stage {
  Screen screen{1280, 720};
  int frame = 0;
  template <class Draw>
  void Run(benchmark::State& state, Draw draw) {
    auto show = [&] {
      screen.Begin();
      draw(screen.Look(screen.WholeView()), frame++);
      screen.End();
    };
    for (int i = 0; i < 20; i++) show();  // until all sizes are settled
    for (auto _ : state) show();
  }
};

void Text(Canvas& canvas, const std::string& text, const char* style, Vec2 at, float height) {
  const TextStyle& look = TextStyle::Find(style);
  TextBlock block = Canvas::LayOut(text, look, Align::Left);
  canvas.DrawText(block, look, {}, at, height, {});
}

void DrawMachine(Canvas& canvas, int frame, float spin) {
  canvas.Draw(Picture::Find("ui/night"), {}, {-1280, -720, 2560, 1440}, {});
  const char* symbols[] = {"ui/coin", "ui/star", "ui/gem", "ui/gem-red", "ui/lock"};
  canvas.PushClip({}, {-640, -360, 1280, 760});
  for (int i = 0; i < 25; i++) {
    Vec2 at{static_cast<float>(i % 5) * 250 - 500, static_cast<float>(i / 5) * 180 - 380 + spin};
    canvas.Draw(Picture::Find(symbols[i % 5]), {}, Rect::Around(at, {200, 200}), {});
  }
  canvas.PopClip();
  canvas.DrawSliced(Picture::Find("ui/frame"), {}, {-680, -400, 1360, 840}, {}, false);
  for (int i = 0; i < 20; i++) {
    Text(canvas, std::to_string(1000000 + frame * 37 + i), "number",
         {static_cast<float>(i % 5) * 350 - 850, 500 - static_cast<float>(i / 5) * 45}, 40);
  }
}

void MachineAtRest(benchmark::State& state) {
  Stage().Run(state, [](Canvas& canvas, int frame) { DrawMachine(canvas, frame, 0); });
}
BENCHMARK(MachineAtRest)->Unit(benchmark::kMillisecond);

void MachineSpinning(benchmark::State& state) {
  Stage().Run(state, [](Canvas& canvas, int frame) {
    DrawMachine(canvas, frame, static_cast<float>(frame * 31 % 180));
  });
}
BENCHMARK(MachineSpinning)->Unit(benchmark::kMillisecond);

// Turning rays, a pulsing light, sixty turning coins and a popup that grows.
void BigWin(benchmark::State& state) {
  Stage().Run(state, [](Canvas& canvas, int frame) {
    DrawMachine(canvas, frame, 0);
    float beat = static_cast<float>(frame % 60) / 60;
    canvas.Draw(Picture::Plain(), {}, {-1280, -720, 2560, 1440}, {.colour = {0, 0, 0, 0.6f}});
    canvas.Draw(Picture::Find("ui/rays"), Affine::Make({}, {0, 0, beat * 30}, {1, 1, 1}),
                {-900, -900, 1800, 1800}, {.colour = {1, 0.8f, 0.3f, 0.6f}, .blend = Blend::Add});
    canvas.Draw(Picture::Find("ui/glow"), Affine::Make({}, {}, {1 + beat / 10, 1 + beat / 10, 1}),
                {-400, -400, 800, 800}, {.blend = Blend::Add});
    for (int i = 0; i < 60; i++) {
      Vec2 at{static_cast<float>(i * 97 % 1800) - 900,
              static_cast<float>((i * 53 + frame * 9) % 1100) - 550};
      float turn = static_cast<float>(frame * 5 + i * 20);
      canvas.Draw(Picture::Find("ui/coin"), Affine::Make(at, {0, turn, turn / 3}, {1, 1, 1}),
                  {-40, -40, 80, 80}, {});
    }
    canvas.DrawSliced(Picture::Find("ui/window"),
                      Affine::Make({}, {}, {0.5f + beat / 2, 0.5f + beat / 2, 1}),
                      {-400, -250, 800, 500}, {});
  });
}
BENCHMARK(BigWin)->Unit(benchmark::kMillisecond);

}  // namespace
