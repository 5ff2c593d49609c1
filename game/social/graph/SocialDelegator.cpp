#include "game/social/graph/SocialDelegator.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/social/graph/SocialManager.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(SocialDelegator, Component)
void SocialDelegator::Describe(ClassTable<SocialDelegator>& t) {
  t.Call(kProfileResponse, &SocialDelegator::OnProfileResponse);
  t.Call(kOnlineResponse, &SocialDelegator::OnOnlineResponse);
  t.Call(kDonationsResponse, &SocialDelegator::OnDonationsResponse);
}

static std::string MeIfEmpty(const std::string& id) { return id.empty() ? PlayerMember::kMe : id; }

SocialDelegator* SocialDelegator::Get(Component* screen) {
  auto* found = screen->Get<SocialDelegator>();
  return found ? found : screen->Owner()->Add<SocialDelegator>();
}

// The member is awaited before the question is put, as a failure may be posted inside it.
void SocialDelegator::GetProfile(const std::string& memberId) {
  SocialManager* social = SocialManager::Instance();
  if (!social) return;
  NotificationCenter::AddObserver(this, kProfileResponse);
  pendingMemberId = MeIfEmpty(memberId);
  if (auto profile = social->GetPlayerProfile(memberId)) {
    if (!subscribe) pendingMemberId.reset();
    onProfile.Emit(true, profile);
  }
}

void SocialDelegator::SubscribeProfile(const std::string& memberId) {
  NotificationCenter::AddObserver(this, kProfileResponse);
  subscribe = true;
  pendingMemberId = MeIfEmpty(memberId);
}

void SocialDelegator::GetOnlinePlayers() {
  SocialManager* social = SocialManager::Instance();
  if (!social) return;
  if (!social->IsAvailable()) return onOnlinePlayers.Emit(false, {});
  NotificationCenter::AddObserver(this, kOnlineResponse);
  if (auto players = social->OnlinePlayer()) onOnlinePlayers.Emit(true, *players);
}

void SocialDelegator::GetDonations(const std::string& memberId) {
  SocialManager* social = SocialManager::Instance();
  if (!social) return;
  NotificationCenter::AddObserver(this, kDonationsResponse);
  donationsMemberId = MeIfEmpty(memberId);
  const auto profile = social->GetDonations(memberId);
  if (donationsMemberId && (profile || !social->IsAvailable())) {
    donationsMemberId.reset();
    onDonations.Emit(profile != nullptr, profile);
  }
}

void SocialDelegator::OnProfileResponse(const Notification& notice) {
  Deliver(notice, pendingMemberId, onProfile);
}

void SocialDelegator::OnDonationsResponse(const Notification& notice) {
  Deliver(notice, donationsMemberId, onDonations);
}

void SocialDelegator::Deliver(const Notification& notice, Awaited& member,
                              decltype(onProfile)& listeners) {
  if (member != notice.data.Get<SocialRequest>("request").memberId) return;
  const SocialManager* social = SocialManager::IfMade();
  const auto profile =
      social && notice.data.Get<bool>("success") ? social->GetCachedProfile(*member) : nullptr;
  if (!subscribe) member.reset();
  listeners.Emit(profile != nullptr, profile);
}

void SocialDelegator::OnOnlineResponse(const Notification& notice) {
  SocialManager* social = SocialManager::IfMade();
  const auto players =
      social && notice.data.Get<bool>("success") ? social->OnlinePlayer() : std::nullopt;
  onOnlinePlayers.Emit(players.has_value(), players.value_or(PlayerMembers()));
}
