/*
 * Lists the keys under which clubs and members travel as JSON, and keeps a club's levels, ranks,
 * members, join requests and chat. EncodableModel works through the key tables to encode, decode
 * and merge. What isn't in them, such as the members and the pending requests, comes in through
 * AddMember and the Merge methods here. Levels are looked up in the tables of LeaguesEconomy.
 */
#include "game/leagues/model/Guild.h"

#include <tuple>

#include "game/leagues/model/LeaguesEconomy.h"

const GuildMember::Keys& GuildMember::KeyedFields() {
  using M = GuildMember;
  // Built at the first call and then shared. A field without an entry here is neither sent, read
  // nor merged. No entry has a second name, so the preferences use the server's keys.
  static const Keys keys{{&M::name, "name"},
                         {&M::avatarId, "avatar"},
                         {&M::vipLevel, "vip"},
                         {&M::leaguePoints, "points"},
                         {&M::GuildMaster, "leader"},
                         {&M::Officer, "co_leader"},
                         {&M::GuildMemberId, "id"},
                         {&M::FacebookId, "fbid"},
                         {&M::contributedAt, "contributed_at"},
                         {&M::leagueCoins, "coins"},
                         {&M::eventCoins, "event_coins"},
                         {&M::GuildServerId, "guild_id"},
                         {&M::PendingGuildRequestId, "pending"},
                         {&M::donationsEnabled, "donations_enabled"},
                         {&M::mvp, "mvp"},
                         {&M::mvpReward, "mvp_rew"},
                         {&M::firstClubJoinedAt, "first_club_joined_at"},
                         {&M::proSubscriptionCount, "pro_subscription_count"},
                         {&M::UseFacebook, "use_fb"},
                         {&M::isProMembershipActive, "pro_active"},
                         {&M::hasCollectedProRewardToday, "pro_coll_day"},
                         {&M::proMembershipExpireTimestamp, "pro_expire_at"},
                         {&M::proMembershipLevel, "pro_level"}};
  return keys;
}

const Guild::Keys& Guild::KeyedFields() {
  // A key may stand here only once, since encoding throws at a second one.
  static const Keys keys{{&Guild::Name, "name"},
                         {&Guild::AvatarId, "avatar"},
                         {&Guild::Motto, "motto"},
                         {&Guild::tier, "tier"},
                         {&Guild::group, "group"},
                         {&Guild::rank, "rank"},
                         {&Guild::maximumMembers, "max_members"},
                         {&Guild::InviteRequired, "private"},
                         {&Guild::requiredVIPLevel, "vip_req"},
                         {&Guild::ServerId, "id"},
                         {&Guild::MemberCount, "member_count"},
                         {&Guild::LeaguePoints, "points"},
                         {&Guild::LeagueContributedCoins, "coins"},
                         {&Guild::TotalRewardedCoins, "total_coins"},
                         {&Guild::TotalPoints, "total_points"},
                         {&Guild::EventPoints, "event_points"},
                         {&Guild::TotalLeagues, "total_leagues"},
                         {&Guild::guildLevel, "level"},
                         {&Guild::ActiveMemberCount, "active_members"}};
  return keys;
}

GuildRef Guild::Create(std::string name, int icon, std::string motto, GuildMemberRef leader,
                       bool requiresInvite, int vipLevel) {
  // A local record without an id from the server. The leader is held as guildMaster but isn't
  // added to the members here.
  auto club = std::make_shared<Guild>();
  club->Name = PlainText(std::move(name));
  club->AvatarId = icon;
  club->Motto = PlainText(std::move(motto));
  club->InviteRequired = requiresInvite;
  club->requiredVIPLevel = vipLevel;
  // Set on the caller's own record, and before the move, which leaves the reference empty.
  leader->GuildMaster = true;
  club->guildMaster = std::move(leader);
  return club;
}

GuildLevel Guild::Level() const { return LeaguesEconomy::GetCurrentLevel(guildLevel); }
GuildLevel Guild::NextLevel() const { return LeaguesEconomy::GetNextLevel(guildLevel); }

// Adds up the coins that the first levels of the table require, as many as currentLevel says. If
// the table starts with 0, 100 and 250, level 2 gives 0 + 100 = 100. A level of 0 or less gives
// nothing, and one beyond the table gives the sum of it all.
Decimal Guild::ProgressThisLevel(int currentLevel) {
  Decimal coins;
  for (const GuildLevel& level : LeaguesEconomy::Numbers().GuildLevels) {
    if (currentLevel-- > 0) coins += level.RequiredCoinSupport;
  }
  return coins;
}

int Guild::GetRankInGuildById(int memberId) const {
  // A copy, so that sorting doesn't disturb the order of the club's own list.
  std::vector<GuildMemberRef> ranked = members.All();
  // The highest points come first, and coins decide between equal points: members with 50 points
  // and 10 coins, 50 and 30, and 20 and 99 rank 2, 1 and 3. Full ties keep the order of the list
  // but still get different ranks.
  std::ranges::stable_sort(ranked, std::greater(), [](const GuildMemberRef& member) {
    return std::tuple(member->leaguePoints, member->GetLeagueCoins());
  });
  auto found = std::ranges::find(ranked, memberId, &GuildMember::Id);
  // 0 means that the member isn't in this club; real ranks start at 1.
  return found == ranked.end() ? 0 : static_cast<int>(found - ranked.begin()) + 1;
}

void Guild::AddMember(const GuildMemberRef& member) {
  const GuildMemberRef held = members.Add(member);
  // Takes the record that Add returns rather than the one passed in, so guildMaster refers to what
  // the list holds.
  if (held && held->GuildMaster) guildMaster = held;
}

// Replaces all pending requests, in spite of its name. A request whose sender can't be read is
// left out.
void Guild::MergeInvites(const Json& list) {
  pendingRequests.clear();
  for (const Json& request : list.Items()) {
    if (GuildMemberRef sender = GuildMembers::Read(request["membership"])) {
      // The two ids differ in kind: the first is this club's, the second the request's own, by
      // which RemoveInvite finds it.
      pendingRequests.push_back({sender, ServerId, request["id"].AsInt()});
    }
  }
}

void Guild::RemoveInvite(const GuildJoinRequest& request) {
  // The id is copied into the lambda because the request passed in may itself be an element of
  // this list, which erasing moves about.
  std::erase_if(pendingRequests,
                [id = request.ServerId](const GuildJoinRequest& r) { return r.ServerId == id; });
}

static void ReplaceLines(Conversation& lines, const Json& list) {
  // Without a list the old lines stay, while an empty list clears them.
  if (!list.IsList()) return;
  lines.clear();
  for (const Json& line : list.Items()) {
    // Entries that aren't text are skipped.
    if (line.IsText()) lines.emplace_back(line.AsText());
  }
}

void Guild::MergeChat(const Json& list) { ReplaceLines(chat, list); }
void Guild::MergeLog(const Json& list) { ReplaceLines(log, list); }
