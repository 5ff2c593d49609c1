#include "game/social/profiles/ProfilesManager.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/player/Player.h"
#include "game/sync/ServerHandler.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ProfilesManager, Component)
void ProfilesManager::Describe(ClassTable<ProfilesManager>& t) {
  t.Call(ProfileServerController::PROFILE_UPDATE_NOTIFICATION, &ProfilesManager::OnMyProfileUpdate);
  t.Call(kServerResponded, &ProfilesManager::OnServerResponded);
  t.Call(kServerImportResponded, &ProfilesManager::OnServerImportResponded);
  t.Call(ProfileServerController::HEADLINES_UPDATE_NOTIFICATION,
         &ProfilesManager::OnServerResponded);
}

FILL_SLOTS {
  JackpotSlots::MyMemberId = [] {
    auto* profiles = ProfilesManager::PROFILES();
    return profiles ? Str(profiles->MyProfile()->ServerId) : "";
  };
  SyncSlots::SendMyProfile = [] {
    if (auto* profiles = ProfilesManager::PROFILES()) profiles->SendMyProfile();
  };
  LeaguesSocialSlots::LifetimeLeaguePoints = []() -> Decimal {
    auto* profiles = ProfilesManager::PROFILES();
    return profiles ? profiles->MyProfile()->LifetimeLeaguePoints : 0;
  };
  LeaguesSocialSlots::CopyMyProfile = [](GuildMember& me) {
    auto* profiles = ProfilesManager::PROFILES();
    if (!profiles) return;
    me.name = profiles->MyProfile()->Name;
    me.avatarId = profiles->MyProfile()->AvatarId;
    me.UseFacebook = profiles->MyProfile()->UseFacebook;
  };
  FriendshipSlots::MyProfileName = [] {
    auto* profiles = ProfilesManager::PROFILES();
    return profiles ? profiles->MyProfile()->Name.Raw()
                    : Player::Instance().properties.profile_name;
  };
}

ProfileServerController* ProfilesManager::PROFILES() {
  return Instance() ? Instance()->profilesController() : nullptr;
}

ProfileServerController* ProfilesManager::profilesController() {
  if (!_profileServerController) _profileServerController = Owner()->Add<ProfileServerController>();
  return _profileServerController;
}

void ProfilesManager::ResetRefreshTime() { nextSlowRefresh = Time::RealNow(); }

void ProfilesManager::InitSceneSingleton() {
  profilesController();
  NotificationCenter::AddObserver(this, ProfileServerController::PROFILE_UPDATE_NOTIFICATION);
  NotificationCenter::AddObserver(this, ProfileServerController::HEADLINES_UPDATE_NOTIFICATION);
  NotificationCenter::AddObserver(this, kServerResponded);
  NotificationCenter::AddObserver(this, kServerImportResponded);
}

// The sync that made a new player known came too early for their profile, or its answer was lost.
void ProfilesManager::OnServerResponded() {
  if (profilesController()->MyProfile()->ServerId == 0) profilesController()->SendMyProfile();
}

// It brings the player's name and face, before any request could send those from before.
void ProfilesManager::OnServerImportResponded(const Notification& notice) {
  const Json answer = notice.Get(kServerImportResponded).getData();
  if (!answer.Has("profile")) return profilesController()->GetMyProfile();
  profilesController()->OnMyProfileUpdate(answer);
  profilesController()->GetHeadlines();
}

void ProfilesManager::OnMyProfileUpdate() {
  if (!std::exchange(isKnown_, true)) profilesController()->GetHeadlines();
}

void ProfilesManager::OnStart() { profilesController()->GetMyProfile(); }

void ProfilesManager::OnFrame() {
  if (Time::RealNow() <= nextSlowRefresh) return;
  nextSlowRefresh = Time::RealNow() + LeaguesManager::SlowRefreshRequestInterval;
  profilesController()->GetHeadlines();
}
