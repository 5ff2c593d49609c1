#pragma once
// Celebrates the machine that a new level has opened, and shows which one comes next. From here the
// player can go there at once. Only the edition Ambercoft has it.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/config/GameNames.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

// In a template: "Canopex sprites", or "Canopex" for logos alone.
struct GameMachineUnlockSettings {
  GlobalGameNames::GameNames gameName{};
  bool useSprites = false;  // a machine's hero above its logo
};

class MachineUnlockedShowNextWindow : public Component {
 public:
  static void Describe(ClassTable<MachineUnlockedShowNextWindow>& t);
  static void ShowFor(int playerLevel);  // nothing when the level opens no machine

  std::vector<GameMachineUnlockSettings> gameSettings;  // of the variants that have this window
  Ref<Sprite> scenery, gameTexture, machineSprite, machineTitleSprite;
  Ref<Sprite> nextGameTexture, nextMachineSprite, nextMachineTitleSprite;
  Ref<Label> subtitleLabel, dateLockLabel, nextMachineLevelLabel;
  Ref<Object> nextMachineGroup, nextMachineAvailGroup, nextMachineNoGroup;
  Ref<Object> playNowButton, closeButton, machineShine;

  bool EnabledInThisGame() const;
  const GameMachineUnlockSettings* GetGameSettings(GlobalGameNames::GameNames game) const;
  void SetGame(const std::string& gameName, const std::string& nextGameName);
  void onUnlockedAniFinished();
  void onPlayButtonClicked();
  void OnFinished() { SetActive(false); }
  void OnEnabled() override;

 private:
  void ShowGameTitleSubtitle();
  void ShowChoices(bool show);

  std::string unlockedGame, nextGame;
  bool isTransitioning = false;
};
