#pragma once
// The page that shows where wins lie: a section for each picture that the paytable names, or else
// for each group of the machine's lines, on small boards.
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "game/engine/machine/Grid.h"
#include "game/lobby/content/PaytableLineAssets.h"
#include "runtime/widgets/Widget.h"

class GridLayout;
class Label;
class MachineFront;
class Sprite;
struct LineInfo;

class LinesPageInfo : public Component {
 public:
  static void Describe(ClassTable<LinesPageInfo>& t);
  Ref<Object> itemsTransforrm;  // the sections stack in it, around its first place
  std::string itemTemplate;
  float room = 720;            // the height that one section may take
  std::vector<int> idleReels;  // which a line that stands alone leaves out

  void CreateSections();
  void AddItemsHight(Object* item, float height);
  bool HasSections() const { return itemsHight > 0; }
  static std::span<const LineInfo> GetInfo();
  void OnStart() override { CreateSections(); }

 private:
  float itemsHight = 0;
};

// Shows a picture at a given width.
class LineHelpFactory : public Component {
 public:
  static void Describe(ClassTable<LineHelpFactory>& t);
  Ref<Sprite> gridontent;
  float SetGridontentTexture(Picture tex, float width);  // gives its height
  void SetGridontentPos(float y);
};

// One section. It hangs from its object's place.
class LinesFocusedItem : public Component {
 public:
  static void Describe(ClassTable<LinesFocusedItem>& t);
  Ref<LineHelpFactory> lineFactory;
  Ref<Label> header, detail;
  Ref<Sprite> background;
  Ref<GridLayout> boards;
  std::string boardTemplate;
  float headRoom = 42, footRoom = 27;

  void SetInfo(LinesPageInfo& page, const std::string& title, PaytableLineType type);
  void SetInfo(LinesPageInfo& page, const LineInfo& info);

 private:
  float AddBoards(const std::vector<Line>& lines, float height);
  void AdjustPosition(LinesPageInfo& pageInfo, float contentHeight);
};

// A board with one square for each place of the machine.
class LineHelpBlockBackground : public Widget {
 public:
  void Draw(Canvas& canvas) override;
  void SetBoard(const MachineFront& machine);
  Vec2 Squares() const;  // across, and down

 protected:
  Rect Square(int column, int row);
  std::vector<int> rows_;  // of each column
};

// One line on such a board; reels where it is -1 stay dark.
class LineHelpBlock : public LineHelpBlockBackground {
 public:
  void Init(const Line& line, Colour lineColour, bool wholeBoard = false);
  void Draw(Canvas& canvas) override;

 private:
  std::vector<std::pair<int, int>> lit_;  // column and row
  Colour lineColour_;
  bool joined_ = false;
};
