#pragma once
// The base of the tweens that templates put on objects:
//
//   <TweenScale from="0" to="1" duration="0.3" ease="BackOut" restart="true" onFinished="Shine"/>
//
// An enabled tweener plays; when it is through it switches itself off (one that restarts with its
// object only rests). It keeps where it stands and its direction: PlayBackward half-way returns
// from there.
#include <functional>

#include "runtime/motion/Curve.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Event.h"

NAMED_ENUM(TweenStyle, Once, Loop, PingPong)

class Tweener : public Component {
 public:
  static void Describe(ClassTable<Tweener>& t);
  void OnEnabled() override;
  void OnDisabled() override;

  float duration = 1;
  float delay = 0;  // before it moves, at each start
  Curve ease;
  TweenStyle style = TweenStyle::Once;
  int group = 0;          // lets others pick the tweeners that they mean
  bool restart = false;   // forward from `from` whenever the object becomes active
  bool realTime = false;  // whatever the game's time scale
  Event onFinished;       // each time it is through; never when it loops
  void OnceFinished(const Living* owner, std::function<void()> handler);  // the next time only

  void Play(bool forward);  // from where it stands
  void PlayForward() { Play(true); }
  void PlayBackward() { Play(false); }
  void Toggle();  // back from where it was going; forward when it stands at the start
  void Reset();   // to the start of the current direction
  void Restart() { Restart(forward_); }
  void Restart(bool forward);  // from the start of that direction
  void Finish();               // to the end of the current direction, at once

  bool IsForward() const { return forward_; }
  bool IsPlaying() const { return playing_ && IsOn(); }
  float Progress() const { return progress_; }  // 0 at `from`, 1 at `to`
  virtual void Show(float amount) = 0;  // 0 is `from`, 1 is `to`; an ease may leave that range

 protected:
  // For the Begin of each kind: the object's tweener of group 0, made when missing, set to play
  // once from its start.
  template <class T>
  static T* Prepare(Object* object, float seconds) {
    T* tweener = nullptr;
    for (const auto& component : object->Components()) {
      auto* found = dynamic_cast<T*>(component.get());
      if (found && found->group == 0 && !found->IsDestroyed()) tweener = found;
      if (tweener) break;
    }
    if (!tweener) tweener = object->Add<T>();
    tweener->MakeReady(seconds);
    return tweener;
  }
  void Launch();  // the end of Begin

 private:
  template <class>
  friend class Advancing;
  void MakeReady(float seconds);
  void Advance();
  void End();
  void Stand() { Show(ease.At(progress_)); }

  float progress_ = 0, waited_ = 0;
  bool forward_ = true, playing_ = false, joined_ = false;
  Signal<> once_;
};
