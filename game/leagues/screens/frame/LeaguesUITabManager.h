#pragma once
// A row of tabs. The chosen one shows its contents, takes no taps, and lies on top of the others,
// so give them fixed places:
//
//   <Object name="Tabs"><LeaguesUITabManager tabs="#News #People"/>
//     <Object name="News" base="leagues/Tab" at="-120 0"><LeaguesUITab tabContents="#NewsPage"/>
//       <Object name="Label"><Label key="news"/></Object></Object> ...
//
// Its own OnTabEnabled says which one the player, or code, has chosen.
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class Button;
class Label;
class LeaguesUITabManager;

class LeaguesUITab : public Component {
 public:
  static void Describe(ClassTable<LeaguesUITab>& t);
  Ref<Button> tabButton;  // none: the one beside it
  Ref<Label> tabLabel;    // none: the object Label below it
  Ref<Object> tabContents;
  Colour labelEnabledColor, labelDisabledColor{0, 0, 0, 1};  // the latter while it is chosen
  std::string chosenPicture, otherPicture;                   // of its sprite

  void EnableTab() { Show(true); }  // makes it the chosen one
  void DisableTab() { Show(false); }
  void OnCreated() override;

 private:
  void Show(bool chosen);
};

class LeaguesUITabManager : public Component {
 public:
  static void Describe(ClassTable<LeaguesUITabManager>& t);
  std::vector<Ref<LeaguesUITab>> tabs;
  Ref<LeaguesUITabManager> SiblingTabManager;  // a row that is kept on the same tab
  Signal<int> OnTabEnabled;

  void EnableTab(LeaguesUITab* tab);  // none: the first
  void EnableTab(int index);          // one that there isn't is logged, and changes nothing
  void EnableTabFromSibling(int index);
  int ChosenTab() const { return chosen_; }

  void OnCreated() override;

 private:
  void Choose(int index);
  int chosen_ = -1;
};
