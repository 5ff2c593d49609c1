#include <benchmark/benchmark.h>

#include <cmath>

#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

namespace {

// A frame of the lobby while its machines pass by, and its picture, in a window without a graphics
// card. A 60th of a second has 16 ms.
void BM_ScrollingLobby(benchmark::State& state) {
  int height = static_cast<int>(state.range(0)), width = height * 16 / 9;
  Stage stage(width, height);
  Player::Instance().Load();
  stage.OpenScene("Generic_MainMenu");
  stage.WaitUntil([] { return MachineStateManager_03::Instance()->IsComplete(); });
  stage.Wait(1);
  auto* view = Scenes::Find<ScrollView>();
  Screen screen(width, height);
  float step = 0;
  auto draw = [&] {
    view->Jump((0.5f - 0.5f * std::cos(step += 0.01f)) * view->Range());
    stage.Step();
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
  };
  for (int i = 0; i < 400; ++i) draw();  // every picture is there
  for (auto _ : state) draw();
}
BENCHMARK(BM_ScrollingLobby)->Arg(720)->Arg(1080)->Unit(benchmark::kMillisecond);

}  // namespace
