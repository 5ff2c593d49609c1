#pragma once
// Shows options of a staff page as cells, category by category, flowing down from the top left
// corner of its object. Each kind of option has a template in debug/cells.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

struct StaffOption;

class StaffRows : public Component {
 public:
  static void Describe(ClassTable<StaffRows>& t);

  float width = 800;
  Signal<const StaffOption&> onLink;
  Signal<const std::string& /*category*/> onPin;

  void Show(std::vector<const StaffOption*> options);
  Signal<> onArranged;  // also when a value has got more or fewer lines
  float Height() const { return height_; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  struct Cell {
    Ref<Object> object;
    const StaffOption* option;
    float width;         // the least; a line shares out what it has left
    std::string choice;  // each of a choice has its own cell
    int extraLines = 0;  // of a value
  };

  void AddHeading(const std::string& category);
  void AddCells(const StaffOption& option);
  void AddCell(const char* look, const StaffOption& option, float least, std::string choice = {});
  void EndLine();
  void Bind(const Cell& cell);
  void Act(const Cell& cell);
  static void ShowValue(const Cell& cell);

  std::vector<const StaffOption*> options_;
  std::vector<Cell> cells_;
  std::size_t lineStart_ = 0;
  float lineWidth_ = 0, height_ = 0;
  double readAt_ = 0;
};
