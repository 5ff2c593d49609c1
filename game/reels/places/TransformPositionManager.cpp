/*
 * Keeps two separate tables of named objects: one where several objects compete for a name and a
 * lookup picks one of them, and one where a name stands for a whole list. The HUD reaches the
 * first through a slot that is filled here.
 */
#include "game/reels/places/TransformPositionManager.h"

#include <algorithm>

#include "game/ui/hud/HudSlots.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(TransformPositionManager, Component)

void TransformPositionManager::Describe(ClassTable<TransformPositionManager>&) {}

FILL_SLOTS {
  HudSlots::GetPosition = [](const char* name) {
    return TransformPositionManager::Instance()->GetPosition(name);
  };
}

void TransformPositionManager::RegisterPosition(const std::string& name, Object* position) {
  std::vector<Ref<Object>>& named = transforms_[name];
  // Dropping the object's earlier entry moves it to the end: A, B and then A again leaves B, A.
  // Dead entries go as well.
  std::erase_if(named, [&](const Ref<Object>& other) { return !other || other == position; });
  named.emplace_back(position);
}

void TransformPositionManager::RegisterPositions(const std::string& name,
                                                 const std::vector<Ref<Object>>& positions) {
  multiTransforms_[name] = positions;
}

Object* TransformPositionManager::GetPosition(std::string_view name) const {
  auto found = transforms_.find(name);
  if (found == transforms_.end() || found->second.empty()) return nullptr;
  const auto& named = found->second;
  auto shown = std::find_if(named.rbegin(), named.rend(), [](const Ref<Object>& position) {
    return position && position->IsActive();
  });
  // With none active, the last to register still answers, though it is hidden.
  return shown == named.rend() ? named.back().Get() : shown->Get();
}

std::vector<Object*> TransformPositionManager::GetPositions(std::string_view name) const {
  std::vector<Object*> alive;
  auto found = multiTransforms_.find(name);
  if (found == multiTransforms_.end()) return alive;
  for (Object* position : found->second) {
    if (position) alive.push_back(position);
  }
  return alive;
}
