#pragma once
// Beside the reels the machine comes first. It marks what it stands there:
//
//   <Object name="Board" at="-818 60"><SidePanel/><Sprite picture="machine/panel"/></Object>
//
// While that is drawn, the places that would cover it fold away into the edge of the screen. A tab
// brings them out until it is tapped again or the reels spin. In a window that is wide enough for
// both, nothing folds. What is tagged "Waits" shows through as a badge on the tab.
#include <vector>

#include "game/ui/layout/ScreenPlace.h"

class SidePanel : public Component {
 public:
  static void Describe(ClassTable<SidePanel>& t);
  Vec2 size;  // around its object; 0: that of all it shows

  static bool AnyWithin(const Rect& box, const Object* space);
  void OnCreated() override;
  void OnDisabled() override;  // it is seen leaving
};

// On the object that holds the places of one side.
class SideDrawer : public Component {
 public:
  static void Describe(ClassTable<SideDrawer>& t);
  float homeX = 0;   // of the bar at rest, from its edge of the screen
  Ref<Object> tab;   // shown while something is folded
  Ref<Object> open;  // shown while that is brought out
  Ref<Object> news;  // shown while something folded away waits for the player

  void OnTabClicked() { isOpen_ = !isOpen_; }
  void OnSpinStarted() { isOpen_ = false; }

  void OnStart() override;
  void OnLateFrame() override;

 private:
  struct Leaf {
    Ref<ScreenPlace> place;
    Ref<Panel> veil;
    Rect home;
  };
  void Slide(const Leaf& leaf, bool out) const;

  std::vector<Leaf> leaves_;
  bool isOpen_ = false;
};
