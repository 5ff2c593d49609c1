#pragma once
// What templates carry to keep their buttons and decorations in step with play.
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/bus/Notice.h"
#include "game/app/bus/Notification.h"
#include "runtime/scene/Component.h"

// Greys out the button of its object while the machine is busy.
class DisableButtonDuringSpins : public Component {
 public:
  static void Describe(ClassTable<DisableButtonDuringSpins>& t);

  bool disableDuringSpins = true;
  bool disableDuringFreeSpins = false, disableDuringFreePowerUpActive = false;
  bool disableDuringAutoSpins = false, disableDuringBetLocked = false;

  bool ShouldIDisableNow() const;
  void CheckStatus();  // in a machine only

  void OnCreated() override;
  void OnEnabled() override { CheckStatus(); }

 private:
  void OnBusy(const Notification& notice);
  void SetUsable(bool usable);
};

NAMED_ENUM(HudControlsType, TotalWinAll = 0, SpinsRemainingAll = 1, Other = 2)

// Hides and shows its objects when a machine asks that of their kind:
//   HideObjectsOnMessage::Post(false, {HudControlsType::TotalWinAll});
class HideObjectsOnMessage : public Component {
 public:
  static void Describe(ClassTable<HideObjectsOnMessage>& t);
  static void Post(bool shown, const std::vector<HudControlsType>& kinds);

  HudControlsType controlType = HudControlsType::Other;
  std::vector<Ref<Object>> NeedToHide;

  void OnCreated() override;

 private:
  void OnMessage(const Notification& notice);
};

inline constexpr Notice<> kCheckStatus{"CheckStatus"};
inline constexpr Notice<> kPlayerCreditsCountingUp{"OnPlayerCreditsCountingUp"};
