#pragma once
// What lies over the screen while the game starts (templates/phone/LoadingDialog): a turning coin
// that counts the taps on it. Whoever taps like a machine finds it locked.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class LoadingDialog : public Component {
 public:
  static void Describe(ClassTable<LoadingDialog>& t);
  static LoadingDialog* Instance() { return instance_; }  // none once it is removed
  void OnCreated() override;
  void Tap();
  void ShowOnlyLoadAnim();  // the coin, without the picture behind it and the help

  static constexpr int kMostTaps = 100;
  static int Taps() { return taps_; }
  static bool IsLocked() { return taps_ >= kMostTaps; }

  Ref<Object> imageView, helpView, tapItemView;
  Ref<Label> count;
  std::string spark;  // the template that flies up at a tap

 private:
  static inline Ref<LoadingDialog> instance_;
  static inline int taps_ = 0;
};
