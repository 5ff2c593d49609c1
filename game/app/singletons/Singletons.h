#pragma once
// What the singleton bases share.
#include <string>
#include <typeinfo>
#include <vector>

#include "runtime/scene/Scenes.h"

namespace Singletons {
std::string TypeName(const std::type_info& type);
void ReportSeveral(const std::type_info& type, const std::vector<Component*>& found);

// The one in the loaded scenes. Of several the last counts, and all are named in the log.
template <class T>
T* FindInScenes() {
  std::vector<T*> found = Scenes::FindAll<T>();
  if (found.size() > 1) ReportSeveral(typeid(T), {found.begin(), found.end()});
  return found.empty() ? nullptr : found.back();
}
}  // namespace Singletons
