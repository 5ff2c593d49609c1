#include "game/phone/outside/FacebookPlugin.h"

#include <utility>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/PhoneSlots.h"

std::string FacebookPlugin::userFbid() {
  return IsLoggedIn() ? standInId_ : PhoneSlots::Player().offlineSocialId;
}
std::string FacebookPlugin::AppPageID() { return AppConfigs::Get().appConfig.facebook_page_id; }

void FacebookPlugin::SetUserAccessToken(const std::string& token) {
  // The comparison is with the player's record, so a token already stored there isn't sent again.
  if (token == PhoneSlots::Player().accessToken) return;
  userAccessToken_ = token;
  PhoneSlots::StoreAccessToken(token);
  AccessTokenRefreshed = true;
}

void FacebookPlugin::SendAccessToken() {
  // The flag is cleared as it is read, so further calls post nothing until SetUserAccessToken
  // raises it again.
  if (!std::exchange(AccessTokenRefreshed, false)) return;
  PlayerFacts player = PhoneSlots::Player();
  Json body = Json::MakeMap({{"user_id", player.id}, {"access_token", player.accessToken}});
  JsonApiRequester::Instance().DoPost("/facebook/credentials", body, {}, {});
}

void FacebookPlugin::MakeTaskAvailable(FBTasks task) {
  // The task moves from one set to the other, so it is never left both available and complete.
  CompletedTasks.erase(task);
  AvailableTasks.insert(task);
}

void FacebookPlugin::MakeTaskComplete(FBTasks task) {
  AvailableTasks.erase(task);
  CompletedTasks.insert(task);
}

void FacebookPlugin::PerformFirstAvailableTask() {
  // The set is ordered as the enum is declared: with TASK_LIKE and TASK_INVITE available,
  // TASK_INVITE goes first. The task stays available afterwards.
  if (!AvailableTasks.empty()) PerformTask(*AvailableTasks.begin());
}

void FacebookPlugin::PerformTask(FBTasks task) {
  if (task == FBTasks::TASK_LOGIN) Log::Info("FacebookPlugin: a login was asked for");
}

void FacebookPlugin::NotifyRequestCompleted(FBRequest request, bool success) {
  NotificationCenter::PostNotification(nullptr, OnFacebookPluginUpdate,
                                       {{"success", success}, {"request", request}});
}

void FacebookPlugin::FeedDialog(const std::string& recipient, const std::string& link,
                                const std::function<void(bool posted)>& answer) {
  Log::Info("FacebookPlugin: a post for " + recipient + " leads to " + link);
  answer(IsLoggedIn() && !standInRefusesPosts);
}

void FacebookPlugin::LogInStandIn(const std::string& id, std::vector<std::string> friends) {
  standInId_ = id;
  standInFriends_ = std::move(friends);
  // The id and friends are set by now, so listeners to the notice below find the login complete.
  MakeTaskComplete(FBTasks::TASK_LOGIN);
  NotifyRequestCompleted(FBRequest::GET_FRIENDS, true);
}

void FacebookPlugin::LogOutStandIn() {
  standInId_.clear();
  standInFriends_.clear();
  CompletedTasks.erase(FBTasks::TASK_LOGIN);
}
