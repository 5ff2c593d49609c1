// Favourite machines, which the lobby puts first: the heart on each poster, the switch in a
// machine's settings, and the lobby's button that tells of them.
#include <algorithm>
#include <utility>

#include "core/Random.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/player/Player.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Sprite.h"

// Has no members of its own; its type is what EnableWindow is given to find the window.
class FavoriteGamesInfoWindow : public Component {};
REGISTER_COMPONENT(FavoriteGamesInfoWindow, Component)

class FavoriteGamesManager : public SceneSingleton<FavoriteGamesManager> {
 public:
  static void Describe(ClassTable<FavoriteGamesManager>& t) {
    t.Field("BeatTween", &FavoriteGamesManager::BeatTween);
    t.Call("OnClicked", &FavoriteGamesManager::OnClicked);
  }

  // Stands among the favourites once the window has told of the first.
  static constexpr const char* FG_INFO_DISPLAYED = "fg_info_displayed";

  // Beats while the favourites are empty. The marker FG_INFO_DISPLAYED counts as an entry, so with
  // it in the list the tween stays still even when the player has taken the machines out again.
  Ref<Tweener> BeatTween;

  // Holds the marker as well as machines, so neither its size nor its front can be taken for
  // machines alone.
  static const auto& Favorites() { return Player::Instance().properties.favorite_machines; }
  static bool IsFavorite(const std::string& machine) {
    return std::ranges::find(Favorites(), machine) != Favorites().end();
  }

  static void Toggle(const std::string& machine) {
    PlayerProperties& properties = Player::Instance().properties;
    if (IsFavorite(machine)) {
      properties.RemoveFavoriteMachine(machine);
    } else {
      properties.AddFavoriteMachine(machine);
      Sound::Play("gifts/favourite");
    }
    Player::Instance().SaveState(true);
    FavoritesChange();
  }

  static void FavoritesChange() {
    // The switch in a machine's settings also toggles, where this lobby button may not exist.
    if (Instance()) Instance()->CheckTween();
  }

  static void TryShowFavoriteGameInfoWindow(const std::string& machine) {
    // A list of just this machine opens the window and gets the marker, which makes two entries.
    // From then on this test fails, so posters may call it at each redraw. With the marker alone
    // left, a new favourite makes two entries again.
    if (Favorites().size() != 1 || Favorites().front() != machine) return;
    ConnectionlessPopupManager::EnableWindow<FavoriteGamesInfoWindow>(127, true);
    Player::Instance().properties.AddFavoriteMachine(FG_INFO_DISPLAYED);
    Player::Instance().SaveState(true);
  }

  void OnStart() override { CheckTween(); }

 private:
  void OnClicked() { ConnectionlessPopupManager::EnableWindow<FavoriteGamesInfoWindow>(128, true); }

  void CheckTween() {
    // Restarted before it may be switched off, so that it comes to rest at its start and not in
    // mid-beat.
    BeatTween->Restart(true);
    BeatTween->SetEnabled(Favorites().empty());
  }
};
REGISTER_COMPONENT(FavoriteGamesManager, Component)

// The first favourite's logo, among three others.
class FavoriteGamesMachines : public Component {
 public:
  static void Describe(ClassTable<FavoriteGamesMachines>& t) {
    using Self = FavoriteGamesMachines;
    t.Field("mainMachine", &Self::mainMachine).Field("oneMachine", &Self::oneMachine);
    t.Field("twoMachine", &Self::twoMachine).Field("threeMachine", &Self::threeMachine);
  }

  Ref<Sprite> mainMachine, oneMachine, twoMachine, threeMachine;

  void OnEnabled() override {
    const auto& machines = LevelManager::Instance()->AllMachines();
    if (machines.size() < 4) return;
    // Three more machines follow the start, so with 10 of them it has to lie within 0 to 6; from 6
    // the others are 7, 8 and 9. Fewer than 4 machines leave the pictures as they are.
    auto next = machines.begin() + Random::Looks().Next(static_cast<int>(machines.size()) - 3);
    const LevelDefinition* favorite = FirstFavorite();
    // The front entry may be the marker instead of a machine. A null definition, as with an empty
    // list, falls back to the machine at the start.
    mainMachine->SetPicture((favorite ? favorite : *next)->gameLogo);
    for (Sprite* other : {oneMachine, twoMachine, threeMachine}) {
      other->SetPicture((*++next)->gameLogo);
    }
  }

 private:
  static const LevelDefinition* FirstFavorite() {
    const auto& favorites = FavoriteGamesManager::Favorites();
    return favorites.empty() ? nullptr : LevelManager::getLevelDefinition(favorites.front());
  }
};
REGISTER_COMPONENT(FavoriteGamesMachines, Component)

class MachineFavoriteButton : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineFavoriteButton>& t) {
    using Self = MachineFavoriteButton;
    t.Field("fullSprite", &Self::fullSprite).Field("emptySprite", &Self::emptySprite);
    t.Call("OnClick", &Self::OnClick);
  }

  Ref<Object> fullSprite, emptySprite;

  void OnEnabled() override { UpdateSprites(); }
  void onUpdate(MachineButtonState) override { UpdateSprites(); }

 private:
  void UpdateSprites() {
    const bool isFavorite = FavoriteGamesManager::IsFavorite(machineName());
    fullSprite->SetActive(isFavorite);
    emptySprite->SetActive(!isFavorite);
    // Asked at each redraw and not just on a click, so a first favourite chosen in a machine's
    // settings is told of once its poster is drawn.
    FavoriteGamesManager::TryShowFavoriteGameInfoWindow(machineName());
  }

  void OnClick() {
    if (machineName().empty()) return;
    // Read before Toggle, as the list is no longer empty after it.
    const bool firstFavorite = FavoriteGamesManager::Favorites().empty();
    FavoriteGamesManager::Toggle(machineName());
    UpdateSprites();
    ToggleFavoritesMode(firstFavorite);
  }

  static void ToggleFavoritesMode(bool firstFavorite) {
    if (auto* slider = MachineButtonSliderController::Instance()) {
      slider->RefreshSlider();
      // The first favourite moves to the front of the row, so the row is brought there to show it;
      // for later ones no such move is asked for.
      if (firstFavorite) slider->centerOnLeftMachine();
    }
    if (auto* lobby = MachineStateManager_03::Instance()) lobby->OnCheckMachineButtonStates();
  }
};
REGISTER_COMPONENT(MachineFavoriteButton, MachineDisplay)

// On the settings' window; its button is there in a machine alone.
class OptionFavoriteButton : public Component {
 public:
  static void Describe(ClassTable<OptionFavoriteButton>& t) {
    using Self = OptionFavoriteButton;
    t.Field("background", &Self::background).Field("toolTip", &Self::toolTip);
    t.Call("ToggleFavorite", &Self::ToggleFavorite);
  }

  Ref<Sprite> background;  // with the button on it
  Ref<Object> toolTip;

  void OnEnabled() override {
    background->SetActive(GameLevelLoadLogic::InGame());
    // Outside a machine neither part shows, and no level is looked up.
    GameLevelLoadLogic::InGame() ? UpdateSprites() : toolTip->SetActive(false);
  }

 private:
  void ToggleFavorite() {
    const std::string machine = LevelManager::currentLevelName();
    if (machine.empty()) return;
    FavoriteGamesManager::Toggle(machine);
    UpdateSprites();
  }

  void UpdateSprites() {
    const bool isFavorite = FavoriteGamesManager::IsFavorite(LevelManager::currentLevelName());
    auto* button = background->Get<Button>();
    button->SetIcon(isFavorite ? "gifts/heart" : "gifts/heart-empty");
    button->SetText(isFavorite ? Localization::Localize("in_favorites_upper")
                               : Localization::Localize("favorite_upper"));
    toolTip->SetActive(!isFavorite);
    // A favourite is dimmed but can still be pressed, to take it out again.
    background->SetAlpha(isFavorite ? 0.6f : 1);
  }
};
REGISTER_COMPONENT(OptionFavoriteButton, Component)
