#pragma once
// Celebrates the machine that a new level has opened, and shows which one comes next. From here the
// player can go there at once.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;
struct LevelDefinition;

class MachineUnlockedShowNextWindow : public Component {
 public:
  static void Describe(ClassTable<MachineUnlockedShowNextWindow>& t);
  static void ShowFor(int playerLevel);  // nothing when the level opens no machine

  Ref<Sprite> scenery, machineSprite, nextMachineSprite;
  Ref<Label> titleLabel, dateLockLabel, nextMachineLevelLabel;
  Ref<Object> playNowButton, nextMachineGroup, machineShine;

  void SetGame(const std::string& gameName, const std::string& nextGameName);
  void onUnlockedAniFinished();
  void onPlayButtonClicked();
  void Close() { SetActive(false); }
  void OnEnabled() override;

 private:
  std::string unlockedGame, nextGame;
};
