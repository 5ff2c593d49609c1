#pragma once
// News of the last spin that slides out near the bet for a moment, one at a time and as soon as
// nothing else wants the player's eye. Derive from it, and call ShowSoon at kSpinEnded.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Panel;
class Tween;
struct Notification;

class SpinNewsSlideout : public Component {
 public:
  static void Describe(ClassTable<SpinNewsSlideout>& t);

  Ref<Panel> panel;  // off while hidden
  Ref<Object> slideRoot;
  Vec3 shownAt, hiddenAt{0, -50, 0};
  float duration = 0.5f;  // of the slide
  float showsFor = 4.5f;  // with the slide that brings it

  void Show();  // while it is out, it stays for longer
  void Hide();
  void HideInstantly();
  bool OKToShow() const;

  void OnCreated() override;
  void OnStart() override;

 protected:
  void ShowSoon();
  bool IsFullScreen() const { return isFullScreen_; }
  virtual void OnShown() {}   // it has slid out
  virtual void OnHidden() {}  // it has gone, in whatever way

 private:
  Routine ShowWhenOK();
  void OnFullScreenToggle(const Notification& notice);
  Tween Slide(float from, float to);
  void Place(float shown);

  static inline Ref<SpinNewsSlideout> out_;
  Ref<Panel> betUIPanel_;  // the bar that it belongs to
  bool isFullScreen_ = false;
  RoutineHandle waiting_;
};
