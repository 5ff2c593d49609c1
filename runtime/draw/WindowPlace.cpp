#include "runtime/draw/WindowPlace.h"

#include <algorithm>

void WindowPlace::KeepInside(const std::vector<Rect>& screens) {
  constexpr float kTitleBar = 40;
  auto shared = [this](const Rect& screen) {
    Rect both = area.Intersect(screen);
    return both.width * both.height;
  };
  auto screen = std::ranges::max_element(screens, {}, shared);
  if (screen == screens.end() || area.Intersect(*screen) == area) return;
  area.width = std::min(area.width, screen->width);
  area.height = std::min(area.height, screen->height - kTitleBar);
  area.x = std::clamp(area.x, screen->x, screen->x + screen->width - area.width);
  area.y = std::clamp(area.y, screen->y, screen->y + screen->height - kTitleBar - area.height);
}
