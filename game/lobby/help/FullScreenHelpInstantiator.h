#pragma once
// The help of the machine that is open: what it pays, what is special about it, and its lines.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class FullScreenHelpInstantiator : public Component {
 public:
  static void Describe(ClassTable<FullScreenHelpInstantiator>& t);
  Ref<Label> title;
  std::vector<Ref<Object>> pages;
  void OnEnabled() override;
  void ShowPage(int index);
  void Close() { SetActive(false); }
};
