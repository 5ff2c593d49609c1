#include "game/social/profiles/ProfilesManager.h"

#include "game/bonuses/friendship/FriendshipPrizeManager.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/player/Player.h"
#include "game/sync/ServerHandler.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ProfilesManager, Component)

FILL_SLOTS {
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
    return profiles ? profiles->MyProfile()->Name : Player::Instance().properties.profile_name;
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

void ProfilesManager::OnStart() {
  profilesController()->GetMyProfile();
  profilesController()->GetHeadlines();
}

void ProfilesManager::OnFrame() {
  if (Time::RealNow() <= nextSlowRefresh) return;
  nextSlowRefresh = Time::RealNow() + LeaguesManager::SlowRefreshRequestInterval;
  profilesController()->GetHeadlines();
}
