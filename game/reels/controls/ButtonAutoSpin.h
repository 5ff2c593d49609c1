#pragma once
// The spin button. A tap spins or stops the reels when the finger is lifted; holding it for two
// seconds starts autospin, and a tap ends that. Whoever takes over the screen calls CancelAutoSpin.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "runtime/scene/Component.h"

class Button;
class Label;

class ButtonAutoSpin : public Component {
 public:
  static void Describe(ClassTable<ButtonAutoSpin>& t);
  static ButtonAutoSpin* Instance();  // of the scene; none, and a warning, where it has none

  Ref<Object> showWhenOn, showWhenOff;  // the marks of autospin
  Ref<Object> holdGauge;                // fills while it is held
  Ref<Label> spinLabel;
  std::string spinPicture = "ui/button-green", stopPicture = "ui/button-red";
  float activateTime = 2;

  void OnPress(bool down);
  void holdPress();
  void holdRelease();

  void StartOrStopSpin();
  void StartAutoSpin();
  void CancelAutoSpin();
  void CancelButtonPressed();
  bool autoSpinActive() const { return autoSpinActive_; }
  bool IsUnattended() const;  // autospin runs, and the player has asked for nothing else just now

  bool Set2xVideReward = false;  // the next win counts twice: the caption says so
  void videoReward();            // at once
  void UpdateReaminSpinLabel();
  void ShowAutoIsActive();  // shakes

  void OnCreated() override;
  void OnStart() override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void OnSpinStateChanged();
  void OnAutoSpinStart();
  void OnAutoSpinEnd();
  void OnStoreOpened();
  void collectRewardedVideoSpins();
  void RefreshCheckboxLabel();
  void ShowHold(float part);

  static inline Ref<ButtonAutoSpin> mInstance;
  Ref<Button> button_;
  float holdTime_ = 0;  // real seconds
  double lastTouch_ = -100;
  bool holding_ = false, autoSpinActive_ = false;
};

// A level whose spins are paid by videos instead of coins.
struct VideoSpinSlots {
  static inline constinit Slot<bool()> IsLevel;
  static inline constinit Slot<bool()> CanSpin{[] { return true; }};  // else it offers a video
  static inline constinit Slot<int()> SpinsPerVideo;
  static inline constinit Slot<bool()> CanEarnMore, CappedToday;
};
