// A thousand rows in a list window, flung from end to end: one frame of the game and its picture,
// without a graphics card. Each way to make a list has 8 ms.
#include <benchmark/benchmark.h>

#include <cmath>

#include "core/Text.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/lists/DynamicGrid.h"
#include "game/ui/lists/UIListViewController.h"
#include "runtime/app/Stage.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"

namespace {

constexpr int kRows = 1000;

void FillRow(Object* row, int index) {
  row->Child("Rank")->Get<Label>()->SetText(Str(index + 1));
  row->Child("Icon")->Get<Sprite>()->SetPicture(Str("avatars/", index % 12));
  row->Child("Name")->Get<Label>()->SetText(Str("Player ", index * 7919));
  row->Child("Value")->Get<Label>()->SetText(FormatNumber(Decimal(index * 104729), "#,##0"));
}

class KeptRows : public UIListViewController {
  void SetupGridItem(int i) override { FillRow(memberGridItems[i], i); }
};
REGISTER_COMPONENT(KeptRows, UIListViewController)

Object* OpenList(std::string_view inRows) {
  return Template::MakeFromText(Str(R"(<Object base="frames/List" active="true">
      <Object name="Content"><Object name="Rows">)",
                                    inRows, "</Object></Object></Object>"));
}

void Fling(benchmark::State& state, Stage& stage, Object* window) {
  stage.Wait(5);
  auto* view = window->GetBelow<ScrollView>();
  if (view->Range() < kRows * 30) return state.SkipWithError("the list is not filled");
  Screen screen(1280, 720);
  for (auto _ : state) {
    view->Jump(std::fmod(view->Offset() + 70, view->Range()));
    stage.Step();
    screen.Begin();
    SceneView::Draw(screen);
    screen.End();
  }
}

void BM_ListOfReusedRows(benchmark::State& state) {
  Stage stage;
  Object* window = OpenList("");
  window->Get<WindowFrame>()->ShowRows(kRows, FillRow);
  Fling(state, stage, window);
}

void BM_ListOfKeptRows(benchmark::State& state) {
  Stage stage;
  Object* window = OpenList(R"(<KeptRows gridRootTransform="#Grid" itemTemplate="frames/Row"/>
      <Object name="Grid"><GridLayout cell="0 118" perLine="1"/></Object>)");
  auto* list = window->GetBelow<KeptRows>();
  list->OnToggleLoadingUI = [](bool) {};
  list->curr_total = kRows;
  list->UpdateMembersGrid();
  Fling(state, stage, window);
}

void BM_DynamicGrid(benchmark::State& state) {
  Stage stage;
  Fling(state, stage, OpenList(R"(<Object><Object><GridLayout cell="120 120" perLine="3"/>
      <DynamicGrid dynamicObject="sample/Cell" framesToSkip="1"/><SampleGrid/></Object></Object>)"));
}

// By the work of all cores together.
BENCHMARK(BM_ListOfReusedRows)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(BM_ListOfKeptRows)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();
BENCHMARK(BM_DynamicGrid)->Unit(benchmark::kMillisecond)->MeasureProcessCPUTime();

}  // namespace
