/*
 * Turns a list of staff options into rows of cells, keeps their values fresh and carries presses
 * back to the options. Show drops the old cells and walks the options in order; AddCell puts a
 * cell on the open line, and EndLine places that line's cells once the width left over is known.
 * lineStart_, lineWidth_ and height_ carry the layout between these steps. OnFrame reads the
 * values again at intervals, and setting readAt_ to 0 makes the next frame do so.
 */
#include "game/debug/console/StaffRows.h"

#include <algorithm>
#include <span>

#include "core/Text.h"
#include "game/app/bus/ValueChanged.h"
#include "game/debug/console/TextPane.h"
#include "game/staff/StaffPage.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(StaffRows, Component)
void StaffRows::Describe(ClassTable<StaffRows>& t) { t.Field("width", &StaffRows::width); }

namespace {

using Kind = StaffOption::Kind;

constexpr float kCellHeight = 58, kHeadingHeight = 46, kGap = 8, kPadding = 18;
constexpr float kLeastChip = 104, kLeastForTwo = 700, kValueLine = 27;
constexpr double kReadEvery = 0.25;  // seconds; clocks and the like announce nothing
constexpr std::size_t kShortValue = 18;

// Gives null when the cell has no such part. Callers that use the result unchecked rely on the
// template to have it, as with "Caption".
template <class T>
T* PartOf(const Object* cell, std::string_view name) {
  Object* part = cell->FindBelow(name);
  return part ? part->Get<T>() : nullptr;
}

// This text is also compared with what is typed and with the names of choices, so a change of its
// format changes those comparisons too.
std::string ShownValue(const StaffOption& option) {
  Json value = option.read();
  return option.kind == Kind::Number ? Str(value.AsDecimal()) : value.AsText();
}

// Line breaks in a value beyond its first line: "a\nb\nc" gives 2.
int ExtraLines(const StaffOption& option) {
  if (option.kind != Kind::Value) return 0;
  return static_cast<int>(std::ranges::count(ShownValue(option), '\n'));
}

}  // namespace

void StaffRows::OnCreated() {
  ValueChanged::listeners.Add(this, [this](std::string_view, std::string_view) { readAt_ = 0; });
}

void StaffRows::OnFrame() {
  if (Time::RealNow() < readAt_) return;
  readAt_ = Time::RealNow() + kReadEvery;
  for (const Cell& cell : cells_) {
    // Another number of lines changes the heights, so everything is laid out again. Show refills
    // cells_, over which this loop runs, so the loop has to end here.
    if (cell.extraLines != ExtraLines(*cell.option)) return Show(options_);
    ShowValue(cell);
  }
}

// --- laying out

void StaffRows::Show(std::vector<const StaffOption*> options) {
  options_ = std::move(options);
  // Walks over a copy, so that changes to the list of children can't disturb the loop.
  for (Object* old : std::vector(Owner()->Children())) {
    old->SetActive(false);
    old->Destroy();  // not now: it may be the one that was pressed
  }
  cells_.clear();
  lineStart_ = 0;
  height_ = lineWidth_ = 0;
  const std::string* category = nullptr;
  // A heading comes wherever the category differs from that of the option before, so options of
  // one category must be adjacent to share a heading.
  for (const StaffOption* option : options_) {
    if (!category || *category != option->category) AddHeading(option->category);
    category = &option->category;
    AddCells(*option);
  }
  // The last line is still open here; Height() is right only once it is closed, so this comes
  // before the signal.
  EndLine();
  onArranged.Emit();
}

void StaffRows::AddHeading(const std::string& category) {
  EndLine();
  Object* heading = Template::Make("debug/cells/Heading", Owner());
  heading->SetPosition(Vec2{0, -height_ - kHeadingHeight / 2});
  PartOf<Label>(heading, "Caption")->SetText(ToUpper(category));
  Button* pin = PartOf<Button>(heading, "Pin");
  pin->Owner()->SetName("Pin " + category);
  pin->Owner()->SetPosition(Vec2{width - pin->Area().width / 2, 0});
  pin->onClick.Add(this, [this, category] { onPin.Emit(category); });
  height_ += kHeadingHeight;
}

void StaffRows::AddCells(const StaffOption& option) {
  // With a width of 800 two cells get (800 - 8) / 2 = 396 each. Below 700 each takes a whole line.
  const float half = width < kLeastForTwo ? width : (width - kGap) / 2;
  switch (option.kind) {
    case Kind::Button:
      return AddCell("Action", option, kLeastChip);
    case Kind::Link:
      return AddCell("Link", option, half);
    case Kind::Toggle:
      return AddCell("Toggle", option, half);
    case Kind::Value:
      return AddCell("Value", option, ShownValue(option).size() > kShortValue ? width : half);
    case Kind::Number:
      return AddCell("Number", option, width);
    case Kind::Text:
      return AddCell("Text", option, width);
    case Kind::Choice:
      // The first cell shows the present value and fills its line, so the chips start on the next.
      // The closing EndLine keeps the following option off the line of the chips.
      AddCell("Value", option, width);
      for (const std::string& choice : option.choices)
        AddCell("Action", option, kLeastChip, choice);
      return EndLine();
  }
}

void StaffRows::AddCell(const char* look, const StaffOption& option, float least,
                        std::string choice) {
  Object* object = Template::Make(Str("debug/cells/", look), Owner());
  object->SetName(choice.empty() ? option.label : choice);
  Label* caption = PartOf<Label>(object, "Caption");
  caption->SetText(object->Name());
  // kLeastChip also marks the cells that are sized by their caption: one of 100 gets 136, one of
  // 60 gets the least, 104. The clamp needs a width of at least 104.
  if (least == kLeastChip)
    least = std::clamp(caption->NaturalSize().x + 2 * kPadding, least, width);

  // lineWidth_ includes a gap after each cell. Two halves of 396 come to 404 + 396 = 800 and fit;
  // the half unit allows for rounding.
  if (lineWidth_ + least > width + 0.5f) EndLine();
  lineWidth_ += least + kGap;
  cells_.push_back({object, &option, least, std::move(choice), ExtraLines(option)});
  Bind(cells_.back());
  ShowValue(cells_.back());
}

// A cell's object stands at its left side; what lies in its part "Right" keeps to the other.
void StaffRows::EndLine() {
  if (lineStart_ == cells_.size()) return;
  // The gap after the last cell isn't needed, so it is added back. Three chips of 104 at a width
  // of 800 have used 336, which leaves 472, or about 157.3 more for each.
  float extra = (width + kGap - lineWidth_) / static_cast<float>(cells_.size() - lineStart_);
  auto lines =
      std::ranges::max(std::span(cells_).subspan(lineStart_), {}, &Cell::extraLines).extraLines;
  // The cell with the most lines sets the height of all on its line: two extra lines give 58 + 54
  // = 112.
  float high = kCellHeight + kValueLine * static_cast<float>(lines);
  for (float x = 0; lineStart_ < cells_.size(); ++lineStart_) {
    Object* cell = cells_[lineStart_].object;
    float wide = cells_[lineStart_].width + extra;
    cell->SetPosition(Vec2{x, -height_ - kCellHeight / 2});
    cell->Get<Sprite>()->size = {wide, high};
    // Keeps the top edge 29 above the cell's position whatever its height, so the extra lines grow
    // downwards.
    cell->Get<Sprite>()->pivot.y = 1 - kCellHeight / 2 / high;
    float room = wide - 2 * kPadding;
    if (Object* right = cell->Child("Right")) {
      right->SetPosition(Vec2{wide, 0});
      // Labels may reach only as far as the left edge of "Right". If that lies at -120 in a cell
      // of 396, the room is 396 - 120 - 8 - 18 = 250.
      room = wide + Widget::Bounds(right, right).x - kGap - kPadding;
    }
    for (Object* part : cell->Children()) {
      auto* label = part->Get<Label>();
      if (!label) continue;
      label->size.x = room + 2;
      if (label->Align() == Align::Centre) part->SetPosition(Vec2{wide / 2, part->Position().y});
    }
    x += wide + kGap;
  }
  lineWidth_ = 0;
  height_ += high + kGap;
}

// --- acting and reading

void StaffRows::Bind(const Cell& cell) {
  const StaffOption* option = cell.option;
  if (auto* button = cell.object->Get<Button>()) {
    // The cell is captured as a copy, since cells_ may move its elements as it grows.
    button->onClick.Add(this, [this, cell] { Act(cell); });
  }
  if (auto* input = PartOf<TextInput>(cell.object, "Input")) {
    input->onEnd.Add(this, [this, option, input] {
      // Leaving a field without an edit writes nothing to the option.
      if (input->Text() != ShownValue(*option)) option->Change(input->Text());
      readAt_ = 0;
    });
  }
  if (option->kind != Kind::Number) return;
  for (auto [name, sign] : {std::pair("Less", -1), std::pair("More", 1)}) {
    // Reads the value anew at each step, so a held button keeps adding up: with a step of 5,
    // "Less" takes 10 to 5 and then to 0.
    auto step = [this, option, by = Decimal(option->step * sign)] {
      option->Change(option->read().AsDecimal() + by);
      readAt_ = 0;
    };
    PartOf<Button>(cell.object, name)->onClick.Add(this, step);
    PartOf<Button>(cell.object, name)->onHold.Add(this, step);
  }
}

void StaffRows::Act(const Cell& cell) {
  const StaffOption& option = *cell.option;
  // All cells are read in the next frame, so an action that alters other options shows there as
  // well.
  readAt_ = 0;
  if (option.kind == Kind::Button) option.press();
  if (option.kind == Kind::Link) onLink.Emit(option);
  if (option.kind == Kind::Toggle) option.Change(!option.read().AsBool());
  if (option.kind == Kind::Choice) option.Change(cell.choice);
}

void StaffRows::ShowValue(const Cell& cell) {
  const StaffOption& option = *cell.option;
  if (!option.read) return;
  // A chip is lit while its choice is the present value. The first cell of a choice has an empty
  // name and falls through to the plain text below.
  if (option.kind == Kind::Toggle || !cell.choice.empty()) {
    bool isOn = cell.choice.empty() ? option.read().AsBool() : ShownValue(option) == cell.choice;
    cell.object->Get<Sprite>()->SetSprite(isOn ? "chosen" : "cell");
    if (auto* lever = PartOf<Sprite>(cell.object, "Switch")) {
      lever->SetSprite(isOn ? "switch-on" : "switch-off");
    }
  } else if (auto* input = PartOf<TextInput>(cell.object, "Input")) {
    // Without this check the regular reading would overwrite what is being typed.
    if (!input->IsFocused()) input->SetText(ShownValue(option));
  } else {
    PartOf<Label>(cell.object, "Value")->SetText(Stressed(ShownValue(option)));
  }
}
