/*
 * Fills and closes the plain text windows of the leagues, and hands ways to open them to other
 * code through LeaguesScreenSlots. Errors and waiting go through CanvasWindowManager, where a
 * window may have to queue, so isWanted_ remembers whether it should still appear. A waiting
 * window closes at the notice it was given, at an error notice or through CloseWait. The rules are
 * tabs chosen by index, one of which works out its numbers when it is enabled.
 */
#include "game/leagues/screens/frame/LeaguePopups.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LeaguesUIMessagePopup, Component)
REGISTER_COMPONENT(LeaguesUIErrorPopup, Component)
REGISTER_COMPONENT(LeaguesUIWaitMessagePopup, LeaguesUIErrorPopup)
REGISTER_COMPONENT(LeaguesUIHelpPopup, Component)
REGISTER_COMPONENT(LeaguesUIHelpPopupLeaguesTab4, Component)

FILL_SLOTS {
  LeaguesScreenSlots::ShowError = [](const std::string& message, const std::string& title) {
    auto* windows = CanvasWindowManager::Instance();
    if (auto* popup = windows->ShowCanvasMonolith<LeaguesUIErrorPopup>(128)) {
      popup->ShowError(message, title);
    }
  };
  LeaguesScreenSlots::ShowWait = [](const std::string& message, LeaguesNotifyType until) {
    auto* windows = CanvasWindowManager::Instance();
    if (auto* popup = windows->ShowCanvasMonolith<LeaguesUIWaitMessagePopup>(0)) {
      popup->ShowError(message, "", until);
    }
  };
  LeaguesScreenSlots::CloseWait = [] {
    auto* windows = CanvasWindowManager::Instance();
    // Closing is left out when the window isn't loaded, as there is nothing to close then.
    if (windows->IsWindowLoaded<LeaguesUIWaitMessagePopup>()) {
      windows->GetWindow<LeaguesUIWaitMessagePopup>()->HideAndReset();
    }
  };
}

void LeaguesUIMessagePopup::Describe(ClassTable<LeaguesUIMessagePopup>&) {}

void LeaguesUIMessagePopup::ShowMessage(const std::string& message) {
  Get<WindowFrame>()->SetText(message);
  // Goes straight onto the window stack, not through the queue that the error windows use.
  WindowStack::Open(Owner(), WindowStack::Through::Nothing);
}

// --- errors, and waiting

void LeaguesUIErrorPopup::Describe(ClassTable<LeaguesUIErrorPopup>& t) {
  using P = LeaguesUIErrorPopup;
  t.Call(kLeaguesDataUpdate, &P::Hear).Call(kMyProfileUpdate, &P::Hear);
  t.Call(kMyGuildUpdate, &P::Hear).Call(kGuildMembersUpdate, &P::Hear);
}

void LeaguesUIErrorPopup::OnStart() {
  NotificationCenter::AddObserver(
      this, {kLeaguesDataUpdate, kGuildMembersUpdate, kMyGuildUpdate, kMyProfileUpdate});
}

void LeaguesUIErrorPopup::ShowError(const std::string& message, const std::string& title,
                                    std::optional<LeaguesNotifyType> waitFor) {
  Get<WindowFrame>()->SetTitle(title);
  Get<WindowFrame>()->SetText(message);
  // Overwritten even when empty, so that a wait left over from an earlier message can't close this
  // one.
  waitForNotificationtype = waitFor;
  isWanted_ = true;
}

void LeaguesUIErrorPopup::HideAndReset() {
  // Cleared before the window is switched off. If it is still queued, OnEnabled finds the flag
  // false when its turn comes and closes it at once.
  isWanted_ = false;
  SetActive(false);
}

void LeaguesUIErrorPopup::OnEnabled() {
  if (!isWanted_) SetActive(false);
}

// Once closed, the window no longer reacts to the notice it was waiting for.
void LeaguesUIErrorPopup::OnDisabled() { waitForNotificationtype.reset(); }

void LeaguesUIErrorPopup::Hear(const Notification& notice) {
  // Without a wait the window stays, whatever notice comes: an error given through ShowError's
  // slot passes none.
  if (waitForNotificationtype && notice.Is(*waitForNotificationtype)) HideAndReset();
}

void LeaguesUIWaitMessagePopup::Describe(ClassTable<LeaguesUIWaitMessagePopup>& t) {
  t.Call(kDisplayLeaguesErrorPopup, &LeaguesUIWaitMessagePopup::HideAndReset);
}

void LeaguesUIWaitMessagePopup::OnStart() {
  // The base call keeps the four data notices coming; without it only an error notice would close
  // this window.
  LeaguesUIErrorPopup::OnStart();
  NotificationCenter::AddObserver(this, kDisplayLeaguesErrorPopup);
}

// --- the rules

void LeaguesUIHelpPopup::Describe(ClassTable<LeaguesUIHelpPopup>& t) {
  t.Field("helpTabManager", &LeaguesUIHelpPopup::helpTabManager);
}

void LeaguesUIHelpPopup::SelectTab(int index) {
  // The index goes on unchecked to the tab manager; without one the call does nothing.
  if (helpTabManager) helpTabManager->EnableTab(index);
}

void LeaguesUIHelpPopupLeaguesTab4::Describe(ClassTable<LeaguesUIHelpPopupLeaguesTab4>& t) {
  t.Field("labelText", &LeaguesUIHelpPopupLeaguesTab4::labelText);
}

void LeaguesUIHelpPopupLeaguesTab4::OnEnabled() {
  // The worth of a single league point, worked out anew at each enabling because it can change
  // with the player. The same text fills both places in the sentence.
  const std::string winnings = MetricSystem::Abbreviate(
      LeaguesEconomy::GetWinningsFromLeaguePoints(1), 3, true, /*useColor=*/false);
  labelText->SetText(Format(Localization::Localize("league_help_four"), {winnings, winnings}));
}
