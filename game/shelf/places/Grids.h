#pragma once
// Layouts with habits of their own, which arrange when they start and when they are asked. For the
// plain ones see runtime/widgets/Layout.h.
#include <vector>

#include "runtime/widgets/GridLayout.h"

// What they have in common.
template <class Base>
class ArrangedWhenAsked : public Base {
 public:
  ArrangedWhenAsked() { this->watches = false; }
  void Reposition(bool runOnStart = false) {
    mStarted || runOnStart ? this->Arrange() : this->ArrangeSoon();
  }
  void OnStart() override {
    mStarted = true;
    this->ArrangeSoon();  // when its children have started, too, and found their sizes
  }

 private:
  bool mStarted = false;
};

// Things may slide to their places, in the order in which they appeared.
class UIGridPlus : public ArrangedWhenAsked<GridLayout> {
 public:
  static void Describe(ClassTable<UIGridPlus>& t);
  bool sortByVisibility = false;  // what appears later stands later
  bool resetOnEnable = true;      // forgets which was first
  bool tweenToSpot = false;
  float tweenDuration = 0.5f;

  void OnEnabled() override;

 protected:
  void Place(const std::vector<Object*>& objects) override;

 private:
  std::vector<Ref<Object>> appeared_;
};

// Rows that grow from the middle, to the left and the right in turn.
class UICenterableGrid : public ArrangedWhenAsked<GridLayout> {
 public:
  static void Describe(ClassTable<UICenterableGrid>& t);

 protected:
  void Place(const std::vector<Object*>& objects) override;
};

NAMED_ENUM(TableDirection, Down, Up)
NAMED_ENUM(CenterOptions, Horizontal, Vertical, Both)

// Things of different sizes, each with `padding` on all sides, around the object's place.
class UICenterableTable : public ArrangedWhenAsked<Layout> {
 public:
  static void Describe(ClassTable<UICenterableTable>& t);
  int columns = 0;  // 0: all in one row
  TableDirection direction = TableDirection::Down;
  Vec2 padding;
  CenterOptions centerOption = CenterOptions::Horizontal;
  bool keepWithinPanel = false;

 protected:
  void Place(const std::vector<Object*>& objects) override;

 private:
  void StayWithinPanel();
};
