/*
 * Turns the pages of a help popup and fills a table of VIP levels. SetPage is the one place that
 * changes the page, for the arrows as well as on enabling, and it brings dots, pages and arrows
 * into line together. The table asks for its rows by index, and each row looks up the benefits of
 * its level.
 */
#include "game/vip/VIPInfoPopup.h"

#include <algorithm>

#include "core/Text.h"
#include "game/player/VipHandler.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ListView.h"

REGISTER_COMPONENT(VIPInfoPopupHelpDot, Component)
void VIPInfoPopupHelpDot::Describe(ClassTable<VIPInfoPopupHelpDot>& t) {
  t.Field("litElement", &VIPInfoPopupHelpDot::litElement);
}

REGISTER_COMPONENT(VIPInfoPopup, Component)
void VIPInfoPopup::Describe(ClassTable<VIPInfoPopup>& t) {
  using Self = VIPInfoPopup;
  t.Field("pageDots", &Self::pageDots).Field("pageObjects", &Self::pageObjects);
  t.Field("arrowLeft", &Self::arrowLeft).Field("arrowRight", &Self::arrowRight);
  t.Field("defaultToPageZeroOnEnable", &Self::defaultToPageZeroOnEnable);
  t.Call("ScrollLeft", &Self::ScrollLeft).Call("ScrollRight", &Self::ScrollRight);
}

void VIPInfoPopup::SetPage(int index) {
  // Of four pages, 7 gives page 3 and -2 gives page 0. The order of the two bounds matters without
  // pages: the inner one yields -1 and the outer one lifts it to 0.
  currentPage = std::max(0, std::min(index, pageCount() - 1));
  for (int i = 0; i < pageCount(); ++i) {
    pageDots[i]->SetState(i == currentPage);
    // The dots determine the number of pages, so there must be at least as many page objects; at()
    // throws when one is missing.
    pageObjects.at(i)->SetActive(i == currentPage);
  }
  arrowLeft->SetActive(currentPage > 0);
  arrowRight->SetActive(currentPage < pageCount() - 1);
}

REGISTER_COMPONENT(VIPLevelsView, Component)

void VIPLevelsView::OnEnabled() {
  auto* table = Get<ListView>();
  // The level returned here serves as the number of rows, since levels begin at 1 and rows at 0.
  table->Show(VipTiers::GetNextHighestTierLevel(VipHandler::GetMaxVIPLevel()),
              [](Object* row, int i) { row->Get<VIPLevelsGridItem>()->SetupGridItem(i); });
  // The player at level 12 is in row 11. The rows have to be there first, so this follows Show.
  table->ScrollTo(VipHandler::EarnedLevel() - 1);
}

REGISTER_COMPONENT(VIPLevelsGridItem, Component)
void VIPLevelsGridItem::Describe(ClassTable<VIPLevelsGridItem>& t) {
  using Self = VIPLevelsGridItem;
  t.Field("VIPLevelLabel", &Self::VIPLevelLabel).Field("VIPStatusLabel", &Self::VIPStatusLabel);
  t.Field("PurchaseBonusLabel", &Self::PurchaseBonusLabel);
  t.Field("LoginBonusLabel", &Self::LoginBonusLabel);
  t.Field("VIPPointBonusLabel", &Self::VIPPointBonusLabel);
  t.Field("CashBackBonusLabel", &Self::CashBackBonusLabel);
  t.Field("crest", &Self::crest).Field("ownMark", &Self::ownMark);
}

void VIPLevelsGridItem::SetupGridItem(int index) {
  int level = index + 1;
  const VipLevelRow& gives = VipHandler::Benefits(level);
  TierName tier = VipTiers::GetTierNameFromVipLevel(level);
  VIPLevelLabel->SetText(Str(level));
  VIPStatusLabel->UpdateText(tier);
  crest->UpdateSprite(tier);
  PurchaseBonusLabel->SetText(Str("+", gives.purchase_pct, "%"));
  LoginBonusLabel->SetText(Str("+", gives.login_pct, "%"));
  VIPPointBonusLabel->SetText(Str("+", gives.vip_pct, "%"));
  CashBackBonusLabel->SetText(Str(gives.cashback_pct, "%"));
  // Set either way, so that a row filled again for another level doesn't keep the mark.
  ownMark->SetActive(level == VipHandler::EarnedLevel());
}
