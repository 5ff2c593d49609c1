#include "game/social/graph/SocialManager.h"

#include <algorithm>

#include "core/Log.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/GameClock.h"
#include "game/leagues/LeaguesManager.h"
#include "game/player/Player.h"
#include "game/social/gifts/NewPlayerGiftsManager.h"
#include "game/sync/ServerHandler.h"
#include "game/vip/VipGifts.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SocialManager, Component)
void SocialManager::Describe(ClassTable<SocialManager>& t) {
  t.Call(kServerImportResponded, &SocialManager::OnServerImportResponded);
}

void SocialManager::OnCreated() {
  Owner()->MoveToRoot();
  Owner()->KeepAcrossLoads();
  FD::RegisterManager(this).Action("FriendsCount", &SocialManager::FriendsCount);
  NotificationCenter::AddObserver(this, kServerImportResponded);
}

void SocialManager::OnStart() { Owner()->GetOrAdd<NewPlayerGiftsManager>(); }

void SocialManager::OnServerImportResponded() {
  Preferences::Remove(KEY_PROFILE_CONNECTED);
  Preferences::Save();
  MarkStale(PlayerMember::kMe);
  VipGifts::kNews.BeginAnew();
}

bool SocialManager::IsAvailable() const {
  return AppConfigs::Get().gameConfig.socialEnabled && !Player::Instance().isTroll;
}

std::string SocialManager::MemberId() {
  const auto own = IfMade() ? IfMade()->Own() : nullptr;
  return own ? own->myMemberId : "";
}

DateTime SocialManager::serverTime() { return GameClock::ServerNow(); }

std::shared_ptr<PlayerProfile> SocialManager::GetCachedProfile(Id memberId) const {
  return std::dynamic_pointer_cast<PlayerProfile>(GetCachedMember(memberId));
}

std::shared_ptr<PlayerMember> SocialManager::GetCachedMember(Id memberId,
                                                             bool warnIfMissing) const {
  auto found = members.find(memberId.empty() ? PlayerMember::kMe : memberId);
  if (found != members.end()) return found->second;
  if (warnIfMissing) Log::Warning("Trying to fetch non cached member " + memberId);
  return nullptr;
}

std::shared_ptr<PlayerMember> SocialManager::AddPlayerMember(const JsonDictionary& data) {
  auto member = std::make_shared<PlayerMember>();
  member->LoadData(data);
  return members.try_emplace(data.getString("m_id"), member).first->second;
}

void SocialManager::CachePlayerMembers(const Json& list) {
  for (const Json& data : list.Items()) {
    auto member = std::make_shared<PlayerMember>();
    member->LoadData(data);
    if (member->me || member->memberId.empty()) continue;
    auto [known, isNew] = members.try_emplace(member->memberId, member);
    // As a member only: the short record would blank the figures of a profile.
    if (!isNew) known->second->PlayerMember::LoadData(data);
  }
}

bool SocialManager::LoadListed(PlayerMember& member, const Json& data) const {
  if (!data.IsMap()) return false;
  member.LoadData(data);
  if (member.me) SetPlayerProperties(member);
  return !member.MemberId().empty() && IsVisiblePlayer(member.MemberId());
}

void SocialManager::SetPlayerProperties(PlayerMember& member) {
  const PlayerProperties& its = Player::Instance().properties;
  member.name = PlainText(its.profile_name);
  member.SetAvatar(its.profile_avatar_id);
  member.fbid = its.offline_fb_id;
}

void SocialManager::LoadLocalPlayerProperties() {
  const auto own = Own();
  if (!own) return;
  const Player& player = Player::Instance();
  own->biggestWin = std::max(own->biggestWin, player.properties.biggest_win);
  own->bestBalance = std::max(own->bestBalance, BestBalance());
  own->vipPoints = player.vipPoints();
  own->currentBalance = player.credits();
  own->experience = player.experience();
  own->level = player.level();
  // The leagues are the first to know that the player has joined or left a club.
  const LeaguesDataController* leagues = LeaguesManager::DAO();
  if (!leagues || leagues->MyId == -1) return;
  const GuildRef club = leagues->MyGuild();
  const bool hasNone = leagues->MyProfile()->GuildServerId == -1;
  if (club || hasNone) own->ClubName = club ? club->Name : PlainText();
}

bool SocialManager::IsVisiblePlayer(Id memberId) const {
  return !Own() || Own()->IsVisible(memberId);
}
bool SocialManager::IsBlockedPlayer(Id memberId) const {
  return Own() && Own()->IsBlockedMember(memberId);
}
bool SocialManager::IsBlockingMe(Id memberId) const {
  return Own() && Own()->IsBlockingMe(memberId);
}
int SocialManager::FriendsCount() { return Own() ? Own()->friendsCount() : 0; }

void SocialManager::ClearData() {
  members.clear();
  requests.clear();
  stats_.ClearStats();
}
