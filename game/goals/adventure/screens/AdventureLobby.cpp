// The adventure in the lobby: its card among the machines, and why it or a machine is locked.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/goals/adventure/AdventureModeManager.h"
#include "game/goals/adventure/screens/ChallengeTypeUI.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/PlayerNotices.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

namespace {

constexpr int kLockPriority = 128;

class AdventureModeLevelLockPopup : public Component {
 public:
  void OnEnabled() override {
    const AdventureModeManager* adventure = AdventureModeManager::Instance();
    if (!adventure) return;
    const std::string text = Localization::Localize("unlock_adventure_at_level_x");
    Get<WindowFrame>()->SetText(Format(text, {adventure->getUnlockLevel()}));
  }
};

class AdventureLockedMachinePopup : public Component {
 public:
  static void Describe(ClassTable<AdventureLockedMachinePopup>& t) {
    t.Field("charParentGO", &AdventureLockedMachinePopup::charParentGO);
  }
  Ref<Object> charParentGO;

  void OnEnabled() override {
    ShowAdventureCharacter(charParentGO);
    Get<WindowFrame>()->SetChoices(
        {{Localization::Localize("play"), [] { LobbySlots::OpenAdventureMap(); }}});
  }
};

void ShowAdventureLevelLock() {
  CanvasWindowManager::Instance()->ShowCanvasMonolith("AdventureModeLevelLockPopup", kLockPriority);
}

class AdventureModeMachineButton : public Component {
 public:
  static void Describe(ClassTable<AdventureModeMachineButton>& t) {
    using Card = AdventureModeMachineButton;
    t.Field("bgTexture", &Card::bgTexture).Field("charTexture", &Card::charTexture);
    t.Field("statusLabel", &Card::statusLabel).Field("statusText", &Card::statusText);
    t.Field("lockObject", &Card::lockObject).Field("levelLockText", &Card::levelLockText);
    t.Call("OnButtonClick", &Card::OnButtonClick).Call(kTrustingServerData, &Card::Refresh);
    t.Call(kLevelUp, &Card::Refresh);
  }
  Ref<Sprite> bgTexture, charTexture;
  Ref<Object> statusLabel, lockObject;
  Ref<Label> statusText, levelLockText;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, {kTrustingServerData, kLevelUp});
  }
  void OnStart() override { Refresh(); }

 private:
  void Refresh() {
    const AdventureModeManager* adventure = AdventureModeManager::Instance();
    if (!adventure) return;
    bgTexture->SetPicture(Str("AdventureMode/", AdventureChallenge::Theme, "_lobby_bg"));
    charTexture->SetPicture(Str("AdventureMode/", AdventureChallenge::Theme, "_lobby_char"));
    const bool isLocked = adventure->IsAdventureModeLocked();
    statusText->SetText(isLocked ? "" : StatusOf(*adventure));
    statusLabel->SetActive(!statusText->Text().empty());
    lockObject->SetActive(isLocked);
    levelLockText->SetText(Str(Localization::Localize("level"), " ", adventure->getUnlockLevel()));
  }

  static std::string StatusOf(const AdventureModeManager& adventure) {
    if (adventure.IsAdventueUpdatedNewLevels()) {
      return Localization::Localize("new_challenges_upper");
    }
    if (!adventure.AllChallengesCompleted()) return {};
    return Localization::Localize("completed_upper");
  }

  void OnButtonClick() {
    AdventureModeManager* adventure = AdventureModeManager::Instance();
    if (adventure->IsAdventureModeLocked()) return ShowAdventureLevelLock();
    adventure->UpdateTotalChallengeCount();
    adventure->OpenMapScene();
  }
};

}  // namespace

REGISTER_COMPONENT(AdventureModeLevelLockPopup, Component)
REGISTER_COMPONENT(AdventureLockedMachinePopup, Component)
REGISTER_COMPONENT(AdventureModeMachineButton, Component)

FILL_SLOTS {
  LobbySlots::ExplainAdventureLock = [](const std::string&) {
    const AdventureModeManager* adventure = AdventureModeManager::IfUnlocked();
    if (!adventure) return false;
    if (adventure->IsAdventureModeLocked())
      ShowAdventureLevelLock();
    else
      ConnectionlessPopupManager::EnableWindow("AdventureLockedMachinePopup", kLockPriority, true);
    return true;
  };
}
