/*
 * Shows a VIP level with its label, tier crests and progress bar, and lets the label count up
 * while the bar runs through the levels gained. Refresh compares the earned level with
 * vipLevelPrevious and hands the difference to the slider as rounds. The slider answers with
 * OnMaxUpReached for each round and OnProgressTweenComplete at the end, and these move the label
 * on. A bar that belongs to a profile skips all this and is set at once.
 */
#include "game/vip/VIPBarDisplay.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/sync/ServerHandler.h"
#include "game/vip/SmoothUISlider.h"
#include "game/vip/VipScreenSlots.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

static constexpr Notice<int> kUpdateVIPStats{"UpdateVIPStats", "previousLevel"};

REGISTER_COMPONENT(VIPBarDisplay, Component)
void VIPBarDisplay::Describe(ClassTable<VIPBarDisplay>& t) {
  using Self = VIPBarDisplay;
  t.Field("vipLevel", &Self::vipLevel).Field("vipLevelTextMesh", &Self::vipLevelTextMesh);
  t.Field("vipProgressLabel", &Self::vipProgressLabel).Field("vipTierSprite", &Self::vipTierSprite);
  t.Field("vipTierSpriteLastTier", &Self::vipTierSpriteLastTier);
  t.Field("vipTierSpriteBonusTier", &Self::vipTierSpriteBonusTier);
  t.Field("StatusBoostGroup", &Self::StatusBoostGroup);
  t.Field("vipLevelUpGlow", &Self::vipLevelUpGlow).Field("progressSlider", &Self::progressSlider);
  t.Field("helpButton", &Self::helpButton).Field("refreshOnEnable", &Self::refreshOnEnable);
  t.Field("fromPlayerProfileHandler", &Self::fromPlayerProfileHandler);
  t.Field("showLevelSpecificProgress", &Self::showLevelSpecificProgress);
  t.Field("PostUpdateVIPStatsNotifications", &Self::PostUpdateVIPStatsNotifications);
  t.Call(kUpdatePlayerVIPBar, &Self::Refresh).Call(kServerImportResponded, &Self::Refresh);
  t.Call("OnMaxUpReached", &Self::OnMaxUpReached);
  t.Call("OnProgressTweenComplete", &Self::OnProgressTweenComplete);
}

void VIPBarDisplay::OnCreated() {
  NotificationCenter::AddObserver(this, kUpdatePlayerVIPBar);
  NotificationCenter::AddObserver(this, kServerImportResponded);
  if (helpButton) helpButton->onClick.Add(this, [] { VipScreenSlots::ShowVipWindow(true); });
  Initialize();
}

void VIPBarDisplay::OnEnabled() {
  if (refreshOnEnable) Refresh();
}

void VIPBarDisplay::Initialize() {
  // OnCreated, Refresh and InstantRefresh all call this, and whichever comes first fixes the
  // starting level. A repeat would overwrite vipLevelPrevious and lose the levels still to be run.
  if (std::exchange(initialized, true)) return;
  vipLevelPrevious = vipLevelValue = VipHandler::EarnedLevel();
  progressSlider->SetSlider(GetVIPProgress());
  WriteVipLabel(vipProgressLabel, GetVIPProgressInfo());
  SetVipLevel(vipLevelValue);
}

// --- what it shows

int VIPBarDisplay::GetVIPLevel(bool ignoreLTOs) {
  return VipHandler::GetVIPLevel(VipHandler::kOwn, VipHandler::kEcon, ignoreLTOs);
}

float VIPBarDisplay::GetVIPProgress() { return VipHandler::GetLevelProgressPercent(); }

float VIPBarDisplay::GetDisplayedPercent() const { return progressSlider->sliderValue(); }

void VIPBarDisplay::ShowSlider(bool value) { progressSlider->SetActive(value); }

std::string VIPBarDisplay::GetVIPProgressInfo() const {
  // The maximum comes before both number formats, whichever of them the bar is set to.
  if (VipHandler::IsMaxLevel()) return Localization::Localize("vip_maximum");
  if (!showLevelSpecificProgress) return FormatNumber(VipHandler::TotalPlayerPoints(), "#,##0");
  // With 1200 points of 5000 this reads "1,200 / 5,000".
  return Format("{0:#,##0} / {1:#,##0}", {VipHandler::GetPointsEarnedThisLevel(),
                                          VipHandler::GetTotalPointsToEarnThisLevel()});
}

void VIPBarDisplay::SetVipLevel(int level) {
  WriteVipLabel(vipLevel, Str(level));
  WriteVipLabel(vipLevelTextMesh, VipLevelEasyFontDisplay::Text(level));

  auto profile = VipScreenSlots::currentProfile();
  // The boost belongs to the player, so it must not show in somebody else's profile. A bar that
  // isn't part of a profile always counts as the player's own.
  bool isOwn = !fromPlayerProfileHandler || (profile && profile->isOwn);
  bool boosted = isOwn && VipHandler::IsStatusBoostLTOActive();
  TierName tier = VipTiers::GetTierNameFromVipLevel(level);
  TierName next = VipTiers::GetNextHighestTierName(level);
  if (vipTierSprite) {
    // During a boost the group takes the place of the single crest. Where the template has no
    // group, the crest stays and shows the next tier itself.
    vipTierSprite->SetActive(!(boosted && StatusBoostGroup));
    vipTierSprite->UpdateSprite(boosted ? next : tier);
  }
  if (StatusBoostGroup) StatusBoostGroup->SetActive(boosted);
  if (vipTierSpriteLastTier) vipTierSpriteLastTier->UpdateSprite(tier);
  if (vipTierSpriteBonusTier) vipTierSpriteBonusTier->UpdateSprite(next);
}

// --- refreshing

void VIPBarDisplay::Refresh() {
  Initialize();
  if (fromPlayerProfileHandler) return InstantSetNoEffects();
  // From level 5 to 7 this asks for two rounds. A negative difference gives none.
  RunUp(VipHandler::EarnedLevel() - vipLevelPrevious);
  if (VipHandler::IsMaxLevel()) return;
  // Read after RunUp, because the slider works out its total while it sets up the move. At the
  // maximum level neither this nor the notice below is reached.
  sliderTimeTotal = progressSlider->GetSliderTimeTotal();
  PostUpdateVIPStats();
}

void VIPBarDisplay::InstantRefresh() {
  Initialize();
  // With no rounds the bar may still glide to a higher value, but the label is written at once.
  fromPlayerProfileHandler ? InstantSetNoEffects() : RunUp(0);
}

void VIPBarDisplay::RunUp(int levels) {
  int current = VipHandler::EarnedLevel();
  bool moves = progressSlider->SetSliderValue(GetVIPProgress(), levels, Owner());
  // A bar that jumps tells nobody, so the label must not wait for it.
  bool counts = moves && levels > 0 && !VipHandler::IsMaxLevel();
  // Going from 5 to 7, the label stays at 5, turns to 6 and 7 with the two rounds, and is
  // confirmed at the end. With a hidden bar it says 7 immediately.
  vipLevelValue = counts ? vipLevelPrevious : current;
  SetVipLevel(vipLevelValue);
  WriteVipLabel(vipProgressLabel, GetVIPProgressInfo());
  // Moved on now and not at the end of the run, so that another Refresh meanwhile doesn't count
  // the same levels twice.
  vipLevelPrevious = current;
}

void VIPBarDisplay::InstantSetNoEffects() {
  auto profile = VipScreenSlots::currentProfile();
  if (!profile) return;
  // The progress below is the player's own, so the slider's parent, which must exist, is hidden in
  // another's profile. The level itself comes from the profile's points.
  progressSlider->Owner()->Parent()->SetActive(profile->isOwn);
  SetVipLevel(VipHandler::GetActualVIPLevel(profile->vipPoints));
  progressSlider->SetSlider(GetVIPProgress());
  WriteVipLabel(vipProgressLabel, GetVIPProgressInfo());
  vipLevelPrevious = VipHandler::EarnedLevel();
}

void VIPBarDisplay::OnMaxUpReached() {
  NotificationCenter::PostNotification(this, kShowNewVipLevelLabel);
  if (vipLevelUpGlow) {
    vipLevelUpGlow->SetActive(false);  // so that it flashes at each level
    vipLevelUpGlow->SetActive(true);
  }
  // The cap matters at the maximum level, where the label already shows the final level while the
  // bar still runs; without it the label would go one too far.
  vipLevelValue = std::min(vipLevelValue + 1, VipHandler::EarnedLevel());
  SetVipLevel(vipLevelValue);
  // Comes after the label's step, so the notice carries the level just reached.
  PostUpdateVIPStats();
}

// Reads the level afresh, which also covers a change during the run that the rounds didn't count.
void VIPBarDisplay::OnProgressTweenComplete() { SetVipLevel(VipHandler::EarnedLevel()); }

void VIPBarDisplay::PostUpdateVIPStats() {
  if (!PostUpdateVIPStatsNotifications) return;
  NotificationCenter::PostNotification(this, kUpdateVIPStats, vipLevelValue);
}
