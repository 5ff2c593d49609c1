#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/reels/celebrations/BigWinEffect.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/widgets/SceneView.h"

namespace {

// The celebrations over a machine, in a window without a graphics card: one frame of the game and
// its picture, in the midst of all that flies.
void Celebration(benchmark::State& state, const char* window) {
  Stage stage(1280, 720);
  Player::Instance().Load();
  SlotsEngine::Instance()->SetMachine(MachineType::Stacked);
  stage.OpenScene("Generic_Game");
  stage.Wait(2);
  BigWinEffect::FinalCreditPayout = 100'000'000;
  ConnectionlessPopupManager::EnableWindow(window, 1, false);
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
void BM_BigWin(benchmark::State& state) { Celebration(state, "BigWinEffect4"); }
void BM_MegaWin(benchmark::State& state) { Celebration(state, "BigWinEffect2"); }
void BM_GreatestWin(benchmark::State& state) { Celebration(state, "BigWinEffect"); }
BENCHMARK(BM_BigWin)->Unit(benchmark::kMillisecond)->Iterations(240);
BENCHMARK(BM_MegaWin)->Unit(benchmark::kMillisecond)->Iterations(240);
BENCHMARK(BM_GreatestWin)->Unit(benchmark::kMillisecond)->Iterations(240);

}  // namespace
