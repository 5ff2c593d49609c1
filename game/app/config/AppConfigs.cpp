#include "game/app/config/AppConfigs.h"

#include <cstdlib>
#include <filesystem>
#include <memory>

#include "core/ClassTable.h"
#include "core/Decimal.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/JsonRecord.h"
#include "platform/Device.h"
#include "platform/LocalFile.h"
#include "runtime/Resources.h"

template <>
struct TextForm<Json> {
  static std::optional<Json> From(const std::any& value) {
    auto* json = std::any_cast<Json>(&value);
    return json ? std::optional(*json) : std::nullopt;
  }
  static std::string Write(const Json& value) { return value.Write(); }
};

REGISTER_CLASS(ApplicationConfig)
void ApplicationConfig::Describe(ClassTable<ApplicationConfig>& t) {
  using C = ApplicationConfig;
  t.Field("buildAll", &C::buildAll);
  t.Field("gameName", &C::gameName).Field("gamePathName", &C::gamePathName);
  t.Field("internalAcronym", &C::internalAcronym);
  t.Field("bonusCollectType", &C::bonusCollectType).Field("isCanopex", &C::isCanopex);
  t.Field("EnabledScenes", &C::EnabledScenes).Field("ResourcesDataPath", &C::ResourcesDataPath);
  t.Field("ProductionServerURL", &C::ProductionServerURL);
  t.Field("importMarker", &C::importMarker);
  t.Field("deeplinkScheme", &C::deeplinkScheme).Field("vip_email", &C::vip_email);
  t.Field("facebook_app_id", &C::facebook_app_id).Field("facebook_page_id", &C::facebook_page_id);
  t.Field("amplitudeApiKey", &C::amplitudeApiKey).Field("APPLOVIN_SDK_KEY", &C::APPLOVIN_SDK_KEY);
  t.Field("BuildTime", &C::BuildTime).Field("GitBranch", &C::GitBranch);
  t.Field("Free_Android", &C::Free_Android);
}

REGISTER_CLASS(GameConfig)
void GameConfig::Describe(ClassTable<GameConfig>& t) {
  using C = GameConfig;
  t.Field("vip_email", &C::vip_email).Field("termsOfServiceUrl", &C::termsOfServiceUrl);
  t.Field("privacyPolicyUrl", &C::privacyPolicyUrl).Field("recommenderUrl", &C::recommenderUrl);
  t.Field("facebookRecommenderUrl", &C::facebookRecommenderUrl);
  t.Field("twitterViralText", &C::twitterViralText).Field("socialEnabled", &C::socialEnabled);
}

std::optional<std::string> ApplicationConfig::Key(std::string_view key) const {
  if (key == "applovinSdkKey") return APPLOVIN_SDK_KEY;
  const Json* value = Free_Android.Find(key);
  return value ? std::optional(value->AsText()) : std::nullopt;
}

std::string ApplicationConfig::GetSupportEmail(const Decimal& amountPurchased) const {
  return amountPurchased > 90 ? vip_email : Free_Android["supportEmail"].AsText();
}

std::string ApplicationConfig::GetAdminURL(bool staging) const {
  return Replace(ProductionServerURL, "stage", staging ? "admin-stage" : "admin");
}

static std::vector<std::string> Texts(const Json& list) {
  std::vector<std::string> texts;
  for (const Json& item : list.Items()) texts.push_back(item.AsText());
  return texts;
}

static float PriceOf(const Json& pack) {
  for (const Json& sold : Resources::ReadJson("store/packages.json")["credits"].Items()) {
    if (sold["id"] == pack) return sold["sale_price"].AsFloat();
  }
  Log::Error("The store has no MostPopularPack " + pack.AsText());
  return 0;
}

StoreConfig::StoreConfig(const Json& store)
    : MostPopularPackPrice(PriceOf(store["MostPopularPack"])),
      ScratchCardPriceThreshold(store["ScratchCardPriceThreshold"].AsFloat(9.99f)),
      purchasePackages(Texts(store["purchasePackages"])),
      miscellaneous(Texts(store["miscellaneous"])),
      salesIds(Texts(store["salesIds"])),
      subscription(store["subscription"].AsText()),
      SubscriptionsEnabled(store["SubscriptionsEnabled"].AsBool()),
      scratchCardEnabled(store["scratchCardEnabled"].AsBool(true)),
      cardCollectionEnabled(store["cardCollectionEnabled"].AsBool()),
      CurrencyTheme(store["CurrencyTheme"]) {
  if (store.Has("availablePurchases")) availablePurchases.clear();
  for (const std::string& name : Texts(store["availablePurchases"])) {
    if (auto kind = ParseEnum<Consumable>(name))
      availablePurchases.push_back(*kind);
    else
      Log::Warning("The store sells no " + name);
  }
  for (const auto& [id, sku] : store["products"].Entries()) {
    products_.push_back({id, sku.AsText(), false});
  }
  for (const auto& [id, sku] : store["subscriptions"].Entries()) {
    products_.push_back({id, sku.AsText(), true});
  }
}

std::optional<std::string> StoreConfig::GetSku(std::string_view internalId) const {
  for (const Product& product : products_) {
    if (product.internalId == internalId) return product.sku;
  }
  return std::nullopt;
}

std::optional<std::string> StoreConfig::GetId(std::string_view sku) const {
  for (const Product& product : products_) {
    if (product.sku == sku) return product.internalId;
  }
  return std::nullopt;
}

std::vector<std::string> StoreConfig::GetIds() const {
  std::vector<std::string> ids;
  for (const Product& product : products_) ids.push_back(product.internalId);
  return ids;
}

std::vector<std::string> StoreConfig::GetSkusBy(Category category) const {
  std::vector<std::string> skus;
  for (const Product& product : products_) {
    bool wanted = category == Category::SUBS || !product.isSubscription;
    if (wanted && !product.sku.empty()) skus.push_back(product.sku);
  }
  return skus;
}

std::string StoreConfig::GetOldStandardPackagePrefix() const {
  if (purchasePackages.empty()) return "";
  const std::string& first = purchasePackages.front();
  return first.substr(0, first.find("credits"));
}

std::vector<std::string> StoreConfig::GetoldCombinedPurchasePackages() const {
  std::vector<std::string> all = purchasePackages;
  all.insert(all.end(), salesIds.begin(), salesIds.end());
  all.insert(all.end(), miscellaneous.begin(), miscellaneous.end());
  all.push_back(subscription);
  return all;
}

namespace {

std::unique_ptr<AppConfigs> config;

// The branch and time of the build, which leaves them beside the game. None in an unbuilt copy.
Json ReadBuildInfo() {
  std::error_code error;
  const auto program = std::filesystem::read_symlink("/proc/self/exe", error);
  return Json::Parse(LocalFile::Read(program.parent_path() / "build_info.json").value_or(""));
}

// What the build and the features set, and over it the addresses, keys and tokens from outside the
// game's files.
Json ReadSettings() {
  Json settings = ReadBuildInfo();
  for (const std::string& feature : Resources::List("config/settings", ".json")) {
    settings.Merge(Resources::ReadJson(Str("config/settings/", feature, ".json")));
  }
  const char* named = std::getenv("SKARNHOLT_SETTINGS");
  auto text = LocalFile::Read(named ? named : Device::ConfigFolder() + "/settings.json");
  if (!text) return settings;
  std::string error;
  if (Json own = Json::Parse(*text, &error); own.IsMap()) settings.Merge(own);
  if (!error.empty()) Log::Error("settings.json: " + error);
  return settings;
}

// The name is that of a variant or of an edition of the variant Canopex.
void ChooseVariant(std::string_view name) {
  auto edition = ParseEnum<CanopexGames::GameNames>(name);
  GlobalGameNames::currentGame =
      ParseEnum<GlobalGameNames::GameNames>(name).value_or(GlobalGameNames::GameNames::Canopex);
  CanopexGames::currentGame = edition.value_or(CanopexGames::GameNames::None);
}

}  // namespace

const AppConfigs& AppConfigs::Get() {
  if (!config) Reload();
  return *config;
}

void AppConfigs::Reload() {
  std::string name(Trim(Resources::ReadText("config/current_game.txt").value_or("")));
  ChooseVariant(name);
  Resources::SetVariant(name);
  const Json settings = ReadSettings();
  auto read = [&](const char* file, const Json& own) {
    Json record = Resources::ReadJson(Str("config/", name, "/", file, ".json"));
    if (own.IsMap()) record.Merge(own);
    return record;
  };
  auto section = [&](const char* file) { return read(file, settings[file]); };

  config = std::make_unique<AppConfigs>();
  JsonRecord::Read(config->appConfig, read("application", settings));
  const char* server = std::getenv("SKARNHOLT_SERVER");  // from ./play
  if (server && !settings.Has("ProductionServerURL")) {
    config->appConfig.ProductionServerURL = server;
  }
  JsonRecord::Read(config->gameConfig, section("game"));
  config->storeConfig = StoreConfig(section("store"));
  config->achievementsConfig = section("achievements");
  config->adjustConfig = section("attribution");
}
