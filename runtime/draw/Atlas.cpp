#include "runtime/draw/Atlas.h"

#include "runtime/draw/ArtStore.h"

Atlas* Atlas::Find(std::string_view name) {
  auto& atlases = Art::All().atlases;
  auto known = atlases.find(name);
  if (known != atlases.end()) return known->second.get();
  std::string whole(name);
  if (!ArtSource::AtlasExists(whole)) return nullptr;
  return atlases.emplace(whole, std::unique_ptr<Atlas>(new Atlas(whole))).first->second.get();
}

bool Atlas::Has(std::string_view sprite) const {
  std::string name(sprite);
  return ArtSource::Exists(Shown()->name_, name) || ArtSource::Exists(name_, name);
}

Picture Atlas::Get(std::string_view sprite) const { return Art::Find(*this, sprite); }

std::vector<std::string> Atlas::Names() const { return ArtSource::Names(Shown()->name_); }

void Atlas::StandIn(const Atlas* other) { standIn_ = other == this ? nullptr : other; }

const Atlas* Atlas::Shown() const {
  const Atlas* shown = this;
  // Atlases that stand in for each other form a ring; the walk ends after eight steps, wherever it
  // is.
  for (int i = 0; i < 8 && shown->standIn_; i++) shown = shown->standIn_;
  return shown;
}
