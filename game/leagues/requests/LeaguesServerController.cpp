/*
 * Sends the league requests of the player, their club and other clubs, and passes the answers on.
 * The named methods choose a verb, a path and parameters and hand them to DoRequest, which adds
 * what all requests share. Receive then lets PreProcessFilter check the answer and give it to
 * dataFilter before the caller's reply runs, and announces the changed parts last. Replies and
 * listeners thus run after the filter has had the data. The chat controller uses the same road,
 * and the notify controller posts the notices.
 */
#include "game/leagues/requests/LeaguesServerController.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/logs/D.h"
#include "game/leagues/LeaguesManager.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/sync/ThisServer.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesServerController, Component)
REGISTER_COMPONENT(LeaguesChatController, LeaguesServerController)
REGISTER_COMPONENT(LeaguesNotifyController, LeaguesServerController)

using enum RequestType;

Json LeaguesServerController::AsMember(Member me, std::initializer_list<Json::Entry> more) {
  Json parameters = Json::MakeMap({{"membership_id", me.Id()}});
  parameters.Merge(Json::MakeMap(more));
  return parameters;
}

// For club 7 and "/chat/" this gives "/clubs/7/chat/", to which DoRequest adds the prefix of the
// league API. The club is the one that the member is in, so it must be known by then.
std::string LeaguesServerController::ClubPath(Member me, const char* rest) {
  return Str("/clubs/", me.GuildServerId, rest);
}

// --- the road of a request

std::string LeaguesServerController::NewsTakenKey() { return ThisServer::Key("league_news_taken"); }

void LeaguesServerController::DoRequest(RequestType verb, const std::string& path, Json parameters,
                                        Reply reply, bool doPostUpdate) {
  std::string address = "/api/league" + path;
  // Set here, after the caller's own parameters, so that no method has to pass it.
  parameters.Set("user_id", Player::Instance().id);
  if (!reply.payment.empty()) parameters.Set("payment", reply.payment);
  // Read again for each request, as the value may change between two of them, and left out while
  // there is none.
  if (const std::string taken = Preferences::GetText(NewsTakenKey()); !taken.empty()) {
    parameters.Set("news_taken", taken);
  }
  // These two verbs carry their parameters in the address, so this must come after the last one is
  // set.
  if (verb == GET || verb == DELETE) {
    address += "?" + JsonApiRequester::ToGetParams(parameters.Entries());
  }
  JsonApiRequester::Instance().DoRequest(
      EnumName(verb), address, parameters,
      [this, reply, doPostUpdate](const std::string& url, const JsonDictionary& answer) {
        // The query has the player's id, which is for no log or window.
        Receive(url.substr(0, url.find('?')), answer.IsNone() ? Json() : answer.getData(), reply,
                doPostUpdate);
      },
      {.owner = this});
}

// Calls at most one of the two callbacks, and either may be missing. An exception from the filter
// is logged and counts as a failure, so the caller still hears of it; one thrown by the callbacks
// themselves isn't caught here.
void LeaguesServerController::Receive(const std::string& url, const Json& answer, Reply reply,
                                      bool doPostUpdate) {
  bool goesOn = false;
  try {
    goesOn = PreProcessFilter(url, answer);
  } catch (...) {
    LogHandlerError("a league answer");
  }
  if (!goesOn) {
    if (reply.failed) reply.failed();
    return;
  }
  if (reply.answered) reply.answered(answer);
  if (doPostUpdate) TryPostUpdate(answer);
}

bool LeaguesServerController::PreProcessFilter(const std::string& url, const Json& answer) {
  if (Logger::Leagues) Log::Info(Str("LEAGUES API: ", url, " :: ", answer.Write()));
  // An answer without "success" counts as a success. One that isn't a map, such as the empty one
  // Receive gets when nothing came back, goes to HandleError.
  if (!answer.IsMap() || !answer["success"].AsBool(true)) {
    LeaguesManager::Instance()->HandleError(url, answer);
    return false;
  }
  if (dataFilter) dataFilter(answer);
  // With "data_flush" the data has been taken in by the filter, yet the result is false: the
  // caller's failed callback runs and no notices are posted, though HandleError isn't called.
  return !answer["data_flush"].AsBool();
}

// A key may stand for several notices: "event_rewards" posts the one for events and then the one
// for rewards. An answer with both "events" and "event" posts the event notice twice, so listeners
// must bear repeats.
void LeaguesServerController::TryPostUpdate(const Json& answer) {
  constexpr std::pair<const char*, LeaguesNotifyType> kNotices[] = {
      {"myself", kMyProfileUpdate},          {"guild", kMyGuildUpdate},
      {"chat", kMyGuildChatUpdate},          {"log", kMyGuildLogsUpdate},
      {"events", kLeagueEventUpdate},        {"event", kLeagueEventUpdate},
      {"event_rewards", kLeagueEventUpdate}, {"event_rewards", kLeagueEventRewardsUpdate},
      {"guilds", kGuildListUpdate},          {"memberships", kGuildMembersUpdate},
      {"membership", kGuildMembersUpdate}};
  for (const auto& [key, notice] : kNotices) {
    if (answer.Has(key)) LeaguesManager::NOTIFY_API()->Notify(notice);
  }
  // Posted last and whatever the answer has, for listeners that want to hear of any update once
  // the specific notices are out.
  LeaguesManager::NOTIFY_API()->Notify(kLeaguesDataUpdate);
}

void LeaguesNotifyController::Notify(LeaguesNotifyType notice) {
  NotificationCenter::PostNotification(this, notice);
}

// --- the player

void LeaguesServerController::InitialRequest(Reply reply) {
  DoRequest(GET, "/clubs/", Json::MakeMap(), reply);
}

void LeaguesServerController::UpdateUserInfo(Member me, bool firstRewardCollected, Reply reply) {
  DoRequest(PUT, Str("/memberships/", me.Id()),
            Json::MakeMap({{"name", me.name},
                           {"avatar", me.avatarId},
                           {"fbid", me.FacebookId},
                           {"vip", me.vipLevel},
                           {"first_rew", firstRewardCollected}}),
            reply);
}

// Without a choice of fields the parameter is left out altogether, not sent as an empty text.
void LeaguesServerController::ResetMembership(Member me, const std::string& fields, Reply reply) {
  DoRequest(PUT, Str("/resets/", me.Id()),
            fields.empty() ? Json::MakeMap() : Json::MakeMap({{"fields", fields}}), reply);
}

void LeaguesServerController::PurchaseProMembership(Member me, const std::string& level,
                                                    const Json& receipt, Reply reply) {
  DoRequest(POST, Str("/memberships/", me.Id(), "/pro/"),
            Json::MakeMap({{"level", level}, {"receipt", receipt}}), reply);
}

void LeaguesServerController::CollectProMembershipBonus(Member me, Reply reply) {
  DoRequest(POST, Str("/memberships/", me.Id(), "/pro/collect"), Json::MakeMap(), reply);
}

// The payment asked about goes under "unanswered". DoRequest fills "payment" from the reply
// instead, so the two don't collide.
void LeaguesServerController::AskAfterPayment(const std::string& payment, Reply reply) {
  DoRequest(POST, "/payments/", Json::MakeMap({{"unanswered", payment}}), reply);
}

// --- their club

void LeaguesServerController::ContributePoints(Member me, int points, Reply reply) {
  DoRequest(POST, ClubPath(me, "/points/"), AsMember(me, {{"points", points}}), reply);
}

// Coins can be fractions, such as a support option of 0.025, and go as text; points are whole and
// go as a number.
void LeaguesServerController::ContributeCoins(Member me, const Decimal& coins, Reply reply) {
  DoRequest(POST, ClubPath(me, "/coins/"), AsMember(me, {{"coins", coins.ToText()}}), reply);
}

void LeaguesServerController::CreateGuild(const Guild& club, Reply reply) {
  DoRequest(POST, "/clubs/", Json::MakeMap({{"guild", club.Encode()}}), reply);
}

void LeaguesServerController::UpdateGuildInfo(Member me, const Guild& club, Reply reply) {
  DoRequest(PUT, ClubPath(me, ""), AsMember(me, {{"guild", club.Encode()}}), reply);
}

void LeaguesServerController::PromoteMember(Member me, Member other, Reply reply) {
  DoRequest(POST, ClubPath(me, "/co_leaders/"),
            AsMember(me, {{"co_leader_membership_id", other.Id()}}), reply);
}

// Differs from PromoteMember only in the verb. As a DELETE it also has its parameters in the
// address.
void LeaguesServerController::DemoteMember(Member me, Member other, Reply reply) {
  DoRequest(DELETE, ClubPath(me, "/co_leaders/"),
            AsMember(me, {{"co_leader_membership_id", other.Id()}}), reply);
}

void LeaguesServerController::RemoveGuildMember(Member me, Member other, Reply reply) {
  DoRequest(DELETE, ClubPath(me, "/members/"),
            AsMember(me, {{"membership_id_to_remove", other.Id()}}), reply);
}

// The path takes the id of the request itself, not that of its sender or of the club. The member
// sent along is the one who answers.
void LeaguesServerController::AcceptInviteRequest(Member me, const GuildJoinRequest& request,
                                                  Reply reply) {
  DoRequest(POST, Str("/invites/", request.ServerId, "/accept/"), AsMember(me), reply);
}

void LeaguesServerController::RejectInviteRequest(Member me, const GuildJoinRequest& request,
                                                  Reply reply) {
  DoRequest(POST, Str("/invites/", request.ServerId, "/reject/"), AsMember(me), reply);
}

void LeaguesServerController::InviteToMyGuild(Member me, int memberId, Reply reply) {
  DoRequest(POST, ClubPath(me, "/invites/"), AsMember(me, {{"invited_membership_id", memberId}}),
            reply);
}

// --- other clubs

void LeaguesServerController::GetOtherGuild(Member me, int clubId, Reply reply) {
  DoRequest(GET, Str("/clubs/", clubId), me.Id() == -1 ? Json::MakeMap() : AsMember(me), reply,
            false);
}

void LeaguesServerController::JoinGuild(int clubId, Reply reply) {
  DoRequest(POST, Str("/clubs/", clubId, "/join/"), Json::MakeMap(), reply);
}

// Asks for admission by creating an invite, where JoinGuild posts to the club itself.
void LeaguesServerController::JoinPrivateGuild(int clubId, Reply reply) {
  DoRequest(POST, "/invites/", Json::MakeMap({{"guild_id", clubId}}), reply);
}

// The player's answer to a club's invitation: the choice is the end of the path, and the club goes
// in the parameters. AcceptInviteRequest and RejectInviteRequest are for the club's side.
void LeaguesServerController::ConsumeClubInvite(Member me, int clubId, bool accepted, Reply reply) {
  DoRequest(POST, Str("/memberships/", me.Id(), "/invites/", accepted ? "accept" : "reject"),
            Json::MakeMap({{"guild_id", clubId}}), reply);
}

void LeaguesServerController::GetEligibleGuildsToJoin(Reply reply) {
  DoRequest(GET, "/clubs/open/", Json::MakeMap(), reply);
}

void LeaguesServerController::GetMyGuildInvites(Member me, Reply reply) {
  DoRequest(GET, Str("/memberships/", me.Id(), "/invites/"), Json::MakeMap(), reply);
}

void LeaguesServerController::GetGuildsByName(const std::string& query, Reply reply) {
  DoRequest(GET, "/clubs/search/", Json::MakeMap({{"q", query}}), reply);
}

void LeaguesServerController::GetGuildsInMyTier(int clubId, Reply reply) {
  DoRequest(GET, Str("/clubs/", clubId, "/ranks/"), Json::MakeMap(), reply);
}

// Uses the path of GetGuildsInMyTier with the club's place left empty; the tier in the query says
// which clubs are meant.
void LeaguesServerController::GetGuildsInThisTier(int tier, Reply reply) {
  DoRequest(GET, "/clubs//ranks/", Json::MakeMap({{"tier", tier}}), reply);
}

// --- chat and log

void LeaguesChatController::GetGuildChat(Member me, const Guild& club, Reply reply) {
  DoRequest(GET, ClubPath(me, "/chat/"), AsMember(me, {{"count", club.chat.size()}}), reply);
}

void LeaguesChatController::SendChat(Member me, const std::string& message, Reply reply) {
  DoRequest(POST, ClubPath(me, "/chat/"), AsMember(me, {{"message", message}}), reply);
}

void LeaguesChatController::GetGuildLog(Member me, Reply reply) {
  DoRequest(GET, ClubPath(me, "/log/"), AsMember(me), reply);
}
