/*
 * Switches onGo and offGo so that one is active while the other isn't; either may be unset, and
 * defaultOn chooses at creation.
 */
#include "game/ui/controls/OnOffSwitcher.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(OnOffSwitcher, Component)
void OnOffSwitcher::Describe(ClassTable<OnOffSwitcher>& t) {
  t.Field("onGo", &OnOffSwitcher::onGo).Field("offGo", &OnOffSwitcher::offGo);
  t.Field("defaultOn", &OnOffSwitcher::defaultOn).Call("Setup", &OnOffSwitcher::Setup);
}

void OnOffSwitcher::Setup(bool on) {
  if (onGo) onGo->SetActive(on);
  if (offGo) offGo->SetActive(!on);
}
