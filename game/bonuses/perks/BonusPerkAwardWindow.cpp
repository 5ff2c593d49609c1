#include "game/bonuses/perks/BonusPerkAwardWindow.h"

#include <algorithm>
#include <vector>

#include "core/Random.h"
#include "game/bonuses/levels/PlayerLevelUpController.h"
#include "game/bonuses/levels/SecretGift.h"
#include "game/bonuses/perks/BonusPerk.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/sales/current/SalesHandler.h"
#include "game/sales/perks/LimitedTimePerksDisplay.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/text/TimeTool.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "runtime/Preferences.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// --- one of the two

REGISTER_COMPONENT(BonusPerkDisplay, Component)
void BonusPerkDisplay::Describe(ClassTable<BonusPerkDisplay>& t) {
  using D = BonusPerkDisplay;
  t.Field("titleSingleLabel", &D::titleSingleLabel).Field("timeLabel", &D::timeLabel);
  t.Field("titleTopSmallLabel", &D::titleTopSmallLabel).Field("iconSprite", &D::iconSprite);
  t.Field("titleBottomBigLabel", &D::titleBottomBigLabel).Field("checkBox", &D::checkBox);
  t.Field("titleTopBigLabel", &D::titleTopBigLabel);
  t.Field("titleBottomSmallLabel", &D::titleBottomSmallLabel);
  t.Field("additionalCheckTween", &D::additionalCheckTween);
}

void BonusPerkDisplay::Refresh(SaleType type) {
  LimitedTimePerksDisplay::UpdateTitleAndIcon(
      type, iconSprite,
      {titleTopSmallLabel, titleBottomSmallLabel, titleTopBigLabel, titleBottomBigLabel,
       titleSingleLabel});
  timeLabel->SetText(
      TimeTool::FormatTimer(TimeSpan::Minutes(TimedSalesHandler::ChooseDurationForSaleType(type))));
}

void BonusPerkDisplay::SetCheckStatus(bool on) {
  checkBox->SetChecked(on);
  if (additionalCheckTween) additionalCheckTween->Play(on);
}

// --- the choice

REGISTER_COMPONENT(BonusPerkAwardWindow, Component)
void BonusPerkAwardWindow::Describe(ClassTable<BonusPerkAwardWindow>& t) {
  using W = BonusPerkAwardWindow;
  t.Field("perkA", &W::perkA).Field("perkB", &W::perkB);
  t.Call("OnSelectA", &W::OnSelectA).Call("OnSelectB", &W::OnSelectB);
  t.Call("OnClickActivateFreePerk", &W::OnClickActivateFreePerk).Call("PutOff", &W::PutOff);
}

void BonusPerkAwardWindow::Offer(int level) {
  if (SalesHandler::GameTimedSalesPerks().size() < 2) return;
  auto* window = ConnectionlessPopupManager::EnableWindow<BonusPerkAwardWindow>(
      OtherWindowsManager::DefaultPriorityIndex, true);
  if (window) window->level_ = level;
}

// The stored perk while it is among those left, else a new draw; it is then no longer among them.
static SaleType TakeOfferedPerk(std::vector<SaleType>& left, const char* key) {
  auto perk = static_cast<SaleType>(Preferences::GetInt(key));
  if (!left.empty() && std::ranges::count(left, perk) == 0) {
    perk = left[Random::Rules().Next(static_cast<int>(left.size()))];
  }
  std::erase(left, perk);
  Preferences::Set(key, static_cast<int>(perk));
  Preferences::Save();
  return perk;
}

void BonusPerkAwardWindow::InitializePerks() {
  std::vector<SaleType> allowed = SalesHandler::GameTimedSalesPerks();
  if (PowerplayBonusPerk) {
    perkASaleType = SaleType::TimedSale19_LeaguePowerPlay;
    std::erase(allowed, perkASaleType);
  } else {
    perkASaleType = TakeOfferedPerk(allowed, perkAPrefKey);
  }
  perkA->Refresh(perkASaleType);
  perkB->Refresh(perkBSaleType = TakeOfferedPerk(allowed, perkBPrefKey));
  SelectPerkA(true);
}

void BonusPerkAwardWindow::SelectPerkA(bool value) {
  current = value ? perkASaleType : perkBSaleType;
  perkB->SetCheckStatus(!value);
  perkA->SetCheckStatus(value);
}

void BonusPerkAwardWindow::OnClickActivateFreePerk() {
  if (current == SaleType::TimedSale19_LeaguePowerPlay) {
    PowerPlaySlots::ExtensionPowerPlayActive(-1);
  } else {
    TimedSalesHandler::GrantSale(current, 0, TimedSalesHandler::GetPricePointForLTO(current));
  }
  BonusPerk::ConfirmGranted();
  if (auto* indicator = Scenes::Find<SecretGiftIndicator>()) indicator->UpdateLevelCounter();
  Preferences::Remove(perkAPrefKey);
  Preferences::Remove(perkBPrefKey);
  Preferences::Save();
  PlayerLevelUpController::HandleCollectedReward(level_);
  TrackFreePerk();
  SetActive(false);
}

void BonusPerkAwardWindow::PutOff() { PlayerLevelUpController::putOff.insert(level_); }

void BonusPerkAwardWindow::TrackFreePerk() const {
  TrackerManager::track(Events::FREE_PERK_AWARDED,
                        Json::MakeMap({{"Current Level", Player::Instance().level()},
                                       {"perk a", EnumName(perkASaleType)},
                                       {"perk b", EnumName(perkBSaleType)},
                                       {"choice", EnumName(current)}}));
}

void BonusPerkAwardWindow::OnDisabled() {
  if (Owner()->IsOn() || Frame::IsQuitting() || !AbstractWindowsManager::Instance()) return;
  ConnectionlessPopupManager::EnableWindow("LimitedTimePerksWindow",
                                           OtherWindowsManager::DefaultPriorityIndex, true);
}
