// The maker's other games as tiles, above the strip from which their daily bonus is collected.
#include <string>
#include <utility>
#include <vector>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/FrameSkipper.h"
#include "game/bonuses/menu/BonusMenuController.h"
#include "game/net/ImageRequest.h"
#include "game/phone/outside/InstalledAppsPlugin.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/services/promotion/MoreGamesBonusManager.h"
#include "game/services/promotion/NetworkGames.h"
#include "game/store/OOCFlow.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/TimeTool.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

static constexpr Notice<std::string> kMoreGamesItemClick{"MoreGamesItemClick", "packageName"};

class MoreGamesItem : public Component {
 public:
  static void Describe(ClassTable<MoreGamesItem>& t) {
    using Self = MoreGamesItem;
    t.Field("texture", &Self::texture).Field("comingSoon", &Self::comingSoon);
    t.Field("installButtonUI", &Self::installButtonUI).Field("installedUI", &Self::installedUI);
    t.Field("nameLabel", &Self::nameLabel).Call("OnClick", &Self::OnClick);
  }
  Ref<Sprite> texture;
  Ref<Sprite> comingSoon;  // until the icon is here
  Ref<Object> installButtonUI, installedUI;
  Ref<Label> nameLabel;

  void Show(const InstalledAppsPlugin::GameApp& game) {
    if (std::exchange(packageName, game.packageName) != game.packageName) imageLoaded = false;
    hasClicked = false;
    nameLabel->SetText(game.uniqueName);
    installedUI->SetActive(game.isInstalled);
    installButtonUI->SetActive(!game.isInstalled);
    comingSoon->SetPicture(NetworkGames::Placeholder(game.assetName));
    if (!imageLoaded && ImageRequest::ImageInLocal(game.IconFile())) {
      if (Picture old = texture->Shown()) old.Discard();
      texture->Show(Picture::FromFile(ImageRequest::PathOf(game.IconFile())));
      imageLoaded = static_cast<bool>(texture->Shown());
    }
    texture->SetActive(imageLoaded);
    comingSoon->SetActive(!imageLoaded);
  }

  void OnClick() {
    if (std::exchange(hasClicked, true)) return;
    NotificationCenter::PostNotification(this, kMoreGamesItemClick, packageName);
  }

 private:
  std::string packageName;
  bool hasClicked = false, imageLoaded = false;
};
REGISTER_COMPONENT(MoreGamesItem, Component)

class MoreGamesPopup : public Component {
 public:
  static void Describe(ClassTable<MoreGamesPopup>& t) {
    using Self = MoreGamesPopup;
    t.Field("moreGamesGrid", &Self::moreGamesGrid).Field("moreGameSize", &Self::moreGameSize);
    t.Field("itemTemplate", &Self::itemTemplate, "template");
    t.Call(kMoreGamesItemClick, &Self::MoreGamesItemClick).Call(kDataReady, &Self::Refresh);
    t.Call("Closed", &Self::Closed);
  }
  Ref<Object> moreGamesGrid;
  std::string itemTemplate;
  int moreGameSize = 10;  // further games are left out

  void OnCreated() override {
    NotificationCenter::AddObserver(this, kMoreGamesItemClick);
    NotificationCenter::AddObserver(this, kDataReady);
    MoreGamesBonusManager::refreshRatio.Add(this, [this] { Refresh(); });
  }
  void OnEnabled() override { MoreGamesBonusManager::OpportuneRefresh(); }
  void OnDisabled() override {
    NotificationCenter::PostNotification(this, BonusMenuController::RETURN_CHECK);
  }
  void Closed() { OOCFlow::OnMoreGamesClosed(); }

  void MoreGamesItemClick(const Notification& notice) {
    NetworkGames::Open(notice.Get(kMoreGamesItemClick), "networkbonus");
  }

  void Refresh() {
    if (!IsActive()) return;
    const auto& games = InstalledAppsPlugin::PackagesToCheck();
    games.empty() ? Get<WindowFrame>()->ShowNothing() : Get<WindowFrame>()->ShowContent();
    if (itemsToGenerate.empty() && !games.empty()) MakeItems();
    for (std::size_t i = 0; i < itemsToGenerate.size(); ++i) {
      itemsToGenerate[i]->SetActive(i < games.size());
      if (i < games.size()) itemsToGenerate[i]->Show(games[i]);
    }
  }

 private:
  void MakeItems() {
    for (int i = 0; i < moreGameSize; ++i) {
      Object* made = Template::Make(itemTemplate, moreGamesGrid);
      if (!made || !made->Get<MoreGamesItem>()) continue;
      made->SetName(Format("MoreGamesItem{0:00}", {i}));
      itemsToGenerate.emplace_back(made->Get<MoreGamesItem>());
    }
  }

  std::vector<Ref<MoreGamesItem>> itemsToGenerate;
};
REGISTER_COMPONENT(MoreGamesPopup, Component)

class UIMoreGamesBonusMiniLabel : public FrameSkipper {
  using Bonus = MoreGamesBonusManager;

 public:
  static void Describe(ClassTable<UIMoreGamesBonusMiniLabel>& t) {
    using Self = UIMoreGamesBonusMiniLabel;
    t.Field("bonusLabel", &Self::bonusLabel).Field("installedLabel", &Self::installedLabel);
    t.Field("infoLabel", &Self::infoLabel).Field("collectButton", &Self::collectButton);
    t.Field("collectLabel", &Self::collectLabel).Field("disableCollectBg", &Self::disableCollectBg);
    t.Field("collectCoinsEffectTransform", &Self::collectCoinsEffectTransform);
    t.Field("collectCoinsEffectEndTransform", &Self::collectCoinsEffectEndTransform);
    t.Call("FlyCoins", &Self::FlyCoins);
  }
  Ref<Label> bonusLabel, installedLabel, infoLabel, collectLabel;
  Ref<Button> collectButton;
  Ref<Object> disableCollectBg;
  Ref<Object> collectCoinsEffectTransform, collectCoinsEffectEndTransform;

  void OnCreated() override {
    Bonus::refreshRatio.Add(this, [this] { Refresh(); });
    collectButton->onClick.Add(this, [this] { Collect(); });
  }
  void OnEnabled() override {
    Refresh();
    if (Bonus::CanCollect()) ShowBank();
  }
  void OnDisabled() override {
    if (!Frame::IsQuitting()) CoinsEffectsManager::Instance()->HideBank();
  }
  void OnAppPause(bool paused) override {
    if (!paused) UpdateLogic();
  }

  void UpdateLogic() override {
    if (!updateTimer) return;
    ShowCollectState();
    if (!updateTimer && IsEnabled()) ShowBank();
  }

 private:
  void Refresh() {
    bonusLabel->SetText(FormatNumber(Bonus::GetTotalBonus(), Game::numberFormatInt));
    installedLabel->SetText(Str(Bonus::GamesInstalledRatio(), " ",
                                Replace(Localization::Localize("games_installed"), ":", " ")));
    infoLabel->SetText(Str(MetricSystem::Abbreviate(Bonus::amountPerInstall), " / ",
                           Localization::Localize("game_upper")));
    ShowCollectState();
  }

  void ShowCollectState() {
    updateTimer = !Bonus::CanCollect();
    collectButton->SetUsable(!updateTimer);
    disableCollectBg->SetActive(updateTimer);
    TimeSpan left = Bonus::GetTimeRemaining();
    bool waits = left > TimeSpan();
    const Colour idle{1, 1, 1, updateTimer ? 0.4f : 1};  // pale while there is nothing to collect
    collectLabel->colour = waits ? Colour{0.99f, 1, 0.59f, 1} : idle;
    collectLabel->SetText(waits ? TimeTool::FormatTimeRemainingFlexible(left)
                                : Localization::Localize("collect"));
  }

  void ShowBank() {
    CoinsEffectsManager::Instance()->ShowBank(collectCoinsEffectEndTransform, false);
  }

  void Collect() {
    if (!Bonus::CanCollect()) return;
    Bonus::AwardPlayer();
    Player::Instance().SaveState(true);
    ShowCollectState();
    CallLater("FlyCoins", 0.5f);
  }

  void FlyCoins() {
    CoinsEffectsManager::Instance()->PlayEffect(collectCoinsEffectTransform,
                                                collectCoinsEffectEndTransform, true, 2.5f);
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  }

  bool updateTimer = false;
};
REGISTER_COMPONENT(UIMoreGamesBonusMiniLabel, FrameSkipper)
