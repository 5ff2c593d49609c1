// A machine's stars or diamonds with what each asks for, and the window that explains them.
#include <algorithm>

#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/big_wins/BigWinCollectionsManager.h"
#include "game/player/PlayerSlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Shows one of two groups, stars or diamonds, for the machine in lastMachineName, which must be
// set before updateUI runs. setupUI hides everything and then calls updateUI, while updateUI alone
// changes only the group that is due and leaves the other group's icons as they were.
class BigWinCollectionDisplay : public Component {
 public:
  static void Describe(ClassTable<BigWinCollectionDisplay>& t) {
    using Self = BigWinCollectionDisplay;
    t.Field("starHolderGroup", &Self::starHolderGroup).Field("stars", &Self::stars);
    t.Field("starChecks", &Self::starChecks).Field("starLables", &Self::starLables);
    t.Field("diamondHolderGroup", &Self::diamondHolderGroup).Field("diamonds", &Self::diamonds);
    t.Field("diamondChecks", &Self::diamondChecks).Field("diamondLabels", &Self::diamondLabels);
    t.Field("dontShowEmptyGroup", &Self::dontShowEmptyGroup);
  }

  using Objects = std::vector<Ref<Object>>;
  Ref<Object> starHolderGroup, diamondHolderGroup;
  Objects stars, diamonds;
  // Each list is either empty or runs parallel to its icons, because ShowGroup uses one index for
  // all three.
  Objects starChecks, starLables, diamondChecks, diamondLabels;  // none where only icons are shown
  bool dontShowEmptyGroup = false;  // the stars stay until there is a diamond

  void OnEnabled() override {
    // Skipped when updateUI has already run, so that enabling the object again doesn't hide and
    // show the icons anew.
    if (!hasDoneInitialUpdate) setupUI();
  }

  // From nothing, so that all that is earned comes in anew.
  void setupUI() {
    starHolderGroup->SetActive(false);
    diamondHolderGroup->SetActive(false);
    for (const Objects* icons : {&stars, &diamonds}) {
      for (Object* icon : *icons) icon->SetActive(false);
    }
    updateUI();
  }

  void updateUI() {
    hasDoneInitialUpdate = true;
    // Without a manager nothing is drawn, so after setupUI both groups stay hidden.
    if (!Manager::Instance()) return;
    // Levels start at -1 for nothing earned, so adding 1 gives the number of prizes: level 2 means
    // 3 earned, which is all the stars.
    const int earned = Manager::GetCollectionLevel(Manager::lastMachineName) + 1;
    // The flag counts as 0 or 1. With 3 earned and the flag off, 3 < 3 fails and the empty
    // diamonds show; with it on, 3 < 4 holds and the stars stay until the fourth prize.
    const bool showsStars = earned < Manager::kStars + dontShowEmptyGroup;
    starHolderGroup->SetActive(showsStars);
    diamondHolderGroup->SetActive(!showsStars);
    showsStars ? ShowGroup(stars, starChecks, starLables, 0, earned)
               : ShowGroup(diamonds, diamondChecks, diamondLabels, Manager::kStars, earned);
  }

 private:
  using Manager = BigWinCollectionsManager;

  // `firstLevel` is the level of the first icon, 0 for stars and 3 for diamonds. With 4 earned,
  // the first diamond (3 + 0 < 4) is lit and the second (3 + 1) isn't.
  static void ShowGroup(const Objects& icons, const Objects& checks, const Objects& labels,
                        int firstLevel, int earned) {
    const Manager::Thresholds& thresholds = Manager::getValuesForMachine(Manager::lastMachineName);
    const bool rounds = GlobalGameNames::currentGame == GlobalGameNames::GameNames::Oakhavel;
    for (int i = 0; i < std::ssize(icons); ++i) {
      const bool isEarned = firstLevel + i < earned;
      icons[i]->SetActive(isEarned);
      // Skips the checks too, so a display without labels never reaches them or the thresholds.
      if (labels.empty()) continue;
      checks[i]->SetActive(isEarned);
      labels[i]->SetActive(!isEarned);
      // at() throws when there are more icons than thresholds, so a labelled group mustn't hold
      // more than three.
      labels[i]->Get<Label>()->SetText(
          MetricSystem::Abbreviate(thresholds.at(firstLevel + i), 3, rounds, false));
    }
  }

  bool hasDoneInitialUpdate = false;
};
REGISTER_COMPONENT(BigWinCollectionDisplay, Component)

class BigWinCollectionInfoWindow : public Component {
 public:
  static void Describe(ClassTable<BigWinCollectionInfoWindow>& t) {
    using Self = BigWinCollectionInfoWindow;
    t.Field("collectionDisplay", &Self::collectionDisplay)
        .Field("biggestBigWin", &Self::biggestBigWin);
    t.Field("bestBigWinLabel", &Self::bestBigWinLabel);
    t.Field("machineNameLabel", &Self::machineNameLabel);
    t.Field("howToGetStuffLabel", &Self::howToGetStuffLabel);
  }

  Ref<BigWinCollectionDisplay> collectionDisplay;
  Ref<Label> bestBigWinLabel, machineNameLabel, howToGetStuffLabel, biggestBigWin;

  // Runs at each opening, since the machine may have changed since the last one.
  void OnEnabled() override {
    using Manager = BigWinCollectionsManager;
    const std::string& machine = Manager::lastMachineName;
    // Comes before the word for the prizes is chosen, which depends on the group that this leaves
    // on.
    collectionDisplay->setupUI();
    const std::string prizes = collectionDisplay->diamondHolderGroup->IsOn()
                                   ? Localization::Localize("diamonds_lower")
                                   : Localization::Localize("stars_lower");
    howToGetStuffLabel->SetText(Format(Localization::Localize("WinCollection_info"), {prizes}));
    // Asks whether there is an entry at all, because getLastSavedBigWin gives 0 for a machine
    // without one and the window would show that as a win.
    bestBigWinLabel->SetText(Manager::machineNameToCollectedNumber.contains(machine)
                                 ? FormatNumber(Manager::getLastSavedBigWin(machine), "#,##0")
                                 : Localization::Localize("bigWinCollection_noBigWin"));
    machineNameLabel->SetText(Manager::getPrettyNameForMachine(machine));
    std::string heading = Localization::Localize("biggest_win");
    // The shared text may hold a line break, which becomes a space here to keep the heading on one
    // line.
    std::ranges::replace(heading, '\n', ' ');
    biggestBigWin->SetText(heading);
  }
};
REGISTER_COMPONENT(BigWinCollectionInfoWindow, Component)

// Beside the reels it is the machine that is played, by whichever way the player came.
FILL_SLOTS {
  BigWinCollectionSlots::GetCollectionLevel = [] {
    return BigWinCollectionsManager::GetCollectionLevel(MachineSlots::currentLevelName());
  };
  BigWinCollectionSlots::updateUI = [](Object* display) {
    // The display reads the machine from this shared name, so it has to be set first. It stays set
    // afterwards for whatever reads it next.
    BigWinCollectionsManager::lastMachineName = MachineSlots::currentLevelName();
    display->Get<BigWinCollectionDisplay>()->updateUI();
  };
}
