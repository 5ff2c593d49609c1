/*
 * Moves a strip of items along one axis and reuses those that run ahead. Init measures the cell
 * and must come before StartSpin, or itemSpace is still 0; ReSet goes through Rewind to hand out
 * the first records and line up the strip. StartSpin then drives UpdatePosition with a running
 * total, which becomes a step for the items and, once a cell has been passed, a call of Wrap.
 */
#include "game/ui/controls/Scroller.h"

#include <utility>

#include "runtime/motion/Sequence.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/GridLayout.h"

REGISTER_COMPONENT(ScrollerIteam, Component)

REGISTER_COMPONENT(Scroller, Component)
void Scroller::Describe(ClassTable<Scroller>& t) {
  t.Field("ScrollingItems", &Scroller::ScrollingItems);
  t.Field("isWindStart", &Scroller::isWindStart).Field("isWindEnd", &Scroller::isWindEnd);
  t.Field("windStart", &Scroller::windStart).Field("windStartTime", &Scroller::windStartTime);
  t.Field("windEnd", &Scroller::windEnd).Field("windEndTime", &Scroller::windEndTime);
  t.Field("scrollHorizontal", &Scroller::scrollHorizontal);
  t.Field("invertScroll", &Scroller::invertScroll);
}

void Scroller::Init() {
  Vec2 cell = Get<GridLayout>()->cell;
  itemSpace = scrollHorizontal ? cell.x : cell.y;
}

void Scroller::Init(OnWrapped wrapped) { Init(std::move(wrapped), scrollHorizontal); }

void Scroller::Init(OnWrapped wrapped, bool horizontal) {
  Init(std::move(wrapped), horizontal, invertScroll);
}

void Scroller::Init(OnWrapped wrapped, bool horizontal, bool invert) {
  onScrolledIteam = std::move(wrapped);
  scrollHorizontal = horizontal, invertScroll = invert;
  Init();
}

void Scroller::Rewind(bool invert, float windStartDis, float windEndDis) {
  invertScroll = invert;
  iteamDataIndex = 0;
  // Not inverted, items A, B, C get records 2, 1, 0, so the next one handed out in Wrap is record
  // 3, or 0 again if there are just three.
  for (int i = 0; i < iteamCount(); ++i)
    HandRecord(ScrollingItems[invert ? i : iteamCount() - 1 - i]);
  movedDistance = movedItemSpace = 0;
  if (windStartDis > 0) windStart = windStartDis;
  if (windEndDis > 0) windEnd = windEndDis;
  ScrollingItemsList.assign(ScrollingItems.begin(), ScrollingItems.end());
  auto* grid = Get<GridLayout>();
  grid->SetEnabled(false);  // from here on the items are this one's to move
  grid->Arrange();
}

void Scroller::StartSpin(int scrollCount, float duration, std::function<void()> callback) {
  // Two spins at once would both write movedDistance, so the earlier one is ended before the
  // reset.
  spin_.Complete();
  movedDistance = 0;
  isScrolling = true;
  auto run = [this](float from, float to, float seconds) {
    return Tween::Value(this, from, to, seconds, [this](float at) { UpdatePosition(at); })
        .Ease(Ease::QuadInOut);
  };
  float back = isWindStart ? windStart : 0, beyond = isWindEnd ? windEnd : 0;
  // With cells of 100, a count of 12 and winds of 30 and 20, the total runs from 0 to -30, on to
  // 1220 and back to 1200.
  float end = itemSpace * static_cast<float>(scrollCount);
  Sequence spin(this);
  if (back != 0) spin.Append(run(0, -back, windStartTime));
  spin.Append(run(-back, end + beyond, duration));
  if (beyond != 0) spin.Append(run(end + beyond, end, windEndTime));
  spin_ = spin.OnComplete(this, [this, callback] {
    isScrolling = false;  // first: the callback may start the next spin
    if (callback) callback();
  });
}

void Scroller::UpdatePosition(float totalDistance) {
  float step = totalDistance - std::exchange(movedDistance, totalDistance);
  movedItemSpace += step;
  for (ScrollerIteam* item : ScrollingItemsList) Move(item, step);
  // A cell of 0 would keep the loop below running for ever, and Wrap needs a front item.
  if (itemSpace <= 0 || ScrollingItemsList.empty()) return;
  // A step of 250 from 0 with cells of 100 wraps twice and leaves 50, which carries over into the
  // next step.
  for (; movedItemSpace > itemSpace; movedItemSpace -= itemSpace) Wrap();
}

void Scroller::Move(ScrollerIteam* item, float forward) const {
  Vec3 way = (scrollHorizontal ? Vec3(1, 0) : Vec3(0, 1)) * (invertScroll ? -forward : forward);
  if (item) item->Owner()->SetPosition(item->Owner()->Position() + way);
}

void Scroller::HandRecord(ScrollerIteam* item) {
  if (item && !iteamsmData.empty())
    item->SetUp(*iteamsmData[iteamDataIndex++ % iteamsmData.size()]);
}

void Scroller::Wrap() {
  auto& strip = ScrollingItemsList;
  // Whichever way the grid runs, it is the item that stands farthest ahead.
  Vec3 span = strip.front()->Owner()->Position() - strip.back()->Owner()->Position();
  // Front at 0 and back at 400 give a span of -400: moving right the back item leads, inverted the
  // front one.
  bool firstLeads = ((scrollHorizontal ? span.x : span.y) > 0) != invertScroll;
  Ref<ScrollerIteam> item = firstLeads ? strip.front() : strip.back();
  if (firstLeads) {
    strip.pop_front(), strip.push_back(item);
  } else {
    strip.pop_back(), strip.push_front(item);
  }
  // Back by the whole strip: with five items of 100 it moves 500 against the run.
  Move(item, -itemSpace * static_cast<float>(strip.size()));
  HandRecord(item);
  if (onScrolledIteam) onScrolledIteam(item);
}
