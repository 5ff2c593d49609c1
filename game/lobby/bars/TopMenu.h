#pragma once
// The round buttons of features at the lobby's upper right, in cells of 82 that fill from the
// right, smaller when there are many. A feature derives its button, and seats it by a file in
// places/lobby:
//
//   <Object name="Vault"><VaultButton sortOrder="1" UIObject="#Face"/>
//     <UIAttachToMountPoint idToAttachTo="TopMenu/Buttons" resetPos="true"/>
//     <Object name="Face" base="ui/RoundButton"/></Object>
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class GridLayout;

class UILobbyTopMenuButton : public Component {
 public:
  static void Describe(ClassTable<UILobbyTopMenuButton>& t);

  int sortOrder = 0;
  Ref<Object> UIObject;  // what is seen of it

  int GetSortOrder() const { return sortOrder; }
  bool GetActiveState() const { return UIObject && UIObject->IsOn(); }
  void SetActiveStateAndHanldeGrid(bool active);
};

class UILobbyTopMenuController : public Component {
 public:
  static void Describe(ClassTable<UILobbyTopMenuController>& t);
  // -1, 0 or 1. Hidden ones come last, and so leave no gap.
  static int SortMenuItems(const Object* a, const Object* b);

  Ref<GridLayout> myGrid;
  void OnCreated() override;

 private:
  void MakeRoom();
};
