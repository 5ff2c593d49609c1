#pragma once
// The pages of a machine's help that fill themselves from the machine that is open, so that one
// layout serves all.
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

class GridLayout;
class Label;
class MachineFront;
class PaytableSprite;
struct FocusInfo;

// Chooses the lines of a grid in which its cells come out largest, and scales it into the room.
void FitGrid(GridLayout& grid, int count, Vec2 room, float largest);

// What every symbol pays.
class PaytableDisplayPage : public Component {
 public:
  static void Describe(ClassTable<PaytableDisplayPage>& t);
  std::string videoTemplate, classicTemplate;  // of an entry with one symbol, and with three
  Ref<GridLayout> videoGrid, classicGrid;
  Ref<GridLayout> videoUpGrid, videoDownGrid;  // where the symbols form two groups
  Ref<Label> note;                             // says what the numbers multiply
  Vec2 room{1500, 700};                        // entries shrink until all fit into it
  float payoutMulti = 1;

  void CreatePaytable();
  static bool ShowsMixedWins(const MachineFront& machine);
  void OnStart() override { CreatePaytable(); }

 private:
  // A "line bet" is one only where a spin costs as many bets as the machine has lines.
  void WriteNote();
  std::string noteKey_;
  void GiveNumbersOneSize();
  void AddEntries(GridLayout* grid, const std::string& entryTemplate, int from, int to, Vec2 space);
  std::vector<std::string> symbolCombo;
};

// A symbol with what is special about it, or else with its pays.
class PaytableFocusedItem : public Component {
 public:
  static void Describe(ClassTable<PaytableFocusedItem>& t);
  Ref<PaytableSprite> paytableSprite;
  Ref<Label> headerLabel, detailLabel;
  Ref<Object> payoutGroup;
  void SetInfo(const std::string& symbol, const std::string& details, const std::string& header);
};

class PaytableFocusPage : public Component {
 public:
  static void Describe(ClassTable<PaytableFocusPage>& t);
  static constexpr const char* JACKPOT = "JACKPOT";  // the header that adventures leave out
  Ref<Object> grid;
  std::string sectionTemplate;

  void CreateSections();
  void refreshLabelText();
  void OnLocalize();
  static const std::vector<FocusInfo>& GetInfo();

  void OnCreated() override;
  void OnStart() override;
  void OnEnabled() override { refreshLabelText(); }

 private:
  struct Section {
    Ref<PaytableFocusedItem> item;
    std::size_t info;
  };
  std::vector<Section> paytableFocusedItems;
  std::string mLanguage;
};
