/*
 * Carries a component through its life: enabled, disabled, asleep with its object, and ended. Each
 * change sets its flag before it calls the hook, so a hook that asks or switches again sees the
 * new state. Routines and delayed calls are handed on to their own lists with this component as
 * owner.
 */
#include "runtime/scene/Component.h"

#include <stdexcept>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Running.h"

REGISTER_CLASS(Component)

static std::string ErrorInFlight() {
  // Rethrows the current error to learn its type, so this may only be called inside a catch block;
  // without an error in flight the program would terminate.
  try {
    throw;
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
    return "an error of unknown type";
  }
}

void LogComponentError(const Component* component, std::string_view what) {
  Log::Error(Str(component->ClassName(), ".", what, " on ",
                 component->Owner() ? component->Owner()->Path() : "", ": ", ErrorInFlight()));
}

void LogHandlerError(const char* where) { Log::Error(Str("In ", where, ": ", ErrorInFlight())); }

std::string Component::ClassName() const { return class_ ? class_->name : typeid(*this).name(); }

void Component::SetEnabled(bool on) {
  if (on_ == on) return;
  on_ = on;
  // The switch is remembered even when nothing can happen yet; it takes effect once the object is
  // active and the component created.
  if (!owner_ || !owner_->active_ || !created_ || destroyed_) return;
  if (on)
    Enable();
  else
    Disable();
}

void Component::Enable() {
  if (enabled_) return;
  enabled_ = true;
  // Joined before the hook, so that an OnEnabled that disables the component again also takes it
  // off the lists.
  Frame::Join(this);
  Guarded(this, "OnEnabled", [this] { OnEnabled(); });
}

void Component::Disable() {
  if (!enabled_) return;
  enabled_ = false;
  Frame::Leave(this);
  Guarded(this, "OnDisabled", [this] { OnDisabled(); });
}

void Component::Sleep() {
  Running::Unindex(this);
  Routines::StopAll(this);
  Disable();
}

void Component::End() {
  // Runs once, however often it is asked. The flag goes up first, so OnDisabled and OnDestroyed
  // can start no routine.
  if (std::exchange(destroyed_, true)) return;
  Sleep();  // still awake when it goes alone, or in the middle of its object's deactivation
  if (created_) Guarded(this, "OnDestroyed", [this] { OnDestroyed(); });
}

void Component::Destroy() { Running::DestroyLater(this); }

RoutineHandle Component::Start(Routine routine) {
  if (destroyed_) return {};
  if (!owner_->IsActive()) {
    Log::Info(Str(ClassName(), " starts nothing: ", owner_->Path(), " sleeps"));
    return {};
  }
  return Routines::Start(this, std::move(routine));
}
void Component::Stop(RoutineHandle routine) { Routines::Stop(routine); }
void Component::StopAll() { Routines::StopAll(this); }

void Component::CallLater(std::string_view operation, float seconds) {
  // An interval of 0 marks a call that runs once.
  DelayedCalls::Add(this, operation, seconds, 0);
}
void Component::CallEvery(std::string_view operation, float first, float interval) {
  DelayedCalls::Add(this, operation, first, interval);
}
void Component::CancelCall(std::string_view operation) { DelayedCalls::Cancel(this, operation); }
void Component::CancelCalls() { DelayedCalls::Cancel(this, ""); }
bool Component::IsCallPending(std::string_view operation) const {
  return DelayedCalls::IsPending(this, operation);
}

bool Component::Call(std::string_view operation, const std::any& argument) {
  const OperationInfo* found = class_ ? class_->FindOperation(operation) : nullptr;
  if (!found) return false;
  Guarded(this, operation, [&] {
    // A wrong argument is handled like an error of the operation itself; false is returned only
    // when there is no such operation.
    if (!found->call(this, argument)) throw std::invalid_argument("wrong kind of argument");
  });
  return true;
}
