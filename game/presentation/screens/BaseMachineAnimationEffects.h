#pragma once
// The base of a machine's own screens: whatever it does at a moment of play, it does in the hook of
// that name. Init comes once, before the first frame, and no hook before it.
//
//   class TopBar : public BaseMachineAnimationEffects {
//     void OnSpinEnded(const Notification&) override { Refresh(); }
//   };
//
// Two forms go and stand where the machine's background or its reels' border is.
#include "core/ClassTableFwd.h"
#include "game/app/bus/Notification.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"

class BaseMachineAnimationEffects : public Component {
 public:
  static void Describe(ClassTable<BaseMachineAnimationEffects>& t);
  void OnStart() final;
  virtual void Init() {}

  virtual void OnPlayerWin(const Notification&) {}
  virtual void OnSpinStarted(const Notification&) {}
  virtual void OnEngineReelStopping(const Notification&) {}  // "reel", counted from 1
  virtual void OnSpinEnded(const Notification&) {}
  virtual void OnSlotsEngine_SpinStarted(const Notification&) {}
  virtual void OnSlotsEngine_SpinEnded(const Notification&) {}
  virtual void OnSpinCancelled(const Notification&) {}
  virtual void OnAutoSpinStart(const Notification&) {}
  virtual void OnAutoSpinEnd(const Notification&) {}
  virtual void OnSlotsEngine_CancelAutospin(const Notification&) {}
  virtual void StartFreeSpin(const Notification&) {}
  virtual void OnFreeSpinsEnd(const Notification&) {}
  virtual void OnFreeSpinsStart(const Notification&) {}
  virtual void OnCloseFreeSpinResults(const Notification&) {}
  virtual void FreeSpinContinueClick(const Notification&) {}
  virtual void OnRespinStarted(const Notification&) {}
  virtual void OnRespinEnded(const Notification&) {}
  virtual void OnBetSelectionChange(const Notification&) {}

  static void RecursivelyChangeLayers(Object* object, ::Layer layer) {
    object->SetLayer(layer, true);
  }

 protected:
  virtual void TakePlace() {}  // before Init
  // Below a named place of the screen, where there is one, and on its layer.
  void MoveBelow(std::string_view place, const Vec3* localPosition);
};

class BaseMachineBackgroundAnimationEffects : public BaseMachineAnimationEffects {
 protected:
  void TakePlace() override;
};

class BaseMachineReelsBorderAnimationEffects : public BaseMachineAnimationEffects {
 public:
  static void Describe(ClassTable<BaseMachineReelsBorderAnimationEffects>& t);
  Vec3 localPosition;  // below the border; 0: it stays where it stands
  virtual Vec3 LocalPosition() const { return localPosition; }

 protected:
  void TakePlace() override;
};
