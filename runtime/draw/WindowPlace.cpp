#include "runtime/draw/WindowPlace.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kTitleBar = 40;  // the highest: a window learns its own when it is open

Rect RoomOn(const Rect& screen) {
  return {screen.x, screen.y, screen.width, screen.height - kTitleBar};
}

}  // namespace

Rect WindowPlace::FirstArea(const std::vector<Rect>& screens) {
  constexpr float kLeastWidth = 1280, kShape = 16.f / 9;
  const Rect room = screens.empty() ? Rect{0, 0, 1280, 720} : RoomOn(screens.front());
  const float width = std::max(kLeastWidth, std::floor(room.width * 2 / 3));
  const Vec2 size{std::min(width, room.width), std::min(std::floor(width / kShape), room.height)};
  const Rect area = Rect::Around(room.Centre(), size);
  return {std::floor(area.x), std::floor(area.y), size.x, size.y};
}

void WindowPlace::KeepInside(const std::vector<Rect>& screens) {
  auto shared = [this](const Rect& screen) {
    Rect both = area.Intersect(screen);
    return both.width * both.height;
  };
  auto screen = std::ranges::max_element(screens, {}, shared);
  if (screen == screens.end()) return;
  const Rect room = RoomOn(*screen);
  area.width = std::min(area.width, room.width);
  area.height = std::min(area.height, room.height);
  area.x = std::clamp(area.x, room.x, room.x + room.width - area.width);
  area.y = std::clamp(area.y, room.y, room.y + room.height - area.height);
}
