/*
 * Finds the scene's window manager on demand and keeps it, searching again whenever the kept
 * reference is empty.
 */
#include "game/ui/windows/AbstractWindowsManager.h"

#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(AbstractWindowsManager, Component)

AbstractWindowsManager* AbstractWindowsManager::Instance() {
  static Ref<AbstractWindowsManager> instance;
  if (!instance) instance = Scenes::Find<AbstractWindowsManager>();
  return instance;
}
