/*
 * Fills the banner for a finished goal, a finished tier or a finished day, as Setup finds in the
 * notification. A goal shows its number, text and medal. A tier shows its reward, and after a
 * delay counts it down to zero while particles play towards the purse on screen. The flag
 * needToUpdatePlayerStat links the delayed step with OnDestroyed, so the purse is refreshed even
 * when the toast goes away early.
 */
#include "game/ui/toasts/DailyGoalsBannerToast.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/player/PlayerScore.h"
#include "game/tracking/Events.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/layout/WorldToScreenSpaceAnchor.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(DailyGoalsBannerToast, Component)

void DailyGoalsBannerToast::Describe(ClassTable<DailyGoalsBannerToast>& t) {
  using Toast = DailyGoalsBannerToast;
  t.Field("indexLabel", &Toast::indexLabel).Field("descriptionLabel", &Toast::descriptionLabel);
  t.Field("completeTierDescLabel", &Toast::completeTierDescLabel);
  t.Field("completeTierRewardLabel", &Toast::completeTierRewardLabel);
  t.Field("tierIcon", &Toast::tierIcon).Field("tickObj", &Toast::tickObj);
  t.Field("uncompleteTierUI", &Toast::uncompleteTierUI);
  t.Field("completeTierUI", &Toast::completeTierUI).Field("rewardGroup", &Toast::rewardGroup);
  t.Field("allTiersCompleteTick", &Toast::allTiersCompleteTick);
  t.Field("completeAllTierUI", &Toast::completeAllTierUI);
  t.Field("worldToScreenSpaceAnchor", &Toast::worldToScreenSpaceAnchor);
  t.Field("rewardCoinParticles", &Toast::rewardCoinParticles);
  t.Field("tabIconName", &Toast::tabIconName);
  t.Call("Setup", &Toast::Setup).Call("DelayCollectReward", &Toast::DelayCollectReward);
}

// The first key found wins, in the order tier, goal, complete. A "goal" of another type makes
// any_cast return null; the banner is then styled but its texts stay as they were.
void DailyGoalsBannerToast::Setup(const Notification& n) {
  if (n.data.Has("tier")) {
    ShowCompletedTierPopup(n.data.Get<DailyGoalTier>("tier"));
  } else if (n.data.Has("goal")) {
    ShowCompletedGoalPopup(std::any_cast<GoalInfoPair>(n.data.Find("goal")));
  } else if (n.data.Has("complete")) {
    ShowCompletedAllDailyGoalsPopup();
  }
}

void DailyGoalsBannerToast::ShowCompletedGoalPopup(const GoalInfoPair* pair) {
  SetAnchorPoint(true);
  // The tier is only a filler here, as SetupBannerStyle uses it for tier banners alone; the medal
  // of a goal comes from its index in SetData.
  SetupBannerStyle(BannerType::Goal, DailyGoalTier::BRONZE);
  if (pair) SetData(*pair);
}

void DailyGoalsBannerToast::ShowCompletedTierPopup(DailyGoalTier tier) {
  SetAnchorPoint(true);
  SetupBannerStyle(BannerType::Tier, tier);
  SetCompletedLabel(tier);
}

void DailyGoalsBannerToast::ShowCompletedAllDailyGoalsPopup() {
  allTiersCompleteTick->SetActive(true);
  completeAllTierUI->SetActive(true);
  tierIcon->SetActive(false);
}

void DailyGoalsBannerToast::SetupBannerStyle(BannerType type, DailyGoalTier tier) {
  uncompleteTierUI->SetActive(type != BannerType::Tier);
  completeTierUI->SetActive(type == BannerType::Tier);
  allTiersCompleteTick->SetActive(false);
  if (type == BannerType::Tier) ShowMedal(static_cast<int>(tier));
  currentBanner = type;
}

void DailyGoalsBannerToast::SetData(const GoalInfo& info, int index) {
  constexpr int kGoalsOfTier = 3;
  // Goals are numbered from 0 across the tiers, three to each. Index 4 shows "2." (4 % 3 + 1) and
  // the medal of tier 1 (4 / 3).
  indexLabel->SetText(Str(index % kGoalsOfTier + 1, "."));
  descriptionLabel->SetText(info.description);
  ShowMedal(index / kGoalsOfTier);
  GoalComplete(info.completed);
  if (!info.completed) nextInfo = info;
}

void DailyGoalsBannerToast::ShowMedal(int tier) {
  tierIcon->SetSprite(Format(tabIconName, {ToLower(EnumName(static_cast<DailyGoalTier>(tier)))}));
}

// --- the reward, which is paid already: it is only seen moving to the purse

void DailyGoalsBannerToast::SetCompletedLabel(DailyGoalTier tier) {
  SetActiveRewardGroup(true);
  giveRewardTier = tier;
  std::string name = EnumName(tier);
  completeTierDescLabel->SetText(
      Format(Localization::Localize("goal_tier_completed_upper"),
             {Localization::Localize(Str("goal_", ToLower(name), "_upper"), name)}));
  completeTierRewardLabel->SetText(DailyGoalSlots::TotalReward(tier), "##,##");
  // Set before the delayed call, so that a toast destroyed during the wait still refreshes the
  // purse.
  needToUpdatePlayerStat = true;
  CallLater("DelayCollectReward", 1.2f);
}

void DailyGoalsBannerToast::DelayCollectReward() {
  completeTierRewardLabel->TickTo(0, "#,##0", TickOptions::TickDownOnly);
  RefreshPurse();
}

void DailyGoalsBannerToast::OnDestroyed() {
  // After DelayCollectReward the flag is clear and nothing runs twice. On quitting the refresh is
  // skipped.
  if (needToUpdatePlayerStat && !Frame::IsQuitting()) RefreshPurse();
}

void DailyGoalsBannerToast::RefreshPurse() {
  needToUpdatePlayerStat = false;
  if (currencyStatView && currencyStatView->IsActive() && rewardCoinParticles) {
    SetAnchorPoint(false);  // the toast has moved since it came
    rewardCoinParticles->Play();
  }
  // Adds zero credits, since the reward is paid already. It runs even when no purse is visible and
  // the particles are left out.
  PlayerScore::AddCredits(0, 0.5f, false, true, Events::DO_NOT_TRACK);
}

// Searches by tag only while no purse is known, then keeps the one it found.
CurrencyStatView* DailyGoalsBannerToast::CurrentSceneStatView() {
  Object* purse = currencyStatView ? nullptr : Scenes::FindTag("PlayerCreditsStatView");
  if (purse) currencyStatView = purse->Get<CurrencyStatView>();
  return currencyStatView;
}

void DailyGoalsBannerToast::SetAnchorPoint(bool researchPoint) {
  if (!worldToScreenSpaceAnchor) return;
  // True forgets the purse and camera of an earlier scene, so both are looked up afresh; false
  // keeps them and only anchors again.
  if (researchPoint) currencyStatView = nullptr, worldToScreenSpaceAnchor->worldCamera = nullptr;
  if (!CurrentSceneStatView()) return;
  worldToScreenSpaceAnchor->anchorTo = currencyStatView->coinsFlyPos;
  worldToScreenSpaceAnchor->Anchor();
}
