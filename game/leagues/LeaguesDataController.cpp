#include "game/leagues/LeaguesDataController.h"

#include "core/Log.h"
#include "core/Text.h"
#include "core/Utf8.h"
#include "game/app/logs/D.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/leagues/LeaguesManager.h"
#include "game/leagues/LeaguesSlots.h"
#include "game/leagues/LeaguesTracker.h"
#include "game/leagues/model/LeaguesEconomy.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/VipHandler.h"
#include "game/sync/ThisServer.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(LeaguesDataController, Component)

using Controller = LeaguesServerController;
static constexpr const char* kUnpaidSeason = "league_season_unpaid";          // a server's
static constexpr const char* kMvpPerkKey = "league_mvp_perk_minutes";         // until it is granted
static constexpr const char* kFirstClubPaidKey = "league_first_reward_paid";  // by any server

void LeaguesDataController::OnCreated() {
  dummyProfile = std::make_shared<GuildMember>();
  dummyProfile->GuildMemberId = dummyProfile->GuildServerId = -1;
  ReadSeason(Json::Parse(Preferences::GetText(ThisServer::Key(kUnpaidSeason), "{}")));
}

// --- what is known

GuildMemberRef LeaguesDataController::MyProfile() const {
  GuildMemberRef me = MyId == -1 ? nullptr : knownMembers.Find(MyId);
  return me ? me : dummyProfile;
}

GuildRef LeaguesDataController::GetGuild(int id) const {
  for (const Guilds* clubs : {&knownGuilds, &rankedGuilds, &rankedGuildsInTier, &myGuildInvites}) {
    if (GuildRef club = clubs->Find(id)) return club;
  }
  return nullptr;
}

LeaguesDataController::GuildList LeaguesDataController::GetKnownGuildsByName(
    std::string_view query) const {
  GuildList clubs = knownGuilds.All();
  std::erase_if(clubs, [start = ToLowerUtf8(query)](const GuildRef& club) {
    return !ToLowerUtf8(club->Name.Raw()).starts_with(start);
  });
  return clubs;
}

GuildRef LeaguesDataController::DecodeAndAddOrMergeGuild(const Json& object) {
  return knownGuilds.Add(Guilds::Read(object));
}

static int Known(const char* name, int fallback = 0) {
  return Preferences::GetInt(ThisServer::Key(name), fallback);
}
static void SetKnown(const char* name, int value) {
  Preferences::Set(ThisServer::Key(name), value);
}

int LeaguesDataController::Pref_GuildId() { return Known("guild_id", -1); }
bool LeaguesDataController::IsMaster() { return Known("is_master") == 1; }
bool LeaguesDataController::IsOfficer() { return Known("is_officer") == 1; }
bool LeaguesDataController::Pref_HasSeenProRenewal() { return Known("saw_pro_renew") == 1; }
void LeaguesDataController::SetPref_GuildId(int id) { SetKnown("guild_id", id); }
void LeaguesDataController::SetIsMaster(bool is) { SetKnown("is_master", is); }
void LeaguesDataController::SetIsOfficer(bool is) { SetKnown("is_officer", is); }
void LeaguesDataController::SetPref_HasSeenProRenewal(bool has) { SetKnown("saw_pro_renew", has); }

// --- every answer

// The server repeats results until a request says that they were taken. Two answers that crossed
// bring the same ones: then this is false.
static bool TakeNews(const Json& news) {
  if (!news.IsMap()) return true;
  if (news["after"].AsText() != Preferences::GetText(Controller::NewsTakenKey())) return false;
  Preferences::Set(Controller::NewsTakenKey(), news["last"].AsText());
  Preferences::Save();
  return true;
}

void LeaguesDataController::DataFilter(const Json& answer) {
  if (!TakeNews(answer["news"])) {
    Json rest = answer;
    for (const char* key :
         {"news", "season_rewards", "season_ranks", "mvp_ranks", "event_rewards"}) {
      rest.Remove(key);
    }
    return DataFilter(rest);
  }
  LeaguesManager* manager = LeaguesManager::Instance();
  FirstGuild = answer["first_guild"].AsBool(FirstGuild);
  HasCollectedFirstGuildReward = answer["first_rew"].AsBool(HasCollectedFirstGuildReward);
  manager->IsInSeasonRollover = answer["rolling"].AsBool(manager->IsInSeasonRollover);

  // One that is still unpaid adds to the next.
  const Decimal unpaid = SeasonRewardAmount;
  ReadSeason(answer);
  if (answer["season_rewards"].Has("reward")) {
    SeasonRewardAmount += unpaid;
    Json season = Json::MakeMap();
    for (const char* key : {"season_rewards", "season_ranks", "mvp_ranks"}) {
      season.Set(key, answer[key]);
    }
    const Json total = Json::MakeMap({{"reward", SeasonRewardAmount.ToText()}});
    season.Merge(Json::MakeMap({{"season_rewards", total}}));
    Preferences::Set(ThisServer::Key(kUnpaidSeason), season.Write());
    Preferences::Save();
  }
  if (answer["season_ranks"].IsList()) {
    manager->OnGuildStatusChanged(LeaguesManager::GuildStateChange::seasonRollover);
  }

  if (answer.Has("myself")) ReadMyself(answer);
  if (answer["first_rew"].AsBool()) Preferences::Set(kFirstClubPaidKey, 1);
  if (Preferences::GetInt(kFirstClubPaidKey) > 0) {
    FirstGuild = false;
    HasCollectedFirstGuildReward = true;
  }
  LeaguesManager::EVENTS_API()->ProcessServerCall(answer);
}

void LeaguesDataController::ReadSeason(const Json& answer) {
  const Json& result = answer["season_rewards"];
  if (result.Has("reward")) SeasonRewardAmount = std::max<Decimal>(result["reward"].AsDecimal(), 0);
  SeasonPromotion = result["promoted"].AsBool(SeasonPromotion);
  SeasonDemotion = result["demoted"].AsBool(SeasonDemotion);
  LastSeasonRank = result["last_rank"].AsInt(LastSeasonRank);
  LastSeasonTier = result["last_tier"].AsInt(LastSeasonTier);
  if (answer["season_ranks"].IsList()) {
    Guilds ranking;
    ranking.Update(answer["season_ranks"]);
    LastSeasonGuildRanking = ranking.All();
  }
  if (answer["mvp_ranks"].IsList()) {
    SeasonMvpMembers.Clear();
    SeasonMvpMembers.Update(answer["mvp_ranks"]);
  }
}

void LeaguesDataController::ReadMyself(const Json& answer) {
  const GuildMemberRef me = GuildMembers::Read(answer["myself"]);
  if (!me) return;
  isMembershipInDoubt = false;
  if (answer["data_flush"].AsBool()) {
    if (Logger::Leagues) Log::Warning("|Flush Leagues Data| " + answer.WritePretty());
    knownMembers.Clear();
    for (Guilds* clubs : {&knownGuilds, &rankedGuilds, &rankedGuildsInTier, &eligibleGuilds}) {
      clubs->Clear();
    }
  }
  if (MyId != -1 && !MyProfile()->isProMembershipActive && me->isProMembershipActive) {
    if (MyProfile()->proSubscriptionCount >= 1) TrackerManager::track("subscription_purchase");
    LeaguesManager::Instance()->OnProMembershipStatusChanged(true);
  }
  const bool isFirstAnswer = MyId == -1;
  MyId = me->Id();
  knownMembers.Add(me);
  if (GuildRef club = MyGuild()) club->AddMember(MyProfile());
  if (isFirstAnswer) SettleProReward();
}

LeagueReply LeaguesDataController::ReplyOf(Done done, Answered answered,
                                           std::function<void()> undo) {
  if (done) LeaguesScreenSlots::TellOfNextFailure();
  return {[done, answered](const Json& answer) {
            if (answered) answered(answer);
            if (done) done(true);
          },
          [done, undo] {
            if (undo) {
              undo();
              LeaguesManager::NOTIFY_API()->Notify(kLeaguesDataUpdate);
            }
            if (done) done(false);
          }};
}

// --- payments

LeagueReply LeaguesDataController::PaidReply(const Decimal& credits, const std::string& source,
                                             const Done& done, const Answered& answered,
                                             const std::function<void()>& undo) {
  const std::string payment = payments_.Begin(credits, source);
  LeagueReply reply = ReplyOf(done, answered, undo);
  reply.payment = payment;
  reply.answered = [this, payment, next = reply.answered](const Json& answer) {
    payments_.End(payment, true);
    next(answer);
  };
  reply.failed = [this, payment, reply] { AskAfter(payment, reply); };
  return reply;
}

void LeaguesDataController::AskAfter(const std::string& payment, const LeagueReply& reply) {
  auto told = [this, payment, reply](const Json& answer) {
    if (answer["done"].AsBool()) return reply.answered(answer);
    payments_.End(payment, false);
    reply.failed();
  };
  auto stillUnknown = [this, payment, reply] {
    payments_.Leave(payment);
    reply.failed();
  };
  LeaguesManager::API()->AskAfterPayment(payment, {told, stillUnknown});
}

void LeaguesDataController::SettlePayments() {
  for (const std::string& payment : payments_.TakeUnanswered()) {
    auto happened = [this, payment](const Json& answer) {
      payments_.End(payment, true);
      if (answer.Has("guild")) DecodeAndAddOrMergeGuild(answer["guild"]);
    };
    AskAfter(payment, {happened, [] {}});
  }
}

bool LeaguesDataController::Refuses(bool refused, const Done& done) {
  if (refused && done) done(false);
  return refused;
}

// --- the player

void LeaguesDataController::UpdateMyProfileInfo() {
  const GuildMemberRef me = MyProfile();
  if (me->Id() <= 0) return;
  me->vipLevel = VipHandler::GetActualVIPLevel();  // clubs ask for it at the door
  LeaguesSocialSlots::CopyMyProfile(*me);          // it may have come before the membership
  LeaguesManager::API()->UpdateUserInfo(*me, HasCollectedFirstGuildReward, {});
}

void LeaguesDataController::ResetMembership(const std::string& fields) {
  if (MyId == -1) return;
  if (fields.empty()) Preferences::Remove(kFirstClubPaidKey);
  LeaguesManager::API()->ResetMembership(*MyProfile(), fields, {});
}

void LeaguesDataController::ContributePoints(int points) {
  if (!MyGuild()) return;
  LeaguesManager::API()->ContributePoints(*MyProfile(), points, {[points](const Json&) {
    LeaguesTracker::AddLeaguePointsContributionFromSlots(points);
  }});
}

void LeaguesDataController::ContributeCoins(const Decimal& coins, Done done) {
  const Decimal credits = LeaguesEconomy::GetCreditsForCoinsMultiplier(coins);
  if (Refuses(!MyGuild() || isSpending_ || credits > Player::Instance().credits(), done)) return;
  isSpending_ = true;
  auto accepted = [this, credits](const Json& answer) {
    isSpending_ = false;
    DecodeAndAddOrMergeGuild(answer["guild"]);
    LeaguesTracker::AddDirectCreditContribution(credits);
  };
  LeaguesManager::API()->ContributeCoins(*MyProfile(), coins,
                                         PaidReply(-credits, "league_coins_contribution", done,
                                                   accepted, [this] { isSpending_ = false; }));
}

void LeaguesDataController::ContributeCoinsToEvent(const std::string& machine,
                                                   const Decimal& multiplier,
                                                   const Decimal& trackedWinnings) {
  auto counted = [trackedWinnings](const Json& answer) {
    SlotsGameSessionEventTracker::AccumulateEventContribution(trackedWinnings,
                                                              answer["event"]["stage"].AsInt());
  };
  LeaguesManager::EVENTS_API()->ContributeCoinsToEvent(*MyProfile(), machine, multiplier,
                                                       {counted});
}

void LeaguesDataController::GetEvents() {
  if (MyId != -1) LeaguesManager::EVENTS_API()->GetEvents(*MyProfile(), {});
}

// --- chat and log; an answer goes to the club that was asked, whichever is the player's by then

void LeaguesDataController::GetGuildChat() {
  const GuildRef club = MyGuild();
  if (!club) return;
  auto heard = [club](const Json& answer) { club->MergeChat(answer["chat"]); };
  LeaguesManager::CHAT_API()->GetGuildChat(*MyProfile(), *club, {heard});
}

void LeaguesDataController::SendChatMessage(const std::string& message, Done done) {
  const GuildRef club = MyGuild();
  if (Refuses(!club, done)) return;
  auto said = [club](const Json& answer) {
    club->MergeChat(answer["chat"]);
    LeaguesTracker::AddToChatMessageCount();
  };
  LeaguesManager::CHAT_API()->SendChat(*MyProfile(), message, ReplyOf(done, said));
}

void LeaguesDataController::GetGuildLog() {
  const GuildRef club = MyGuild();
  if (!club) return;
  auto read = [club](const Json& answer) { club->MergeLog(answer["log"]); };
  LeaguesManager::CHAT_API()->GetGuildLog(*MyProfile(), {read});
}

// --- rewards; the balance and the mark go to disk in one write

Decimal LeaguesDataController::CollectSeasonReward(const std::string& source) {
  const Decimal credits = LeaguesEconomy::GetCreditsForCoinsMultiplier(SeasonRewardAmount);
  if (credits.IsZero()) return 0;
  LeaguesTracker::TrackSeasonRollover();
  ForfeitSeasonReward();
  if (GuildMemberRef me = SeasonMvpMembers.Find(MyId); me && me->mvp) {
    Preferences::Set(kMvpPerkKey, (me->mvpReward * 24 * 60).ToInt());
  }
  Player::Instance().AddCredits(credits, source);
  Preferences::Save();
  return credits;
}

void LeaguesDataController::ForfeitSeasonReward() {
  SeasonRewardAmount = 0;
  Preferences::Remove(ThisServer::Key(kUnpaidSeason));
}

void LeaguesDataController::CollectMvpPerk() {
  const int minutes = Preferences::GetInt(kMvpPerkKey);
  if (minutes <= 0) return;
  Preferences::Remove(kMvpPerkKey);
  TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost, minutes);
  Preferences::Save();
}

Decimal LeaguesDataController::CollectFirstGuildReward() {
  if (!FirstGuild && HasCollectedFirstGuildReward) return 0;
  FirstGuild = false;
  HasCollectedFirstGuildReward = true;
  const Decimal credits = LeaguesEconomy::Numbers().FirstGuildBonus;
  Preferences::Set(kFirstClubPaidKey, 1);
  Player::Instance().AddCredits(credits, Events::LEAGUES_FIRST_JOIN_REWARD);
  Preferences::Save();
  UpdateMyProfileInfo();
  return credits;
}
