#pragma once
// Gets into the features of any machine and through them, without knowing the machine.
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFront.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "platform/billing/BillingSheet.h"
#include "runtime/app/Stage.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Button.h"

struct ForcedFeature {
  const char* name;
  bool DebugSwitches::* force;
  std::string MachineFront::*
      info;  // a machine that has the feature describes it; none: all have it
};
inline constexpr ForcedFeature kForcedFeatures[] = {
    {"Feature1", &DebugSwitches::debugForceFreespin, &MachineFront::freespinSymbolInfo},
    {"Feature2", &DebugSwitches::debugForceMinigame, &MachineFront::minigameSymbolInfo},
    {"Feature3", &DebugSwitches::debugForceFeature3, &MachineFront::feature3Info},
    {"Feature4", &DebugSwitches::debugForceFeature4, &MachineFront::feature4Info},
    {"Feature5", &DebugSwitches::debugForceFeature5, &MachineFront::feature5Info},
    {"BigWin", &DebugSwitches::debugGetBigWins, nullptr},
};

// Presses what a feature has brought along: START, a wheel, one of the picks.
class CuriousFinger {
 public:
  void IgnoreWhatIsThere() {
    for (Button* button : Scenes::FindAll<Button>()) everyday_.insert(button);
  }
  void PressSomethingNew(Stage& stage) {
    std::vector<Ref<Object>> buttons;
    for (Button* button : Scenes::FindAll<Button>()) {
      if (!everyday_.contains(button) && !LeadsToASale(button)) buttons.push_back(button->Owner());
    }
    while (!buttons.empty()) {
      auto button = buttons.begin() + choice_.Next(static_cast<int>(buttons.size()));
      if (*button && stage.Tap(button->Get())) return;
      buttons.erase(button);
    }
    if (FreeSpinSlots::Status() == FreeSpinStatus::WaitingForUserToStartFreespins)
      stage.Tap("Controls/Spin");
  }

 private:
  static bool LeadsToASale(const Button* button) {
    if (const Object* offer = Scenes::FindNamed("MultiplierWheelPopup");
        offer && button->Owner()->IsBelow(offer)) {
      return button->Name() != "Close";
    }
    if (button->Name() == "DoubleUp") return true;  // or to a gamble
    const auto* results = button->Owner()->GetAbove<FreeSpinResults>();
    return results && results->respinButton.Get() == button;
  }

  std::set<const Button*> everyday_;
  Random choice_{1};
};

// For every frame of a player who wants to come to rest; true when nothing runs any more. He closes
// what is open and plays out what was won. Now and then he taps something: a machine may ask him in
// a screen of its own, which is no window and hears no key.
inline bool EndWhatRuns(Stage& stage, Random& choice, const std::function<void()>& tapSomething) {
  if (TransitionUI::Instance()->IsActivated()) return false;
  auto* windows = AbstractWindowsManager::Instance();
  if ((windows && windows->GetActiveWindowsCount() > 0) || StoreViewUI::IsShowing() ||
      BillingSheet::Showing()) {
    stage.Press("Escape");
    tapSomething();  // some windows want an answer
    return false;
  }
  auto* reels = ReelsManager::Instance();
  if (!reels) return true;
  SlotsEngine::Instance()->CancelAutoAndPending();
  if (FreeSpinSlots::Status() != FreeSpinStatus::Disabled) reels->SpinButtonPressedFromWeb();
  if (choice.Next(600) == 0) tapSomething();
  return FreeSpinSlots::Status() == FreeSpinStatus::Disabled && SlotsEngine::Instance()->IsIdle() &&
         reels->GetSpinState() == ReelsSpinState::Idle;
}
