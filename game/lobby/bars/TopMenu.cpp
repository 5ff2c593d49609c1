/*
 * Keeps the lobby's top menu in order and within its room. Switching a button on or off asks the
 * grid to arrange itself; the grid sorts with SortMenuItems and, once arranged, has MakeRoom scale
 * the whole menu.
 */
#include "game/lobby/bars/TopMenu.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/GridLayout.h"

REGISTER_COMPONENT(UILobbyTopMenuButton, Component)
void UILobbyTopMenuButton::Describe(ClassTable<UILobbyTopMenuButton>& t) {
  using Self = UILobbyTopMenuButton;
  t.Field("sortOrder", &Self::sortOrder).Field("UIObject", &Self::UIObject);
  t.Call("SetActiveStateAndHanldeGrid", &Self::SetActiveStateAndHanldeGrid);
}

void UILobbyTopMenuButton::SetActiveStateAndHanldeGrid(bool active) {
  // A call that changes nothing stops here and spares the grid a new arrangement.
  if (!UIObject || active == GetActiveState()) return;
  UIObject->SetActive(active);
  Object* menu = Owner()->Parent();
  if (auto* grid = menu ? menu->Get<GridLayout>() : nullptr) grid->ArrangeSoon();
}

REGISTER_COMPONENT(UILobbyTopMenuController, Component)
void UILobbyTopMenuController::Describe(ClassTable<UILobbyTopMenuController>& t) {
  t.Field("myGrid", &UILobbyTopMenuController::myGrid);
}

void UILobbyTopMenuController::OnCreated() {
  // The grid wants a yes or no for "comes before", so the three-way result is narrowed to its
  // negative case.
  myGrid->before = [](const Object* a, const Object* b) { return SortMenuItems(a, b) < 0; };
  myGrid->onArranged.Add(this, [this] { MakeRoom(); });
}

void UILobbyTopMenuController::MakeRoom() {
  constexpr float kSeats = 8;
  Object* menu = myGrid->Owner();
  const auto shown = std::ranges::count_if(menu->Children(), [](const Object* child) {
    const auto* button = child->Get<UILobbyTopMenuButton>();
    return button && button->GetActiveState();
  });
  // Ten buttons have nine gaps where seven fit, so the scale is 7/9, about 0.78. With eight or
  // fewer it goes back to 1.
  menu->SetScale(shown > kSeats ? (kSeats - 1) / static_cast<float>(shown - 1) : 1);
}

int UILobbyTopMenuController::SortMenuItems(const Object* a, const Object* b) {
  auto *first = a->Get<UILobbyTopMenuButton>(), *second = b->Get<UILobbyTopMenuButton>();
  if (!first || !second) {
    Log::Error(Str("Can't Sort Top Menu Buttons ", a->Name(), " or ", b->Name(),
                   " is missing UILobbyTopMenuButton"));
    // Zero ranks the two as equal.
    return 0;
  }
  auto rank = [](const UILobbyTopMenuButton* button) {
    // False sorts before true, so active buttons come first and sortOrder decides within each
    // group: an active 9 stands before a hidden 1.
    return std::pair(!button->GetActiveState(), button->GetSortOrder());
  };
  return (rank(first) > rank(second)) - (rank(first) < rank(second));
}
