#pragma once
// The scene's plain words: a message, and the rules.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class LeaguesUITabManager;

class LeaguesUIMessagePopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIMessagePopup>& t);
  Ref<Label> messageBody;
  void ShowMessage(const std::string& message);
};

class LeaguesUIHelpPopup : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIHelpPopup>& t);
  Ref<LeaguesUITabManager> helpTabManager;
  void SelectTab(int index);
};
