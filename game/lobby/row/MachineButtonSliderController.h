#pragma once
// The lobby's row of machines, which the player drags; it comes to rest with one in the middle.
#include <functional>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class GridLayout;
class ScrollView;

class MachineButtonSliderController : public Component {
 public:
  static void Describe(ClassTable<MachineButtonSliderController>& t);

  Ref<GridLayout> gridObject;
  Ref<ScrollView> draggablePanel;
  Ref<Object> leftArrow, rightArrow;  // shown while there is more on that side

  Object* Row() const;
  void Arrange(std::function<bool(const Object*, const Object*)> order);  // from now on
  void RefreshSlider();
  void centerOnMachine(Object* target);
  void setToLeftmostMachine();
  void SlideLeft(int steps) { Slide(-steps); }
  void SlideRight(int steps) { Slide(steps); }

  void OnFrame() override;

 private:
  void FillHeight();
  void Slide(int steps);
};
