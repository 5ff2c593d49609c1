#pragma once
// The way from a machine back to the lobby. First some offers may ask the player to stay, each
// once; then the machine's screen flies apart and the lobby loads. An offer that is left behind
// posts kLeaveGameScene to go on.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "runtime/motion/Ease.h"
#include "runtime/scene/Component.h"

class Button;
class Panel;

class ButtonBackToMenu : public Component {
 public:
  static void Describe(ClassTable<ButtonBackToMenu>& t);

  float delay = 0.65f;  // the length of the show
  float fadeTime = 0.2f;
  Vec3 scaleAmount{1.22f, 1.22f, 1}, scaleAmount2nd{1.1f, 1.1f, 1};
  Ease easeType = Ease::QuadIn;
  std::vector<Ref<Object>> TweenThese;             // slide out to the left
  std::vector<Ref<Object>> scaleIn;                // shrink away
  std::vector<Ref<Object>> scaleOut, scaleOut2nd;  // grow
  std::vector<Ref<Panel>> fadePanels;
  bool goFullScreen = false;     // it ends the full-screen view in place of that show
  Ref<Button> backToMenuButton;  // beside it, unless told otherwise

  void ButtonClick();
  void LeaveGameScene() { CheckPopupsToShowBeforeQuit(); }
  void LoadLevel();
  void ScaleIn();  // the same backwards

  void OnCreated() override;
  void OnStart() override;

 private:
  void CheckPopupsToShowBeforeQuit();
  Routine Leave();
  void AttemptPopulateScaleOutWithGameControlUI();

  std::string level_;  // the lobby's scene
  bool recoupTried_ = false, othersTried_ = false;
};

// What may keep the player on a machine. True when it has opened its offer.
struct LeaveOfferSlots {
  static inline constinit Slot<bool()> OpenRecoupYourLosses;
  static inline constinit Slot<bool()> ConfirmLeavingTournament;
  static inline constinit Slot<bool()> OpenMeltyReelLossAversion;
};

inline constexpr Notice<> kLeaveGameScene{"LeaveGameScene"};
