#include "game/social/profiles/ProfileServerController.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/CompanyDevices.h"
#include "game/app/logs/D.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/sync/ThisServer.h"
#include "game/ui/avatars/AvatarManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ProfileServerController, Component)
void ProfileServerController::Describe(ClassTable<ProfileServerController>& t) {
  t.Call(FacebookPlugin::OnFacebookPluginUpdate, &ProfileServerController::OnFacebookPluginUpdate);
}

namespace {

constexpr const char* kProfilesPath = "/api/profiles/";
constexpr const char* kProfileSynched = "PP_Synched";
constexpr const char* kInboxKey = "profile_inbox";  // whose gifts wait

// A profile always has a face of the game's own, also behind a photograph.
void GiveProfileAFace(Profile& profile) {
  if (profile.AvatarId >= 0) return;
  if (profile.AvatarId == AvatarManager::kPhotograph) profile.UseFacebook = true;
  if (auto* avatars = AvatarManager::Instance()) profile.AvatarId = avatars->GetRandomIndexAvatar();
}

}  // namespace

void ProfileServerController::OnCreated() {
  LoadInbox();
  NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
}

// --- requests

std::string ProfileServerController::OwnPath(const char* end) {
  return Str(kProfilesPath, Player::Instance().id, end);
}

void ProfileServerController::DoRequest(const std::string& verb, const std::string& path,
                                        const Json& parameters,
                                        std::function<void(const Json&)> callback,
                                        std::function<void()> settled) {
  if (Trim(Player::Instance().id).empty()) {
    if (Logger::Profile) {
      Log::Warning(Str("PROFILE: Attempt to ", verb, path, " with empty Player.id"));
    }
    if (settled) settled();
    return Fail();
  }
  JsonApiRequester::Options options{.owner = this};
  if (verb == "GET") options.parameters = parameters.Entries();
  const std::string shown = Replace(path, Player::Instance().id, "ID");  // the id is a secret
  auto answered = [=, this](const std::string&, const JsonDictionary& answer) {
    const bool isSound = PreProcessFilter(shown, answer.IsNone() ? Json() : answer.getData());
    if (isSound && callback) callback(answer.getData());
    if (settled) settled();
    if (!isSound) Fail();
  };
  JsonApiRequester::Instance().DoRequest(verb, path, parameters, answered, options);
}

bool ProfileServerController::PreProcessFilter(const std::string& path, const Json& answer) {
  if (Logger::Profile) Log::Info(Str("PROFILE: ", path, " :: ", answer.Write()));
  if (answer.IsNone()) {
    Log::Info("PROFILE ERROR: null response");
    return false;
  }
  if (!answer.Has("success") || answer["success"].AsBool()) return true;
  std::string errors;
  for (const Json& error : answer["errors"].Items()) errors += error.AsText() + "\n";
  if (!errors.empty() && CompanyDevices::CompanyDevice()) {
    Log::Error(Str("PROFILE ERROR: ", errors, "\nAPI Call: ", path));
  }
  return false;
}

void ProfileServerController::Fail(const std::string& why) {
  if (!why.empty()) Log::Error(why);
  NotificationCenter::PostNotification(this, FAILURE_NOTIFICATION);
}

// --- the player's own

// On first use, as the manager may be older than the player.
const ProfileRef& ProfileServerController::MyProfile() {
  if (!myProfile) LoadMyProfile();
  return myProfile;
}

void ProfileServerController::LoadMyProfile() {
  PlayerProperties& its = Player::Instance().properties;
  myProfile = std::make_shared<Profile>();
  myProfile->Name = PlainText(its.profile_name);
  myProfile->Hometown = PlainText(its.profile_location);
  myProfile->FacebookId = its.offline_fb_id;
  myProfile->AvatarId = its.profile_avatar_id;
  GiveProfileAFace(*myProfile);
  its.profile_avatar_id = myProfile->AvatarId;
  RefreshMyProfile();
}

void ProfileServerController::RefreshMyProfile() {
  const Player& player = Player::Instance();
  Profile& profile = *MyProfile();
  profile.Level = player.level();
  profile.VipLevel = VipHandler::GetActualVIPLevel();
  profile.AchievementLevel = OwnAchievementLevel();
  profile.biggest_win = player.properties.biggest_win.ToText();
}

// One at a time, as a later one may overtake an earlier one on its way.
void ProfileServerController::SendMyProfile() {
  hasNews = isSending;
  if (isSending) return;
  isSending = true;
  RefreshMyProfile();
  // What the player has changed meanwhile isn't undone by the answer to what was sent before.
  auto answered = [this](const Json& answer) {
    if (!hasNews || myProfile->ServerId == 0) OnMyProfileUpdate(answer);
  };
  auto settled = [this] {
    isSending = false;
    if (hasNews) SendMyProfile();
  };
  if (Preferences::Has(kProfileSynched) && myProfile->ServerId != 0) {
    return DoRequest("PUT", OwnPath(), myProfile->Encode(), answered, settled);
  }
  // Nothing is overwritten before the server has been heard: it answers with the profile that it
  // has, and begins with this one only where it has none.
  DoRequest("POST", kProfilesPath,
            Json::MakeMap({{"id", Player::Instance().id}, {"profile", myProfile->Encode()}}),
            answered, settled);
}

// Without an answer so far, there may be none to get.
void ProfileServerController::GetMyProfile() {
  if (!Preferences::Has(kProfileSynched)) return SendMyProfile();
  DoRequest("GET", kProfilesPath, Json::MakeMap({{"id", Player::Instance().id}}),
            [this](const Json& answer) { OnMyProfileUpdate(answer); });
}

void ProfileServerController::OnMyProfileUpdate(const Json& answer) {
  if (answer.Has("error")) return Fail("Something went wrong with le server");
  const Profile heard = Profile::Decode(answer["profile"]);
  if (heard.ServerId == 0 || !Decimal::Parse(heard.biggest_win)) {
    return Fail("PROFILE ERROR: the answer holds no sound profile");
  }
  const std::string inbox = ThisServer::Key(Str(heard.ServerId));
  if (const std::string before = Preferences::GetText(kInboxKey); before != inbox) {
    if (!before.empty()) LeaveInbox();
    Preferences::Set(kInboxKey, inbox);
  }
  *MyProfile() = heard;
  knownProfiles.AddProfile(heard.ServerId, myProfile);
  if (!Preferences::Has(kProfileSynched)) GiveProfileAFace(*myProfile);
  if (Logger::Profile) Log::Info("Synched My profile: " + myProfile->ToString());
  SaveMyProfile();
  NotificationCenter::PostNotification(this, PROFILE_UPDATE_NOTIFICATION);
}

void ProfileServerController::SaveMyProfile() {
  PlayerProperties& its = Player::Instance().properties;
  its.profile_name = myProfile->Name.Raw();
  its.profile_location = myProfile->Hometown.Raw();
  its.profile_avatar_id = myProfile->AvatarId;
  its.biggest_win = std::max(its.biggest_win, myProfile->BiggestWin());  // the answer may be older
  Preferences::Set(kProfileSynched, 1);
}

void ProfileServerController::OnFacebookPluginUpdate() {
  if (FacebookPlugin::userFbid().empty()) return;
  const PlayerProperties& its = Player::Instance().properties;
  Profile& profile = *MyProfile();
  if (!its.profile_name.empty()) profile.Name = PlainText(its.profile_name);
  if (!its.profile_location.empty()) profile.Hometown = PlainText(its.profile_location);
  if (!its.offline_fb_id.empty()) profile.FacebookId = its.offline_fb_id;
  profile.UseFacebook = true;
  SendMyProfile();
}

// --- those of others

// What the player edits, and has reached since, isn't replaced by the server's older copy.
ProfileRef ProfileServerController::TakeProfile(const Json& data) {
  Profile& me = *MyProfile();
  const Profile heard = Profile::Decode(data);
  if (heard.ServerId == 0 || heard.ServerId != me.ServerId) return knownProfiles.AddDecoded(data);
  me.LifetimeLeaguePoints = heard.LifetimeLeaguePoints;
  me.GuildServerId = heard.GuildServerId;
  RefreshMyProfile();
  return myProfile;
}

ProfileRef ProfileServerController::GetProfile(int memberId,
                                               std::function<void(ProfileRef)> callback) {
  DoRequest("GET", kProfilesPath,
            Json::MakeMap({{"m_id", memberId}, {"id", Player::Instance().id}}),
            [this, callback](const Json& answer) {
              const ProfileRef profile = TakeProfile(answer["profile"]);
              if (!profile) return Fail();
              if (callback) callback(profile);
            });
  return knownProfiles.Find(memberId);
}

std::vector<ProfileRef> ProfileServerController::GetAllKnownProfiles() const {
  std::vector<ProfileRef> all;
  for (const auto& [id, profile] : knownProfiles) all.push_back(profile);
  return all;
}

void ProfileServerController::AddToKnownProfiles(const ProfileRef& profile) {
  if (profile) knownProfiles.AddProfile(profile->ServerId, profile);
}

void ProfileServerController::GetOnlinePlayers(std::function<void()> callback,
                                               const std::vector<std::string>& friendIds) {
  Json query;
  if (!friendIds.empty()) query.Set("frnds", Join(friendIds, ","));
  DoRequest("GET", OwnPath("/online/"), query, [this, callback](const Json& answer) {
    if (!answer["all"].IsList() || !answer["vip"].IsList()) {
      return Fail("PROFILE ERROR: the answer holds no online lists");
    }
    onlinePlayers.clear();
    for (auto [key, name] : {std::pair{"all", "all"}, {"vip", "vip"}, {"frnds", "friends"}}) {
      for (const Json& data : answer[key].Items()) {
        if (auto profile = TakeProfile(data)) onlinePlayers[name].push_back(profile);
      }
    }
    if (callback) callback();
  });
}

std::vector<ProfileRef> ProfileServerController::GetOnlinePlayersList(
    const std::string& name) const {
  return onlinePlayers.contains(name) ? onlinePlayers.at(name) : std::vector<ProfileRef>();
}
