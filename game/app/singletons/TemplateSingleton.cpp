/*
 * Makes a singleton's object from a template, and times the making.
 */
#include "game/app/singletons/TemplateSingleton.h"

#include "core/Log.h"
#include "game/app/LoadTimerSlots.h"
#include "game/app/data/SlotsResources.h"

Object* MakeSingletonFromTemplate(const std::string& name) {
  const std::string title = "CreateSingleton<" + name + ">";
  LoadTimerSlots::StartTimer(title, false);
  Object* made = SlotsResources::MakeTemplate(name);
  // Stopped before the result is looked at, so the timer also ends when the template is missing.
  LoadTimerSlots::StopTimer(title);
  if (made)
    made->SetName(name + " Singleton (self-instantiated)");
  else
    Log::Error("Could not find " + name + " in resources.");
  // After a null, instance_ stays empty and the next Instance() call searches again.
  return made;
}
