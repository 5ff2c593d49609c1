#pragma once
// What parts of a machine's scene do while the reels take the whole screen (kFullScreenToggle).
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

class FullScreenReaction : public Component {
 public:
  static void Describe(ClassTable<FullScreenReaction>& t);
  bool onlyWhenHideReels = false;  // and not while they stay in sight

  void OnCreated() override;
  void OnFullScreenToggle(const Notification& notice);

 protected:
  virtual void Toggle(bool fullScreen) = 0;
};

// Switches its targets over.
class ToggleActiveOnFullScreen : public FullScreenReaction {
 public:
  static void Describe(ClassTable<ToggleActiveOnFullScreen>& t);
  std::vector<Ref<Object>> targets;
  bool startsActive = true, recursiveActive = true;
  void OnCreated() override;
  void SetTargetsActive(bool isActive);

 protected:
  void Toggle(bool fullScreen) override { SetTargetsActive(startsActive != fullScreen); }
};

// Fades the panel beside it out.
class FadePanelOnFullScreen : public FullScreenReaction {
 public:
  static void Describe(ClassTable<FadePanelOnFullScreen>& t);
  float normalAlpha = 1, duration = 0.5f;
  void OnDisabled() override;

 protected:
  void Toggle(bool fullScreen) override;
};
