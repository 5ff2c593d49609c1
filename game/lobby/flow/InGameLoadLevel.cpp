/*
 * Moves the player from one machine straight to another. SetLevel dresses the tile with the
 * target's logo and VIP mark, and OnClick hands an unlocked choice to the static switch, which
 * consults the reels through a slot before it launches anything.
 */
#include "game/lobby/flow/InGameLoadLevel.h"

#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(InGameLoadLevel, Component)

void InGameLoadLevel::Describe(ClassTable<InGameLoadLevel>& t) {
  t.Field("levelNombre", &InGameLoadLevel::levelNombre).Field("decal", &InGameLoadLevel::decal);
  t.Field("VipLabel", &InGameLoadLevel::VipLabel);
  t.Call("OnClick", &InGameLoadLevel::OnClick).Call("SetLevel", &InGameLoadLevel::SetLevel);
  t.Call("PlaySelectedMachine", &InGameLoadLevel::PlaySelectedMachine);
}

void InGameLoadLevel::LoadNewMachineFromMachine(const std::string& levelName) {
  if (levelName.empty() || IsFeatureNext()) return;
  if (MachineSwitchSlots::StopReels()) return;
  // Autoplay and whatever is pending are cancelled before the launch, so they are gone even if the
  // launch is then refused.
  SlotsEngine::Instance()->CancelAutoAndPending();
  if (!MachineStateManager_03::LaunchMachineFromAnyScene(levelName)) return;
  // Reached only after a successful launch; a refusal leaves the bar in place.
  if (auto* controls = GameControlUI::Instance())
    controls->HideStatusBar(ControlsType::BottomStatusBar);
}

bool InGameLoadLevel::isUnlockedVipMachine() const {
  const LevelDefinition* level = LevelManager::getLevelDefinition(levelNombre);
  // A name without a definition counts as unlocked, since only a known level can be locked.
  return !level || !LevelManager::IsVipLocked(*level);
}

void InGameLoadLevel::SetLevel(const std::string& level) {
  levelNombre = level;
  bool unlocked = isUnlockedVipMachine();
  if (const LevelDefinition* definition = LevelManager::getLevelDefinition(level);
      decal && definition) {
    decal->SetPicture(definition->gameLogo);
    decal->FitPicture();
    decal->SetAlpha(unlocked ? 1 : 0.6f);
  }
  if (VipLabel) VipLabel->SetActive(!unlocked);
}

void InGameLoadLevel::OnClick() {
  if (isUnlockedVipMachine()) PlaySelectedMachine();
}
