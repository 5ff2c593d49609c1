/*
 * Decides after a level-up whether a newly opened machine deserves a window, then fills and runs
 * that window. ShowFor does the checks, SetGame fills in both machines, and enabling starts with
 * the shine alone. When the unlock animation reports its end, the buttons and the next machine
 * appear. Playing launches the unlocked machine and closes the window. The template's list of game
 * settings decides which games have the window and whether they show heroes or logos alone.
 */
#include "game/lobby/flow/MachineUnlockedShowNextWindow.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/Typewriter.h"

template <>
struct TextForm<GameMachineUnlockSettings> {
  static constexpr std::string_view kSprites = " sprites";
  // "Canopex sprites" loses the suffix and leaves "Canopex" to look up, while the suffix found in
  // the original text sets useSprites. A name that is no known game makes the whole entry
  // unreadable.
  static std::optional<GameMachineUnlockSettings> Read(std::string_view text) {
    auto game = To<GlobalGameNames::GameNames>(Replace(Trim(text), kSprites, ""));
    if (!game) return std::nullopt;
    return GameMachineUnlockSettings{*game, Contains(text, kSprites)};
  }
  // The inverse of Read: the suffix carries its own space, so name and suffix are simply joined.
  static std::string Write(const GameMachineUnlockSettings& settings) {
    return Str(EnumName(settings.gameName), settings.useSprites ? kSprites : "");
  }
};

REGISTER_COMPONENT(MachineUnlockedShowNextWindow, Component)

void MachineUnlockedShowNextWindow::Describe(ClassTable<MachineUnlockedShowNextWindow>& t) {
  using Self = MachineUnlockedShowNextWindow;
  t.Field("gameSettings", &Self::gameSettings).Field("scenery", &Self::scenery);
  t.Field("gameTexture", &Self::gameTexture).Field("nextGameTexture", &Self::nextGameTexture);
  t.Field("machineSprite", &Self::machineSprite);
  t.Field("machineTitleSprite", &Self::machineTitleSprite);
  t.Field("nextMachineSprite", &Self::nextMachineSprite);
  t.Field("nextMachineTitleSprite", &Self::nextMachineTitleSprite);
  t.Field("subtitleLabel", &Self::subtitleLabel).Field("dateLockLabel", &Self::dateLockLabel);
  t.Field("nextMachineLevelLabel", &Self::nextMachineLevelLabel);
  t.Field("nextMachineGroup", &Self::nextMachineGroup);
  t.Field("nextMachineAvailGroup", &Self::nextMachineAvailGroup);
  t.Field("nextMachineNoGroup", &Self::nextMachineNoGroup);
  t.Field("playNowButton", &Self::playNowButton).Field("closeButton", &Self::closeButton);
  t.Field("machineShine", &Self::machineShine);
  t.Call("onUnlockedAniFinished", &Self::onUnlockedAniFinished);
  t.Call("onPlayButtonClicked", &Self::onPlayButtonClicked);
  // The name that templates call differs from the method: cancelling does no more than switch the
  // window off.
  t.Call("onCancelButtonClicked", &Self::OnFinished);
}

void MachineUnlockedShowNextWindow::ShowFor(int playerLevel) {
  constexpr int kPriority = 138;
  if (!CanopexGames::IsPlaying(CanopexGames::GameNames::Ambercoft)) return;
  std::string machine = LevelManager::getNewlyUnlockedMachine(playerLevel);
  // No window if the level opens nothing, while the unlock sale runs, or for a machine that is
  // announced but can't be played yet.
  if (machine.empty() || LobbySlots::IsUnlockMachinesSaleActive() ||
      LevelManager::isMachineComingsoon(LevelManager::getLevelDefinition(machine))) {
    return;
  }
  auto* window = ConnectionlessPopupManager::GetWindow<MachineUnlockedShowNextWindow>();
  // Asked first because this check is silent, whereas GetGameSettings logs an error for a game
  // that isn't listed.
  if (!window || !window->EnabledInThisGame()) return;
  // Filled before it is enabled, so the window never opens with the machines of an earlier level.
  window->SetGame(machine, LevelManager::getNextToBeUnlockedMachine(playerLevel));
  ConnectionlessPopupManager::EnableWindow<MachineUnlockedShowNextWindow>(kPriority, true);
}

bool MachineUnlockedShowNextWindow::EnabledInThisGame() const {
  return std::ranges::count(gameSettings, GlobalGameNames::currentGame,
                            &GameMachineUnlockSettings::gameName) > 0;
}

// The pointer leads into gameSettings and is good only while that list stays unchanged.
const GameMachineUnlockSettings* MachineUnlockedShowNextWindow::GetGameSettings(
    GlobalGameNames::GameNames game) const {
  auto found = std::ranges::find(gameSettings, game, &GameMachineUnlockSettings::gameName);
  if (found != gameSettings.end()) return &*found;
  Log::Error(Str("Didn't find a game setting for ", EnumName(game), " in machine unlock."));
  return nullptr;
}

// Used for both the unlocked and the next machine. With sprites the logo goes to the title below
// the hero; without them it goes to the single texture, and hero and title are hidden. A missing
// logo is logged, but the rest is still set.
static void ShowUnlockedMachine(const LevelDefinition& level, bool useSprites, Sprite* texture,
                                Sprite* hero, Sprite* title) {
  texture->SetActive(!useSprites);
  hero->SetActive(useSprites);
  title->SetActive(useSprites);
  if (useSprites) hero->SetPicture(level.Picture("hero"));
  if (level.gameLogo.empty()) Log::Error("No Game Logo in LevelDefinition " + level.levelName);
  (useSprites ? title : texture)->SetPicture(level.gameLogo);
}

void MachineUnlockedShowNextWindow::SetGame(const std::string& gameName,
                                            const std::string& nextGameName) {
  unlockedGame = gameName;
  nextGame = nextGameName;
  const LevelDefinition* level = LevelManager::getLevelDefinition(unlockedGame);
  const LevelDefinition* next = LevelManager::getLevelDefinition(nextGame);
  if (!level) return Log::Error("Could not find level definition " + gameName);
  // Set to blank for a playable machine, which also clears a date left from an earlier one.
  dateLockLabel->SetText(LevelManager::isMachineComingsoon(level)
                             ? Str(Localization::Localize("come_back_on"), " ", level->releaseDate,
                                   " ", Localization::Localize("to_play_exclamation"))
                             : "");
  ShowGameTitleSubtitle();
  const GameMachineUnlockSettings* settings = GetGameSettings(GlobalGameNames::currentGame);
  if (!settings) return;
  scenery->SetPicture(TransitionUI::SceneryOf(gameName) + "-poster");
  ShowUnlockedMachine(*level, settings->useSprites, gameTexture, machineSprite, machineTitleSprite);
  // Exactly one of the two groups is on: the next machine, or the notice that there is none.
  nextMachineAvailGroup->SetActive(next != nullptr);
  nextMachineNoGroup->SetActive(next == nullptr);
  if (!next) return;
  ShowUnlockedMachine(*next, settings->useSprites, nextGameTexture, nextMachineSprite,
                      nextMachineTitleSprite);
  nextMachineLevelLabel->SetText(
      Format(Localization::Localize("level_upper"), {next->unlockLevel}));
}

// Logos are in English; other languages get the name written below.
void MachineUnlockedShowNextWindow::ShowGameTitleSubtitle() {
  std::string title =
      Localization::currentLanguage() == "en" ? "" : Localization::Localize(unlockedGame);
  // A result equal to the key means that there is no translation. English gets an empty title, so
  // it ends up hidden in the same way.
  bool isTranslated = !title.empty() && title != unlockedGame;
  subtitleLabel->SetText(title);
  // The label's parent is switched, so whatever surrounds the text goes with it.
  subtitleLabel->Owner()->Parent()->SetActive(isTranslated);
  // The window can be filled repeatedly; this keeps a single typewriter on the label.
  if (isTranslated) subtitleLabel->Owner()->GetOrAdd<Typewriter>();
}

// The shine and the choices take turns. The play button also needs a machine that is available at
// this moment, so the close button may stand alone.
void MachineUnlockedShowNextWindow::ShowChoices(bool show) {
  const LevelDefinition* level = LevelManager::getLevelDefinition(unlockedGame);
  playNowButton->SetActive(show && level && level->IsAvailableRightNow());
  closeButton->SetActive(show);
  nextMachineGroup->SetActive(show);
  machineShine->SetActive(!show);
}

// Each opening starts over: no choices until the animation ends, and the play button works again
// after an earlier launch.
void MachineUnlockedShowNextWindow::OnEnabled() {
  isTransitioning = false;
  ShowChoices(false);
}

void MachineUnlockedShowNextWindow::onUnlockedAniFinished() { ShowChoices(true); }

void MachineUnlockedShowNextWindow::onPlayButtonClicked() {
  // The flag is set only once a launch has succeeded, so a refused one leaves the window open for
  // another try, while a second tap after a success does nothing.
  if (isTransitioning || !MachineStateManager_03::LaunchMachineFromAnyScene(unlockedGame)) return;
  isTransitioning = true;
  if (GameControlUI* controls = GameControlUI::Instance()) {
    controls->HideStatusBar(ControlsType::BottomStatusBar);
  }
  OnFinished();
}
