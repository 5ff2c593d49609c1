#pragma once
// The base of buttons that lead to customer support. A player who is known as a troll sees none.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class HelpshiftPlugin;

class SupportButton : public Component {
 public:
  static void Describe(ClassTable<SupportButton>& t);
  void Execute();
  void OnStart() override { OnEnabled(); }
  void OnEnabled() override;

 private:
  virtual void Open(HelpshiftPlugin& support) = 0;
};
