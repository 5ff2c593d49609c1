#include "game/phone/outside/FacebookPlugin.h"

#include <utility>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/PhoneSlots.h"

std::string FacebookPlugin::userFbid() { return PhoneSlots::Player().offlineSocialId; }
std::string FacebookPlugin::AppPageID() { return AppConfigs::Get().appConfig.facebook_page_id; }

void FacebookPlugin::SetUserAccessToken(const std::string& token) {
  if (token == PhoneSlots::Player().accessToken) return;
  userAccessToken_ = token;
  PhoneSlots::StoreAccessToken(token);
  AccessTokenRefreshed = true;
}

void FacebookPlugin::SendAccessToken() {
  if (!std::exchange(AccessTokenRefreshed, false)) return;
  PlayerFacts player = PhoneSlots::Player();
  Json body = Json::MakeMap({{"user_id", player.id}, {"access_token", player.accessToken}});
  JsonApiRequester::Instance().DoPost("/facebook/credentials", body, {}, {});
}

void FacebookPlugin::MakeTaskAvailable(FBTasks task) {
  CompletedTasks.erase(task);
  AvailableTasks.insert(task);
}

void FacebookPlugin::MakeTaskComplete(FBTasks task) {
  AvailableTasks.erase(task);
  CompletedTasks.insert(task);
}

void FacebookPlugin::PerformFirstAvailableTask() {
  if (!AvailableTasks.empty()) PerformTask(*AvailableTasks.begin());
}

void FacebookPlugin::PerformTask(FBTasks task) {
  if (task == FBTasks::TASK_LOGIN) Log::Info("FacebookPlugin: a login was asked for");
}

void FacebookPlugin::NotifyRequestCompleted(FBRequest request, bool success) {
  NotificationCenter::PostNotification(nullptr, OnFacebookPluginUpdate,
                                       {{"success", success}, {"request", request}});
}
