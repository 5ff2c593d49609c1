#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "game/engine/machine/MachineType.h"
#include "game/player/Player.h"
#include "game/reels/celebrations/BigWinEffect.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/widgets/SceneView.h"
#include "tests/game/reels/ForceWin.h"

namespace {

void Open(Stage& stage) {
  Player::Instance().Load();
  SlotsEngine::Instance()->SetMachine(MachineType::Stacked);
  stage.OpenScene("Generic_Game");
  stage.Wait(2);
}

// In a window without a graphics card: one frame of the game and its picture.
void Play(benchmark::State& state, Stage& stage) {
  Screen screen(1280, 720);
  auto frame = [&] {
    stage.Step();
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
  };
  for (int i = 0; i < 30; ++i) frame();
  double worst = 0;
  for (auto _ : state) {
    auto start = std::chrono::steady_clock::now();
    frame();
    std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    worst = std::max(worst, time.count());
  }
  state.counters["worst_ms"] = worst;
}

// Boxes, lines and dancing symbols.
void BM_LinesWin(benchmark::State& state) {
  Stage stage(1280, 720);
  Open(stage);
  ForceWin(3, 4);
  stage.Tap("Spin");
  stage.WaitUntil([] { return SlotsEngine::Instance()->IsIdle(); }, 20);
  Play(state, stage);
}
BENCHMARK(BM_LinesWin)->Unit(benchmark::kMillisecond)->Iterations(240);

// In the midst of all that flies.
void Celebration(benchmark::State& state, const char* window) {
  Stage stage(1280, 720);
  Open(stage);
  BigWinEffect::FinalCreditPayout = 100'000'000;
  ConnectionlessPopupManager::EnableWindow(window, 1, false);
  Play(state, stage);
}
void BM_BigWin(benchmark::State& state) { Celebration(state, "BigWinEffect4"); }
void BM_MegaWin(benchmark::State& state) { Celebration(state, "BigWinEffect2"); }
void BM_GreatestWin(benchmark::State& state) { Celebration(state, "BigWinEffect"); }
BENCHMARK(BM_BigWin)->Unit(benchmark::kMillisecond)->Iterations(240);
BENCHMARK(BM_MegaWin)->Unit(benchmark::kMillisecond)->Iterations(240);
BENCHMARK(BM_GreatestWin)->Unit(benchmark::kMillisecond)->Iterations(240);

}  // namespace
