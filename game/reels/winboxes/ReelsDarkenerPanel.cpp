#include "game/reels/winboxes/ReelsDarkenerPanel.h"

#include <algorithm>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/reels/winboxes/WinBoxes.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ReelsDarkenerPanel, Component)

void ReelsDarkenerPanel::Describe(ClassTable<ReelsDarkenerPanel>& t) {
  using Darkener = ReelsDarkenerPanel;
  t.Field("gridTa", &Darkener::gridTa).Field("wholeTa", &Darkener::wholeTa);
  t.Call(kSlotsEngineSpinStarted, &Darkener::OnSlotsEngine_SpinStarted);
  t.Call(kSlotsEngineSpinEnded, &Darkener::OnSlotsEngine_SpinEnded);
}

void ReelsDarkenerPanel::OnCreated() {
  NotificationCenter::AddObserver(this, kSlotsEngineSpinStarted);
  NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded);
}

void ReelsDarkenerPanel::Play(bool forward) {
  if (!MachineTypeDefinition::Current().darkensReels) return;
  // A window that is no rectangle brings a shade of its own shape.
  constexpr const char* kShaped = "machine/window-shade";
  if (LevelAtlasLoader::HasPicture(kShaped)) gridTa->Owner()->Get<Sprite>()->SetPicture(kShaped);
  gridTa->from = WinBoxes::Instance()->unhighlightedDarkenStrength();
  gridTa->Play(forward);
}

void ReelsDarkenerPanel::OnSlotsEngine_SpinStarted() {
  const MachineFront& machine = PlayedMachine();
  if (!MachineTypeDefinition::Current().darkensRespins) return;
  wholeTa->from = std::min(1.f, 2 * WinBoxes::Instance()->unhighlightedDarkenStrength());
  if (machine.spinType != SpinType::RESPIN) {
    if (lastSpinType == SpinType::RESPIN) wholeTa->PlayForward();
  } else if (machine.NextToken() == SpinType::RESPIN) {
    wholeTa->PlayBackward();
  }
}

void ReelsDarkenerPanel::OnSlotsEngine_SpinEnded() { lastSpinType = PlayedMachine().spinType; }
