#include "game/services/promotion/GameOfTheWeek.h"

#include <algorithm>
#include <limits>

#include "core/Log.h"
#include "core/Text.h"
#include "game/ads/AdsManager.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/net/ImageRequest.h"
#include "game/perks/PerkSlots.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/sales/windows/SaleWindowManager.h"
#include "game/services/promotion/NetworkGames.h"
#include "game/tracking/Events.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

class GameOfTheWeekWindow : public Component {
 public:
  static void Describe(ClassTable<GameOfTheWeekWindow>& t) {
    using Self = GameOfTheWeekWindow;
    t.Field("gameNameLabel", &Self::gameNameLabel).Field("rewardLabel", &Self::rewardLabel);
    t.Field("rewardDescriptionLabel", &Self::rewardDescriptionLabel);
    t.Field("assetIconTexture", &Self::assetIconTexture).Call("Install", &Self::Install);
  }
  Ref<Label> gameNameLabel, rewardLabel, rewardDescriptionLabel;
  Ref<Sprite> assetIconTexture;

  void OnEnabled() override { Refresh(); }

  void Refresh() {
    GameOfTheWeek& offer = *GameOfTheWeek::Instance();
    offer.shown = true;
    gamePackage = offer.promoPackageName;
    gameNameLabel->SetText(offer.promoName);
    rewardLabel->SetText(
        Format("{0:#,##0} {1}", {offer.installedReward, Localization::Currency()}));
    rewardDescriptionLabel->SetText(Format(Localization::Localize("free_currency_claimed_in_game"),
                                           {AppConfigs::Get().appConfig.gameName}));
    if (assetIconTexture) ShowIcon({.assetName = offer.promoIconImageUrl});
  }

  void Install() {
    if (gamePackage.empty()) return;
    Start(CloseSoon());
    NetworkGames::Open(gamePackage, "gameoftheweek");
  }

 private:
  void ShowIcon(const InstalledAppsPlugin::GameApp& game) {
    if (imageLoaded && assetName == game.assetName) return;
    assetName = game.assetName;
    imageLoaded = false;
    assetIconTexture->SetPicture(NetworkGames::Placeholder(assetName));
    auto show = [this, wanted = assetName](const std::string&, Picture icon) {
      if (!icon || wanted != assetName) return;
      assetIconTexture->Show(icon);
      imageLoaded = true;
    };
    auto complain = [wanted = assetName] {
      if (NetworkGames::Placeholder(wanted) != NetworkGames::Placeholder("")) return;
      Log::Warning("Game of the week window image load error");
    };
    ImageRequest::Start(game.IconUrl(), game.IconFile(), show,
                        {.owner = this, .onError = complain, .showErrors = false});
  }

  Routine CloseSoon() {
    co_await Seconds(0.5f);
    SetActive(false);
  }

  std::string assetName, gamePackage;
  bool imageLoaded = false;
};
REGISTER_COMPONENT(GameOfTheWeekWindow, Component)

// For installing. What it shows is owed from then on.
static constexpr UnpaidPrize kInstallReward{Events::GAME_OF_THE_WEEK_INSTALL};

class GameOfTheWeekReceipt : public Component {
 public:
  static void Describe(ClassTable<GameOfTheWeekReceipt>& t) {
    t.Call("Collect", &GameOfTheWeekReceipt::Collect);
    t.Call("OnBackKey", &GameOfTheWeekReceipt::Collect);
  }

  void OnEnabled() override {
    kInstallReward.Add(GameOfTheWeek::Instance()->TakeDueReward());
    Get<WindowFrame>()->SetAmount(kInstallReward.Amount());
  }

 private:
  void Collect() {
    Get<WindowFrame>()->PayAndClose([] { kInstallReward.Pay(); });
  }
};
REGISTER_COMPONENT(GameOfTheWeekReceipt, Component)

REGISTER_COMPONENT(GameOfTheWeek, Component)
void GameOfTheWeek::Describe(ClassTable<GameOfTheWeek>& t) {
  t.Call(InstalledAppsPlugin::ON_INSTALLEDAPPS_RESPONDED, &GameOfTheWeek::OnInstalledAppsResponded);
}

// It takes its turn among the sales.
FILL_SLOTS {
  PerkSlots::IsGameOfTheWeekAvailable = [] {
    return GameOfTheWeek::IfMade() && GameOfTheWeek::IfMade()->isAvailable();
  };
  PerkSlots::MustShowGameOfTheWeek = [] {
    return GameOfTheWeek::IfMade() && GameOfTheWeek::IfMade()->isAvailableAndMustShow();
  };
}

void GameOfTheWeek::OnStart() {
  if (InstalledAppsPlugin::NetworkPromos.Size() > 0) return OnInstalledAppsResponded();
  NotificationCenter::AddObserver(this, InstalledAppsPlugin::ON_INSTALLEDAPPS_RESPONDED);
}

void GameOfTheWeek::OnInstalledAppsResponded() {
  if (InstalledAppsPlugin::NetworkPromos.Size() > 0) Refresh(InstalledAppsPlugin::NetworkPromos);
  PayForInstalled();
}

void GameOfTheWeek::OnAppPause(bool paused) {
  if (paused) return;
  if (isInitilized) Settle();
  PayForInstalled();
}

bool GameOfTheWeek::isAvailable() {
  if (!isInitilized) Refresh(InstalledAppsPlugin::NetworkPromos);
  return _isAvailable;
}

void GameOfTheWeek::Refresh(const Json& promos) {
  _isAvailable = false;
  if (Player::Instance().level() < AdsManager::playerLevel_gotw) return;
  installedReward = Game::base199CreditPackSize() * Economy::gameOfTheWeekBonusMultiplier;
  isInitilized = Read(promos);
  if (!isInitilized) return;
  Settle();
  PayForInstalled();
}

bool GameOfTheWeek::Read(const Json& promos) {
  Json networkGameData = promos[0];
  if (promos.IsNone()) {
    networkGameData = Json::Parse(Preferences::GetText(current_promo_key));
  } else if (networkGameData.IsMap()) {
    Preferences::Set(current_promo_key, networkGameData.Write());
  }
  promoPackageName = Trim(networkGameData["package_name"].AsText());
  promoName = networkGameData["name"].AsText();
  promoIconImageUrl = networkGameData["asset"].AsText();
  bool includePurchasers = networkGameData["include_purchasers"].AsBool();
  return !promoPackageName.empty() &&
         (includePurchasers || !Player::Instance().NetworkPurchaser()) &&
         promoPackageName != AppConfigs::Get().appConfig.Key("packageName");
}

void GameOfTheWeek::Settle() {
  Player& player = Player::Instance();
  std::string& state = player.network_promo[promoPackageName];
  const bool isInstalled = InstalledAppsPlugin::IsInstalled(promoPackageName);
  _isAvailable = state != INSTALLED && !isInstalled;
  if (state.empty()) {
    state = isInstalled ? INSTALLED : NON_INSTALLED;
    player.SaveState(true);
  }
}

void GameOfTheWeek::PayForInstalled() {
  if (installedReward > 0 && !reward_.IsRunning() && !DueStates().empty()) {
    reward_ = Start(ShowReceipt());
  }
}

// Of the games that were offered and have been installed since: also of former weeks, as the next
// may have begun before the player came back, or offer him none.
std::vector<std::string*> GameOfTheWeek::DueStates() {
  std::vector<std::string*> due;
  for (auto& [package, state] : Player::Instance().network_promo) {
    if (state == NON_INSTALLED && InstalledAppsPlugin::IsInstalled(package)) due.push_back(&state);
  }
  return due;
}

Decimal GameOfTheWeek::TakeDueReward() {
  Decimal total;
  for (std::string* state : DueStates()) {
    *state = INSTALLED;
    total += std::min<Decimal>(installedReward, std::numeric_limits<int>::max()).Truncate();
  }
  return total;
}

// One that a change of scene cuts off before it shows, comes again.
Routine GameOfTheWeek::ShowReceipt() {
  if (auto* sales = SaleWindowManager::Instance()) sales->CloseCurrentWindow();
  CurrentSaleSlots::Reset();
  Ref<GameOfTheWeekReceipt> receipt;
  const std::function<void()> show = [&] {
    receipt = ConnectionlessPopupManager::GetWindow<GameOfTheWeekReceipt>();
    if (receipt)
      ConnectionlessPopupManager::EnableWindow<GameOfTheWeekReceipt>(QConsts::Awards, true);
  };
  while (!DueStates().empty()) {
    co_await Until([] {
      return AbstractWindowsManager::Instance() && !Scenes::Find<MainSceneLoaderWindow>();
    });
    co_await ShowBetweenSpins(show);  // there may be reels that turn
    co_await Until([&] { return !OtherWindowsManager::IsComing(receipt); });
  }
}
