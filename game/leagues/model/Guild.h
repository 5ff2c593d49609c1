#pragma once
// Clubs ("guilds") and their members, as the league server describes them. Records are shared and
// refreshed in place, so a screen may keep one and redraw from it. Coins are counted in the
// cheapest credit pack (LeaguesEconomy turns them into credits), times in Unix seconds.
#include <algorithm>

#include "core/DateTime.h"
#include "core/Enum.h"
#include "game/leagues/model/EncodableModel.h"

NAMED_ENUM(GuildTier, Master_I = 1, Diamond_I, Platinum_I, Gold_I, Gold_II, Gold_III, Silver_I,
           Silver_II, Silver_III, Bronze_I, Bronze_II, Bronze_III, Bronze_IV, Bronze_V, Bronze_VI)

struct GuildLevel;

// Records by id, in the order in which they came.
template <class Model>
class RecordsById {
 public:
  using Record = std::shared_ptr<Model>;

  const std::vector<Record>& All() const { return records_; }
  Record Find(int id) const {
    auto found = std::ranges::find(records_, id, &Model::Id);
    return found == records_.end() ? nullptr : *found;
  }
  // Merges into the one that is held under its id, and returns that. None is ignored.
  Record Add(const Record& record) {
    if (!record) return nullptr;
    Record held = Find(record->Id());
    if (!held) return records_.emplace_back(record);
    held->Merge(*record);
    return held;
  }
  // Removes nothing, and skips what is malformed.
  void Update(const Json& list, int excludeId = -1) {
    for (const Json& object : list.Items()) {
      if (excludeId == -1 || object["id"] != excludeId) Add(Read(object));
    }
  }
  void Remove(int id) {
    std::erase_if(records_, [id](const Record& record) { return record->Id() == id; });
  }
  void Clear() { records_.clear(); }

  static Record Read(const Json& object) {  // none without an id
    Record record = Model::From(object);
    return object["id"].IsNone() ? nullptr : record;
  }

 private:
  std::vector<Record> records_;
};

struct GuildMember : EncodableModel<GuildMember> {
  static const Keys& KeyedFields();
  int Id() const { return GuildMemberId; }
  Decimal GetLeagueCoins() const { return Decimal::ParseOr(leagueCoins, 0); }
  DateTime GetContributedAt() const { return DateTime::FromUnix(contributedAt.ToDouble()); }
  DateTime GetFirstClubJoinedAt() const { return DateTime::FromUnix(firstClubJoinedAt.ToDouble()); }
  std::string ToString() const { return "[GuildMember: " + Encode().Write() + "]"; }

  PlainText name;
  int avatarId = 0, vipLevel = 0;
  Decimal leaguePoints;                       // of this season, with the pro bonus
  bool GuildMaster = false, Officer = false;  // leader, co-leader
  int GuildMemberId = 0;
  std::string FacebookId;
  Decimal contributedAt;  // as all its times, Unix seconds, which outgrow an int in 2038
  std::string leagueCoins, eventCoins;
  int GuildServerId = 0;          // -1: in no club
  int PendingGuildRequestId = 0;  // the club that was asked to let them in
  bool donationsEnabled = false, mvp = false;
  Decimal mvpReward;  // days
  Decimal firstClubJoinedAt;
  int proSubscriptionCount = -1;
  bool UseFacebook = false, isProMembershipActive = false, hasCollectedProRewardToday = false;
  Decimal proMembershipExpireTimestamp;
  int proMembershipLevel = -1;
};
using GuildMemberRef = std::shared_ptr<GuildMember>;
using GuildMembers = RecordsById<GuildMember>;

// Answered by LeaguesDataController::AcceptGuildRequest and RejectGuildRequest.
struct GuildJoinRequest {
  GuildMemberRef sender;
  int requestedGuild = -1;
  int ServerId = 0;
};

using Conversation = std::vector<PlainText>;  // the oldest first; a chat line is "name: message"

struct Guild : EncodableModel<Guild> {
  static const Keys& KeyedFields();
  static std::shared_ptr<Guild> Create(std::string name, int icon, std::string motto,
                                       GuildMemberRef leader, bool requiresInvite, int vipLevel);
  int Id() const { return ServerId; }
  std::string ToString() const { return "[Guild: " + Encode().Write() + "]"; }

  Decimal GetLeagueContributedCoins() const { return Decimal::ParseOr(LeagueContributedCoins, 0); }
  Decimal GetTotalRewardedCoins() const { return Decimal::ParseOr(TotalRewardedCoins, 0); }
  GuildLevel Level() const;
  GuildLevel NextLevel() const;
  static Decimal ProgressThisLevel(int currentLevel);  // the coins that it takes to get there

  // The members are known after LeaguesDataController::GetGuildAndMembers.
  std::vector<GuildMemberRef> GetMembers() const { return members.All(); }
  int GetRankInGuildById(int memberId) const;  // from 1; 0 for a stranger
  void AddMember(const GuildMemberRef& member);
  void RemoveMember(const GuildMember& member) { members.Remove(member.Id()); }

  void MergeInvites(const Json& list);  // these three replace what is held
  void MergeChat(const Json& list);
  void MergeLog(const Json& list);
  void RemoveInvite(const GuildJoinRequest& request);

  PlainText Name;
  int AvatarId = 0;
  PlainText Motto;
  int tier = static_cast<int>(GuildTier::Bronze_VI);
  int group = 0, rank = 0, maximumMembers = 0;
  bool InviteRequired = false;
  int requiredVIPLevel = 0, ServerId = 0, MemberCount = 0;
  Decimal LeaguePoints;
  std::string LeagueContributedCoins, TotalRewardedCoins;
  Decimal TotalPoints;
  int EventPoints = 0, TotalLeagues = 0, guildLevel = 1, ActiveMemberCount = 0;

  // --- not keyed
  GuildMemberRef guildMaster;
  GuildMembers members;
  std::vector<GuildJoinRequest> pendingRequests;  // told to the leader and co-leaders
  Conversation chat, log;
};
using GuildRef = std::shared_ptr<Guild>;
using Guilds = RecordsById<Guild>;
