// Without a graphics card, a frame of any machine's features takes less than 8 ms on average.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "runtime/draw/Screen.h"
#include "runtime/widgets/SceneView.h"
#include "tests/game/machines/MachineFolders.h"
#include "tests/game/whole/Features.h"
#include "tests/game/whole/WholeGame.h"

namespace {

// Each feature in turn, of which every fifth frame is painted and timed.
void FeatureFrames(benchmark::State& state, const std::string& folder) {
  constexpr int kStride = 5, kPressEvery = 120, kMostFrames = 36000;
  WholeGame game;
  game.EnterLobby();
  game.SetLevel(25);
  PlayerScore::SetCredits(1'000'000'000'000);
  if (!game.EnterMachine(folder) || !game.CloseWindows()) return state.SkipWithError("no way in");
  SlotsEngine& engine = *SlotsEngine::Instance();
  CuriousFinger finger;
  finger.IgnoreWhatIsThere();

  Screen screen(1280, 720);
  double total = 0, worst = 0;
  int frames = 0;
  auto timeFrame = [&] {
    auto start = std::chrono::steady_clock::now();
    game.Step();
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
    std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    total += time.count(), worst = std::max(worst, time.count()), ++frames;
  };
  auto isOver = [&] { return engine.IsIdle() && PlayedMachine().NextToken() == SpinType::NONE; };

  for (auto _ : state) {
    for (const ForcedFeature& feature : kForcedFeatures) {
      if (feature.info && (PlayedMachine().*feature.info).empty()) continue;
      if (!game.CloseWindows()) return state.SkipWithError("a window stays");
      Player::Instance().adsSpins = 1;
      engine.debug.*feature.force = true;
      game.Tap("Controls/Spin");
      game.Wait(0.5f);
      engine.debug = {};
      for (int frame = kStride; !isOver() && frame < kMostFrames; frame += kStride) {
        game.Step(kStride - 1);
        timeFrame();
        if (frame % kPressEvery == 0) finger.PressSomethingNew(game);
      }
    }
    state.SetIterationTime(total / std::max(frames, 1) / 1000);
  }
  state.counters["frames"] = frames;
  state.counters["worst_ms"] = worst;
}

const bool everyMachinesFeaturesAreTimed = [] {
  for (const std::string& folder : MachineLevels()) {
    benchmark::RegisterBenchmark(("FeatureFrames/" + folder).c_str(), FeatureFrames, folder)
        ->Unit(benchmark::kMillisecond)
        ->UseManualTime()
        ->Iterations(1);
  }
  return true;
}();

}  // namespace
