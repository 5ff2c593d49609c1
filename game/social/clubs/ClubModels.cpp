/*
 * Turns the server's JSON into clubs, members, wall posts and challenges. ClubInfo builds its
 * member list through RankedMembers, which loads, filters, sorts and numbers the members, then
 * picks the player out of it and derives yesterday's best from the same objects. Challenge uses
 * the same helper for both sides, but keeps the blocked players.
 */
#include "game/social/clubs/ClubModels.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/data/JsonDictionary.h"
#include "game/social/graph/SocialManager.h"

static constexpr int kMostTopMembers = 10;

void ClubMember::LoadData(const JsonDictionary& data) {
  // Has to run first, because the flag me that is tested below belongs to the base class.
  PlayerMember::LoadData(data);
  contribution = data.getDecimal("contribution");
  prevContribution = data.getInt("previous_contribution");
  if (!me) return;
  mvpBonus = data.getDecimal("mvp_bonus");
  prevMvpBonus = data.getDecimal("previous_mvp_bonus");
  prevRank = data.getInt("previous_rank");
}

void ClubWallPost::LoadData(const JsonDictionary& data) {
  memberId = data.getString("poster");
  name = PlainText(data.getString("name", "unknown"));
  message = PlainText(data.getString("message"));
  timestamp = data.getDecimal("timestamp");
}

// Both comparisons must stay strict: with >= two equal members would each come before the other,
// which sorting doesn't allow.
bool ClubInfo::SortByHighestContribution(const std::shared_ptr<ClubMember>& a,
                                         const std::shared_ptr<ClubMember>& b) {
  return a->contribution > b->contribution;
}

bool ClubInfo::SortByPrevContribution(const std::shared_ptr<ClubMember>& a,
                                      const std::shared_ptr<ClubMember>& b) {
  return a->prevContribution > b->prevContribution;
}

static ClubMembers RankedMembers(const Json& list, bool showsBlocked) {
  ClubMembers members;
  for (const Json& object : list.Items()) {
    auto member = std::make_shared<ClubMember>();
    member->LoadData(object);
    // Skipped before the ranks are given, so a blocked player leaves no gap: of four members with
    // one blocked, the others get 1 to 3.
    if (!showsBlocked && SocialManager::Instance()->IsBlockedPlayer(member->MemberId())) continue;
    members.push_back(member);
  }
  std::ranges::stable_sort(members, ClubInfo::SortByHighestContribution);
  int rank = 0;
  for (const auto& member : members) member->rank = ++rank;
  return members;
}

ClubInfo::ClubInfo(const Json& answer, bool isUserClub) : isUserClub(isUserClub) {
  const JsonDictionary club(answer);
  name = PlainText(club.getString("name"));
  publicId = club.getString("public_id");
  score = club.getDecimal("score");
  prevScore = club.getDecimal("previous_score");
  rank = club.getInt("leaderboard_rank");
  vacancies = club.getInt("vacancies");
  membersCountIncludingHackers = club.getInt("members_count");
  if (!answer.Has("members")) return;

  Json posts = answer["club_posts"];  // the server lists the oldest first
  if (posts.IsList()) std::ranges::reverse(posts.EditItems());
  wallPosts = SocialManager::Instance()->ProcessMemberList<ClubWallPost>(posts);

  members = RankedMembers(answer["members"], false);
  const auto mine = std::ranges::find(members, true, &ClubMember::me);
  // In another's club topPrevoiusDay stays empty, too.
  if (mine == members.end()) return;
  userMemberInfo = *mine;
  // Copies the pointers, not the members, so rank is still today's, and ClubManager can find the
  // player here by comparing pointers.
  topPrevoiusDay = members;
  std::ranges::stable_sort(topPrevoiusDay, SortByPrevContribution);
  if (topPrevoiusDay.size() > kMostTopMembers) topPrevoiusDay.resize(kMostTopMembers);
}

// The type is matched in upper case, and an unknown one becomes CLUB_POINTS.
Challenge::Challenge(const Json& object)
    : challengeType(ParseEnum<ClubChallengeType>(ToUpper(object["type"].AsText()))
                        .value_or(ClubChallengeType::CLUB_POINTS)),
      clubScore(object["my_club"]["score"].AsDecimal()),
      oppoClubScore(object["other_club"]["score"].AsDecimal()),
      oppoClubPublicId(object["other_club"]["public_id"].AsText()),
      oppoClubName(object["other_club"]["name"].AsText()),
      challengeContributors(RankedMembers(object["my_club"]["leaderboard"], true)),
      oppoChallengeContributors(RankedMembers(object["other_club"]["leaderboard"], true)) {}

// Only the exact text "True" reads as a win.
ChallengerResult::ChallengerResult(const Json& object)
    : win(object["winner"].AsText() == "True"),
      oppoClubName(object["opponent"].AsText()),
      reward(object["reward"].AsDecimal()) {}
