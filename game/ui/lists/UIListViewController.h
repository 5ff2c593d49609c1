#pragma once
// The base of lists that keep one object for each entry, and make and fill them a few at a frame:
//
//   curr_total = members.size();  StopBuilding();  UpdateMembersGrid();
//   void MembersView::SetupGridItem(int i) { ... memberGridItems[i] ... }   blanks those beyond
//
// Items that have scrolled out of sight cost no drawing. Where rows are all alike and keep no
// state, a ListView (as in frames/List) is there at once, however long.
#include <functional>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class UIListViewController : public Component {
 public:
  static void Describe(ClassTable<UIListViewController>& t);

  Ref<Object> gridRootTransform;
  std::string itemTemplate;
  int curr_total = 0;
  std::vector<Ref<Object>> memberGridItems;  // never fewer than there have been
  std::function<void(bool)> OnToggleLoadingUI, OnFinishedUIUpdate, OnFinishedUISetup;

  void UpdateMembersGrid();  // nothing while it is at work
  void StopBuilding();       // leaves the sign of loading as it is
  void ToggleLoadingPopup(bool state);

  void OnLateFrame() override;
  void OnDisabled() override;

 protected:
  virtual void SetupGridItem(int i);

 private:
  Routine CreateGridItems();
  Routine SetupExistingGridItems();
  void Fill(int i);
  void Finish(const std::function<void(bool)>& tell);

  bool building_ = false;
  RoutineHandle creating, populating;
  struct Veil {
    Ref<Panel> panel;
    Rect area;  // of its item
  };
  std::vector<Veil> veils_;  // by item
};
