#pragma once
// The chest that some machines show before their feature. The player taps it, and what the machine
// has drawn rises from it: coins, free spins, a multiplier. However it closes, the free spins hear
// of it once.
//
// A machine lists "chest/Picker" in the freeSpinUITemplates of its rules.json, and says what lies
// in it (machines/Dragonkeep/screens shows how).
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "core/Slot.h"
#include "runtime/scene/Component.h"

class Button;
class ChestPickTreasure;
class Layout;
class MachineFront;
class PrizeChest3DController;

struct ChestPrize {
  Decimal credits;
  int multiplier = 0;
};

class ChestPickerUI : public Component {
 public:
  static void Describe(ClassTable<ChestPickerUI>& t);
  // Each machine answers for its own type.
  static inline constinit SlotList<bool(const MachineFront& machine, ChestPrize& prize)> Prizes;
  static ChestPrize PrizeOf(const MachineFront& machine);

  std::string appearSound, openSound, showContentsSound;
  float appearSoundDelay = 0.1f, showContentsSoundDelay = 0.2f;
  Ref<Object> skipButton;

  void Setup(PrizeChest3DController& chest);
  void Play();
  void TotalTreasureSetup(const Decimal& credits, int spins, int multiplier);
  void SetChips(const std::string& text) { SetItemLabel(0, text); }
  void SetSpins(const std::string& text) { SetItemLabel(1, text); }
  void SetMulti(const std::string& text) { SetItemLabel(2, text); }
  void SetItemLabel(int index, const std::string& text);
  void ShowItem(int index, bool show);
  void Reset();
  void SetTreasureButton(bool enabled);
  void FadeOut() { FadePanel(1, 0); }

  void OpenWindow() { SetActive(true); }
  void CloseWindow();
  void DelayCloseWindow(float delay);
  void OnClick();  // the space bar: opens the chest, and then skips

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void TreasureButtonEnabled() { SetTreasureButton(true); }
  void OnChestClick();
  void FadePanel(float from, float to);
  Routine RewardsToShow(bool credits, bool spins, bool multiplier);

  Ref<Button> treasureButton_;
  Ref<Layout> contentsGrid_;
  std::vector<Ref<ChestPickTreasure>> treasures_;  // coins, free spins, multiplier
  Ref<Component> chestPickerQueueOccupier_;
};
