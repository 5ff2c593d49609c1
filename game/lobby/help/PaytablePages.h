#pragma once
// The pages of a machine's help. Each fills itself from the machine that is open, whenever it is
// shown.
#include <string>

#include "game/engine/machine/Grid.h"
#include "runtime/widgets/Widget.h"

class Label;
class ScrollView;
class SlotMachine;

class PaytablePage : public Component {
 public:
  static void Describe(ClassTable<PaytablePage>& t);
  Ref<Object> grid;  // what is made goes here
  std::string itemTemplate;
  void OnEnabled() override;

 protected:
  virtual void Fill(const SlotMachine& /*machine*/) {}
  template <class T>
  T* AddItem();
};

// What every symbol pays.
class PaytableDisplayPage : public PaytablePage {
 public:
  static void Describe(ClassTable<PaytableDisplayPage>& t);
  std::string classicTemplate;  // for entries of several symbols
  Vec2 cell{300, 300}, classicCell{400, 200};
  int payoutMulti = 1;

 protected:
  void Fill(const SlotMachine& machine) override;
};

// What is special about the machine, each with its symbol.
class PaytableFocusPage : public PaytablePage {
 protected:
  void Fill(const SlotMachine& machine) override;
};
class PaytableFocusedItem : public Component {
 public:
  static void Describe(ClassTable<PaytableFocusedItem>& t);
  Ref<Object> symbol;
  Ref<Label> headerLabel, detailLabel;
  void SetInfo(const std::string& symbolName, const std::string& details,
               const std::string& header);
};

// One line on a small board; reels where it is -1 stay dark.
class LineHelpBlock : public Widget {
 public:
  void Init(const Line& line, int reels, int rows, Colour lineColour);
  void Draw(Canvas& canvas) override;

 private:
  Line line_{};
  int reels_ = 0, rows_ = 0;
  Colour lineColour_;
};

// Where wins lie.
class LinesPageInfo : public PaytablePage {
 public:
  static void Describe(ClassTable<LinesPageInfo>& t);
  Ref<Label> header, detail;

 protected:
  void Fill(const SlotMachine& machine) override;

 private:
  LineHelpBlock* AddBoard(const SlotMachine& machine, const Line& line);
  void AddWays(const SlotMachine& machine);
};
