/*
 * Makes and fills a list's items over several frames and hides those far out of view.
 * UpdateMembersGrid starts CreateGridItems when there are fewer items than curr_total, else
 * SetupExistingGridItems. Both call Fill for each item and end in Finish, which arranges the
 * layout, tells the listener and takes the loading sign away. Fill also notes each item's panel
 * and bounds, from which OnLateFrame sets the alpha.
 */
#include "game/ui/lists/UIListViewController.h"

#include "core/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(UIListViewController, Component)

void UIListViewController::Describe(ClassTable<UIListViewController>& t) {
  t.Field("gridRootTransform", &UIListViewController::gridRootTransform);
  t.Field("itemTemplate", &UIListViewController::itemTemplate, "template");
  t.Call("UpdateMembersGrid", &UIListViewController::UpdateMembersGrid);
}

static constexpr int kItemsAFrame = 4;

void UIListViewController::UpdateMembersGrid() {
  if (!IsActive()) return Log::Warning("can't update members grid: not active!");
  if (creating.IsRunning()) return;
  // With 12 items and a curr_total of 8 the second way is taken. It runs over all 12, so that
  // SetupGridItem can blank the last four.
  if (std::ssize(memberGridItems) < curr_total)
    creating = Start(CreateGridItems());
  else if (!populating.IsRunning())
    populating = Start(SetupExistingGridItems());
}

Routine UIListViewController::CreateGridItems() {
  ToggleLoadingPopup(building_ = true);
  for (int i = 0; i < curr_total; ++i) {
    // A slot whose object was destroyed is filled again in place, so that index and entry still
    // agree.
    bool isNew = i >= std::ssize(memberGridItems) || !memberGridItems[i];
    if (isNew) {
      Object* item = Template::Make(itemTemplate, gridRootTransform);
      // Leaves the loop only: Finish still runs and takes the loading sign away.
      if (!item) break;
      if (i >= std::ssize(memberGridItems)) memberGridItems.emplace_back();
      memberGridItems[i] = item;
    }
    Fill(i);
    // The first frame makes item 0 alone, the next ones 1 to 4, 5 to 8 and so on. Items that were
    // there already are filled without a wait.
    if (isNew && i % kItemsAFrame == 0) co_await NextFrame();
  }
  Finish(OnFinishedUIUpdate);
}

Routine UIListViewController::SetupExistingGridItems() {
  ToggleLoadingPopup(building_ = true);
  // The size is read anew each time, as the list may grow during a wait.
  for (int i = 0; i < std::ssize(memberGridItems); ++i) {
    Fill(i);
    if (i % kItemsAFrame == 0) co_await NextFrame();
  }
  Finish(OnFinishedUISetup);
}

// Measured anew each time: a row may be as high as its text.
void UIListViewController::Fill(int i) {
  SetupGridItem(i);
  Object* item = i < std::ssize(memberGridItems) ? memberGridItems[i].Get() : nullptr;
  if (!item) return;
  veils_.resize(memberGridItems.size());
  // The area is in the item's own space, so it stays right when the layout moves the item;
  // OnLateFrame adds the position.
  veils_[i] = {item->GetOrAdd<Panel>(), Widget::Bounds(item, item)};
}

// Whoever is told may jump to a row, so the last ones need their places now.
void UIListViewController::Finish(const std::function<void(bool)>& tell) {
  if (auto* layout = gridRootTransform->Get<Layout>()) layout->Arrange();
  if (tell) tell(true);
  ToggleLoadingPopup(building_ = false);
}

void UIListViewController::StopBuilding() {
  Stop(creating);
  Stop(populating);
  building_ = false;
}

void UIListViewController::OnDisabled() {
  // Asked before StopBuilding, which clears the flag but leaves the sign showing.
  if (building_) ToggleLoadingPopup(false);
  StopBuilding();
}

void UIListViewController::ToggleLoadingPopup(bool state) {
  if (!OnToggleLoadingUI) return Log::Warning("No Loading Action");
  OnToggleLoadingUI(state);
}

// Derived lists override this; the base only logs that it was reached.
void UIListViewController::SetupGridItem(int) { Log::Error("Base SetupGridItemCalled"); }

// By a panel's alpha: an item that was switched off would lose its place in the layout.
void UIListViewController::OnLateFrame() {
  auto* view = gridRootTransform ? gridRootTransform->GetAbove<ScrollView>() : nullptr;
  if (!view) return;
  // In the space of gridRootTransform, since the items are its children and their positions are
  // compared with this.
  Rect seen = Widget::Bounds(view->Owner(), gridRootTransform);
  Vec2 middle = seen.Centre();
  for (const auto& [panel, area] : veils_) {
    if (!panel) continue;
    // A whole view's length to spare, for the list may yet move in this frame.
    Vec2 away = panel->Owner()->Position().XY() + area.Centre() - middle;
    // For a view 600 high and an item 118 high the limit is 600 + 59 = 659 between the middles,
    // while the item is out of sight from 359 on.
    bool near = std::abs(away.x) < seen.width + area.width / 2 &&
                std::abs(away.y) < seen.height + area.height / 2;
    panel->SetAlpha(near ? 1 : 0);
  }
}
