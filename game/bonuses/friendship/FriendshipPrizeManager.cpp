/*
 * Keeps the senders whose prizes wait to be collected and at most one friend to whom a prize can
 * be sent. Both come from the server, asked at intervals and at each plugin update; the senders
 * are also stored in preferences and so outlast a restart. Collecting a prize and posting about a
 * sent one pay the player the same amount. A send runs from the request through its answer to the
 * post dialog, and ends in a new sync whether it worked or not.
 */
#include "game/bonuses/friendship/FriendshipPrizeManager.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/bonuses/friendship/FriendshipPrizeWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/storage/KnobsModel.h"
#include "game/sync/NewsTaken.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(FriendshipPrizeManager, Component)
void FriendshipPrizeManager::Describe(ClassTable<FriendshipPrizeManager>& t) {
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &FriendshipPrizeManager::TrySyncFriendshipPrize);
}

static constexpr NewsTaken kNews{"friendship_news"};

static std::string PrizesPath() { return "/api/prizes/" + Player::Instance().id; }

// The page on the public web host that a post leads to.
static std::string PrizeFeedLink(const PrizeFriend& to) {
  const std::string api = AppConfigs::Get().appConfig.ProductionServerURL;
  return Str(Replace(Replace(api, "http://", "https://"), "://api.", "://www."), "/friends/prizes?",
             JsonApiRequester::ToGetParams(
                 {{"s", FriendshipSlots::MyProfileName()},
                  {"r", to.Name().Raw()},
                  {"q", FriendshipPrizeManager::FriendshipPrizeValue().ToText()}}));
}

// Not left to the window: a sender may be in another scene when the answer comes.
static void PayFriendshipPrize(const char* source) {
  // The credits are added before the save and the notice, so that both work with the new balance.
  Player::Instance().AddCredits(FriendshipPrizeManager::FriendshipPrizeValue(), source);
  Player::Instance().SoftSave();
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
}

void FriendshipPrizeManager::InitSceneSingleton() {
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
}

void FriendshipPrizeManager::OnStart() {
  refreshInterval = KnobsModel::GetFriendshipPrizeRefreshRate();
  CheckFriends();
  // Each return to the main menu reads the stored senders again; AddSender drops those already in
  // the list.
  Scenes::OnLoaded().Add(this, [this](const std::string& scene) {
    if (GameLevelLoadLogic::KindOf(scene) == GameScenes::mainMenu) CheckFriends();
  });
}

void FriendshipPrizeManager::OnFrame() {
  timeSinceSlowSyncAttempt += Time::Delta();
  if (timeSinceSlowSyncAttempt > refreshInterval) TrySyncFriendshipPrize();
}

bool FriendshipPrizeManager::IsAvailable() const {
  return FacebookPlugin::PluginInitialized() &&
         FacebookPlugin::TaskComplete(FacebookPlugin::FBTasks::TASK_LOGIN) &&
         FeatureLocker::IsFeatureUnlocked(FeatureNames::FRIENDSHIP_PRIZE);
}

Decimal FriendshipPrizeManager::FriendshipPrizeValue() {
  // The floor of 1 prevents a division by zero and a negative prize. A pack of 3,000,000 with a
  // denominator of 20 gives 150,000; with 0 it gives the whole pack.
  return Game::base199CreditPackSize() / std::max(1, KnobsModel::GetFriendshipPrizeDenominator());
}

std::string FriendshipPrizeManager::GetTooltipExplanation() {
  return Localization::Localize("fshp_prz_invite_tooltip");
}

std::optional<PrizeFriend> FriendshipPrizeManager::GetFriendToShow() const {
  // Collecting goes before sending. The front sender is the one that CollectFriendshipPrize
  // removes, so the window and the payment agree.
  return HasPrizeToCollect() ? friendsSentToYou.front() : eligibleFriend;
}

void FriendshipPrizeManager::SetupAndShowWindow(bool skipChecks) {
  const std::optional<PrizeFriend> other = GetFriendToShow();
  // The flag skips only the availability test; without a friend there is still nothing to show.
  if (!other || !(skipChecks || IsAvailable())) return;
  auto* windows = CanvasWindowManager::Instance();
  auto* window = windows->GetWindow<FriendshipPrizeWindow>();
  // A window already in the queue keeps the friend it was set up with.
  if (!window || windows->IsQueued(window->Owner())) return;
  window->Setup(!HasPrizeToCollect(), *other);
  windows->ShowCanvasMonolith<FriendshipPrizeWindow>(128);
}

// --- prizes that wait

void FriendshipPrizeManager::CheckFriends() {
  const Json stored = Json::Parse(Preferences::GetText(kPendingKey, "[]"));
  for (const Json& profile : stored.Items()) AddSender(profile);
  if (FacebookPlugin::IsLoggedIn()) FacebookPlugin::GetUserFriends();
}

bool FriendshipPrizeManager::HasPrizeOf(const PrizeFriend& sender) const {
  return std::ranges::count(friendsSentToYou, sender.FacebookId(), &PrizeFriend::FacebookId) > 0;
}

// Drops anything that isn't a map and any sender already listed, so the list holds at most one
// prize for each Facebook id.
void FriendshipPrizeManager::AddSender(const Json& profile) {
  PrizeFriend sender{profile};
  if (!profile.IsMap() || HasPrizeOf(sender)) return;
  sender.profile.Set("use_fb", true);
  friendsSentToYou.push_back(std::move(sender));
}

void FriendshipPrizeManager::CacheFriendGifts() const {
  Json list = Json::MakeList();
  for (const PrizeFriend& sender : friendsSentToYou) list.Add(sender.profile);
  Preferences::Set(kPendingKey, list.Write());
  Preferences::Save();
}

bool FriendshipPrizeManager::CollectFriendshipPrize() {
  if (!HasPrizeToCollect()) return false;
  // The prize leaves the list and the stored copy before it is paid, so a stop in between can't
  // let it be collected twice.
  friendsSentToYou.erase(friendsSentToYou.begin());
  CacheFriendGifts();
  PayFriendshipPrize("FriendshipPrizeReceived");
  return true;
}

// --- the server

void FriendshipPrizeManager::TrySyncFriendshipPrize() {
  // Reset before the checks, so that an attempt that can't be made waits a full interval instead
  // of being repeated every frame.
  timeSinceSlowSyncAttempt = 0;
  const std::vector<std::string> friends = FacebookPlugin::userFriendsIds();
  if (isSyncing || friends.empty() || FacebookPlugin::userFbid().empty()) return;
  isSyncing = true;
  auto answered = [this](const std::string&, const JsonDictionary& answer) {
    TakeNews(answer.getData());
    AnnounceNews();
  };
  JsonApiRequester::Instance().DoGet(
      PrizesPath(), answered,
      {.owner = this, .parameters = {{"frnds", Join(friends, ",")}, {"news", kNews.Latest()}}});
}

void FriendshipPrizeManager::SendFriendshipPrize(const PrizeFriend& to) {
  // Holds back the timed sync until the answer reaches TakeNews, which clears the flag.
  isSyncing = true;
  JsonApiRequester::Instance().DoPost(
      PrizesPath(), Json::MakeMap({{"frnd", to.FacebookId()}}),
      [this, to](const std::string&, const JsonDictionary& answer) { OnSendAnswer(to, answer); },
      {.owner = this});
}

// Serves the answers to both requests. If no friend is named, the eligible one stays; one named
// with an empty id clears it.
void FriendshipPrizeManager::TakeNews(const Json& answer) {
  isSyncing = false;
  if (const PrizeFriend named{answer["frnd"]}; !named.profile.IsNone()) {
    eligibleFriend = named.FacebookId().empty() ? std::nullopt : std::optional(named);
  }
  if (answer["prizes"].IsNone()) return;
  // A second one of the same friend waits on the server until the first is collected.
  const bool isSecond = std::ranges::any_of(
      answer["prizes"].Items(), [this](const Json& prize) { return HasPrizeOf({prize["sndr"]}); });
  // A batch with news that includes a sender already held is left whole. Take comes last in the
  // test, so it isn't called for such a batch and the news isn't marked as taken.
  if ((isSecond && answer.Has("news")) || !kNews.Take(answer["news"])) return;
  for (const Json& prize : answer["prizes"].Items()) AddSender(prize["sndr"]);
  CacheFriendGifts();
}

void FriendshipPrizeManager::AnnounceNews() {
  NotificationCenter::PostNotification(this, kFriendshipPrizeSync);
  // The request to show a resumed prize is used up by the first answer, whether or not that
  // brought a prize.
  if (!std::exchange(showResumedPrize, false)) return;
  Start(ShowBetweenSpins([this] {
    // Asked again because the prize may be gone by the time the spins pause; the window would then
    // offer to send one instead.
    if (HasPrizeToCollect()) SetupAndShowWindow(true);
  }));
}

void FriendshipPrizeManager::OnSendAnswer(const PrizeFriend& to, const JsonDictionary& answer) {
  const Json& data = answer.getData();
  // Comes first even for a failure, since it clears isSyncing; the sync at the end of the error
  // branch would otherwise return at once.
  TakeNews(data);
  // An answer without a success field counts as a success; only an empty answer or an explicit
  // false fails.
  if (answer.IsNone() || !data["success"].AsBool(true)) {
    std::string errors;
    for (const Json& error : data["errors"].Items()) errors += error.AsText() + "\n";
    if (OnSendError) OnSendError(errors);
    // Also drops a friend that this same answer may have named, so the sync that follows has to
    // name one again.
    eligibleFriend.reset();
    return TrySyncFriendshipPrize();
  }
  AnnounceNews();
  // The dialog may answer after this object is gone, so the callback tests its Ref before using
  // it.
  FacebookPlugin::FeedDialog(to.FacebookId(), PrizeFeedLink(to),
                             [self = Ref<FriendshipPrizeManager>(this)](bool success) {
                               if (self) self->OnFeedResponse(success);
                             });
}

void FriendshipPrizeManager::OnFeedResponse(bool success) {
  eligibleFriend.reset();
  // The sender is paid only if the dialog reports success, though the server has accepted the
  // prize by then. Paying comes before the callback, so a listener finds the credits already
  // added.
  if (success) PayFriendshipPrize("FriendshipPrizeSent");
  if (OnSendResponse) OnSendResponse(success);
  TrySyncFriendshipPrize();
}
