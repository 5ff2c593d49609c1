#pragma once
// The game's copy of the league world, and the screens' one door to the server:
//
//   LeaguesManager::DAO()->GetGuildChat();              ask, observe kMyGuildChatUpdate,
//   for (auto& line : LeaguesManager::DAO()->MyGuild()->chat) ...                and redraw
//
// An operation that takes a `Done` calls it exactly once: with false when it is refused here (then
// at once), by the server, or gets no answer. Free your buttons there. It may come after your scene
// has gone, so capture a Ref. What was changed ahead of the answer is taken back on a failure, and
// kLeaguesDataUpdate is posted. What needs a club does nothing without one.
//
// Credits are taken and paid here; a window only shows them. The operations on clubs are in
// LeaguesClubOperations.cpp, what is bought in LeaguesProMembership.cpp.
#include <functional>

#include "game/app/data/JsonDictionary.h"
#include "game/leagues/LeaguesPayments.h"
#include "game/leagues/model/Guild.h"
#include "game/leagues/requests/LeaguesServerController.h"

class PurchaseModel;

class LeaguesDataController : public Component {
 public:
  using Done = std::function<void(bool succeeded)>;
  using GuildList = std::vector<GuildRef>;

  void OnCreated() override;
  void DataFilter(const Json& answer);  // sees every answer first

  // --- what is known
  GuildMemberRef MyProfile() const;  // never none: until the server tells, one with the id -1
  GuildRef MyGuild() const { return GetGuild(MyProfile()->GuildServerId); }
  GuildMemberRef GetGuildMember(int id) const { return knownMembers.Find(id); }
  GuildRef GetGuild(int id) const;
  GuildList GuildsToJoin() const { return eligibleGuilds.All(); }
  GuildList GuildsInvited() const { return myGuildInvites.All(); }
  GuildList GuildsInMyTier() const { return rankedGuilds.All(); }
  GuildList GuildsInSearchedTier() const { return rankedGuildsInTier.All(); }
  GuildList GetKnownGuildsByName(std::string_view query) const;
  GuildRef DecodeAndAddOrMergeGuild(const Json& object);  // none when it is malformed
  void AddOrMergeKnownMember(const GuildMemberRef& member) { knownMembers.Add(member); }

  // --- stored, for the main screen to notice what changed while the player was away
  static int Pref_GuildId();
  static bool PrefSaysIsInGuild() { return Pref_GuildId() >= 0; }
  static bool IsMaster();
  static bool IsOfficer();
  static bool Pref_HasSeenProRenewal();
  static void SetPref_GuildId(int id);
  static void SetIsMaster(bool is);
  static void SetIsOfficer(bool is);
  static void SetPref_HasSeenProRenewal(bool has);

  // --- the player
  void UpdateMyProfileInfo();
  void ResetMembership(const std::string& fields = {});  // for the staff: "pro_reward", or all
  void ContributePoints(int points);
  void ContributeCoins(const Decimal& coins, Done done = {});  // one at a time, and if affordable
  void ContributeCoinsToEvent(const std::string& machine, const Decimal& multiplier,
                              const Decimal& trackedWinnings);
  void GetEvents();
  void GetGuildChat();
  void SendChatMessage(const std::string& message, Done done = {});
  void GetGuildLog();

  // --- rewards. Each returns the credits that it paid: 0 the second time.
  Decimal CollectSeasonReward(const std::string& source);
  void ForfeitSeasonReward();  // of a player who has left the clubs
  void CollectMvpPerk();       // last season's best get one, due since the reward was collected
  Decimal CollectFirstGuildReward();  // also of a player who was removed while he looked at it

  // --- their club
  GuildRef PurchaseGuild(int icon, const std::string& name, const std::string& motto,
                         bool requiresInvite, int vipLevel, Done done = {});  // none: not sent
  void UpdateMyGuildInfo(Done done = {});                         // after changing MyGuild's fields
  void RemoveGuildMember(GuildMemberRef member, Done done = {});  // the player's own: leaving
  void PromoteMember(GuildMemberRef member, Done done = {}) { Appoint(member, true, done); }
  void DemoteMember(GuildMemberRef member, Done done = {}) { Appoint(member, false, done); }
  void AcceptGuildRequest(GuildJoinRequest request, Done done = {}) { Decide(request, true, done); }
  void RejectGuildRequest(GuildJoinRequest request, Done done = {}) {
    Decide(request, false, done);
  }
  void InviteMemberToMyGuild(int memberId, Done done = {});

  // --- other clubs. What is returned is what is known now; a notice follows when the answer comes.
  GuildRef JoinGuild(int id, Done done = {});  // of a private one, only asks
  void JoinPrivateGuild(int id, Done done = {});
  void RespondToClubInvite(int id, bool accepted, Done done = {});
  void RemoveGuildInviteById(int id) { myGuildInvites.Remove(id); }
  GuildRef GetGuildAndMembers(int id, Done done = {});
  GuildRef GetMembersAndUpdateMyGuild();
  void UpdateEligibleGuildsToJoin();
  void UpdateMyGuildInvites();
  std::optional<GuildList> GetGuildsByName(const std::string& query);  // none below two letters
  GuildList GetGuildsInMyTier();
  void RequestGuildsByTier(int tier, Done done = {});

  // --- what is bought. A package has "id", "sale_price" and, once the store told, "regular_price".
  static JsonDictionary LeaguesProMembershipPackages(int level);  // 0 to 2
  static JsonDictionary LeaguesProSubscriptionPackage();
  static JsonDictionary LeaguesEventsPackages(int tier);
  static std::string PriceOf(const JsonDictionary& package);
  std::shared_ptr<PurchaseModel> GetPurchaseEventForGuildLevel() const;  // by the club's tier
  bool BuyProMembership(int level);  // true: the store was asked
  bool BuyEvent();
  // The store has been paid. That is stored, and told to the server until it has answered.
  static void ConfirmBuyProMembership(const std::string& level, const Json& receipt);
  static void ConfirmBuyEvent(const Json& receipt);
  void SendConfirmations();  // and asks after payments without an answer
  // Credits, with the VIP's extra. While they wait, a boost that ends takes none of them back.
  static Decimal DailyProReward();
  void CollectProMembership(Done done = {});  // on success DailyProReward has been paid
  void SettleProReward();                     // which a window had shown before the game ended
  TimeSpan GetProTimeUntilCollect() const;    // not above 0: ready

  int MyId = -1;
  // The club that the player asked to leave, until he joins one: late answers may still name it.
  int LeftGuildId = -1;
  bool isMembershipInDoubt = false;  // he asked to leave, and nobody answers
  bool FirstGuild = false;           // the next club is the player's first
  bool HasCollectedFirstGuildReward = true;

  // --- last season. It is kept on the device until CollectSeasonReward.
  Decimal SeasonRewardAmount;  // coins; above 0: there is a result to show
  bool SeasonPromotion = false, SeasonDemotion = false;
  int LastSeasonRank = -1, LastSeasonTier = -1;
  GuildList LastSeasonGuildRanking;
  GuildMembers SeasonMvpMembers;

 private:
  using Answered = std::function<void(const Json& answer)>;
  static LeagueReply ReplyOf(Done done, Answered answered = {}, std::function<void()> undo = {});
  static bool Refuses(bool refused, const Done& done);
  // For a request that moves credits, which it does before `answered`. When the answer is lost the
  // server is asked again, so `done` hears of a failure only if nothing happened or nobody answers.
  LeagueReply PaidReply(const Decimal& credits, const std::string& source, const Done& done,
                        const Answered& answered = {}, const std::function<void()>& undo = {});
  void AskAfter(const std::string& payment, const LeagueReply& reply);
  void SettlePayments();

  void ReadSeason(const Json& answer);
  void ReadMyself(const Json& answer);
  void Appoint(GuildMemberRef member, bool officer, Done done);
  void Decide(GuildJoinRequest request, bool accepted, Done done);
  void ForgetMyGuild();
  void AskWhetherILeft();
  void ReadJoinRequests(Guild& club, const Json& answer);
  Routine ReadGuildAndMembers(Json answer, Done done);

  GuildMemberRef dummyProfile;
  Guilds knownGuilds, rankedGuilds, rankedGuildsInTier, eligibleGuilds, myGuildInvites;
  GuildMembers knownMembers;
  LeaguesPayments payments_;
  bool isSpending_ = false, isConfirming_ = false;
};
