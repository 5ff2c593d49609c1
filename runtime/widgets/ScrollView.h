#pragma once
// A window onto something larger, moved by dragging, by the wheel or by code. What it moves is the
// first object below its own; buttons in there still feel taps.
//
//   <Object name="List"><ScrollView size="600 500"/>
//     <Object name="Rows"><TableLayout columns="1"/> ... </Object>
//   </Object>
#include "runtime/scene/Event.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Widget.h"

class ScrollView : public Widget {
 public:
  static void Describe(ClassTable<ScrollView>& t);

  Direction direction = Direction::Vertical;
  Ref<Object> content;
  float before = 0, after = 0;  // free space at the start and the end
  bool snaps = false;           // comes to rest with something in its middle
  bool bounces = true;
  bool fromEnd = false;  // what doesn't fill it stands at its end, as a chat does
  float wheelStep = 120;
  Event onMove, onRest;

  // How far it has moved from its start, in units along its direction.
  float Offset() const { return offset_; }
  float Target() const { return gliding_ ? target_ : offset_; }  // where it glides to
  float Range() const;                                           // the largest one
  void ScrollTo(float offset);                                   // glides there
  void SpringTo(float offset, float strength);  // the same at its own pace; 10 is usual
  void Jump(float offset);                      // is there
  void ScrollToChild(Object* child);            // into the middle, as far as the ends allow
  Object* Nearest() const;                      // what is nearest to the middle
  bool IsMoving() const { return dragged_ || gliding_ || speed_ != 0; }

  void Measure();  // the content has changed
  // The content's length, instead of measuring it.
  void SetLength(float length);
  float Length() const { return length_ + before + after; }
  float ViewLength() { return IsAcross() ? Size().x : Size().y; }

  bool CatchesPointer() const override { return true; }
  void OnCreated() override;
  void OnEnabled() override;
  void OnLateFrame() override;
  // Messages of the pointer.
  void OnDrag(Vec2 by);
  void OnScroll(Vec2 steps);

 private:
  bool IsAcross() const { return direction == Direction::Horizontal; }
  float Along(Vec2 v) const { return IsAcross() ? v.x : -v.y; }
  float OffsetFor(const Object* child) const;
  void StayInside();
  void Release();
  void Show();

  float offset_ = 0, speed_ = 0, target_ = 0;
  float length_ = 0, start_ = 0;  // of the content, and where it begins in its own space
  bool dragged_ = false, gliding_ = false, isSet_ = false;
  float glide_ = 0;  // the part of the way that a frame covers
  float moved_ = 0;  // by the finger in this frame
  Vec2 swipe_;       // the finger's whole way, until it is a drag
  int children_ = 0;
};
