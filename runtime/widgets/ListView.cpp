#include "runtime/widgets/ListView.h"

#include <algorithm>
#include <cmath>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/ScrollView.h"

REGISTER_COMPONENT(ListView, Component)

void ListView::Describe(ClassTable<ListView>& t) {
  t.Field("row", &ListView::row).Field("gap", &ListView::gap).Field("length", &ListView::length);
  t.Field("columns", &ListView::columns);
  t.Call("Refresh", &ListView::Refresh).Call("ScrollTo", &ListView::ScrollTo);
}

void ListView::Show(int count, Fill fill) {
  count_ = std::max(0, count);
  fill_ = std::move(fill);
  Refresh();
}

void ListView::Refresh() {
  for (Row& row : rows_) row.index = -1;
  Place();
}

bool ListView::MakeRows() {
  auto* view = Get<ScrollView>();
  if (!view) return false;
  if (!view->content) view->content = Object::Make("Rows", Owner());
  bool across = view->direction == Direction::Horizontal;
  auto make = [&] {
    Object* object = Template::Make(row, view->content);
    if (object) rows_.push_back({object, -1});
    return object;
  };
  if (rows_.empty()) {
    Object* first = make();
    if (!first) return false;
    Rect area = Widget::Bounds(first, view->content);
    if (length <= 0) length = std::max(1.f, across ? area.width : area.height);
    breadth_ = across ? area.height : area.width;
  }
  auto needed = (static_cast<std::size_t>(std::ceil(view->ViewLength() / Step())) + 1) * columns;
  while (rows_.size() < std::min<std::size_t>(needed, count_)) make();
  return true;
}

void ListView::Place() {
  if (count_ == 0 && rows_.empty()) return;
  if (!MakeRows()) return;
  auto* view = Get<ScrollView>();
  view->SetLength(std::max(0.f, Lines() * Step() - gap));
  bool across = view->direction == Direction::Horizontal;
  int many = static_cast<int>(rows_.size());
  int first = std::clamp(static_cast<int>((view->Offset() - view->before) / Step()) * columns, 0,
                         std::max(0, count_ - many));
  for (int index = first; index < first + many; ++index) {
    Row& row = rows_[index % many];
    if (!row.object || (row.index == index && index < count_)) continue;
    row.object->SetActive(index < count_);
    if (index >= count_) continue;
    row.index = index;
    float middle = index / columns * Step() + length / 2;
    float beside = (index % columns - (columns - 1) / 2.f) * (breadth_ + gap);
    row.object->SetPosition(across ? Vec2{middle, -beside} : Vec2{beside, -middle});
    if (fill_) fill_(row.object, index);
  }
}

void ListView::ScrollTo(int index) {
  if (auto* view = Get<ScrollView>()) {
    view->ScrollTo(view->before + index / columns * Step() + length / 2 - view->ViewLength() / 2);
  }
}

Object* ListView::RowAt(int index) const {
  for (const Row& row : rows_) {
    if (row.index == index && row.object && row.object->IsOn()) return row.object;
  }
  return nullptr;
}
