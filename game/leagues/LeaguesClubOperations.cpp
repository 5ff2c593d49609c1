// The data controller's operations that change or fetch clubs.
#include <utility>

#include "core/Utf8.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"

using ClubChange = LeaguesManager::GuildStateChange;

static void RefillClubs(Guilds& clubs, const Json& answer) {
  if (!answer["guilds"].IsList()) return;
  clubs.Clear();
  clubs.Update(answer["guilds"]);
}

// --- the player's club

// Before the server hears that the player goes: should its answer get lost, or the game end first,
// nobody is told that he was removed.
void LeaguesDataController::ForgetMyGuild() {
  LeftGuildId = MyProfile()->GuildServerId;
  SetPref_GuildId(-1);
  Preferences::Save();
}

// After a failure: he is still a member if the server refused, and may be none if its answer was
// lost.
void LeaguesDataController::AskWhetherILeft() {
  if (LeftGuildId == -1) return;
  auto answered = [this](const Json&) {
    const bool isMember = MyProfile()->GuildServerId == LeftGuildId;
    if (isMember) SetPref_GuildId(std::exchange(LeftGuildId, -1));
  };
  auto nobodyThere = [this] {
    LeftGuildId = -1;  // no late answer is on its way
    isMembershipInDoubt = true;
  };
  LeaguesManager::API()->GetOtherGuild(*MyProfile(), LeftGuildId, {answered, nobodyThere});
}

GuildRef LeaguesDataController::PurchaseGuild(int icon, const std::string& name,
                                              const std::string& motto, bool requiresInvite,
                                              int vipLevel, Done done) {
  const Decimal cost = LeaguesEconomy::Numbers().CostToCreate;
  if (Refuses(isSpending_ || Player::Instance().credits() < cost, done)) return nullptr;
  isSpending_ = true;
  const GuildMemberRef me = MyProfile();
  auto undo = [this, me, wasLeader = me->GuildMaster] {
    isSpending_ = false;
    me->GuildMaster = wasLeader;
  };
  auto founded = [this](const Json& answer) {
    isSpending_ = false;
    DecodeAndAddOrMergeGuild(answer["guild"]);
    rankedGuilds.Clear();
    LeaguesManager::Instance()->OnGuildStatusChanged(ClubChange::createGuild);
  };
  const GuildRef club = Guild::Create(name, icon, motto, me, requiresInvite, vipLevel);
  LeaguesManager::API()->CreateGuild(*club, PaidReply(-cost, "", done, founded, undo));
  return club;
}

void LeaguesDataController::UpdateMyGuildInfo(Done done) {
  if (Refuses(!MyGuild(), done)) return;
  auto changed = [this](const Json& answer) { DecodeAndAddOrMergeGuild(answer["guild"]); };
  LeaguesManager::API()->UpdateGuildInfo(
      *MyProfile(), *MyGuild(), ReplyOf(done, changed, [this] { GetMembersAndUpdateMyGuild(); }));
}

void LeaguesDataController::RemoveGuildMember(GuildMemberRef member, Done done) {
  const GuildRef club = MyGuild();
  if (Refuses(!club || !member, done)) return;
  const bool isLeaving = member->Id() == MyId;
  auto undo = [this, club, member, isLeaving] {
    club->AddMember(member);
    if (isLeaving) AskWhetherILeft();
  };
  auto removed = [this, club, isLeaving](const Json&) {
    if (!isLeaving) return;
    MyProfile()->GuildServerId = -1;
    knownGuilds.Remove(club->Id());
    UpdateEligibleGuildsToJoin();
    UpdateMyGuildInvites();
    LeaguesManager::Instance()->OnGuildStatusChanged(ClubChange::leaveGuild);
  };
  club->RemoveMember(*member);
  if (isLeaving) ForgetMyGuild();
  LeaguesManager::API()->RemoveGuildMember(*MyProfile(), *member, ReplyOf(done, removed, undo));
}

void LeaguesDataController::Appoint(GuildMemberRef member, bool officer, Done done) {
  if (Refuses(!member || !MyGuild() || !MyProfile()->GuildMaster, done)) return;
  const LeagueReply reply =
      ReplyOf(done, {}, [member, was = member->Officer] { member->Officer = was; });
  member->Officer = officer;
  if (officer) {
    LeaguesManager::API()->PromoteMember(*MyProfile(), *member, reply);
  } else {
    LeaguesManager::API()->DemoteMember(*MyProfile(), *member, reply);
  }
}

void LeaguesDataController::Decide(GuildJoinRequest request, bool accepted, Done done) {
  const GuildRef club = MyGuild();
  const GuildMemberRef me = MyProfile();
  if (Refuses(!club || !request.sender || !(me->GuildMaster || me->Officer), done)) return;
  auto undo = [club, request] {
    club->RemoveMember(*request.sender);
    club->RemoveInvite(request);  // a fetch may have brought it back
    club->pendingRequests.push_back(request);
  };
  club->RemoveInvite(request);
  if (!accepted) {
    return LeaguesManager::API()->RejectInviteRequest(*me, request, ReplyOf(done, {}, undo));
  }
  club->AddMember(request.sender);
  auto admitted = [this, club](const Json& answer) {
    DecodeAndAddOrMergeGuild(answer["guild"]);
    ReadJoinRequests(*club, answer);
    const GuildMemberRef member = GuildMembers::Read(answer["membership"]);
    club->AddMember(member);
    knownMembers.Add(member);
  };
  LeaguesManager::API()->AcceptInviteRequest(*me, request, ReplyOf(done, admitted, undo));
}

void LeaguesDataController::ReadJoinRequests(Guild& club, const Json& answer) {
  if (!answer["invites"].IsList()) return;
  club.MergeInvites(answer["invites"]);
  for (const GuildJoinRequest& request : club.pendingRequests) knownMembers.Add(request.sender);
}

void LeaguesDataController::InviteMemberToMyGuild(int memberId, Done done) {
  if (Refuses(!MyGuild(), done)) return;
  LeaguesManager::API()->InviteToMyGuild(*MyProfile(), memberId, ReplyOf(done));
}

// --- joining

GuildRef LeaguesDataController::JoinGuild(int id, Done done) {
  const GuildRef club = GetGuild(id);
  if (Refuses(!club, done)) return nullptr;
  if (club->InviteRequired) {
    JoinPrivateGuild(id, done);
    return club;
  }
  auto joined = [this, oldClub = MyProfile()->GuildServerId](const Json& answer) {
    knownGuilds.Remove(oldClub);
    DecodeAndAddOrMergeGuild(answer["guild"]);
    LeaguesManager::Instance()->OnGuildStatusChanged(ClubChange::joinGuild);
  };
  LeaguesManager::API()->JoinGuild(id, ReplyOf(done, joined));
  return club;
}

// The player is without a club until this one accepts.
void LeaguesDataController::JoinPrivateGuild(int id, Done done) {
  auto asked = [](const Json&) {
    LeaguesManager::Instance()->OnGuildStatusChanged(ClubChange::leaveGuild);
  };
  ForgetMyGuild();
  LeaguesManager::API()->JoinPrivateGuild(id, ReplyOf(done, asked, [this] { AskWhetherILeft(); }));
}

void LeaguesDataController::RespondToClubInvite(int id, bool accepted, Done done) {
  if (Refuses(MyGuild() != nullptr, done)) return;
  auto responded = [this, accepted](const Json& answer) {
    if (!accepted) return;
    if (answer.Has("guild")) DecodeAndAddOrMergeGuild(answer["guild"]);
    LeaguesManager::Instance()->OnGuildStatusChanged(ClubChange::joinGuild, "accepted_invite");
  };
  LeaguesManager::API()->ConsumeClubInvite(*MyProfile(), id, accepted, ReplyOf(done, responded));
}

// --- a club with its members

GuildRef LeaguesDataController::GetGuildAndMembers(int id, Done done) {
  LeagueReply reply = ReplyOf(done);
  reply.answered = [this, done](const Json& answer) { Start(ReadGuildAndMembers(answer, done)); };
  LeaguesManager::API()->GetOtherGuild(*MyProfile(), id, reply);
  return GetGuild(id);
}

GuildRef LeaguesDataController::GetMembersAndUpdateMyGuild() {
  const int id = MyProfile()->GuildServerId;
  return id == -1 ? nullptr : GetGuildAndMembers(id);
}

// A step a frame, so that a large club stalls none.
Routine LeaguesDataController::ReadGuildAndMembers(Json answer, Done done) {
  const GuildRef club = DecodeAndAddOrMergeGuild(answer["guild"]);
  if (Refuses(!club || !answer["memberships"].IsList(), done)) co_return;
  co_await NextFrame();
  knownMembers.Update(answer["memberships"], MyId);
  club->members.Clear();
  for (const Json& member : answer["memberships"].Items()) {
    club->AddMember(GuildMembers::Read(member));
  }
  co_await NextFrame();
  ReadJoinRequests(*club, answer);
  co_await NextFrame();
  const bool isMine = club->Id() == MyProfile()->GuildServerId;
  LeaguesManager::NOTIFY_API()->Notify(isMine ? kMyGuildUpdate : kGuildListUpdate);
  LeaguesManager::NOTIFY_API()->Notify(kLeaguesDataUpdate);
  if (done) done(true);
}

// --- lists of clubs

void LeaguesDataController::UpdateEligibleGuildsToJoin() {
  if (MyGuild()) return;
  auto listed = [this](const Json& answer) {
    RefillClubs(eligibleGuilds, answer);
    knownGuilds.Update(answer["guilds"]);
  };
  LeaguesManager::API()->GetEligibleGuildsToJoin({listed});
}

void LeaguesDataController::UpdateMyGuildInvites() {
  if (MyGuild() || MyId == -1) return;
  auto listed = [this](const Json& answer) { RefillClubs(myGuildInvites, answer); };
  LeaguesManager::API()->GetMyGuildInvites(*MyProfile(), {listed});
}

std::optional<LeaguesDataController::GuildList> LeaguesDataController::GetGuildsByName(
    const std::string& query) {
  if (Decode(query).size() < 2) return std::nullopt;
  auto found = [this](const Json& answer) { knownGuilds.Update(answer["guilds"]); };
  LeaguesManager::API()->GetGuildsByName(query, {found});
  return GetKnownGuildsByName(query);
}

LeaguesDataController::GuildList LeaguesDataController::GetGuildsInMyTier() {
  auto ranked = [this](const Json& answer) { RefillClubs(rankedGuilds, answer); };
  if (GuildRef club = MyGuild()) LeaguesManager::API()->GetGuildsInMyTier(club->Id(), {ranked});
  return GuildsInMyTier();
}

void LeaguesDataController::RequestGuildsByTier(int tier, Done done) {
  auto ranked = [this](const Json& answer) { RefillClubs(rankedGuildsInTier, answer); };
  auto unknown = [this] { rankedGuildsInTier.Clear(); };  // not those of the tier before
  LeaguesManager::API()->GetGuildsInThisTier(tier, ReplyOf(done, ranked, unknown));
}
