/*
 * Keeps a list of windows in the order of their opening and answers questions about them from it.
 * Open drops the closed entries, places the new window above the latest one, notes how it came and
 * switches it on. Nothing here hears of a closing, so a closed window's entry stays until the next
 * Open, and FromTop filters by itself.
 */
#include "game/ui/windows/WindowStack.h"

#include <algorithm>
#include <ranges>

#include "game/engine/controller/AtRest.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/StrayTaps.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Object.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/SceneView.h"

namespace {

constexpr int kLowestWindow = 1000;  // above the darkness of windows/WindowLayers
constexpr int kWindowThickness = 40;

struct OpenWindow {
  Ref<Object> window;
  WindowStack::Through way;
  bool isAskedFor;
};
std::vector<OpenWindow> openWindows;
bool turnIsAskedFor = false;

// The result points into openWindows, so it holds only until that vector changes.
const OpenWindow* Find(const Object* window) {
  const auto found = std::ranges::find(openWindows, window,
                                       [](const OpenWindow& open) { return open.window.Get(); });
  return found != openWindows.end() ? &*found : nullptr;
}

FILL_SLOTS {
  AtRestSlots::IsPlayCovered.Add(
      [] { return std::ranges::any_of(WindowStack::FromTop(), WindowStack::TakesTheScreen); });
}

}  // namespace

void WindowStack::Open(Object* window, Through way) {
  if (window->IsOn()) return;
  std::erase_if(openWindows,
                [](const OpenWindow& open) { return !open.window || !open.window->IsOn(); });
  // With windows at 1000 and 1040 the next gets 1080, even if the lower one has closed meanwhile.
  // With none left it is 1000 again.
  int depth = openWindows.empty()
                  ? kLowestWindow
                  : SceneView::DepthOf(openWindows.back().window) + kWindowThickness;
  // The panel is shifted by the difference instead of being set: where DepthOf gives 5 and 1040 is
  // wanted, 1035 is added.
  window->GetOrAdd<Panel>()->depth += depth - SceneView::DepthOf(window);
  const bool isAskedFor =
      way == Through::Queue ? turnIsAskedFor : Pointer::IsClicking() && !IsStrayTap();
  // The entry comes before the switching on, so that whatever runs during SetActive can already
  // look the window up.
  openWindows.push_back({window, way, isAskedFor});
  window->SetActive(true);
}

void WindowStack::OpenInTurn(Object* window, bool isAskedFor) {
  turnIsAskedFor = isAskedFor;
  Open(window, Through::Queue);
  turnIsAskedFor = false;
}

std::vector<Object*> WindowStack::FromTop() {
  std::vector<Object*> windows;
  for (const OpenWindow& open : openWindows | std::views::reverse) {
    if (open.window && open.window->IsActive()) windows.push_back(open.window);
  }
  return windows;
}

Object* WindowStack::WindowOf(const Object* part) {
  for (; part; part = part->Parent()) {
    if (const OpenWindow* open = Find(part)) return open->window;
  }
  return nullptr;
}

bool WindowStack::IsBesideQueue(const Object* window) {
  const OpenWindow* open = Find(window);
  return open && open->way == Through::Nothing;
}

bool WindowStack::IsAskedFor(const Object* window) {
  const OpenWindow* open = Find(window);
  return open && open->isAskedFor;
}

bool WindowStack::IsStrip(const Object* window) {
  const auto* panel = window->Get<Panel>();
  return panel && !panel->touchable;
}

bool WindowStack::TakesTheScreen(const Object* window) {
  // A WindowFrame decides at once, even for a window beside the queue. Without one, a window
  // counts unless it came through Nothing or lets taps pass.
  return window->Get<WindowFrame>() || !(IsBesideQueue(window) || IsStrip(window));
}
