#include "game/app/data/SlotsResources.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "runtime/scene/Template.h"

std::optional<std::string> SlotsResources::FindTemplate(std::string_view name) {
  for (const std::string& path :
       {std::string(name), Str(name, "_", AppConfigs::Get().appConfig.gamePathName)}) {
    if (Template::Exists(path)) return path;
  }
  return std::nullopt;
}

Object* SlotsResources::MakeTemplate(std::string_view name, Object* parent) {
  auto path = FindTemplate(name);
  return path ? Template::Make(*path, parent) : nullptr;
}
