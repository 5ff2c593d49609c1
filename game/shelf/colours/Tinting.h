#pragma once
// Tints all that an object and those below it show, each by its own colour, and takes that back.
#include <utility>
#include <vector>

#include "runtime/widgets/Widget.h"

class SetChildColor : public Component {
 public:
  static void Describe(ClassTable<SetChildColor>& t);

  void MultiplyColor(Colour tint);
  void SetColoBack() { MultiplyColor({}); }
  void FindAllColorComponents(bool force = false);  // once, unless forced
  static Colour GetMultiplyColor(Colour a, Colour b) { return a * b; }

  void OnStart() override { FindAllColorComponents(); }

 private:
  std::vector<std::pair<Ref<Widget>, Colour>> own_;
  bool inited = false;
};
