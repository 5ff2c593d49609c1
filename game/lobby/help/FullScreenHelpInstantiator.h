#pragma once
// The help of the machine that is open: a window around its book, which is made when it is first
// opened and kept for as long as the scene.
#include "core/ClassTableFwd.h"
#include "game/ui/windows/ConnectionlessPopupSingleton.h"

// The root of the book's template.
class FullScreenHelpContents : public Component {
 public:
  static void Describe(ClassTable<FullScreenHelpContents>& t);
  Ref<Object> viewport;
};

class FullScreenHelpInstantiator : public ConnectionlessPopupSingleton<FullScreenHelpInstantiator> {
 public:
  static void Describe(ClassTable<FullScreenHelpInstantiator>& t);

  void ShowHelp();
  void ShowHelp(bool state);  // nothing before the book is there
  void HideHelp() { ShowHelp(false); }
  void LoadHelpContents();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  Ref<FullScreenHelpContents> helpContents;
  bool hasFailed_ = false;
};
