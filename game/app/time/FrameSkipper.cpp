/*
 * Counts frames down between calls of UpdateLogic, which subclasses override, and of the signal:
 * with framesToSkip at 30 they run on frames 1, 31 and 61.
 */
#include "game/app/time/FrameSkipper.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(FrameSkipper, Component)
void FrameSkipper::Describe(ClassTable<FrameSkipper>& t) {
  t.Field("framesToSkip", &FrameSkipper::framesToSkip);
  t.Field("disableSkip", &FrameSkipper::disableSkip);
}

void FrameSkipper::OnFrame() {
  if (disableSkip) return;
  if (frameSkipper_ <= 0) {
    frameSkipper_ = framesToSkip;
    UpdateLogic();
    updateLogic.Emit();
  }
  --frameSkipper_;
}
