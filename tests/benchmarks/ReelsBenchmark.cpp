#include <benchmark/benchmark.h>

#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineType.h"
#include "game/player/Player.h"
#include "game/reels/reel/Reel.h"
#include "game/reels/view/ReelsManager.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/widgets/SceneView.h"

namespace {

// A frame of a machine while all its reels turn, and its picture, in a window without a graphics
// card. A 60th of a second has 16 ms.
void BM_SpinningReels(benchmark::State& state) {
  Stage stage(1280, 720);
  Player::Instance().Load();
  SlotsEngine::Instance()->SetMachine(static_cast<MachineType>(state.range(0)));
  stage.OpenScene("Generic_Game");
  ReelsManager* reels = ReelsManager::Instance();
  stage.WaitUntil([&] { return reels->IsInitialized(); });
  stage.Wait(1);
  reels->SpinButtonPressed();
  stage.WaitUntil([&] { return reels->GetSpinState() == ReelsSpinState::Spin; });
  for (Reel* reel : reels->reels()) reel->AddSpinTime(1e6f);
  Screen screen(1280, 720);
  for (auto _ : state) {
    stage.Step();
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
  }
}
BENCHMARK(BM_SpinningReels)
    ->Arg(static_cast<int>(MachineType::RerudUve))
    ->Arg(static_cast<int>(MachineType::Stacked))
    ->Unit(benchmark::kMillisecond);

}  // namespace
