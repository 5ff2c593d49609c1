#include "game/storage/DataModels.h"

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/time/GameClock.h"

namespace {

std::vector<JsonDictionary> NamedItems(const Json& list) {
  std::vector<JsonDictionary> items;
  for (const Json& element : list.Items()) {
    if (element.Entries().empty()) continue;
    auto [name, fields] = element.Entries().front();
    fields.Set("item", name);
    items.emplace_back(std::move(fields));
  }
  return items;
}

std::vector<std::string> SampleOf(const std::vector<std::string>& ids, int count) {
  std::vector<std::string> sample;
  while (!ids.empty() && std::ssize(sample) < count) {
    for (const std::string& id : ids) {
      bool drawn = Random::Rules().Next(0, 10) >= 6;
      if (drawn && std::ssize(sample) < count) sample.push_back(id);
    }
  }
  return sample;
}

}  // namespace

void DefaultModel::update(Json data, int version) {
  mainDataSource_ = std::move(data);
  mainDataSource_.Set("version", version);
}

void DefaultModel::forceClean(Json data, int version) {
  DefaultModel::update(data.IsNone() ? mainDataSource_ : std::move(data), version);
}

std::vector<JsonDictionary> ItemsModel::getItemsByLocation(const std::string& locationId) const {
  return NamedItems(mainDataSource_[locationId]);
}

std::vector<JsonDictionary> ItemsModel::getItemsByLocationIndex(std::size_t index) const {
  const auto& locations = mainDataSource_.Entries();
  return NamedItems(index < locations.size() ? locations[index].second : Json());
}

std::vector<std::string> PowerItemsModel::getTypes() const {
  std::vector<std::string> types = getData().getKeys();
  std::erase(types, "version");
  return types;
}

JsonDictionary PowerItemsModel::GetPowerupDefinition(const std::string& powerupId) const {
  return getData().getJsonDictionary(powerupId);
}

std::vector<JsonDictionary> PowerItemsModel::GetAll() const {
  std::vector<JsonDictionary> all;
  for (const std::string& type : getTypes()) all.emplace_back(mainDataSource_[type]);
  return all;
}

std::vector<std::string> PowerItemsModel::getSample(int count) const {
  return SampleOf(getTypes(), count);
}

std::vector<std::string> PowerItemsModel::GetSample(int count) {
  return SampleOf({"pu2x", "pu3x", "pu4x", "pu5x"}, count);
}

void ScrapbooksModel::update(Json data, int version) {
  if (mainDataSource_.IsNone()) return;
  if (data.IsMap()) {
    for (auto& [id, scrapbook] : data.EditEntries()) {
      TimeSpan wait = TimeSpan::Seconds(scrapbook["available"].AsDecimal().ToDouble());
      std::string date = (GameClock::UtcNow() + wait).ToText();
      scrapbook.Set("available", date);
      Log::Warning(Str("Scrapbook ", scrapbook["tag"].AsText(), " will be available ", date));
    }
    mainDataSource_.Set("scrapbooks", std::move(data));
  }
  mainDataSource_.Set("version", version);
}

void SpecialsModel::update(Json data, int version) {
  mainDataSource_.Set("specials", std::move(data));
  mainDataSource_.Set("version", version);
}

Json StoreItemsModel::getPacks() const {
  struct Kind {
    const char *name, *list, *sprite;
  };
  Json packs;
  for (Kind kind : {Kind{COINS, "CoinPack", "coin"}, Kind{KEYS, "KeyPack", "key3"},
                    Kind{POWERUPS, "PowerUpPack", "bolt3"}}) {
    Json items = Json::MakeList();
    for (const Json& pack : mainDataSource_[kind.list].Items()) {
      items.Add(Json::MakeMap({{"price", pack["price"].AsInt()},
                               {"amount", pack["count"].AsInt()},
                               {"name", Str(kind.name, "_", items.Size() + 1)},
                               {"sprite", kind.sprite}}));
    }
    packs.Set(kind.name, std::move(items));
  }
  Json daubers = Json::MakeList();
  for (const Json& dauber : mainDataSource_["Dauber"].Items()) {
    if (dauber.Entries().empty()) continue;
    const auto& [name, price] = dauber.Entries().front();
    daubers.Add(Json::MakeMap({{"price", price.AsInt()}, {"name", name}, {"sprite", name}}));
  }
  packs.Set(DAUBERS, std::move(daubers));
  return packs;
}

JsonDictionary StoreItemsModel::getDauber(const std::string& id) const {
  for (const Json& dauber : mainDataSource_["Dauber"].Items()) {
    if (dauber.Has(id)) return dauber;
  }
  return {};
}
