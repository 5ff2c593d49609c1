/*
 * Turns an index on the achievement ladder into a playing card and keeps that card current.
 * UpdateProfile picks the index from a fixed one, the local player's level or another profile's,
 * and hands it to Refresh, which sets the name, has the icon draw rank and suit, and restarts the
 * promotion effect on a rise. A display of the local player runs through the same path again on
 * kAchievementsUpdate.
 */
#include "game/goals/achievements/AchievementLevelDisplay.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/goals/achievements/AchievementFlyout.h"
#include "game/goals/achievements/AchievementLevelingManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(AchievementLevelIcon, Component)
void AchievementLevelIcon::Describe(ClassTable<AchievementLevelIcon>& t) {
  using I = AchievementLevelIcon;
  t.Field("rankLabel", &I::rankLabel).Field("suitSprite", &I::suitSprite);
}

// Four levels share a rank, one for each suit. Level 37 gives 37 / 4 = 9, the "J", and 37 % 4 = 1,
// the club; as 37 is odd the rank is black, since the odd places in kSuits are the black suits.
void AchievementLevelIcon::SetLevel(int level) {
  constexpr const char* kRanks[] = {"2", "3",  "4", "5", "6", "7", "8",
                                    "9", "10", "J", "Q", "K", "A"};
  constexpr const char* kSuits[] = {"Diamond", "Club", "Heart", "Spade"};
  // The clamp keeps both table lookups in range. The result is stored because OnEnabled draws the
  // card again from it.
  level_ = std::clamp(level, 0, 51);
  rankLabel->SetText(kRanks[level_ / 4]);
  rankLabel->SetStyle(level_ % 2 == 0 ? "rank-red" : "rank-black");
  suitSprite->SetPicture(Str("achievements/abl-", kSuits[level_ % 4]));
}

REGISTER_COMPONENT(AchievementLevelDisplay, Component)
void AchievementLevelDisplay::Describe(ClassTable<AchievementLevelDisplay>& t) {
  using D = AchievementLevelDisplay;
  t.Field("fromLocal", &D::fromLocal).Field("inLobby", &D::inLobby).Field("icon", &D::icon);
  t.Field("levelNameLabel", &D::levelNameLabel).Field("promotion", &D::promotion);
  t.Call(kAchievementsUpdate, &D::OnUpdate).Call("OnClick", &D::OnClick);
}

void AchievementLevelDisplay::OnCreated() {
  if (fromLocal) NotificationCenter::AddObserver(this, kAchievementsUpdate);
}

void AchievementLevelDisplay::OnStart() {
  if (inLobby && !FD::IsAvailable("AchievementLevelingManager")) return SetActive(false);
  UpdateProfile();
}

void AchievementLevelDisplay::UpdateProfile(int fixedIndex) {
  const auto* ladder = AchievementLevelingManager::Instance();
  if (!ladder) return;
  // A fixed index sticks: later calls with the default -1, such as those from OnStart, go on
  // showing it.
  if (fixedIndex >= 0) fixedLevelIndex = fixedIndex;
  if (fixedLevelIndex >= 0) return Refresh("", fixedLevelIndex);
  // Another player's card stays as it is until levelOfProfile has a value.
  const std::optional<int> level = fromLocal ? ladder->CurrentLevelIndex() : levelOfProfile;
  if (level) Refresh(ladder->GetLevelNameForIndex(*level), *level);
}

void AchievementLevelDisplay::Refresh(const std::string& name, int index) {
  if (levelNameLabel) levelNameLabel->SetText(name);
  if (icon) icon->SetLevel(index);
  // The first drawing, with shownIndex_ still at -1, is no promotion, and neither is an equal or
  // lower index.
  if (promotion && shownIndex_ >= 0 && index > shownIndex_) {
    promotion->SetActive(false);
    promotion->SetActive(true);
  }
  shownIndex_ = index;
}

void AchievementLevelDisplay::OnClick() {
  const auto* ladder = AchievementLevelingManager::Instance();
  // At the top of the ladder the level in progress has no tasks, so a tap opens nothing.
  if (inLobby && ladder && !ladder->LevelInProgress().tasks.empty())
    AchievementLevelUIHandler::Instance()->ShowFlyout(Owner(), FlyoutPoint::Lobby);
}
