/*
 * Lays out, scrolls and pages the lobby's row of machines. Wishes to centre a card are only noted
 * in centerTarget_; OnFrame measures the window first, then starts the scroll, lets the row settle
 * on a whole card and updates the arrows. inView_, the number of whole cards that fit, ties this
 * together: paging steps by it, and the middle card is found from it. While LobbyCameraManager
 * says the lobby is covered, OnFrame does nothing and the wish is kept.
 */
#include "game/lobby/row/MachineButtonSliderController.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "game/lobby/LobbySlots.h"
#include "runtime/draw/View.h"
#include "runtime/input/Pointer.h"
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
      .Call("SlideRight", &MachineButtonSliderController::SlideRight)
      .Call("PageLeft", &MachineButtonSliderController::PageLeft)
      .Call("PageRight", &MachineButtonSliderController::PageRight);
}

// The row stays hidden until HandleMachinesPopulated switches it on.
void MachineButtonSliderController::InitSceneSingleton() { Row()->SetActive(false); }

// --- the row

Object* MachineButtonSliderController::Row() const { return gridObject->Owner(); }

std::vector<Object*> MachineButtonSliderController::InOrder() const {
  std::vector<Object*> shown = Row()->Children();
  std::erase_if(shown, [](const Object* child) { return !child->IsOn() || child->IsDestroyed(); });
  // Sorted by where the cards stand, not by their order as children, so the grid must have been
  // arranged before this gives the right answer.
  std::ranges::stable_sort(shown, {}, [](const Object* child) { return child->Position().x; });
  return shown;
}

void MachineButtonSliderController::HandleMachinesPopulated() {
  Row()->SetActive(true);
  LobbySlots::AddFeatureButtons(Row());
}

void MachineButtonSliderController::Arrange(
    std::function<bool(const Object*, const Object*)> order) {
  gridObject->before = std::move(order);
  gridObject->Arrange();
  UpdatePanelSize();
}

void MachineButtonSliderController::RefreshSlider() { gridObject->ArrangeSoon(); }

void MachineButtonSliderController::UpdatePanelSize() {
  constexpr float kLeastSide = 45;  // for the arrows, and a glimpse of what follows
  Rect seen = SceneView::Visible();
  // A window that is higher than the reference shows more of the world: the row grows with it.
  float scale = std::clamp(seen.height / View::kReference.y, 1.f, 1.2f);
  if (Owner()->Scale().x != scale) Owner()->SetScale(scale);
  float width = seen.width / scale, cell = gridObject->cell.x;
  // With a width of 1000 and cells of 200, (1000 - 90) / 200 is cut to 4 cards, which leaves 100
  // on each side. In a very narrow window one card still counts, so inView_ is never 0.
  inView_ = std::max(1, static_cast<int>((width - 2 * kLeastSide) / cell));
  float side = (width - static_cast<float>(inView_) * cell) / 2;
  draggablePanel->size.x = width;
  // The grid begins in the middle of its first cell.
  draggablePanel->before = side + cell / 2;
  // The length below runs from the middle of the first cell, so it ends half a cell past the last
  // card's edge; that half is taken off here. In the example, before is 200 and after is 0.
  draggablePanel->after = side - cell / 2;
  auto count = std::ranges::count_if(Row()->Children(), &Object::IsOn);
  draggablePanel->SetLength(static_cast<float>(count) * cell);
}

// --- moving it

float MachineButtonSliderController::OffsetFor(const Object* target) const {
  // With cells of 200 and five in view, two stand left of the middle, so a card at 1000 needs an
  // offset of 600. With four in view only one stands to the left.
  return target->Position().x - static_cast<float>(LeftOfMiddle()) * gridObject->cell.x;
}

// A null target, which ScrollMachines gives for an empty row, is ignored.
void MachineButtonSliderController::centerOnMachine(Object* target) {
  if (target && (!centerTarget_ || LobbyCameraManager::IsLobbySeen())) centerTarget_ = target;
}

void MachineButtonSliderController::centerOnLeftMachine() {
  gridObject->Arrange();  // whoever asks has just changed the order
  std::vector<Object*> shown = InOrder();
  if (!shown.empty()) centerOnMachine(shown.front());
}

// Acts at once, without waiting for OnFrame, and so relies on inView_ as it was last measured.
void MachineButtonSliderController::JumpTo(const Object* target) {
  draggablePanel->Jump(target ? OffsetFor(target) : 0);
}

void MachineButtonSliderController::setToLeftmostMachine() { draggablePanel->ScrollTo(0); }

Object* MachineButtonSliderController::ScrollMachines(int steps) const {
  std::vector<Object*> shown = InOrder();
  if (shown.empty()) return nullptr;
  // From where it is going, so that quick taps add up.
  auto first = static_cast<int>(std::lround(draggablePanel->Target() / gridObject->cell.x));
  // A target of 400 with cells of 200 makes card 2 the first; with five in view the middle is card
  // 4. A page to the right asks for card 9, and in a row of eight that is held at the last, 7.
  int wanted = std::clamp(first + LeftOfMiddle() + steps, 0, static_cast<int>(shown.size()) - 1);
  return shown[static_cast<std::size_t>(wanted)];
}

void MachineButtonSliderController::ComeToRest() {
  if (draggablePanel->IsMoving() || Pointer::IsDown()) return;
  float cell = gridObject->cell.x, offset = draggablePanel->Offset();
  float rest = std::round(offset / cell) * cell;
  // An offset of 530 with cells of 200 goes to 600. The half unit of tolerance keeps a rounding
  // remainder from starting a new scroll every frame.
  if (std::abs(rest - offset) > 0.5f) draggablePanel->ScrollTo(rest);
}

void MachineButtonSliderController::OnFrame() {
  if (!LobbyCameraManager::IsLobbySeen()) return;
  UpdatePanelSize();
  // Taking the target out of the field starts the scroll just once; otherwise the row would be
  // pulled back each frame against the player's drag.
  if (const Object* target = std::exchange(centerTarget_, nullptr)) {
    draggablePanel->ScrollTo(OffsetFor(target));
  }
  ComeToRest();
  constexpr float kSlack = 10;
  float offset = draggablePanel->Offset();
  if (leftArrow) leftArrow->SetActive(offset > kSlack);
  if (rightArrow) rightArrow->SetActive(offset < draggablePanel->Range() - kSlack);
}

// --- LobbyCameraManager

REGISTER_COMPONENT(LobbyCameraManager, Component)
void LobbyCameraManager::Describe(ClassTable<LobbyCameraManager>& t) {
  t.Field("menuButtonsRoot", &LobbyCameraManager::menuButtonsRoot)
      .Field("gameUIRoot", &LobbyCameraManager::gameUIRoot)
      .Call("SetCameraActive", &LobbyCameraManager::SetCameraActive);
}

// Besides hiding the two roots, this sets what IsLobbySeen reports, which pauses the slider and
// holds its wishes.
void LobbyCameraManager::SetCameraActive(bool state) {
  seen_ = state;
  if (menuButtonsRoot) menuButtonsRoot->SetActive(state);
  if (gameUIRoot) gameUIRoot->SetActive(state);
}

// --- RepositionOnChildAdded
