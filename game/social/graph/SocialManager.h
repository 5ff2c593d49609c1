#pragma once
// The social graph: every member whom the game has heard of, follows, blocks, walls, donors and who
// is online. It is made on first use and sends nothing unasked.
//
// An operation answers from the cache or sends a request, whose end is posted by the name that
// GetNotification gives, with "success", "status" (SRequestStatus) and "request" (SocialRequest).
// Without a server or a player id that notice comes at once, inside the call. Nothing is posted for
// a request that repeats one on its way, nor for one that needs the feature while !IsAvailable().
// Screens take profiles, donors and the online list more easily through a SocialDelegator.
//
// Follows, blocks and deleted posts show in the cache at once. When the server doesn't take them
// the profiles are marked stale, so ask for the profile again after a notice without success.
#include <list>
#include <map>
#include <optional>

#include "core/Slot.h"
#include "game/app/bus/FD.h"
#include "game/app/bus/Notice.h"
#include "game/app/data/JsonDictionary.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/social/graph/PlayerProfile.h"
#include "game/social/graph/ProfileStats.h"
#include "game/social/graph/SocialRequest.h"

struct SocialGraphSlots {
  static inline constinit Slot<void()> ForceClubSync;  // after a block or its end
};

class SocialManager : public SelfGeneratingSingleton<SocialManager>, public IFeature {
 public:
  static void Describe(ClassTable<SocialManager>& t);
  static constexpr const char* KEY_PROFILE_CONNECTED = "PP_PROFILE_CONNECTED";
  static constexpr TimeSpan TimeBetweenUpdateProfile = TimeSpan::Minutes(5);
  using Id = const std::string&;  // empty means "me"

  bool IsAvailable() const override;
  bool SocialEnabled(bool desired) const { return desired && IsAvailable(); }
  static std::string MemberId();  // by which others know the player; empty until the server says
  static DateTime serverTime();   // UTC
  static Notice<NotificationData> GetNotification(SocialObject object);
  ProfileStats& stats() { return stats_; }

  // --- the cache
  std::shared_ptr<PlayerProfile> GetCachedProfile(Id memberId) const;
  std::shared_ptr<PlayerMember> GetCachedMember(Id memberId, bool warnIfMissing = false) const;
  std::shared_ptr<PlayerMember> AddPlayerMember(const JsonDictionary& data);  // unless known
  void CachePlayerMembers(const Json& list);
  // New members, not cached, without those whom the player can't see.
  template <class Member>
  std::vector<std::shared_ptr<Member>> ProcessMemberList(const Json& list) const {
    std::vector<std::shared_ptr<Member>> shown;
    for (const Json& data : list.Items()) {
      auto member = std::make_shared<Member>();
      if (LoadListed(*member, data)) shown.push_back(member);
    }
    return shown;
  }
  static void SetPlayerProperties(PlayerMember& member);  // the player's name and face
  bool IsVisiblePlayer(Id memberId) const;
  bool IsBlockedPlayer(Id memberId) const;
  bool IsBlockingMe(Id memberId) const;
  int FriendsCount();
  void ClearData();
  int OnlineMembersCount = 0;

  // --- reading: what is fresh comes back, else none, and it is asked for
  std::shared_ptr<PlayerProfile> GetPlayerProfile(Id memberId);
  std::shared_ptr<PlayerProfile> GetDonations(Id memberId);  // of any age
  std::optional<PlayerMembers> OnlinePlayer();

  // --- changing
  void UpdatePlayerProfile();  // sends what differs of the player's name, location and face
  void FollowMember(Id memberId) { ChangeFollow(memberId, SocialAction::UPDATE); }
  void UnfollowMember(Id memberId) { ChangeFollow(memberId, SocialAction::DELETE); }
  void BlockMember(Id memberId) { ChangeBlock(memberId, SocialAction::UPDATE); }
  void UnblockMember(Id memberId) { ChangeBlock(memberId, SocialAction::DELETE); }
  void WallPost(Id memberId, const std::string& message);  // one line, at most 200 letters
  void DeleteWallPost(Id memberId, Decimal timestamp);     // by its poster or the wall's owner
  void SendDonation(Id memberId, const Decimal& amount, const std::string& source);
  void SendDonation(const Json& parameters);
  void ResetPlayer(const Json& fields = {});
  void QAHACKResetDonationsReceived() { ResetPlayer(Json::MakeList({"donations_received"})); }
  void NewSocialRequest(SocialAction action, SocialObject object, Id memberId, Json params = {});

  void ProcessRequest(const SocialRequest& request, const JsonDictionary& answer);

  void OnCreated() override;
  void OnStart() override;

 private:
  std::shared_ptr<PlayerProfile> Own() const { return GetCachedProfile(PlayerMember::kMe); }
  bool LoadListed(PlayerMember& member, const Json& data) const;
  void LoadLocalPlayerProperties();
  void OnServerImportResponded();

  // SocialManagerRequests.cpp
  void ChangeFollow(Id memberId, SocialAction action);
  void ChangeBlock(Id memberId, SocialAction action);
  static Decimal BestBalance();
  Json OwnValues() const;
  bool AllowRequest(const SocialRequest& request) const;
  void Execute(const SocialRequest& request);
  void SendResponseNotification(const SocialRequest& request, SRequestStatus status);

  // SocialManagerAnswers.cpp
  void ApplyAnswer(const SocialRequest& request, const Json& answer);
  void ApplyChange(const SocialRequest& request, const Json& answer);
  void MergeProfile(Id memberId, SocialAction action, const Json& answer);
  void MergeBlocks(PlayerProfile& profile, bool isOwn, const Json& answer);
  void MergeFollows(PlayerProfile& profile, const Json& answer);
  void MergeDonors(PlayerProfile& profile, const Json& answer);
  void UpdateFromServer(PlayerProfile& own);
  void UpdatePlayerFollowers(Id memberId, SocialAction action);
  void UpdateNewPlayerGiftMembers(const Json& answer);
  void MarkStale(Id memberId);

  std::map<std::string, std::shared_ptr<PlayerMember>> members;
  std::optional<PlayerMembers> onlinePlayers;
  DateTime lastUpdateOnlinePlayers;
  ProfileStats stats_;
  std::list<SocialRequest> requests;  // on their way
  int serializerRequest = 0;
};
