#include "game/app/singletons/TemplateSingleton.h"

#include "core/Log.h"
#include "game/app/data/SlotsResources.h"

Object* MakeSingletonFromTemplate(const std::string& name) {
  Object* made = SlotsResources::MakeTemplate(name);
  if (made)
    made->SetName(name + " Singleton (self-instantiated)");
  else
    Log::Error("Could not find " + name + " in resources.");
  return made;
}
