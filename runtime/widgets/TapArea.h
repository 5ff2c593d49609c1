#pragma once
// Catches the pointer, whose messages (see Pointer.h) then reach this object. Without a size of its
// own it lies over what its object shows.
#include "runtime/widgets/Widget.h"

class TapArea : public Widget {
 public:
  static void Describe(ClassTable<TapArea>& t);
  bool CatchesPointer() const override { return true; }
  Rect Area() override;
  void OnEnabled() override;
};
