/*
 * Keeps one table, shared by the whole program, from the name of a class to its single component,
 * the callbacks waiting for it and the routine that may be loading it. Registering a component
 * fills the entry and tells those who wait. The getters hand out what the entry holds; failing
 * that, they leave a callback, make a bare component at once, or start a load that fills the entry
 * some time later.
 */
#include "game/shelf/services/InstantiatorManager.h"

#include <map>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/SlotsResources.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(InstantiatorManager, Component)

namespace {

struct Entry {
  Ref<Component> component;
  RoutineHandle loading;
  Signal<Component*> waiting;
};
std::map<std::string, Entry, std::less<>> entries;

Entry& EntryOf(std::string_view typeId) { return entries[std::string(typeId)]; }

// The callbacks are moved out before they are called, so each hears of one component only, and one
// that asks again while being told joins a fresh list.
void TellWaiting(Entry& entry, Component* component) {
  Signal<Component*> told = std::exchange(entry.waiting, {});
  told.Emit(component);
}

}  // namespace

void InstantiatorManager::RegisterInstance(std::string_view typeId, Component* component,
                                           bool destroyDuplicates, bool parentToInstantiatorRoot) {
  Entry& entry = EntryOf(typeId);
  if (entry.component) {
    Log::Warning(Str("InstantiatorManager: Tried to Register Instance of ", typeId,
                     " , but instance is already registered !"));
    // The whole object goes, with whatever else is on it, not just the second component.
    if (destroyDuplicates) component->Owner()->Destroy();
    return;
  }
  entry.component = component;
  if (parentToInstantiatorRoot) Adopt(component);
  TellWaiting(entry, component);
}

Component* InstantiatorManager::GetInstanceOfType(std::string_view typeId, bool createIfDoesntExist,
                                                  const Living* owner, Callback callback,
                                                  bool parentToInstantiatorRoot) {
  Entry& entry = EntryOf(typeId);
  if (entry.component) return entry.component;
  if (!createIfDoesntExist) {
    // Without an owner the callback hangs on the manager itself.
    if (callback) entry.waiting.Add(owner ? owner : Instance(), std::move(callback));
    return nullptr;
  }
  // From here on the answer is the return value, and the callback is dropped uncalled.
  Object* home = Object::Make(Str(typeId, "(InstantiatorManager Createad)"));
  Component* made = home->Add(typeId);
  if (!made) {
    Log::Error(Str("InstantiatorManager: no component ", typeId));
    home->Destroy();
    return nullptr;
  }
  // It may have registered itself as it was created.
  if (!entry.component) RegisterInstance(typeId, made, false, parentToInstantiatorRoot);
  return entry.component;
}

Component* InstantiatorManager::GetInstanceOfTypeFromResources(std::string_view typeId,
                                                               bool createIfDoesntExist,
                                                               const Living* owner,
                                                               Callback callback,
                                                               bool parentToInstantiatorRoot) {
  Entry& entry = EntryOf(typeId);
  if (entry.component) return entry.component;
  // Kept even if nothing is to be created, since a later registration or load will call it.
  if (callback) entry.waiting.Add(owner ? owner : Instance(), std::move(callback));
  InstantiatorManager* manager = Instance();
  // Callers who ask during a load share it: they add their callbacks, but no second copy is made.
  if (createIfDoesntExist && manager && !entry.loading.IsRunning()) {
    entry.loading = manager->Start(manager->Load(std::string(typeId), parentToInstantiatorRoot));
  }
  return nullptr;
}

void InstantiatorManager::RemoveCallback(std::string_view typeId, const Living* owner) {
  EntryOf(typeId).waiting.Remove(owner);
}

Routine InstantiatorManager::Load(std::string typeId, bool parentToInstantiatorRoot) {
  // The pause of a frame means that no callback runs inside the call that asked for the load.
  co_await NextFrame();
  Entry& entry = EntryOf(typeId);
  const ClassInfo* type = ClassInfo::Find(typeId);
  Object* made = SlotsResources::MakeTemplate(typeId);
  Component* component = made && type ? made->Get(type) : nullptr;
  // Reached if the template is missing, the class is unknown or the template lacks that component.
  // The callbacks stay in the entry for a later attempt.
  if (!component) {
    Log::Warning(Str("InstantiatorManager: Could not find resource: ", typeId));
    if (made) made->Destroy();
    co_return;
  }
  made->SetName(made->Name() + "(InstantiatorManager Loaded)");
  if (parentToInstantiatorRoot) Adopt(component);
  // An entry filled in the meantime, as by a component that registers itself while it is made, is
  // kept.
  if (!entry.component) entry.component = component;
  TellWaiting(entry, component);
}

void InstantiatorManager::Adopt(Component* component) {
  InstantiatorManager* manager = Instance();
  // With no manager the object stays where it was made.
  if (!manager) return;
  Object* object = component->Owner();
  object->SetParent(manager->Owner());
  object->SetPosition(Vec3());
  object->SetTurn(Vec3());
  object->SetScale(1);
}
