#include "game/vip/VIPTierStatusScreen.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/VipHandler.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/windows/QConsts.h"
#include "game/ui/windows/WindowStack.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ProgressBar.h"
#include "runtime/widgets/Sprite.h"

// --- a card

REGISTER_COMPONENT(VIPTierStatusItem, Component)
void VIPTierStatusItem::Describe(ClassTable<VIPTierStatusItem>& t) {
  using Self = VIPTierStatusItem;
  t.Field("updateWhenActivated", &Self::updateWhenActivated).Field("tierToSet", &Self::tierToSet);
  t.Field("card", &Self::card).Field("crest", &Self::crest);
  t.Field("currStatusGroup", &Self::currStatusGroup);
  t.Field("boostedStatusGroup", &Self::boostedStatusGroup);
  t.Field("vipRankText", &Self::vipRankText).Field("tierText", &Self::tierText);
  t.Field("progressBar", &Self::progressBar).Field("coinPurchasesText", &Self::coinPurchasesText);
  t.Field("loginBonusText", &Self::loginBonusText).Field("vipPointsText", &Self::vipPointsText);
  t.Field("cashBackText", &Self::cashBackText);
  t.Field("vipRankWithBar", &Self::vipRankWithBar).Field("tierWithBar", &Self::tierWithBar);
  t.Field("vipRankWithoutBar", &Self::vipRankWithoutBar);
  t.Field("tierWithoutBar", &Self::tierWithoutBar);
  t.Field("scaleNormal", &Self::scaleNormal).Field("scaleBig", &Self::scaleBig);
}

void VIPTierStatusItem::OnEnabled() {
  if (!updateWhenActivated) return;
  SetProgressBar(0, false);
  SetVIPBenefitsUI(tierToSet, std::max(1, VipTiers::GetMinLevelForTier(tierToSet)));
}

bool VIPTierStatusItem::SetupUI(TierName tier, int playerVipRank, float progress, bool boosted) {
  bool current = tier == VipTiers::GetTierNameFromVipLevel(playerVipRank);
  bool lifted = boosted && tier == VipTiers::GetNextHighestTierName(playerVipRank);
  boostedStatusGroup->SetActive(lifted);
  currStatusGroup->SetActive(current);
  SetProgressBar(progress, current);
  SetVIPBenefitsUI(tier, current ? playerVipRank : std::max(1, VipTiers::GetMinLevelForTier(tier)));
  return boosted ? lifted : current;
}

void VIPTierStatusItem::SetVIPBenefitsUI(TierName tier, int vipLevel) {
  card->SetPicture("vip/card_" + EnumName(tier));
  crest->SetPicture("vip/crest_" + EnumName(tier));
  tierText->UpdateText(tier);
  vipRankText->SetText(Str("VIP ", vipLevel));
  VipBenefitTexts gives(vipLevel);
  WriteVipLabel(coinPurchasesText, gives.coinPurchases);
  WriteVipLabel(loginBonusText, gives.loginBonus);
  WriteVipLabel(vipPointsText, gives.vipPoints);
  WriteVipLabel(cashBackText, gives.cashBack);
}

void VIPTierStatusItem::SetProgressBar(float progress, bool playerCurrTier) {
  vipRankText->Owner()->SetPosition(playerCurrTier ? vipRankWithBar : vipRankWithoutBar);
  tierText->Owner()->SetPosition(playerCurrTier ? tierWithBar : tierWithoutBar);
  progressBar->SetActive(playerCurrTier);
  if (playerCurrTier) progressBar->Jump(progress);
}

void VIPTierStatusItem::ToggleScale(bool big) {
  Tween::Kill(Owner());
  Owner()->SetScale(big ? scaleBig : scaleNormal);
}

void VIPTierStatusItem::TweenScale(bool big, float duration) {
  Tween::Kill(Owner());
  Tween::Scale(Owner(), big ? scaleBig : scaleNormal, duration);
}

void VIPTierStatusItem::SetSortingOrder(bool inFront) {
  if (auto* panel = Get<Panel>()) {
    panel->depth = inFront ? FRONT_SORTING_ORDER : DEFAULT_SORTING_ORDER;
  }
}

// --- the screen

REGISTER_COMPONENT(VIPTierStatusScreen, FrameSkipper)
void VIPTierStatusScreen::Describe(ClassTable<VIPTierStatusScreen>& t) {
  using Self = VIPTierStatusScreen;
  t.Field("statusTierGridGroup", &Self::statusTierGridGroup);
  t.Field("statusItemTemplate", &Self::statusItemTemplate, "template");
  t.Field("leftButton", &Self::leftButton).Field("rightButton", &Self::rightButton);
  t.Field("statusBoostButton", &Self::statusBoostButton);
  t.Field("statusBoostTimerGroup", &Self::statusBoostTimerGroup);
  t.Field("statusBoostTimerText", &Self::statusBoostTimerText);
  t.Field("statusBoostBoostedText", &Self::statusBoostBoostedText);
  t.Field("vipInfoPopup", &Self::vipInfoPopup).Field("tweenDuration", &Self::tweenDuration);
  t.Call(kStoreClose, &Self::RefreshUI).Call("OnInfoButtonClicked", &Self::OnInfoButtonClicked);
  t.Call("OnLeftButtonClicked", &Self::OnLeftButtonClicked);
  t.Call("OnRightButtonClicked", &Self::OnRightButtonClicked);
  t.Call("OnStatusBoostButtonClicked", &Self::OnStatusBoostButtonClicked);
}

void VIPTierStatusScreen::OnCreated() { NotificationCenter::AddObserver(this, kStoreClose); }

void VIPTierStatusScreen::OnEnabled() {
  RefreshUI();
  if (auto page = std::exchange(pageToOpen_, std::nullopt)) OpenVIPInfoPopup(*page);
}

void VIPTierStatusScreen::OnDisabled() {
  if (vipInfoPopup) vipInfoPopup->SetActive(false);
}

void VIPTierStatusScreen::RefreshUI() {
  if (statusGridItems.empty()) MakeCards();
  int level = VipHandler::EarnedLevel();
  float progress = VipHandler::GetLevelProgressPercent();
  bool boosted = VipHandler::IsStatusBoostLTOActive();
  for (int i = 0; i < std::ssize(statusGridItems); ++i) {
    VIPTierStatusItem* card = statusGridItems[i];
    bool highlighted = card->SetupUI(VipTiers::GetTierName(i), level, progress, boosted);
    card->ToggleScale(highlighted);
    card->SetSortingOrder(highlighted);
    if (highlighted) currTierShown = i;
  }
  Object* grid = statusTierGridGroup->Owner();
  Tween::Kill(grid);
  grid->SetPosition(Vec2{CentredX(), grid->Position().y});
  ShowArrows();
  UpdateStatusBoostButtonText();
  statusBoostButton->SetUsable(CurrentSaleSlots::Enabled());
}

void VIPTierStatusScreen::MakeCards() {
  for (int i = 0; i < VipTiers::GetTotalTiers(); ++i) {
    Object* card = Template::Make(statusItemTemplate, statusTierGridGroup->Owner());
    card->SetName(EnumName(VipTiers::GetTierName(i)));
    card->Get<Button>()->onClick.Add(this, [this, i] { Turn(i - currTierShown); });
    statusGridItems.push_back(card->Get<VIPTierStatusItem>());
  }
  statusTierGridGroup->Arrange();
}

float VIPTierStatusScreen::CentredX() const {
  return -statusGridItems[currTierShown]->Owner()->Position().x;
}

void VIPTierStatusScreen::Turn(int by) {
  int next = currTierShown + by;
  if (by == 0 || next < 0 || next >= std::ssize(statusGridItems)) return;
  for (int i : {std::exchange(currTierShown, next), next}) {
    statusGridItems[i]->SetSortingOrder(i == next);
    statusGridItems[i]->TweenScale(i == next, tweenDuration);
  }
  Tween::Kill(statusTierGridGroup->Owner());
  Tween::MoveX(statusTierGridGroup->Owner(), CentredX(), tweenDuration);
  ShowArrows();
}

void VIPTierStatusScreen::ShowArrows() {
  leftButton->SetActive(currTierShown > 0);
  rightButton->SetActive(currTierShown < std::ssize(statusGridItems) - 1);
}

void VIPTierStatusScreen::UpdateStatusBoostButtonText() {
  bool boosted = VipHandler::IsStatusBoostLTOActive();
  statusBoostTimerGroup->SetActive(boosted);
  if (!boosted) return;
  TimeSpan left = TimedSalesHandler::GetRemainingTimeForLTO(SaleType::TimedSale13_VipStatusBoost);
  statusBoostBoostedText->SetText(Localization::Localize("boosted_upper") + ":");
  statusBoostTimerText->SetText(Format(
      "{0:00}:{1:00}:{2:00}:{3:00}", {left.Days(), left.Hours(), left.Minutes(), left.Seconds()}));
}

void VIPTierStatusScreen::OnStatusBoostButtonClicked() {
  PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::VIPStatusTier_Status_Boost;
  bool comes = CurrentSaleSlots::SetSaleAndShow(SaleType::TimedSale13_VipStatusBoost, false,
                                                QConsts::Sales, 0, "");
  if (comes) SetActive(false);
}

void VIPTierStatusScreen::OpenVIPInfoPopup(int pageNum) {
  if (!IsActive()) {
    pageToOpen_ = pageNum;
    return;
  }
  WindowStack::Open(vipInfoPopup->Owner(), WindowStack::Through::Nothing);
  vipInfoPopup->SetPage(pageNum);
}
