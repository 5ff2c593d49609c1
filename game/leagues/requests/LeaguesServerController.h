#pragma once
// Every request to the league server, and the one road of every answer:
//
//   no answer, or "success": false   LeaguesManager::HandleError, then the reply's `failed`
//   else                             the data filter, the reply's `answered`, the league notices
//
// Exactly one of the two is called, also across a change of scene: an answer may carry coins.
// Screens don't call this; they ask LeaguesDataController, and redraw at the notices.
//
// Each carries the player's secret id, by which the server knows who asks.
#include <functional>
#include <string>

#include "core/Enum.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/leagues/model/Guild.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(RequestType, POST, PUT, GET, DELETE)

using LeaguesNotifyType = Notice<>;  // one of LeaguesNotices.h

struct LeagueReply {
  std::function<void(const Json& answer)> answered = {};
  std::function<void()> failed = {};  // also for an answer that says "data_flush"
  std::string payment = {};           // of a request that moves credits; see LeaguesPayments
};

class LeaguesServerController : public Component {
 public:
  using DataFilter = std::function<void(const Json& answer)>;
  using Member = const GuildMember&;
  using Reply = const LeagueReply&;
  static std::string NewsTakenKey();  // how far they were taken from this server

  void RegisterDataFilter(DataFilter filter) { dataFilter = std::move(filter); }
  // The path follows "/api/league".
  void DoRequest(RequestType verb, const std::string& path, Json parameters, Reply reply,
                 bool doPostUpdate = true);
  void Receive(const std::string& url, const Json& answer, Reply reply, bool doPostUpdate = true);

  // --- the player
  void InitialRequest(Reply reply);
  void UpdateUserInfo(Member me, bool firstRewardCollected, Reply reply);
  void ResetMembership(Member me, const std::string& fields, Reply reply);
  void PurchaseProMembership(Member me, const std::string& level, const Json& receipt, Reply reply);
  void CollectProMembershipBonus(Member me, Reply reply);
  // Answers "done". What hasn't happened by then never will.
  void AskAfterPayment(const std::string& payment, Reply reply);

  // --- their club
  void ContributePoints(Member me, int points, Reply reply);
  void ContributeCoins(Member me, const Decimal& coins, Reply reply);
  void CreateGuild(const Guild& club, Reply reply);
  void UpdateGuildInfo(Member me, const Guild& club, Reply reply);
  void PromoteMember(Member me, Member other, Reply reply);
  void DemoteMember(Member me, Member other, Reply reply);
  void RemoveGuildMember(Member me, Member other, Reply reply);
  void AcceptInviteRequest(Member me, const GuildJoinRequest& request, Reply reply);
  void RejectInviteRequest(Member me, const GuildJoinRequest& request, Reply reply);
  void InviteToMyGuild(Member me, int memberId, Reply reply);

  // --- other clubs
  void GetOtherGuild(Member me, int clubId, Reply reply);  // posts no notices
  void JoinGuild(int clubId, Reply reply);
  void JoinPrivateGuild(int clubId, Reply reply);
  void ConsumeClubInvite(Member me, int clubId, bool accepted, Reply reply);
  void GetEligibleGuildsToJoin(Reply reply);
  void GetMyGuildInvites(Member me, Reply reply);
  void GetGuildsByName(const std::string& query, Reply reply);
  void GetGuildsInMyTier(int clubId, Reply reply);
  void GetGuildsInThisTier(int tier, Reply reply);

 protected:
  static std::string ClubPath(Member me, const char* rest);
  static Json AsMember(Member me, std::initializer_list<Json::Entry> more = {});

 private:
  bool PreProcessFilter(const std::string& url, const Json& answer);  // true: go on
  static void TryPostUpdate(const Json& answer);

  DataFilter dataFilter;
};

class LeaguesChatController : public LeaguesServerController {
 public:
  void GetGuildChat(Member me, const Guild& club, Reply reply);
  void SendChat(Member me, const std::string& message, Reply reply);
  void GetGuildLog(Member me, Reply reply);
};

class LeaguesNotifyController : public LeaguesServerController {
 public:
  void Notify(LeaguesNotifyType notice);
};
