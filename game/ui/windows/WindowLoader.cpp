/*
 * Instantiates windows by class name under a home object and finds those already there. Load takes
 * the window's own template, or else a shared frame, and makes sure that the result carries a
 * component of the class. It hands the window back without switching it on.
 */
#include "game/ui/windows/WindowLoader.h"

#include "core/Text.h"
#include "game/app/data/SlotsResources.h"
#include "game/app/logs/D.h"
#include "game/ui/behaviours/Lifetime.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"

Component* WindowLoader::Find(Object* home, std::string_view className) {
  const ClassInfo* type = ClassInfo::Find(className);
  if (!type) return nullptr;
  for (const Object* window : home->Children()) {
    Component* component = window->Get(type);
    // A window whose DestroyOnDisable is spent is passed over, and the search goes on to the later
    // children.
    auto* transient = component ? window->Get<DestroyOnDisable>() : nullptr;
    if (component && !(transient && transient->IsSpent())) return component;
  }
  return nullptr;
}

Component* WindowLoader::Load(Object* home, const std::string& className) {
  const ClassInfo* type = ClassInfo::Find(className);
  if (!type) {
    D::LogClientError(Str("Unable to load Component type ", className));
    return nullptr;
  }
  Object* window = SlotsResources::MakeTemplate(Str("windows/", className), home);
  bool isOwn = window != nullptr;
  if (!isOwn) window = Template::Make("frames/Notice", home);
  if (!window) return nullptr;
  if (window->IsOn()) {
    D::LogClientError(Str("The window ", className,
                          " was stored active: it doesn't wait for its turn in the queue"));
  }
  if (isOwn) {
    if (Component* component = window->Get(type)) return component;
    D::LogClientError(Str("windows/", className, " has no component of that name on top"));
  }
  // The shared frame and an own template that lacks the component both come here, and end up named
  // after the class with the component added.
  window->SetName(className);
  return window->Add(type);
}
