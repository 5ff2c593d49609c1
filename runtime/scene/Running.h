#pragma once
// What the frame keeps of the objects' affairs; for the .cpp files of this folder only.
#include <functional>
#include <memory>
#include <vector>

#include "runtime/scene/Component.h"

// Runs a hook, handler or call; an error is logged with the component's name and stops nobody else.
template <class Work>
void Guarded(const Component* component, std::string_view what, Work&& work) {
  void LogComponentError(const Component*, std::string_view);
  try {
    work();
  } catch (...) {
    LogComponentError(component, what);
  }
}

// Components in the order in which they joined. One that goes, maybe during a walk, leaves a hole.
struct Roster {
  int place;  // which of a component's places_ tells where it stands here
  std::vector<Component*> components = {};
  int holes = 0;

  void Join(Component* component) {
    if (component->places_[place] >= 0) return;
    component->places_[place] = static_cast<int>(components.size());
    components.push_back(component);
  }
  void Leave(Component* component) {
    if (component->places_[place] < 0) return;
    components[static_cast<std::size_t>(component->places_[place])] = nullptr;
    component->places_[place] = -1;
    ++holes;
  }
  void Sweep() {  // not during a walk
    if (holes * 4 <= static_cast<int>(components.size())) return;
    std::erase(components, nullptr);
    holes = 0;
    int at = 0;
    for (Component* component : components) component->places_[place] = at++;
  }
};

namespace Running {
// Components of active objects, by class, for Scenes::Find.
void Index(Component* component);
void Unindex(Component* component);

void DestroyLater(Object* object, float seconds);
void DestroyLater(Component* component);
// Memory is freed at the end of the frame: a destroyed object's own hook may still be on the stack.
void Bury(std::unique_ptr<Object> object);
void Bury(std::unique_ptr<Component> component);
}  // namespace Running

class Routines {
 public:
  static RoutineHandle Start(Component* owner, Routine routine);
  static void Stop(RoutineHandle routine);
  static void StopAll(const Component* owner);
  static void Run(std::initializer_list<RoutineWait::Kind> kinds);  // those whose wait is over
  static void Clear();
  static bool IsRunning(std::uint64_t id);
};

namespace DelayedCalls {
void Add(Component* owner, std::string_view operation, double first, double interval);
void Cancel(const Component* owner, std::string_view operation);  // all of them for ""
bool IsPending(const Component* owner, std::string_view operation);
void Run();
void Clear();
}  // namespace DelayedCalls
