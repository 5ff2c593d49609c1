// What the floors below ask of the social graph. None of it wakes the manager for a player who has
// no profile there.
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/tournaments/release/ReleaseEvent.h"
#include "game/tracking/UserProperties.h"
#include "runtime/Preferences.h"

// Answers other parts' questions from the player's own cached social profile. OwnSocialProfile
// looks only at a manager that already exists and gives null without one or without a cached
// profile, so each caller handles that case.
static std::shared_ptr<PlayerProfile> OwnSocialProfile() {
  const SocialManager* social = SocialManager::IfMade();
  return social ? social->GetCachedProfile(PlayerMember::kMe) : nullptr;
}

FILL_SLOTS {
  AchievementSocialSlots::LevelOfMyProfile = []() -> std::optional<int> {
    const auto own = OwnSocialProfile();
    return own ? std::optional(own->AchievementLevel) : std::nullopt;
  };
  AchievementSocialSlots::ResetPlayer = [](const std::string& field) {
    // The reset goes through Instance instead of IfMade, so this stored key is checked first.
    if (!Preferences::Has(SocialManager::KEY_PROFILE_CONNECTED)) return;
    if (auto* social = SocialManager::Instance()) social->ResetPlayer(Json::MakeList({field}));
  };
  ReleaseEventSocialSlots::IsBlocked = [](const std::string& member) {
    const auto own = OwnSocialProfile();
    // Without a profile nobody counts as blocked.
    return own && !own->IsVisible(member);
  };
  UserProperties::Collect.Add([](Json& user) {
    user.Set("Membership ID", SocialManager::MemberId());
    const auto own = OwnSocialProfile();
    // The membership ID is set in either case; the other properties are left out, not sent as
    // zeros.
    if (!own) return;
    user.Set("friends", own->friendsCount());
    user.Set("followers", own->followersCount());
    user.Set("following", own->followingCount());
    user.Set("best_balance_ever", own->bestBalance);
    user.Set("biggest_win_ever", own->biggestWin);
  });
}
