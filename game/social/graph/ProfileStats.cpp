#include "game/social/graph/ProfileStats.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/social/graph/SocialManager.h"
#include "game/sync/ThisServer.h"
#include "game/tracking/EventCalculators.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

static std::string StatsKey() { return ThisServer::Key("PROFILE_STATS_DATA"); }
static constexpr const char* WALL_POST_CHECK_DATE = "wall_post_check_date";

bool ProfileStats::Tally::Notice(const std::string& id) {
  if (std::ranges::count(seen, id)) return false;
  if (!std::ranges::count(fresh, id)) fresh.push_back(id);
  return true;
}

void ProfileStats::Tally::See(const std::string& id) {
  std::erase(fresh, id);
  if (!std::ranges::count(seen, id)) seen.push_back(id);
}

void ProfileStats::LoadLocalStats() {
  const Json stored = Json::Parse(Preferences::GetText(StatsKey(), "{}"));
  auto ToStringList = [&stored](const char* key) {
    std::vector<std::string> ids;
    for (const Json& id : stored[key].Items()) ids.push_back(id.AsText());
    return ids;
  };
  friends.seen = ToStringList("friends");
  followers.seen = ToStringList("followers");
  wallposts.seen = ToStringList("wallposts");
}

void ProfileStats::SaveLocalStats() const {
  auto seen = [](const Tally& tally) { return Json::List(tally.seen.begin(), tally.seen.end()); };
  const Json stored = Json::MakeMap(
      {{"friends", seen(friends)}, {"followers", seen(followers)}, {"wallposts", seen(wallposts)}});
  Preferences::Set(StatsKey(), stored.Write());
  Preferences::Save();
}

void ProfileStats::ClearStats() {
  friends.seen = followers.seen = wallposts.seen = {};
  Preferences::Remove(StatsKey());
}

void ProfileStats::UpdatePlayerStats() {
  const SocialManager* social = SocialManager::IfMade();
  const auto profile = social ? social->GetCachedProfile(PlayerMember::kMe) : nullptr;
  if (!profile) return;
  friends.fresh = followers.fresh = wallposts.fresh = {};

  const DateTime since = WallPostCheckDate(), now = GameClock::UtcNow();
  int received = 0;
  for (const auto& post : profile->wallPosts) {
    received += post->Posted() >= since && post->Posted() <= now;
    post->isNew |= wallposts.Notice(Str(post->timestamp));
  }
  SetWallPostCheckDate(now);
  DailyAverageAggregateCalculator(Events::AVERAGE_WALL_POSTS_RECEIVED_PER_DAY).Calculate(received);

  for (const auto& member : profile->followers()) {
    member->isNew |= followers.Notice(member->MemberId());
  }
  for (const auto& member : profile->friends()) {
    member->isNew |= friends.Notice(member->MemberId());
    followers.See(member->MemberId());  // a friend who becomes a mere follower is no news
  }
  std::erase_if(friends.seen, [&](const std::string& id) { return !profile->IsFriend(id); });
}

void ProfileStats::MarkAsSeen(PlayerMemberType type, const std::string& id) {
  if (type == PlayerMemberType::WALLPOSTS) wallposts.See(id);
  if (type == PlayerMemberType::FRIENDS) friends.See(id);
  if (type == PlayerMemberType::FOLLOWERS) followers.See(id);
}

DateTime ProfileStats::WallPostCheckDate() {
  if (wallPostCheckDate == DateTime()) {
    const auto stored = DateTime::Parse(Preferences::GetText(WALL_POST_CHECK_DATE));
    SetWallPostCheckDate(std::max(stored.value_or(DateTime()), GameClock::UtcNow().Date()));
  }
  return wallPostCheckDate;
}

void ProfileStats::SetWallPostCheckDate(DateTime utc) {
  wallPostCheckDate = utc;
  Preferences::Set(WALL_POST_CHECK_DATE, utc.ToText());
}
