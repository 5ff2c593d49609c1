/*
 * Turns layer names into indexes into one shared list, adding a name the first time it is asked
 * for.
 */
#include "runtime/scene/Layer.h"

#include <algorithm>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"

static std::vector<std::string>& LayerNames() {
  static std::vector<std::string> names = {"Default"};
  return names;
}

Layer::Layer(std::string_view name) {
  auto& names = LayerNames();
  auto found = std::find(names.begin(), names.end(), name);
  if (found == names.end()) {
    // Bit() shifts 1 by the index, so a 33rd name has no bit left and stays at index 0, "Default".
    if (names.size() == 32) {
      Log::Error(Str("No room for a layer named ", name));
      return;
    }
    found = names.insert(names.end(), std::string(name));
  }
  index_ = static_cast<std::uint8_t>(found - names.begin());
}

const std::string& Layer::Name() const { return LayerNames()[index_]; }
