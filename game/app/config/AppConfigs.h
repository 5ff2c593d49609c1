#pragma once
// The settings of the game variant that this program is: assets/config/current_game.txt names it,
// and assets/config/<variant>/*.json holds its values. Addresses, keys and tokens are in none of
// these files: they come from settings.json in the player's configuration folder (or the file that
// $SKARNHOLT_SETTINGS names), whose values go before those of the files: its own keys over
// application.json, and its sections "game", "store", "achievements" and "attribution" over the
// files of these names. A feature sets its own in the same form, in
// assets/config/settings/NAME.json:
//   {"game": {"socialEnabled": true}}
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "game/app/data/Reward.h"

NAMED_ENUM(BonusCollectType, None, Login, BonusWheel, DailyTreasure)

struct ApplicationConfig {
  static void Describe(ClassTable<ApplicationConfig>& t);

  std::string gameName;      // as players read it
  std::string gamePathName;  // the variant's folder
  std::string internalAcronym;
  BonusCollectType bonusCollectType = BonusCollectType::None;
  bool isCanopex = false;                  // an edition of the multi-game variant
  bool buildAll = false;                   // all content is built in
  std::vector<std::string> EnabledScenes;  // the second is the lobby, the third a machine
  std::string ResourcesDataPath;
  std::string ProductionServerURL;  // $SKARNHOLT_SERVER, where settings.json names none
  std::string importMarker;         // by which the server knows an import of the staff
  std::string deeplinkScheme;
  std::string vip_email;
  std::string facebook_app_id, facebook_page_id;
  std::string amplitudeApiKey;
  std::string APPLOVIN_SDK_KEY;
  std::string BuildTime, GitBranch;
  Json Free_Android;  // the app's listing in the store: package, support, keys of its services

  // A value of the listing by name; none when it isn't configured.
  std::optional<std::string> Key(std::string_view key) const;
  std::string GetSupportEmail(const class Decimal& amountPurchased) const;
  std::string GetSupportUrl() const { return Free_Android["supportUrl"].AsText(); }
  std::string GetManageSubscriptionLink() const {
    return Free_Android["manageSubscriptionsLink"].AsText();
  }
  std::string GetAdminURL(bool staging) const;
};

struct GameConfig {
  static void Describe(ClassTable<GameConfig>& t);

  std::string vip_email, termsOfServiceUrl, privacyPolicyUrl;
  std::string facebookRecommenderUrl, recommenderUrl;
  std::string twitterViralText;
  bool socialEnabled = false;
};

// What the store sells: the game's own ids of its products, and the ids that the store knows.
class StoreConfig {
 public:
  enum class Category { INAPP, SUBS };
  static constexpr const char* SUB_NAME = "sub";

  StoreConfig() = default;
  explicit StoreConfig(const Json& store);

  std::optional<std::string> GetSku(std::string_view internalId) const;
  std::optional<std::string> GetId(std::string_view sku) const;
  std::vector<std::string> GetSkus() const { return GetSkusBy(Category::SUBS); }
  std::vector<std::string> GetIds() const;
  // SUBS gives every product, INAPP those that are no subscription.
  std::vector<std::string> GetSkusBy(Category category) const;
  std::string GetOldStandardPackagePrefix() const;  // "slots_" of "slots_credits1"
  std::vector<std::string> GetoldCombinedPurchasePackages() const;

  float MostPopularPackPrice = 19.99f;
  float ScratchCardPriceThreshold = 9.99f;
  std::vector<std::string> purchasePackages, miscellaneous, salesIds;
  std::string subscription;
  bool SubscriptionsEnabled = false, scratchCardEnabled = true, cardCollectionEnabled = false;
  std::vector<Consumable> availablePurchases{Consumable::credits};  // a tab of the store each
  Json CurrencyTheme;

 private:
  struct Product {
    std::string internalId, sku;
    bool isSubscription;
  };
  std::vector<Product> products_;
};

struct AppConfigs {
  ApplicationConfig appConfig;
  GameConfig gameConfig;
  StoreConfig storeConfig;
  Json achievementsConfig;  // platform ids of achievements by name
  Json adjustConfig;        // attribution tokens by event

  static const AppConfigs& Get();  // read on first use
  static void Reload();
};
