/*
 * Keeps the components that have joined and works out which share of them is complete.
 */
#include "game/app/scenes/StaticSceneLoadProgress.h"

#include <vector>

// Both halves of a pair mean the same object: the Ref tells whether the raw pointer may still be
// used.
static std::vector<std::pair<Ref<const Living>, const SceneInitComponent*>> components;

void StaticSceneLoadProgress::Add(const Living* owner, const SceneInitComponent* component) {
  components.emplace_back(owner, component);
}

void StaticSceneLoadProgress::ClearInitComponents() { components.clear(); }

float StaticSceneLoadProgress::GetProgress() {
  // Must come before the loop, which would otherwise call IsComplete on objects that are gone.
  std::erase_if(components, [](const auto& entry) { return !entry.first; });
  if (components.empty()) return 1;
  float complete = 0;
  for (const auto& [owner, component] : components) complete += component->IsComplete();
  return complete / static_cast<float>(components.size());
}
