/*
 * Keeps callbacks in three separate sets of signals, by number, which the Play methods emit when
 * they are called by name.
 */
#include "game/shelf/motion/AnimatorCallBack.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(AnimatorCallBack, Component)
void AnimatorCallBack::Describe(ClassTable<AnimatorCallBack>& t) {
  using Self = AnimatorCallBack;
  t.Field("OnstartCount", &Self::OnstartCount).Call("PlayOnStart", &Self::PlayOnStart);
  t.Field("OnMiddleCount", &Self::OnMiddleCount).Call("PlayOnMiddle", &Self::PlayOnMiddle);
  t.Field("OnCompleteCount", &Self::OnCompleteCount)
      .Call("PlayOnCompletet", &Self::PlayOnCompletet);
}

void AnimatorCallBack::SetOnStart(int index, const Living* owner, Callback callback) {
  // The count is 0 until it is set, so a callback added before that is dropped. With a count of 2,
  // the numbers 0 and 1 are kept.
  if (index >= 0 && index < OnstartCount) onStart_[index].Add(owner, std::move(callback));
}

void AnimatorCallBack::SetOnMiddle(int index, const Living* owner, Callback callback) {
  if (index >= 0 && index < OnMiddleCount) onMiddle_[index].Add(owner, std::move(callback));
}

void AnimatorCallBack::SetOnCompletet(int index, const Living* owner, Callback callback) {
  if (index >= 0 && index < OnCompleteCount) onComplete_[index].Add(owner, std::move(callback));
}
