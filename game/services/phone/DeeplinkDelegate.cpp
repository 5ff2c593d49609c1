/*
 * Carries a queued link through to its gifts, windows and machine, then reports the login. Start,
 * return from a pause, the consent notice and DeeplinkComponent::Notify all lead to
 * QueryDeeplinkComponent, which starts DispatchLater unless one is running. That waits for the
 * loading window to go and calls DoDeeplinkLogic, which takes one link and hands its requests to
 * CarryOut. Whatever must wait for the reels runs on in routines of its own, so the login events
 * don't wait for it.
 */
#include "game/services/phone/DeeplinkDelegate.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/engine/controller/AtRest.h"
#include "game/lobby/links/ShowSceneManager.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/phone/links/DeeplinkComponent.h"
#include "game/phone/links/DeeplinkPlugin.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/sales/perks/LimitedTimePerksWindow.h"
#include "game/services/phone/UpdatePrompt.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/storage/KnobsModel.h"
#include "game/store/receipts/AwardController.h"
#include "game/tracking/TrackerManager.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/QConsts.h"
#include "platform/Device.h"
#include "platform/plugins/LinkInbox.h"
#include "runtime/Preferences.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

REGISTER_COMPONENT(DeeplinkDelegate, Component)
void DeeplinkDelegate::Describe(ClassTable<DeeplinkDelegate>& t) {
  t.Call(kGDPRConsent, &DeeplinkDelegate::QueryDeeplinkComponent);
}

FILL_SLOTS {
  DeeplinkComponent::Notify =
      DeeplinkDelegate::IfThere<&DeeplinkDelegate::QueryDeeplinkComponent>();
}

namespace {

void AwardGifts(const std::vector<DeeplinkGift>& gifts) {
  std::vector<ConsumableAmountPair> awards;
  for (const auto& [kind, amount] : gifts) awards.push_back({kind, amount});
  AwardController::Instance()->AddAward(awards);
}

bool GrantsPerk(const DeeplinkRequests& asked) {
  return Sale::IsPerkByType(static_cast<SaleType>(asked.perk));
}

// Asked again in ShowWindows after the wait, so a link to the window opens nothing if the last
// timed sale has ended by then.
bool AsksForPerks(const DeeplinkRequests& asked) {
  return GrantsPerk(asked) || (asked.monolith == "LimitedTimePerksWindow" &&
                               !TimedSalesHandler::GetAllActiveTimedSalesForCurrentMode().empty());
}

bool AsksForSupport(const DeeplinkRequests& asked) { return asked.notificationType == "helpshift"; }

bool AsksForWall(const DeeplinkRequests& asked) {
  return asked.profileAction == DeeplinkComponentHelper::WallPostAction;
}

bool IsGameCovered() {
  return std::ranges::any_of(AppComponent::All(), &AppComponent::CoversTheGame);
}

}  // namespace

void DeeplinkDelegate::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kGDPRConsent);
}

void DeeplinkDelegate::OnStart() { Start(AwaitAnalytics()); }

// An advert or a purchase belongs to the session: its end is no login.
void DeeplinkDelegate::OnAppPause(bool paused) {
  // Returning while something still covers the game doesn't count; the covering advert or purchase
  // is part of the same session.
  if (!paused && !IsGameCovered()) QueryDeeplinkComponent();
}

Routine DeeplinkDelegate::AwaitAnalytics() {
  // Queries made before this point are ignored, so the one below makes up for them.
  co_await Until(&TrackerManager::Initialized);
  QueryDeeplinkComponent();
  co_await WatchInbox();
}

// A phone returns to the game for a link; on a desktop the game must look, and come by itself.
Routine DeeplinkDelegate::WatchInbox() {
  for (bool hadNews = false;;) {
    co_await RealSeconds(0.5f);
    DeeplinkComponent* component = DeeplinkComponent::Instance();
    // News isn't looked at while the game is covered; it waits in the inbox for a later look.
    bool hasNews = component && !IsGameCovered() && LinkInbox::HasNews();
    // Comes to the front when news appears, not at each look: if three looks in a row find some,
    // the window is raised at the first.
    if (!std::exchange(hadNews, hasNews) && hasNews) Loop::ComeToFront();
    if (!hasNews) continue;
    component->PerformAction();
    DeeplinkPlugin::SendDeferredLinkToAdjust();
  }
}

void DeeplinkDelegate::QueryDeeplinkComponent() {
  // A query during a running dispatch is dropped, which loses no link, as the loop in
  // DispatchLater goes on while actions are queued.
  if (!dispatch_.IsRunning() && TrackerManager::Initialized()) dispatch_ = Start(DispatchLater());
}

Routine DeeplinkDelegate::DispatchLater() {
  DeeplinkComponent* component = DeeplinkComponent::Instance();
  if (!component) co_return;
  do {
    co_await Seconds(QConsts::Init_Deeplink);
    co_await Until([] { return !Scenes::Find<MainSceneLoaderWindow>(); });
    // Read beforehand, because DoDeeplinkLogic resets it. The prompt takes nothing from the queue,
    // so without the break a waiting link would be carried out right behind it.
    bool onlyPrompts = component->helper.mustUpdate;
    DoDeeplinkLogic();
    if (onlyPrompts) break;
  } while (component->helper.HasQueuedAction());
}

void DeeplinkDelegate::DoDeeplinkLogic() {
  DeeplinkComponentHelper& links = DeeplinkComponent::Instance()->helper;
  // Resetting the flag shows the prompt once for each request. This path sends no session or login
  // events.
  if (std::exchange(links.mustUpdate, false)) {
    UpdateAppPrompt::Show(Localization::Localize("update_to_claim_gift"),
                          Localization::Localize("OK"), GetStoreURL());
    return;
  }
  bool hasReward = false;
  if (links.DequeueAction() && !links.Consumed()) {
    links.Consume();  // first, so that a step that fails holds up no later link
    links.TrackDeeplinkParsed();
    hasReward = CarryOut(links.requests);
    Preferences::Flush();  // the link is forgotten already
  }
  // Sent even when there was no link, with hasReward false. They come after CarryOut because the
  // login event clears the link's requests.
  TrackingComponent::TrackSession(false, false);
  TrackingComponent::TrackLogin(false, hasReward);
  TrackerManager::flush();
}

bool DeeplinkDelegate::CarryOut(DeeplinkRequests& asked) {
  // Worked out first, as the gifts are moved out on the next line. A machine to show counts as a
  // reward too, but a perk alone doesn't.
  bool hasReward = !asked.currentRewards.empty() || !asked.scene.empty();
  // Moving the gifts out leaves the list empty, so the same requests can't award them twice.
  if (!asked.currentRewards.empty()) AwardGifts(std::exchange(asked.currentRewards, {}));
  if (GrantsPerk(asked)) {
    TimedSalesHandler::GrantSale(static_cast<SaleType>(asked.perk), asked.perkDuration);
  }
  FreeTimeBonusManager* freeTime = FreeTimeBonusManager::Instance();
  if (asked.monolith == "FreeTimeBonusPopup" && freeTime) freeTime->ShowFreeTimePopup();
  if (AsksForPerks(asked) || AsksForSupport(asked) || AsksForWall(asked)) {
    Start(ShowWindows(asked));
  }
  // Cleared after ShowWindows was given its own copy, which still holds both.
  asked.monolith.clear();
  asked.profileAction.clear();
  if (!asked.scene.empty()) {
    // A newer link ends the tries for the earlier machine, so the two don't compete for the
    // screen.
    Stop(showScene_);
    showScene_ = Start(ShowScene(asked.scene));
  }
  if (!asked.OpenUrl.empty()) Device::OpenUrl(std::exchange(asked.OpenUrl, {}));
  return hasReward;
}

// What a link asks for must interrupt neither a spin nor what that has won. Both take a copy, as
// the login event clears the link's.
Routine DeeplinkDelegate::ShowWindows(DeeplinkRequests asked) {
  co_await ComeToRest();
  if (AsksForPerks(asked)) {
    ConnectionlessPopupManager::EnableWindow<LimitedTimePerksWindow>(128, true);
  }
  if (AsksForSupport(asked)) HelpshiftPlugin::Instance()->ShowSupport();
  if (AsksForWall(asked)) {
    UIPlayerProfileHandler::ShowPlayerProfile(PlayerMember::kMe, ProfileTab::WallPost);
  }
}

Routine DeeplinkDelegate::ShowScene(std::string machine) {
  for (int scenetries = 0;; ++scenetries) {
    // Waits anew before each try, as the player may have started a spin during the pause.
    co_await ComeToRest();
    if (ShowSceneManager::ShowScene(machine)) co_return;
    // With maxTries at 10 this gives up after the eleventh try, at least 30 seconds after the
    // first.
    if (scenetries == maxTries) {
      Log::Warning(Str("A link's machine can't be shown: ", machine));
      co_return;
    }
    co_await Seconds(3);
  }
}

// Takes the ordinary way, so the delay, the loading window and the wait for analytics apply here
// too. False also clears an update prompt that was still due.
void DeeplinkDelegate::SimulateStart(bool forceShow) {
  if (!Instance() || !DeeplinkComponent::Instance()) return Log::Warning("VR:::null");
  DeeplinkComponent::Instance()->helper.mustUpdate = forceShow;
  Instance()->QueryDeeplinkComponent();
}

std::string DeeplinkDelegate::GetStoreURL() {
  return KnobsModel::getUpdatePromptConfiguration().getString("android_url");
}
