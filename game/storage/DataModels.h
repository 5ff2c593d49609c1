#pragma once
// The kinds of versioned data that a variant of the game may register with the StorageManager. Each
// holds one JSON object, at first that of assets/data.
#include <string>
#include <vector>

#include "game/app/data/JsonDictionary.h"

class Player;

class DefaultModel {
 public:
  explicit DefaultModel(Json map = {}) : mainDataSource_(std::move(map)) {}
  virtual ~DefaultModel() = default;

  virtual void update(Json data, int version);  // from the server
  void forceClean(Json data, int version);      // none keeps what is there
  virtual void PostPlayerCreation(Player&) {}   // after the load and after every answer

  std::string getVersion() const { return mainDataSource_["version"].AsText("0"); }
  const Json& getPersistentData() const { return mainDataSource_; }
  JsonDictionary getData() const { return mainDataSource_; }

 protected:
  Json mainDataSource_;
};

using LocationsModel = DefaultModel;
using PackagesModel = DefaultModel;
using PromotionsModel = DefaultModel;

// {location: [{name: {fields}}, ...]}; an item comes back as its fields and "item", its name.
class ItemsModel : public DefaultModel {
 public:
  using DefaultModel::DefaultModel;
  std::vector<JsonDictionary> getItemsByLocation(const std::string& locationId) const;
  std::vector<JsonDictionary> getItemsByLocationIndex(std::size_t index) const;
};

class PowerItemsModel : public DefaultModel {
 public:
  using DefaultModel::DefaultModel;
  std::vector<std::string> getTypes() const;
  JsonDictionary GetPowerupDefinition(const std::string& powerupId) const;
  std::vector<JsonDictionary> GetAll() const;

  // Ids at random, a little more of the first ones; they may repeat.
  std::vector<std::string> getSample(int count) const;
  static std::vector<std::string> GetSample(int count);  // of the four that every variant has
};

// The server says in how many seconds each is "available"; the model keeps the date.
class ScrapbooksModel : public DefaultModel {
 public:
  using DefaultModel::DefaultModel;
  void update(Json data, int version) override;
};

class SpecialsModel : public DefaultModel {
 public:
  using DefaultModel::DefaultModel;
  void update(Json data, int version) override;  // goes under "specials"
};

class StoreItemsModel : public DefaultModel {
 public:
  using DefaultModel::DefaultModel;
  static constexpr const char* COINS = "Coin Packs";
  static constexpr const char* KEYS = "Key Packs";
  static constexpr const char* POWERUPS = "PowerUp Packs";
  static constexpr const char* DAUBERS = "Daubers";

  Json getPacks() const;  // by these kinds, lists of {"price", "amount", "name", "sprite"}
  JsonDictionary getDauber(const std::string& id) const;
};
