/*
 * Shows a long list with row objects only in the cells that are in sight. New data sets two flags,
 * and when UpdateLogic next runs, MatchContainers makes one cell for each item, after which
 * UpdateNow parks the rows that left and fills the cells that came. Moving the view sets updateNow
 * alone. Parked rows wait, switched off, under the size container beside the grid, so that the
 * grid's own children are its cells, in the order of the items.
 */
#include "game/ui/lists/DynamicGrid.h"

#include <algorithm>

#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(DynamicGridObject, Component)
REGISTER_COMPONENT(DynamicGridContainer, Widget)
REGISTER_COMPONENT(DynamicGrid, FrameSkipper)

void DynamicGrid::Describe(ClassTable<DynamicGrid>& t) {
  t.Field("dynamicObject", &DynamicGrid::dynamicObject, "template");
  t.Field("UpdateOnPanelChange", &DynamicGrid::UpdateOnPanelChange);
  t.Field("UpdateOnScrollBarChange", &DynamicGrid::UpdateOnScrollBarChange);
}

void DynamicGrid::OnCreated() {
  mgrid = Owner()->GetOrAdd<GridLayout>();
  // GoToStart and MatchContainers divide by it, so it must not be zero.
  mgrid->perLine = std::max(1, mgrid->perLine);
  mgrid->watches = false;
  mdrag = Owner()->GetAbove<ScrollView>();
  if (mdrag && (UpdateOnPanelChange || UpdateOnScrollBarChange)) {
    mdrag->onMove.Add(this, [this] { updateNow = true; });
  }
}

DynamicGridContainer* DynamicGrid::gridContainer() {
  if (!container_) {
    Object* object = Object::Make("GridSizeContiner", Owner()->Parent());
    object->SetPosition(Vec2{0, mgrid->cell.y / 2});
    container_ = object->Add<DynamicGridContainer>();
  }
  return container_;
}

// --- the data

void DynamicGrid::SetDataInfo(std::vector<Item> items) {
  // Parks all rows first, because UpdateNow passes over cells that are in sight and filled, and
  // would leave the old items showing.
  ClearData();
  data_ = std::move(items);
  updateNow = updateContiners = true;
}

void DynamicGrid::AddData(Item item) {
  if (!item) return;
  if (!data_) data_.emplace();
  data_->push_back(std::move(item));
  updateNow = updateContiners = true;
}

void DynamicGrid::ClearData() {
  data_.reset();
  for (Object* container : Owner()->Children()) Park(container);
  StartAt(0);
}

void DynamicGrid::StartAt(int item) {
  start_ = item;
  // While the cells do not yet match the data, the jump is left to MatchContainers, which calls
  // GoToStart at its end.
  if (!updateContiners) GoToStart();
}

void DynamicGrid::GoToStart() {
  if (!mdrag) return;
  mdrag->Measure();
  const auto linesAbove = static_cast<float>(start_ / mgrid->perLine);
  // Item 25 at 4 to a line has 6 whole lines above it, so its middle is at 6.5 cells. With cells
  // 118 high and a view of 600 that is 767 - 300 = 467 past the start.
  mdrag->Jump(mdrag->before + (linesAbove + 0.5f) * mgrid->cell.y - mdrag->ViewLength() / 2);
}

void DynamicGrid::DestroyChildren() {
  data_.reset();
  while (!Owner()->Children().empty()) Owner()->Children().back()->DestroyNow();
  // The stack is emptied before the rows are destroyed, so it never holds a row that is gone.
  for (Object* row : std::exchange(reuseStack, {})) {
    if (row) row->DestroyNow();
  }
}

// --- the rows

void DynamicGrid::Park(Object* container) {
  if (!container->Children().empty()) MoveToStack(container->Children().front());
}

void DynamicGrid::MoveToStack(Object* row) {
  if (!row) return;
  row->SetActive(false);
  // Leaving the cell is what marks it as empty: UpdateNow tells filled cells by their having a
  // child.
  row->SetParent(gridContainer()->Owner());
  reuseStack.push_back(row);
}

Object* DynamicGrid::AddDynamicObject(Object* container) {
  if (!container) return nullptr;
  // Rows that were destroyed while parked read as null here.
  std::erase(reuseStack, nullptr);
  if (reuseStack.empty()) {
    ++createdObjs;
    return Template::Make(dynamicObject, container);
  }
  ++reuseObjs;
  Object* row = reuseStack.back();
  reuseStack.pop_back();
  row->SetParent(container);
  // The row comes from under the size container, whose scale is that of the whole grid, so its
  // place, turn and scale are set anew.
  row->SetPosition(Vec3());
  row->SetTurn(Vec3());
  row->SetScale(1);
  row->SetLayer(container->Layer(), true);
  row->SetActive(true);
  return row;
}

void DynamicGrid::UpdateLogic() {
  // The flag is cleared before the work, so that a request made during the refresh is kept for the
  // next turn.
  if (std::exchange(updateNow, false)) UpdateNow();
}

// Parks before it fills, so that the rows that left serve those that came.
void DynamicGrid::UpdateNow() {
  if (!data_) return;
  // Cells come first, because below one index stands for both the cell and its item.
  if (std::exchange(updateContiners, false)) MatchContainers();
  removeObjs = reuseObjs = createdObjs = 0;
  const std::vector<Object*>& containers = Owner()->Children();
  std::vector<std::size_t> wanting;
  for (std::size_t i = 0; i < containers.size(); ++i) {
    bool filled = !containers[i]->Children().empty();
    // Nothing to do for a cell that is in sight and filled, or out of sight and empty.
    if (IsInSight(containers[i]) == filled) continue;
    if (filled) {
      Park(containers[i]);
      ++removeObjs;
    } else {
      wanting.push_back(i);
    }
  }
  for (std::size_t i : wanting) {
    // A row may have changed the list.
    if (!data_ || i >= std::min(data_->size(), containers.size())) return;
    Object* row = AddDynamicObject(containers[i]);
    if (auto* shows = row ? row->Get<DynamicGridObject>() : nullptr) {
      shows->UpdateInfo((*data_)[i].get());
    }
  }
}

void DynamicGrid::MatchContainers() {
  const std::vector<Object*>& containers = Owner()->Children();
  while (containers.size() < data_->size()) Object::Make(Str("DG_", containers.size()), Owner());
  while (containers.size() > data_->size()) {
    // Otherwise the row would be destroyed along with its cell.
    Park(containers.back());
    containers.back()->DestroyNow();
  }
  // Rounded up: 10 cells at 4 to a line give (10 + 3) / 4 = 3 lines, and no cells give 0.
  int perLine = mgrid->perLine, lines = (std::ssize(containers) + perLine - 1) / perLine;
  gridContainer()->SetGridSize({mgrid->cell.x * perLine, mgrid->cell.y * lines});
  mgrid->Arrange();
  GoToStart();
}

bool DynamicGrid::IsInSight(const Object* container) const {
  const Panel* panel = mdrag ? mdrag->Get<Panel>() : Owner()->GetAbove<Panel>();
  auto shows = [&](float y) { return panel->IsVisible(container->ToWorld(Vec2{0, y})); };
  // Also tests one cell's height above and below, so that a row is there shortly before its cell
  // scrolls in. Without a panel every cell counts as in sight.
  return !panel || shows(mgrid->cell.y) || shows(-mgrid->cell.y) || shows(0);
}
