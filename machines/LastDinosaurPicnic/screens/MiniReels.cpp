#include "machines/LastDinosaurPicnic/screens/MiniReels.h"

#include <cmath>

#include "core/Text.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "machines/LastDinosaurPicnic/FireMeteorBonus.h"
#include "runtime/draw/Canvas.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(MiniReels, Widget)

std::string MiniReels::PictureOf(Symbol symbol) {
  return symbol == "bl" ? "" : Str("machines/LastDinosaurPicnic/mini-", symbol);
}

void MiniReels::Spin(const FireMeteorBonus9Line& bonus) {
  for (int reel = 0; reel < kSide; ++reel) {
    Column& column = columns_[reel] = {};
    for (Symbol symbol : bonus.reelsData[reel]) {
      const std::string name = PictureOf(symbol);
      column.strip.push_back(name.empty() ? Picture() : Picture::Find(name));
    }
    column.stop = bonus.stops[reel];
    column.top = 3.4f * static_cast<float>(reel);
    column.turns = true;
  }
  for (int line = 0; line < bonus.numberOfLines(); ++line) {
    if (!bonus.lineCreditValues[line].IsZero()) wins_.push_back(bonus.lineStrings[line]);
  }
  winning_ = bonus.slotWinningSymbols;
}

void MiniReels::OnFrame() {
  constexpr float kRowsASecond = 15;
  for (Column& column : columns_) {
    if (column.turns) column.top -= kRowsASecond * Time::Delta();
  }
}

Routine MiniReels::Stop(float secondsAReel) {
  for (int reel = 0; reel < kSide; ++reel) {
    Column& column = columns_[reel];
    column.turns = false;
    const auto stop = static_cast<float>(column.stop);
    co_await Finished(Tween::Value(this, stop + 2, stop, secondsAReel, [&column](float top) {
                        column.top = top;
                      }).Ease(Ease::BackOut));
    SlotsSoundManager::reels().stop.PlayNext("UI", reel);
  }
  stands_ = true;
}

Vec2 MiniReels::Centre(int reel, float row) {
  return Vec2{size.x * static_cast<float>(reel - 1), size.y * (1 - row)} / kSide;
}

void MiniReels::Draw(Canvas& canvas) {
  constexpr Colour kLine{1, 0.85f, 0.1f, 0.9f}, kLineEdge{0.6f, 0.05f, 0, 0.9f};
  constexpr Colour kLoser{1, 1, 1, 0.35f};
  const Affine& place = Owner()->World();
  canvas.PushClip(place, Area());
  for (const Line& line : stands_ ? std::span(wins_) : std::span<Line>()) {
    const Vec2 beyond{size.x / kSide, 0};
    const Vec2 first = Centre(0, line[0]), last = Centre(2, line[2]);
    const Vec2 way[] = {first - beyond, first, Centre(1, line[1]), last, last + beyond};
    canvas.DrawLine(place, way, 12, {kLineEdge * colour});
    canvas.DrawLine(place, way, 7, {kLine * colour});
  }
  for (int reel = 0; reel < kSide; ++reel) {
    const Column& column = columns_[reel];
    const int length = static_cast<int>(column.strip.size());
    const float first = std::floor(column.top);
    for (int row = 0; row <= kSide && length > 0; ++row) {
      const Picture& symbol =
          column.strip[((static_cast<int>(first) + row) % length + length) % length];
      if (!symbol) continue;
      const Vec2 at = Centre(reel, static_cast<float>(row) + first - column.top);
      const bool hasLost = stands_ && !winning_.Has(reel, row);
      canvas.Draw(symbol, place, Rect::Around(at, Vec2{size.y, size.y} / kSide * 0.94f),
                  {hasLost ? kLoser * colour : colour});
    }
  }
  canvas.PopClip();
}
