#include "game/presentation/screens/BaseMachineAnimationEffects.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BaseMachineAnimationEffects, Component)
REGISTER_COMPONENT(BaseMachineBackgroundAnimationEffects, BaseMachineAnimationEffects)
REGISTER_COMPONENT(BaseMachineReelsBorderAnimationEffects, BaseMachineAnimationEffects)

namespace {

using Base = BaseMachineAnimationEffects;

// Calls go to the class's own override.
constexpr struct {
  const char* notice;
  void (Base::*hook)(const Notification&);
} kHooks[] = {
    {"OnPlayerWin", &Base::OnPlayerWin},
    {"OnSpinStarted", &Base::OnSpinStarted},
    {"OnEngineReelStopping", &Base::OnEngineReelStopping},
    {"OnSpinEnded", &Base::OnSpinEnded},
    {"OnSlotsEngine_SpinStarted", &Base::OnSlotsEngine_SpinStarted},
    {"OnSlotsEngine_SpinEnded", &Base::OnSlotsEngine_SpinEnded},
    {"OnSpinCancelled", &Base::OnSpinCancelled},
    {"OnAutoSpinStart", &Base::OnAutoSpinStart},
    {"OnAutoSpinEnd", &Base::OnAutoSpinEnd},
    {"OnSlotsEngine_CancelAutospin", &Base::OnSlotsEngine_CancelAutospin},
    {"StartFreeSpin", &Base::StartFreeSpin},
    {"OnFreeSpinsEnd", &Base::OnFreeSpinsEnd},
    {"OnFreeSpinsStart", &Base::OnFreeSpinsStart},
    {"OnCloseFreeSpinResults", &Base::OnCloseFreeSpinResults},
    {"FreeSpinContinueClick", &Base::FreeSpinContinueClick},
    {"OnRespinStarted", &Base::OnRespinStarted},
    {"OnRespinEnded", &Base::OnRespinEnded},
    {"OnBetSelectionChange", &Base::OnBetSelectionChange},
};

}  // namespace

void BaseMachineAnimationEffects::Describe(ClassTable<BaseMachineAnimationEffects>& t) {
  for (const auto& [notice, hook] : kHooks) t.Call(notice, hook);
}

void BaseMachineAnimationEffects::OnStart() {
  TakePlace();
  Init();
  for (const auto& [notice, hook] : kHooks) NotificationCenter::AddObserver(this, notice);
}

void BaseMachineAnimationEffects::MoveBelow(std::string_view place, const Vec3* localPosition) {
  if (Object* parent = TransformPositionManager::Instance()->GetPosition(place)) {
    Owner()->SetParent(parent, true);
    if (!(parent->Layer() == Owner()->Layer())) RecursivelyChangeLayers(Owner(), parent->Layer());
  }
  if (localPosition) Owner()->SetPosition(*localPosition);
}

void BaseMachineBackgroundAnimationEffects::TakePlace() {
  Vec3 origin;
  MoveBelow("MachineBackground", &origin);
}

void BaseMachineReelsBorderAnimationEffects::Describe(
    ClassTable<BaseMachineReelsBorderAnimationEffects>& t) {
  t.Field("localPosition", &BaseMachineReelsBorderAnimationEffects::localPosition);
}

void BaseMachineReelsBorderAnimationEffects::TakePlace() {
  Vec3 wanted = LocalPosition();
  MoveBelow("reels_border", wanted == Vec3() ? nullptr : &wanted);
}
