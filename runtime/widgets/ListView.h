#pragma once
// A long list in the ScrollView of its object. It makes just as many rows as show and fills them
// anew while they pass.
//
//   <Object name="Friends"><ScrollView size="600 500"/><ListView row="ui/ListRow"/></Object>
//
//   list->Show(1000, [this](Object* row, int index) {
//     row->Get<FriendRow>()->Show(friends[index]);
//   });
#include <functional>
#include <string>
#include <vector>

#include "runtime/scene/Component.h"

class ListView : public Component {
 public:
  static void Describe(ClassTable<ListView>& t);

  std::string row;  // a template
  float gap = 8;
  float length = 0;  // of a row along the list; 0: as its template has it
  int columns = 1;   // how many rows stand side by side, as cards do

  using Fill = std::function<void(Object* row, int index)>;
  void Show(int count, Fill fill);
  void Refresh();  // fills all rows that show anew
  void ScrollTo(int index);
  Object* RowAt(int index) const;  // none while it doesn't show
  int Count() const { return count_; }

  void OnLateFrame() override { Place(); }

 private:
  struct Row {
    Ref<Object> object;
    int index = -1;
  };
  bool MakeRows();
  void Place();
  float Step() const { return length + gap; }
  int Lines() const { return (count_ + columns - 1) / columns; }

  int count_ = 0;
  float breadth_ = 0;  // of a row across the list
  Fill fill_;
  std::vector<Row> rows_;
};
