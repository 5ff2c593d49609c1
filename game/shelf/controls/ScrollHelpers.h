#pragma once
// What moves a ScrollView besides the finger. Its "x" is 0 at the start and falls as it scrolls on.

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class ScrollView;
class Tweener;

// Arrows beside a strip, each there while more lies beyond its side.
class DragPanelScrollArrows : public Component {
 public:
  static void Describe(ClassTable<DragPanelScrollArrows>& t);

  Ref<ScrollView> draggablePanel;
  Ref<Object> leftButton, rightButton;
  Ref<Tweener> left, right;  // forward shows the arrow
  int scrollAmount = 500;
  float momentumAmount = 64, startingXOffset = 0;

  void Init();  // the strip has been filled
  void ScrollLeft() { ScrollBy(scrollAmount); }
  void ScrollRight() { ScrollBy(-scrollAmount); }
  void showLeft(bool state);
  void showRight(bool state);
  void HideArrows();
  void onChangeAspect();
  static float GetNearest(float num, float nearest);  // the multiple towards 0

  void OnCreated() override;
  void OnEnabled() override;
  void OnStart() override;
  void OnFrame() override;

 private:
  void ScrollBy(float step);

  Ref<Object> firstItem, lastItem;
  bool showingLeft = true, showingRight = true;
  float screenWidth = 0;
};

// Comes to rest on whole pages.
class DragPanelSnap : public Component {
 public:
  static void Describe(ClassTable<DragPanelSnap>& t);

  Ref<ScrollView> dragPanel;  // none: the one beside it
  int snapSize = 320, snapOffset = 0;
  int minPage = 2, maxPage = 6, defaultPage = 1;
  float snapMomentum = 25;

  float getPage(float position) const;  // the x of the nearest page
  float getPageCoords(int page) const { return static_cast<float>(snapOffset - page * snapSize); }
  void OnPress(bool pressed);

  void OnStart() override;
  void OnFrame() override;

 private:
  bool held_ = false;
};
