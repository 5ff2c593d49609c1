#pragma once
// The shield of a pro level, with laurels around that of the highest. See leagues/pro/Emblem.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Sprite;

class ProEmblem : public Component {
 public:
  static void Describe(ClassTable<ProEmblem>& t);
  static constexpr int kTopLevel = 2;

  Ref<Sprite> ProLevelBG;
  std::vector<std::string> ProLevelBGSpries;  // pictures, by level
  std::vector<Ref<Object>> TopTierLaurels;

  void Show(int level);  // the nearest that there is
};
