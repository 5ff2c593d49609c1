#pragma once
// The lobby's row of machines, which the player drags, turns by the wheel or pages through. As many
// whole posters as fit stand in the middle of the window, and it comes to rest that way.
#include <functional>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"

class GridLayout;
class ScrollView;

class MachineButtonSliderController : public SceneSingleton<MachineButtonSliderController> {
 public:
  static void Describe(ClassTable<MachineButtonSliderController>& t);

  Ref<GridLayout> gridObject;
  Ref<ScrollView> draggablePanel;
  Ref<Object> leftArrow, rightArrow;  // shown while there is more on that side

  Object* Row() const;
  std::vector<Object*> InOrder() const;  // what stands in the row, from the left
  void Arrange(std::function<bool(const Object*, const Object*)> order);  // from now on
  void RefreshSlider();
  void HandleMachinesPopulated();  // features add their cards

  // While another screen covers the lobby, the first such wish waits for it to go.
  void centerOnMachine(Object* target);
  void centerOnLeftMachine();
  void JumpTo(const Object* target);  // none: the start
  void setToLeftmostMachine();
  Object* ScrollMachines(int steps) const;  // what stands so far from the middle
  void SlideLeft(int steps) { centerOnMachine(ScrollMachines(-steps)); }
  void SlideRight(int steps) { centerOnMachine(ScrollMachines(steps)); }
  void PageLeft() { SlideLeft(inView_); }
  void PageRight() { SlideRight(inView_); }

  void InitSceneSingleton() override;
  void OnFrame() override;

 private:
  void UpdatePanelSize();
  void ComeToRest();
  float OffsetFor(const Object* target) const;
  int LeftOfMiddle() const { return (inView_ - 1) / 2; }

  int inView_ = 1;
  Ref<Object> centerTarget_;
};

// Switches the lobby off while a screen of its own covers it.
class LobbyCameraManager : public SceneSingleton<LobbyCameraManager> {
 public:
  static void Describe(ClassTable<LobbyCameraManager>& t);
  static bool IsLobbySeen() { return !Instance() || Instance()->seen_; }

  Ref<Object> menuButtonsRoot, gameUIRoot;
  void SetCameraActive(bool state);

 private:
  bool seen_ = true;
};
