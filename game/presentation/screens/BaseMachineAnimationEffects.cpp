/*
 * Turns notices from the bus into calls of virtual hooks. One table pairs each notice with its
 * hook and is used twice: Describe makes the hook callable under the notice's name, and OnStart
 * subscribes the object to that same name. At the start the object first takes its place, then
 * runs Init, and only then listens. The background and border forms differ just in the place they
 * take, which both reach through MoveBelow.
 */
#include "game/presentation/screens/BaseMachineAnimationEffects.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/reels/places/TransformPositionManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(BaseMachineAnimationEffects, Component)
REGISTER_COMPONENT(BaseMachineBackgroundAnimationEffects, BaseMachineAnimationEffects)
REGISTER_COMPONENT(BaseMachineReelsBorderAnimationEffects, BaseMachineAnimationEffects)

namespace {

using Base = BaseMachineAnimationEffects;

// Calls go to the class's own override.
constexpr struct {
  NoticeName notice;
  void (Base::*hook)(const Notification&);
} kHooks[] = {
    {kPlayerWin, &Base::OnPlayerWin},
    {kSpinStarted, &Base::OnSpinStarted},
    {kEngineReelStopping, &Base::OnEngineReelStopping},
    {kSpinEnded, &Base::OnSpinEnded},
    {kSlotsEngineSpinStarted, &Base::OnSlotsEngine_SpinStarted},
    {kSlotsEngineSpinEnded, &Base::OnSlotsEngine_SpinEnded},
    {kSpinCancelled, &Base::OnSpinCancelled},
    {kAutoSpinStart, &Base::OnAutoSpinStart},
    {kAutoSpinEnd, &Base::OnAutoSpinEnd},
    {kSlotsEngineCancelAutospin, &Base::OnSlotsEngine_CancelAutospin},
    {kStartFreeSpin, &Base::StartFreeSpin},
    {kFreeSpinsEnd, &Base::OnFreeSpinsEnd},
    {kFreeSpinsStart, &Base::OnFreeSpinsStart},
    {kCloseFreeSpinResults, &Base::OnCloseFreeSpinResults},
    {kFreeSpinContinueClick, &Base::FreeSpinContinueClick},
    {kRespinStarted, &Base::OnRespinStarted},
    {kRespinEnded, &Base::OnRespinEnded},
    {kBetSelectionChange, &Base::OnBetSelectionChange},
};

}  // namespace

void BaseMachineAnimationEffects::Describe(ClassTable<BaseMachineAnimationEffects>& t) {
  // A new hook needs a row in kHooks; without one it is neither callable by its notice nor
  // subscribed.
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
  // Set after the move to the new parent, and also when the place wasn't found; a null pointer
  // leaves the position alone.
  if (localPosition) Owner()->SetPosition(*localPosition);
}

void BaseMachineBackgroundAnimationEffects::TakePlace() {
  Vec3 origin;
  // The address of a zero vector, not null, so the object goes to the origin.
  MoveBelow("MachineBackground", &origin);
}

void BaseMachineReelsBorderAnimationEffects::Describe(
    ClassTable<BaseMachineReelsBorderAnimationEffects>& t) {
  t.Field("localPosition", &BaseMachineReelsBorderAnimationEffects::localPosition);
}

void BaseMachineReelsBorderAnimationEffects::TakePlace() {
  Vec3 wanted = LocalPosition();
  // A zero vector becomes null here, which MoveBelow takes as leaving the position alone. It comes
  // from the virtual LocalPosition, so a derived class may compute it.
  MoveBelow("reels_border", wanted == Vec3() ? nullptr : &wanted);
}
