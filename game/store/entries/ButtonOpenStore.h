#pragma once
// On a button that opens the store. It rests while the reels turn, and through free spins.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/data/Reward.h"
#include "runtime/scene/Component.h"

class ButtonOpenStore : public Component {
 public:
  static void Describe(ClassTable<ButtonOpenStore>& t);
  static void DisableAll() { SetActiveAll(false); }
  static void EnableAll() { SetActiveAll(true); }
  static void SetActiveAll(bool state);

  Consumable category = Consumable::credits;
  std::string specialMode = "none";

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;

 private:
  void Open();
  void OnSpinStarted();
  void OnSpinEnded();
  void SetUsable(bool usable);

  bool waitsForSpins_ = false;
};
