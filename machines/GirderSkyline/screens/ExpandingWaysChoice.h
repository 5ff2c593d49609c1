#pragma once
// Girder Skyline. The four plans of free spins to choose from. The last is a mystery until it is
// taken.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;

class ExpandingWaysChoice : public Component {
 public:
  static void Describe(ClassTable<ExpandingWaysChoice>& t);
  std::vector<Ref<Button>> cards;  // in the order of the bundles

  void OnCreated() override;  // it destroys itself when the choice has been seen
  void OnFrame() override;

 private:
  void Choose(int card);
  Routine Close();

  bool isChosen_ = false;
  float unattended_ = 0;  // seconds of autospin
};
