/*
 * Turns short names into templates and pictures, and answers with an empty result when nothing
 * fits.
 */
#include "game/app/data/SlotsResources.h"

#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Template.h"

std::optional<std::string> SlotsResources::FindTemplate(std::string_view name) {
  // The plain name is tried first, so a suffixed template is used only where no plain one exists.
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

std::vector<std::string> SlotsResources::LoadAll(std::string_view folder) {
  return Template::List(folder);
}

Picture SlotsResources::LoadPicture(std::string_view name) {
  std::size_t slash = name.rfind('/');
  const Atlas* atlas = slash == name.npos ? nullptr : Atlas::Find(name.substr(0, slash));
  // "lobby/hall" looks for "hall" in the atlas "lobby". Without a slash, npos + 1 wraps to 0, but
  // atlas is null then and the picture stays empty.
  std::string_view sprite = name.substr(slash + 1);
  return atlas && atlas->Has(sprite) ? atlas->Get(sprite) : Picture();
}
