/*
 * Builds a page of stacked sections that show where wins lie, and draws the small boards in them.
 * LinesPageInfo makes each section and passes itself along; the section sizes its picture or
 * boards, then its background, and reports its height through AddItemsHight, which puts it below
 * those before it. That running height is both the next section's place and the sign that a
 * section is already there, so sections must be filled one after the other. Boards take their
 * shape from the played machine and light a square for each reel on which the line has a place.
 */
#include "game/lobby/help/LinesPage.h"

#include <algorithm>

#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/HiddenRows.h"
#include "game/engine/machine/Ways.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/lobby/help/PaytableDefinition.h"
#include "game/lobby/help/PaytablePages.h"
#include "runtime/draw/Canvas.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"

// --- LinesPageInfo

REGISTER_COMPONENT(LinesPageInfo, Component)
void LinesPageInfo::Describe(ClassTable<LinesPageInfo>& t) {
  t.Field("itemsTransforrm", &LinesPageInfo::itemsTransforrm).Field("room", &LinesPageInfo::room);
  t.Field("itemTemplate", &LinesPageInfo::itemTemplate, "template");
  t.Field("idleReels", &LinesPageInfo::idleReels);
}

std::span<const LineInfo> LinesPageInfo::GetInfo() {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  return machine ? machine->paytableLineInfo : std::span<const LineInfo>();
}

void LinesPageInfo::CreateSections() {
  itemsHight = 0;
  auto add = [this] {
    return Template::Make(itemTemplate, itemsTransforrm)->Get<LinesFocusedItem>();
  };
  const PaytableDefinition definition = PaytableDefinition::Current();
  for (PaytableLineType type : definition.paytableLines) {
    add()->SetInfo(*this, PaytableLineAssetsManager::GetPaytableLineTypeHeader(type), type);
  }
  // The machine's own line groups are used only if the definition names no pictures; the two kinds
  // are not mixed.
  if (definition.paytableLines.empty()) {
    for (const LineInfo& info : GetInfo()) add()->SetInfo(*this, info);
  }
  if (auto* view = itemsTransforrm->GetAbove<ScrollView>()) view->Measure();
}

void LinesPageInfo::AddItemsHight(Object* item, float height) {
  // Sections of 100 and 200 go to 0 and -100. The holder ends at 150, half of the total of 300, so
  // the stack stays centred however many sections it gets.
  item->SetPosition(Vec2{item->Position().x, -itemsHight});
  itemsHight += height;
  itemsTransforrm->SetPosition(Vec2{itemsTransforrm->Position().x, itemsHight / 2});
}

// --- LineHelpFactory

REGISTER_COMPONENT(LineHelpFactory, Component)
void LineHelpFactory::Describe(ClassTable<LineHelpFactory>& t) {
  t.Field("gridontent", &LineHelpFactory::gridontent);
}

float LineHelpFactory::SetGridontentTexture(Picture tex, float width) {
  gridontent->Show(tex);
  if (!tex) return 0;
  // Keeps the proportions: a picture of 800 by 400 at a width of 400 becomes 400 by 200, and 200
  // is returned.
  gridontent->size = tex.Size() * (width / tex.Size().x);
  return gridontent->size.y;
}

void LineHelpFactory::SetGridontentPos(float y) {
  gridontent->Owner()->SetPosition(Vec3(gridontent->Owner()->Position().x, y, 0));
}

// --- LinesFocusedItem

REGISTER_COMPONENT(LinesFocusedItem, Component)
void LinesFocusedItem::Describe(ClassTable<LinesFocusedItem>& t) {
  using Self = LinesFocusedItem;
  t.Field("lineFactory", &Self::lineFactory).Field("background", &Self::background);
  t.Field("header", &Self::header).Field("detail", &Self::detail);
  t.Field("boards", &Self::boards).Field("boardTemplate", &Self::boardTemplate, "template");
  t.Field("headRoom", &Self::headRoom).Field("footRoom", &Self::footRoom);
}

constexpr float kSectionMargins = 50;

void LinesFocusedItem::SetInfo(LinesPageInfo& page, const std::string& title,
                               PaytableLineType type) {
  header->SetText(title);
  Picture tex = PaytableLineAssetsManager::GetPaytableLineTexture(type);
  AdjustPosition(page,
                 lineFactory->SetGridontentTexture(tex, background->size.x - kSectionMargins));
}

// Where there are no lines, a few wins tell it best: any place on each reel will do.
static std::vector<Line> SomeWays(const MachineFront& machine) {
  constexpr int kPlaces[] = {2, 0, 1, 3, 0, 1, 2, 0, 3, 1, 2, 0};
  std::vector<Line> wins(6);
  // The wins cover 3, 4, 5, 3, 4 and 5 reels, or fewer if the machine has fewer, and the rest stay
  // -1. Each win starts one further along kPlaces: with three rows the first is 2, 0, 1 and the
  // second 0, 1, 0, 0, since the 3 wraps to 0. The highest index reached is 9, within the twelve
  // entries.
  for (int i = 0; Line & win : wins) {
    win.fill(-1);
    for (int reel = 0; reel < std::min(machine.numberOfReels, 3 + i % 3); ++reel) {
      win[reel] = static_cast<std::int8_t>(kPlaces[reel + i] % machine.VisibleRows(reel));
    }
    ++i;
  }
  return wins;
}

static std::vector<Line> LinesOf(const MachineFront& machine, const LineInfo& info) {
  if (PaysByWays(machine)) return SomeWays(machine);
  std::span<const Line> lines = machine.PlayedLines();
  // One of several groups with a limit picks its range from lineStrings; a group that stands alone
  // or has no limit stays with PlayedLines.
  if (info.maxLineCount > 0 && machine.paytableLineInfo.size() > 1) {
    lines = machine.lineStrings;  // also those of its features
  }
  // Both cuts are held to what is there: of 25 lines, a start of 20 and a limit of 10 leave 5, and
  // a start past the end leaves none. A limit of 0 takes all that remain.
  lines = lines.subspan(std::min<std::size_t>(info.startLine, lines.size()));
  if (info.maxLineCount > 0)
    lines = lines.first(std::min<std::size_t>(info.maxLineCount, lines.size()));
  return {lines.begin(), lines.end()};
}

void LinesFocusedItem::SetInfo(LinesPageInfo& page, const LineInfo& info) {
  header->SetText(info.header);
  detail->SetText(info.detail);
  if (!info.detail.empty()) {
    // At font size 20 a detail of two lines has a pitch of 28, adds 56 to headRoom and moves its
    // label down by 14. As headRoom itself grows, a section should be filled only once, and before
    // the room for the boards is worked out.
    const float pitch = detail->FontSize() * 1.4f;
    const float more = pitch * static_cast<float>(std::ranges::count(info.detail, '\n'));
    headRoom += pitch + more;
    detail->Owner()->SetPosition(detail->Owner()->Position() - Vec3(0, more / 2, 0));
  }
  std::vector<Line> lines = LinesOf(PlayedMachine(), info);
  // The first section still sees a height of 0 and keeps its boards; later ones are left with
  // header and detail.
  if (PlayedMachine().waysPay && page.HasSections()) lines.clear();  // they would be the same
  // Init skips places of -1, so the idle reels of a lone line stay dark. The entries of idleReels
  // must be valid reel indices, as at() throws on others.
  if (lines.size() == 1) {
    for (int reel : page.idleReels) lines[0].at(reel) = -1;
  }
  AdjustPosition(page, AddBoards(lines, page.room - headRoom - footRoom));
}

// Gives the height that they take.
float LinesFocusedItem::AddBoards(const std::vector<Line>& lines, float height) {
  constexpr Colour kColours[] = {{1, 0.3f, 0.35f}, {1, 0.75f, 0.15f}, {0.3f, 0.85f, 0.35f},
                                 {0.25f, 0.7f, 1}, {0.75f, 0.4f, 1},  {1, 0.45f, 0.75f}};
  constexpr float kSquare = 32, kBetween = 24;
  if (lines.empty()) return 0;
  // Lines that run through hidden rows need the whole board.
  const bool wholeBoard = std::ranges::any_of(
      lines, [hidden = HiddenRows(PlayedMachine())](const Line& line) { return line[0] < hidden; });
  // One wholeBoard choice serves the whole group, so hidden rows appear on all of its boards or on
  // none. The colours repeat from the seventh line.
  for (std::size_t i = 0; i < lines.size(); ++i) {
    auto* board = Template::Make(boardTemplate, boards->Owner())->Get<LineHelpBlock>();
    board->Init(lines[i], kColours[i % std::size(kColours)], wholeBoard);
    // A board of five reels and three rows is 160 by 96 and its cell 184 by 120. FitGrid reads the
    // cell, so it has to run after this loop.
    board->size = board->Squares() * kSquare;
    boards->cell = board->size + Vec2{kBetween, kBetween};
  }
  int count = static_cast<int>(lines.size());
  FitGrid(*boards, count, {background->size.x - kSectionMargins, height}, 4);
  // Rounds up, so that a last row that is partly filled counts: 20 boards with 6 per line take 4
  // rows.
  int rows = (count + boards->perLine - 1) / boards->perLine;
  return static_cast<float>(rows) * boards->cell.y * boards->Owner()->Scale().y;
}

void LinesFocusedItem::AdjustPosition(LinesPageInfo& pageInfo, float contentHeight) {
  background->size.y = contentHeight + headRoom + footRoom;
  // The middle of everything below the head room, foot room included: a content of 300 with 42
  // above and 27 below gives a height of 369 and a middle of -205.5.
  float middle = -(headRoom + (background->size.y - headRoom) / 2);
  lineFactory->SetGridontentPos(middle);
  boards->Owner()->SetPosition(Vec2{0, middle});
  pageInfo.AddItemsHight(Owner(), background->size.y * Owner()->Scale().y);
}

// --- boards

REGISTER_COMPONENT(LineHelpBlockBackground, Widget)

void LineHelpBlockBackground::SetBoard(const MachineFront& machine) {
  // Reels of one cell may stand in lines, and the pay lines then name reels.
  const int side = MachineTypeDefinition::Get(machine.type).reelsPerLine;
  // A side of 3 gives three columns of three squares.
  rows_.assign(side, side);
  if (side > 0) return;
  rows_.clear();
  for (int reel = 0; reel < machine.numberOfReels; ++reel)
    rows_.push_back(machine.VisibleRows(reel) - 2 * HiddenRows(machine));
}

Vec2 LineHelpBlockBackground::Squares() const {
  // The test for an empty board is needed because ranges::max may not be called on an empty range.
  return {static_cast<float>(rows_.size()),
          static_cast<float>(rows_.empty() ? 0 : std::ranges::max(rows_))};
}

Rect LineHelpBlockBackground::Square(int column, int row) {
  Rect area = Area();
  Vec2 squares = Squares();
  // The smaller fit keeps squares square. In an area of 160 by 96 with 5 by 3 squares the side is
  // 32, and column 0, row 0 lies 64 left of the centre and 32 above it. Each column is centred by
  // its own number of rows, so shorter ones sit in the middle; the factor 0.92 leaves a gap
  // between neighbours.
  float side = std::min(area.width / squares.x, area.height / squares.y);
  Vec2 at{static_cast<float>(column) - (squares.x - 1) / 2,
          static_cast<float>(rows_[column] - 1) / 2 - static_cast<float>(row)};
  return Rect::Around(area.Centre() + at * side, Vec2{side, side} * 0.92f);
}

void LineHelpBlockBackground::Draw(Canvas& canvas) {
  const MachineFront* machine = SlotsEngine::Instance()->machine();
  // Takes the shape from the machine at the first draw if none was set before; a LineHelpBlock has
  // it from Init.
  if (rows_.empty() && machine) SetBoard(*machine);
  Picture square = Picture::Find("help/square");
  for (int column = 0; column < std::ssize(rows_); ++column) {
    for (int row = 0; row < rows_[column]; ++row) {
      canvas.Draw(square, Owner()->World(), Square(column, row), {colour});
    }
  }
}

REGISTER_COMPONENT(LineHelpBlock, LineHelpBlockBackground)

void LineHelpBlock::Init(const Line& line, Colour lineColour, bool wholeBoard) {
  const MachineFront& machine = PlayedMachine();
  SetBoard(machine);
  const int hidden = wholeBoard ? 0 : HiddenRows(machine);
  const int reelsPerLine = MachineTypeDefinition::Get(machine.type).reelsPerLine;
  // SetBoard has taken the hidden rows off both ends. For a whole board they come back, so 3 rows
  // become 5 when one is hidden at each end; otherwise this adds 0.
  for (int& rows : rows_) rows += 2 * (HiddenRows(machine) - hidden);
  lineColour_ = lineColour;
  joined_ = !machine.waysPay;
  lit_.clear();
  for (int reel = 0; reel < std::ssize(rows_); ++reel) {
    // Places count from the first hidden row. With one row hidden, place 1 becomes 0, the top
    // square, while -1 stays negative and is skipped.
    int place = line[reel] - hidden;
    if (place < 0) continue;
    if (reelsPerLine > 0) {
      // With 3 reels per line, place 5 is column 2, row 1.
      lit_.emplace_back(place % reelsPerLine, place / reelsPerLine);
    } else {
      rows_[reel] = std::max(rows_[reel], place + 1);  // a line of rows that come later
      lit_.emplace_back(reel, place);
    }
  }
}

void LineHelpBlock::Draw(Canvas& canvas) {
  LineHelpBlockBackground::Draw(canvas);
  std::vector<Vec2> way;
  float width = 0;
  // The points follow the order of the reels. A reel that was skipped adds none, so the joining
  // line runs straight on to the next lit square.
  for (auto [column, row] : lit_) {
    Rect square = Square(column, row);
    canvas.Draw(Picture::Find("help/square"), Owner()->World(), square, {lineColour_});
    way.push_back(square.Centre());
    width = square.width * 0.13f;
  }
  if (joined_ && way.size() > 1)
    canvas.DrawLine(Owner()->World(), way, width, {Colour{1, 1, 1, 0.9f}});
}
