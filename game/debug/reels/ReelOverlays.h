#pragma once
// Effects that the reels have on staff devices alone: a column over each reel, and a bar of
// controls below them.
#include <vector>

#include "game/engine/machine/StaffGrid.h"
#include "game/reels/effects/ReelFXRoot.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/view/ReelsManager.h"

class CheckBox;
class Label;
class SetPopupListChoicesToAvailableSymbols;

class DebugReelOverlay : public ReelFXType {
 public:
  static void Describe(ClassTable<DebugReelOverlay>& t);

  void OnCreated() override;
  void OnDisabled() override { isPlaying_ = false; }

 protected:
  template <class Column>
  std::vector<Column*> Columns() const {
    return displayRoot->GetAllBelow<Column>(Inactive::Include);
  }

 private:
  std::string columnTemplate;
  Ref<Object> displayRoot;
};

// Chooses where the reels stop in the next spins. A reel that isn't ticked is left to chance.
class ReelFXTypeDebugFixedLine : public DebugReelOverlay {
 public:
  static void Describe(ClassTable<ReelFXTypeDebugFixedLine>& t);

  void Play() override;
  void ApplyOptionsAndClose();
  void LineUp();  // the chosen symbol, in the middle of all reels that have it

  void OnCreated() override;
  void OnDisabled() override;

 private:
  void LoadOptions();

  Ref<CheckBox> useFixedLine;
  Ref<SetPopupListChoicesToAvailableSymbols> symbol;
};

// Shows one of the machine's grids.
class ReelFXTypeDebugReelArrays : public DebugReelOverlay {
 public:
  static void Describe(ClassTable<ReelFXTypeDebugReelArrays>& t);

  void OnCreated() override;
  void Play() override;
  void SelectNext();

 private:
  void RefreshArrayDisplay();

  Ref<Label> arrayName;
  std::vector<StaffGrid> arrays_;
  std::size_t selection_ = 0;
};

// Shows how the spin stands, reel by reel.
class ReelFXTypeDebugReelsManager : public DebugReelOverlay {
 public:
  static void Describe(ClassTable<ReelFXTypeDebugReelsManager>& t);

  void OnLateFrame() override;

 private:
  Ref<Label> reelsManagerInfoLabel;
};

// None outside a machine, where the staff's pages may still be open.
template <class Overlay>
Overlay* FindReelOverlay() {
  ReelsManager* reels = ReelsManager::Instance();
  return reels && reels->IsInitialized() ? reels->reelFX()->GetReelFX<Overlay>(0) : nullptr;
}
