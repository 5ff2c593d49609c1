#pragma once
// Brings a screen what it asks of the social manager as a callback: at once from the cache, else
// with the answer, and with `false` and nothing when that fails.
//
//   SocialDelegator* social = SocialDelegator::Get(this);
//   social->onProfile.Add(this, [this](bool success, auto profile) { ... });
//   social->GetProfile(memberId);
#include <optional>

#include "game/social/graph/PlayerProfile.h"
#include "runtime/scene/Signal.h"

struct Notification;

class SocialDelegator : public Component {
 public:
  static void Describe(ClassTable<SocialDelegator>& t);
  static SocialDelegator* Get(Component* screen);  // added to its object when missing

  Signal<bool, std::shared_ptr<PlayerProfile>> onProfile, onDonations;
  Signal<bool, const PlayerMembers&> onOnlinePlayers;

  void GetProfile(const std::string& memberId);
  void SubscribeProfile(const std::string& memberId);  // hears every answer about that member
  void GetOnlinePlayers();
  void GetDonations(const std::string& memberId);

 private:
  using Awaited = std::optional<std::string>;
  void OnProfileResponse(const Notification& notice);
  void OnOnlineResponse(const Notification& notice);
  void OnDonationsResponse(const Notification& notice);
  void Deliver(const Notification& notice, Awaited& member, decltype(onProfile)& listeners);

  bool subscribe = false;
  Awaited pendingMemberId, donationsMemberId;
};
