// What a poster says of wins: the player's best, and the jackpot.
#include <vector>

#include "game/lobby/LobbySlots.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/row/MachineDisplayRoot_03.h"
#include "runtime/scene/Describe.h"

namespace {

// A machine's big win collection on its poster. It shows either the stars or the diamonds, never
// both groups, and both lists must stand in the order in which they light up, since onUpdate
// counts through them from the front.
class MachineBigWinCollectionBar : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineBigWinCollectionBar>& t) {
    using Bar = MachineBigWinCollectionBar;
    t.Field("starHolderGroup", &Bar::starHolderGroup).Field("stars", &Bar::stars);
    t.Field("diamondHolderGroup", &Bar::diamondHolderGroup).Field("diamonds", &Bar::diamonds);
    t.Field("bgBoxButton", &Bar::bgBoxButton).Call("ShowInfo", &Bar::ShowInfo);
  }
  Ref<Object> starHolderGroup, diamondHolderGroup, bgBoxButton;
  std::vector<Ref<Object>> stars, diamonds;

  void ShowInfo() { PosterSlots::ShowCollectionInfo(machineName()); }
  void onUpdate(MachineButtonState) override {
    bgBoxButton->SetActive(PosterSlots::CollectionLevel.IsFilled());
    // The level counts from 0: level 2 means three earned. With five stars beyondStars is then -2,
    // and the first three stars are lit; at level 6 seven are earned, so the diamonds take over
    // with two lit.
    int earned = PosterSlots::CollectionLevel(machineName()) + 1;
    int beyondStars = earned - static_cast<int>(stars.size());
    starHolderGroup->SetActive(beyondStars <= 0);
    diamondHolderGroup->SetActive(beyondStars > 0);
    // The loops use up their counters, so beyondStars has to be worked out before this one starts.
    for (Object* star : stars) star->SetActive(earned-- > 0);
    for (Object* diamond : diamonds) diamond->SetActive(beyondStars-- > 0);
  }
};

class MachineJackpot : public MachineDisplay {
 public:
  static void Describe(ClassTable<MachineJackpot>& t) {
    t.Field("uiJackPot", &MachineJackpot::uiJackPot)
        .Field("potLevelUI", &MachineJackpot::potLevelUI)
        .Call("onHighRollerToggle", &MachineJackpot::onHighRollerToggle)
        .Call("UpdateJackpotValueWithLTO", &MachineJackpot::UpdateJackpotValueWithLTO);
  }
  Ref<Object> uiJackPot, potLevelUI;

  void onUpdate(MachineButtonState) override {
    const LevelDefinition* level = Level();
    // Switching itself off doesn't cut it off from later updates: the root visits inactive
    // displays too, so it can come back on.
    SetActive(level && level->progressiveJackPot);
    PosterSlots::ShowJackpot(uiJackPot, potLevelUI);
  }
  void onHighRollerToggle(bool enabled) {
    if (!enabled) PosterSlots::ShowJackpot(uiJackPot, potLevelUI);
  }
  void UpdateJackpotValueWithLTO() {
    if (uiJackPot) PosterSlots::ResetJackpotTotal(uiJackPot);
  }
};

}  // namespace

REGISTER_COMPONENT(MachineBigWinCollectionBar, MachineDisplay)
REGISTER_COMPONENT(MachineJackpot, MachineDisplay)
