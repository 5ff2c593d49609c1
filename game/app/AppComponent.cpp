/*
 * Keeps the one list of the app's components, made when first asked for.
 */
#include "game/app/AppComponent.h"

#include "core/ClassTable.h"

REGISTER_CLASS(AppComponent)

std::vector<std::unique_ptr<AppComponent>>& AppComponent::All() {
  static std::vector<std::unique_ptr<AppComponent>> components;
  return components;
}
