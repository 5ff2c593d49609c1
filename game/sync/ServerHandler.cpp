#include "game/sync/ServerHandler.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/time/GameClock.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/storage/StorageManager.h"
#include "game/sync/NewsTaken.h"
#include "game/sync/ServerAwards.h"
#include "game/sync/ServerMessages.h"
#include "game/sync/ServerRecord.h"
#include "game/sync/ThisServer.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"

REGISTER_COMPONENT(ServerHandler, Component)
void ServerHandler::Describe(ClassTable<ServerHandler>& t) {
  t.Call(kInternetConnectivityChange, &ServerHandler::OnInternetConnectivityChange);
}

namespace {

// What the floors below ask of the sync.
FILL_SLOTS {
  ServerSlots::RequestDataFlush = [] { ServerHandler::RequestDataFlush(); };
  NetSlots::PlayerBucket = [] { return Player::Instance().playerBucket; };
}

// What was won last, and has been paid by now, is the player's on his other devices, too.
const bool joined = (Frame::At(Frame::Phase::Save,
                               [] {
                                 if (!Frame::IsQuitting()) return;
                                 ServerHandler::RequestDataFlush({.immediate = true});
                               }),
                     true);

Json EncodePlayer() {
  Player& player = Player::Instance();
  Json record = player.Encode();
  record.Set("vipinfo", VipSlots::GetVIPLevel(-1, 3, true));
  record.Set("deviceId", player.uuid);
  return record;
}

constexpr const char* kResetOwed = "hard_reset_owed";
constexpr NewsTaken kNews{"server_news"};  // awards and notices

// The id of the social network goes to the server once for each installation.
std::string SocialIdToSend() {
  std::string id = Preferences::GetText("facebook_app_user_id", "default");
  bool sent = Preferences::Has("sent_facebook_app_user_id");
  return sent || id == "default" || id == "sent" ? "" : id;
}

}  // namespace

void ServerHandler::OnCreated() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kInternetConnectivityChange);
}

DateTime ServerHandler::serverTime() { return GameClock::ServerNow(); }

void ServerHandler::RequestDataFlush() { RequestDataFlush(FlushOptions()); }
void ServerHandler::RequestDataFlush(FlushOptions options) {
  if (ServerHandler* handler = Instance()) handler->Flush(options);
}

void ServerHandler::OnInternetConnectivityChange() {
  if (flushOwed_) RequestDataFlush();
}

void ServerHandler::Flush(FlushOptions options) {
  // A reset that the server never heard of would be undone by its record at the next start.
  if (options.reset) Preferences::Set(kResetOwed, 1);
  const bool resets = Preferences::Has(kResetOwed);
  JsonApiRequester& requester = JsonApiRequester::Instance();
  Player& player = Player::Instance();
  const bool waits = inRequest_ && !options.reset && !options.immediate;
  if (waits || player.uuid == "unidentifiableAndroid") return;
  flushOwed_ = !requester.Reachable();
  if (flushOwed_) return;

  bool isKnown = player.id != " ";
  Json body = Json::MakeMap();
  if (options.immediate) body.Set("no_update", true);
  if (resets) body.Set("hard_reset", true);
  body.Set("versions", StorageManager::EncodeInitialVersions());
  if (isKnown)
    body.Set("user", EncodePlayer());
  else
    body.Set("device", player.uuid);
  body.Set("bucket", player.playerBucket);
  body.Set("device_properties", player.GetDeviceProperties());
  body.Set("ps_knobs", true);
  body.Set("news", kNews.Latest());
  if (isKnown) body.Set("_method", "PUT");
  std::string socialId = SocialIdToSend();
  if (!socialId.empty()) body.Set("fb_auid", socialId);

  JsonApiRequester::Callback answered;
  if (!options.immediate) {
    inRequest_ = true;
    answered = [this, resets, sentSocialId = !socialId.empty()](auto&,
                                                                const JsonDictionary& response) {
      if (resets && !response.IsNone()) Preferences::Remove(kResetOwed);
      OnRequestResponse(response, sentSocialId);
    };
  }
  // A server that has lost its memory gives a new id at the next flush, and then gets the progress.
  auto forgotten = [] {
    if (Preferences::GetInt(ThisServer::Key("guild_id"), -1) != -1) {
      ServerMessages::Process(
          Json::MakeList({Json::MakeMap({{"msg", "trouble_no_club"}, {"loc", true}})}));
    }
    Player::Instance().id = " ";
    Player::Instance().Save();  // or a kill would bring the news once more
  };
  if (isKnown)
    requester.DoPut("/api/users/" + player.id, body, answered,
                    {.owner = this, .notFound = forgotten});
  else
    requester.DoPost("/api/users", body, answered, {.owner = this, .timeout = 20});
  SyncSlots::SendMyProfile();
}

void ServerHandler::OnRequestResponse(const JsonDictionary& response, bool sentSocialId) {
  inRequest_ = false;
  if (!response.getData()["meta"].Has("versions")) {
    if (!response.IsNone()) Log::Warning("The server's answer to a sync has no versions");
    NotificationCenter::PostNotification(this, kServerFailed);
    return;
  }
  if (sentSocialId) Preferences::Set("sent_facebook_app_user_id", "sent");
  UpdatedFromServer(response, false);
  NotificationCenter::PostNotification(this, kServerResponded, response);
}

void ServerHandler::UpdatedFromServer(const JsonDictionary& response, bool forceUpdate) {
  Player& player = Player::Instance();
  player.forceUpdateFromServer = forceUpdate;
  const Json user = ServerRecord::Checked(response.getDictionary("user"));
  // A part that fails doesn't cost the others.
  auto take = [](const char* what, auto&& work) {
    try {
      work();
    } catch (const std::exception& error) {
      Log::Error(Str("The server's ", what, ": ", error.what()));
    }
  };
  if (user.IsMap()) {
    take("player", [&] { player.UpdateData(user); });
    if (kNews.Take(response.getData()["news"])) {
      take("awards", [&] { ServerAwards::Process(user["awards"]); });
      take("notices", [&] { ServerMessages::Process(user["notices"]); });
    }
  }
  take("settings", [&] { StorageManager::OnDataUpdate(response); });
  Economy::UpdateMaxBet();  // one of them
  const DateTime told = response.getEpochInUTC("srv_time");
  if (told > JsonDictionary::UnixTimeZero()) GameClock::HearServer(told);
  player.SaveState(true);
}

void ServerHandler::importProgress(const std::string& supportId, const std::string& linkCode) {
  Json body = Json::MakeMap({{"link_code", linkCode},
                             {"support_id", supportId},
                             {"user_id", Player::Instance().id},
                             {"news", kNews.Latest()}});
  if (CompanyDevices::CompanyDevice()) {
    body.Set("force_valid", AppConfigs::Get().appConfig.importMarker);
  }
  JsonApiRequester::Instance().DoPost("/api/imports", body,
                                      [this](const std::string&, const JsonDictionary& response) {
                                        OnImportProgressResponse(response);
                                      },
                                      {.owner = this});
}

void ServerHandler::OnImportProgressResponse(const JsonDictionary& response) {
  if (!response.getBool("success") ||
      !ServerRecord::HasProgress(ServerRecord::Checked(response.getDictionary("user")))) {
    Log::Info("OnImportProgressResponse ONSERVERIMPORTFAILED");
    NotificationCenter::PostNotification(this, kServerImportFailed);
    return;
  }
  UpdatedFromServer(response, true);
  Player& player = Player::Instance();
  PlayerProperties& properties = player.properties;
  properties.importedUserOldSupportId = response.getSafeString("old_support_id");
  properties.importedUser = true;
  properties.coinsLastTransfer = player.credits();
  properties.SaveImportedUserStats();
  player.SaveState(true);
  NotificationCenter::PostNotification(this, kServerImportResponded, response);
}

void ServerHandler::SendBlob() {
  Json body = Json::MakeMap({{"type", "player"},
                             {"user_id", Player::Instance().id},
                             {"data", Player::Instance().Encode().Write()}});
  JsonApiRequester::Instance().DoPost("/api/blobs", body, {}, {});
}
