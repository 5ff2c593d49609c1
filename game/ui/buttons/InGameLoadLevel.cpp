/*
 * Lets a player go from one machine straight to another. SetLevel dresses the button for a machine
 * and shows whether it is open to the player; OnClick checks that again and starts the switch.
 * LoadNewMachineFromMachine doesn't check it itself, so other callers must.
 */
#include "game/ui/buttons/InGameLoadLevel.h"

#include <algorithm>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(InGameLoadLevel, Component)

void InGameLoadLevel::Describe(ClassTable<InGameLoadLevel>& t) {
  t.Field("levelNombre", &InGameLoadLevel::levelNombre).Field("decal", &InGameLoadLevel::decal);
  t.Field("VipLabel", &InGameLoadLevel::VipLabel);
  t.Call("OnClick", &InGameLoadLevel::OnClick).Call("SetLevel", &InGameLoadLevel::SetLevel);
}

void InGameLoadLevel::LoadNewMachineFromMachine(const std::string& levelName) {
  SlotsEngine* engine = SlotsEngine::Instance();
  // With no machine present the type is NONE, which doesn't block the switch.
  SpinType next = engine->machine() ? engine->machine()->NextToken() : SpinType::NONE;
  // A switch is refused while the next spin is a free spin or a respin.
  if (levelName.empty() || next == SpinType::FREESPIN || next == SpinType::RESPIN) return;
  // A true result ends this attempt before auto play or anything pending is cancelled.
  if (MachineSwitchSlots::StopReels()) return;
  engine->CancelAutoAndPending();
  if (!MachineSwitchSlots::SetCurrentLevel.IsFilled()) {
    return Log::Error(
        "Cannot switch machines when starting the game scene in editor, start from the main menu "
        "first");
  }
  // Must succeed before the transition, the overlay and the notices: after a refusal the player
  // stays here and nothing must be blocked.
  if (!MachineSwitchSlots::SetCurrentLevel(levelName)) return;
  MachineSwitchSlots::StartTransitionToLevel(1.5f);
  MachineSwitchSlots::Switched(levelName);
  SlotsEngine::Instance()->AddOverlay("InGameLoadLevel(blocking)");  // until the scene has changed
  MachineSwitchSlots::HideBottomStatusBar();
  NotificationCenter::PostNotification(nullptr, "OnLevelLoadingSoon");
}

bool InGameLoadLevel::isUnlockedVipMachine() const {
  const auto& open = Player::Instance().properties.vip_unlocked_machines;
  // Either way is enough. If the machine requires level 3, a player at 3 gets in, and one at 2
  // only if the machine is on the unlocked list.
  return VipSlots::GetVIPLevel(-1, 3, false) >= MachineSwitchSlots::vipReqLevel(levelNombre) ||
         std::find(open.begin(), open.end(), levelNombre) != open.end();
}

void InGameLoadLevel::SetLevel(const std::string& level) {
  levelNombre = level;
  bool unlocked = isUnlockedVipMachine();
  if (decal) {
    decal->SetPicture(MachineSwitchSlots::gameLogo(level));
    decal->FitPicture();
    // A locked machine keeps its logo, but dimmed.
    decal->SetAlpha(unlocked ? 1 : 0.6f);
  }
  if (VipLabel) VipLabel->SetActive(!unlocked);
}

void InGameLoadLevel::OnClick() {
  if (isUnlockedVipMachine()) LoadNewMachineFromMachine(levelNombre);
}
