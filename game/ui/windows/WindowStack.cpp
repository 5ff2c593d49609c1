#include "game/ui/windows/WindowStack.h"

#include <algorithm>
#include <ranges>

#include "game/engine/controller/AtRest.h"
#include "game/ui/frames/WindowFrame.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

namespace {

constexpr int kLowestWindow = 1000;  // above the darkness of windows/WindowLayers
constexpr int kWindowThickness = 40;

struct OpenWindow {
  Ref<Object> window;
  WindowStack::Through way;
};
std::vector<OpenWindow> openWindows;

FILL_SLOTS {
  AtRestSlots::IsPlayCovered.Add(
      [] { return std::ranges::any_of(WindowStack::FromTop(), WindowStack::TakesTheScreen); });
}

}  // namespace

void WindowStack::Open(Object* window, Through way) {
  if (window->IsOn()) return;
  std::erase_if(openWindows,
                [](const OpenWindow& open) { return !open.window || !open.window->IsOn(); });
  int depth = openWindows.empty()
                  ? kLowestWindow
                  : SceneView::DepthOf(openWindows.back().window) + kWindowThickness;
  window->GetOrAdd<Panel>()->depth += depth - SceneView::DepthOf(window);
  openWindows.push_back({window, way});
  window->SetActive(true);
}

std::vector<Object*> WindowStack::FromTop() {
  std::vector<Object*> windows;
  for (const OpenWindow& open : openWindows | std::views::reverse) {
    if (open.window && open.window->IsActive()) windows.push_back(open.window);
  }
  return windows;
}

bool WindowStack::IsBesideQueue(const Object* window) {
  return std::ranges::any_of(openWindows, [&](const OpenWindow& open) {
    return open.window.Get() == window && open.way == Through::Nothing;
  });
}

bool WindowStack::IsStrip(const Object* window) {
  const auto* panel = window->Get<Panel>();
  return panel && !panel->touchable;
}

bool WindowStack::TakesTheScreen(const Object* window) {
  return window->Get<WindowFrame>() || !(IsBesideQueue(window) || IsStrip(window));
}
