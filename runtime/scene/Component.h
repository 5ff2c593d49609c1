#pragma once
// What makes an object do something. Override the hooks that you need, describe your fields and
// operations in Describe, and write REGISTER_COMPONENT(Type, Base) in the .cpp.
#include <any>
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Object.h"
#include "runtime/scene/Ref.h"
#include "runtime/scene/Routine.h"

class Panel;
class Widget;

class Component : public Living {
 public:
  virtual ~Component() = default;

  // --- hooks
  virtual void OnCreated() {}    // once, inside the call that first activates the object
  virtual void OnEnabled() {}    // inside the call that activates the object or this component
  virtual void OnStart() {}      // once, before its first frame
  virtual void OnFrame() {}      // every frame
  virtual void OnLateFrame() {}  // after everybody's frame, routines, tweens and clips
  virtual void OnFixedTick() {}  // 50 times a second of game time
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}  // only if it was created
  virtual void OnAppPause(bool /*paused*/) {}
  virtual void OnAppFocus(bool /*focused*/) {}
  virtual void OnAppQuit() {}

  Object* Owner() const { return owner_; }
  const ClassInfo* Class() const { return class_; }
  std::string ClassName() const;
  bool IsOn() const { return on_; }            // its own switch
  bool IsEnabled() const { return enabled_; }  // and its object is active
  void SetEnabled(bool on);
  bool IsDestroyed() const { return destroyed_; }
  void Destroy();  // the component alone, at the end of the frame

  // Short ways to the object.
  const std::string& Name() const { return owner_->Name(); }
  bool IsActive() const { return owner_->IsActive(); }
  void SetActive(bool on) { owner_->SetActive(on); }
  template <class T>
  T* Get() const {
    return owner_->Get<T>();
  }

  // What is drawn, and what rules the drawing of all below, is asked every frame: no casts.
  virtual Widget* AsWidget() { return nullptr; }
  virtual Panel* AsPanel() { return nullptr; }

  // --- routines (Routine.h) end when the object is deactivated, or are stopped
  RoutineHandle Start(Routine routine);  // runs its first stretch now, unless inactive
  void Stop(RoutineHandle routine);
  void StopAll();

  // --- delayed calls of an operation by name; they survive deactivation
  void CallLater(std::string_view operation, float seconds);  // 0 is the next frame
  void CallEvery(std::string_view operation, float first, float interval);
  void CancelCall(std::string_view operation);
  void CancelCalls();
  bool IsCallPending(std::string_view operation) const;

  // An operation by name on this component alone; false when it has none.
  bool Call(std::string_view operation, const std::any& argument = {});

 private:
  friend class Object;
  friend class Frame;
  friend struct Roster;
  void Enable();
  void Disable();
  void Sleep();  // its object is no longer active
  void End();

  Object* owner_ = nullptr;
  const ClassInfo* class_ = nullptr;
  bool on_ = true, enabled_ = false, destroyed_ = false;
  bool created_ = false, started_ = false;
  int places_[4] = {-1, -1, -1, -1};  // in the rosters that it is on (Running.h)
};

#include "runtime/scene/ObjectFind.h"
