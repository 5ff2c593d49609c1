/*
 * Restarts the matching tweeners at or below the target and counts them down as they finish. A new
 * Play makes the handlers of the one before it void.
 */
#include "runtime/motion/TweenGroup.h"

#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TweenGroup, Component)
void TweenGroup::Describe(ClassTable<TweenGroup>& t) {
  t.Field("target", &TweenGroup::target).Field("group", &TweenGroup::group);
  t.Field("includeChildren", &TweenGroup::includeChildren);
  t.Field("onFinished", &TweenGroup::onFinished);
  t.Call("PlayForward", &TweenGroup::PlayForward).Call("PlayBackward", &TweenGroup::PlayBackward);
}

void TweenGroup::Play(bool forward) {
  Object* object = target ? target.Get() : Owner();
  object->SetActive(true);
  int round = ++round_;  // what an earlier call started no longer counts
  waiting_ = 0;
  for (Tweener* tweener : object->GetAllBelow<Tweener>(Inactive::Include)) {
    if (tweener->group != group || (!includeChildren && tweener->Owner() != object)) continue;
    ++waiting_;
    tweener->OnceFinished(this, [this, round] {
      // With three tweeners waiting_ goes 3, 2, 1, 0 and the last one fires; a handler from an
      // older round leaves the count alone.
      if (round == round_ && --waiting_ == 0) onFinished.Fire();
    });
    tweener->Restart(forward);
  }
}
