#include "game/lobby/row/MachineButtonSliderController.h"

#include <algorithm>

#include "runtime/draw/View.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(MachineButtonSliderController, Component)
void MachineButtonSliderController::Describe(ClassTable<MachineButtonSliderController>& t) {
  t.Field("gridObject", &MachineButtonSliderController::gridObject)
      .Field("draggablePanel", &MachineButtonSliderController::draggablePanel)
      .Field("leftArrow", &MachineButtonSliderController::leftArrow)
      .Field("rightArrow", &MachineButtonSliderController::rightArrow)
      .Call("SlideLeft", &MachineButtonSliderController::SlideLeft)
      .Call("SlideRight", &MachineButtonSliderController::SlideRight);
}

Object* MachineButtonSliderController::Row() const { return gridObject->Owner(); }

void MachineButtonSliderController::Arrange(
    std::function<bool(const Object*, const Object*)> order) {
  gridObject->before = std::move(order);
  gridObject->Arrange();
  draggablePanel->Measure();
}

void MachineButtonSliderController::RefreshSlider() { gridObject->ArrangeSoon(); }

void MachineButtonSliderController::centerOnMachine(Object* target) {
  if (target) draggablePanel->ScrollToChild(target);
}

void MachineButtonSliderController::setToLeftmostMachine() { draggablePanel->ScrollTo(0); }

void MachineButtonSliderController::Slide(int steps) {
  std::vector<Object*> shown;
  for (Object* child : Row()->Children()) {
    if (child->IsActive()) shown.push_back(child);
  }
  if (shown.empty()) return;
  std::ranges::sort(shown, {}, [](const Object* object) { return object->Position().x; });
  auto nearest = std::ranges::find(shown, draggablePanel->Nearest());
  int current = nearest == shown.end() ? 0 : static_cast<int>(nearest - shown.begin());
  int last = static_cast<int>(shown.size()) - 1;
  centerOnMachine(shown[static_cast<std::size_t>(std::clamp(current + steps, 0, last))]);
}

// A window that is higher than wide shows more of the world: the row then grows with it.
void MachineButtonSliderController::FillHeight() {
  Rect seen = SceneView::Visible();
  float scale = std::clamp(seen.height / View::kReference.y, 1.f, 1.3f);
  if (Owner()->Scale().x != scale) Owner()->SetScale(scale);
}

void MachineButtonSliderController::OnFrame() {
  FillHeight();
  constexpr float kSlack = 10;
  float offset = draggablePanel->Offset();
  if (leftArrow) leftArrow->SetActive(offset > kSlack);
  if (rightArrow) rightArrow->SetActive(offset < draggablePanel->Range() - kSlack);
}
