#pragma once
// Gives a window or a pick game the whole screen of a machine: the frame grows, the bars leave and,
// if asked, the reels fade. It stays so while anybody still wants it.
//
//   if (auto* screen = FullScreenManager::Instance()) {
//     screen->GoFullScreen("ChestPicker", true, true);
//   }
//
// Posts kFullScreenToggle with "isFullScreen" at each change, and kFullScreenComplete when
// all has come to rest. The floors below reach it through FullScreenSlots.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Component.h"

class FullScreenManager : public Component {
 public:
  static void Describe(ClassTable<FullScreenManager>& t);
  static FullScreenManager* Instance();  // none, and a warning, outside a machine
  static FullScreenManager* IfThere() { return instance_; }

  float transitionDuration = 0.45f;
  Ease transitionEaseType = Ease::SineInOut;
  Ref<Object> panelFG_ReelsBorder;  // else what is tagged "ReelFG"
  Ref<Object> panelBG_ReelsBackground, panelZovaZivu;
  Vec3 panelFG_ReelsBorder_scaleUp{1.3f, 1.3f, 1}, panelBG_ReelsBackground_scaleUp{1.08f, 1.08f, 1};
  float panelZovaZivu_moveDistance = 200;
  // For the bars.
  float controlsFadeDuration = 0.5f, controlsMovementDuration = 0.5f;
  Ease controlsInMovementMethod = Ease::SineIn, controlsOutMovementMethod = Ease::SineOut;

  static inline bool isFullScreenView = false, isHidingReels = false;
  bool isTransitioning = false;

  // `source` is the class that asks.
  void GoFullScreen(const std::string& source, bool state, bool hideReels);
  void ToggleFullScreen(const std::string& source, bool showHelp, bool hideReels);
  static void FireFullScreen();  // only says so

  void FullScreenStackPush(const std::string& source);
  void FullScreenStackPop(const std::string& source);
  void ClearFullScreen();
  static const std::string& GetDebugFullScreenStack() { return _DebugFullScreenStack; }

  void OnCreated() override;
  void OnStart() override { TakeRestValues(); }
  void OnDisabled() override { isFullScreenView = false; }
  void OnDestroyed() override { ClearFullScreen(); }

 private:
  static void Announce();
  void TakeRestValues();
  void MovePanels(bool out);
  void Complete();
  void ListRequesters();

  static inline Ref<FullScreenManager> instance_;
  static inline std::string _DebugFullScreenStack = "not initialized";
  std::vector<std::string> FullScreenStack;
  Vec3 panelFG_ReelsBorder_originalScale{1, 1, 1}, panelBG_ReelsBackground_originalScale{1, 1, 1};
  Vec3 panelZovaZivu_originalPosition, panelZovaZivu_positionOut;
  std::vector<Tween> moving_;
};
