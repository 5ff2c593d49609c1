/*
 * Decides what hangs below the balance from the player's credits, the price of a play and a
 * running status boost. UpdateTopUpUI settles the low-credit warning on notices of data, bets,
 * spins and the store's closing, while UpdateLogic keeps weighing the quick buy against the boost.
 * The quick buy needs the warning to be active, and the store button follows the warning and the
 * boost, so the order of the updates matters. QuickBuyPrompt picks one package near the last price
 * and hands a copy of it to PurchaseProxy.
 */
#include "game/store/entries/CurrencyStatsViewGameTopUI.h"

#include "core/Text.h"
#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/VipHandler.h"
#include "game/purchases/CreditsToCome.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/store/OOCFlow.h"
#include "game/store/StoreController.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/vip/ConsolationAward.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

namespace {

constexpr int kLowCreditsSpins = 10, kQuickBuySpins = 4;

const MachineFront* MachineInPlay() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  return engine ? engine->machine() : nullptr;
}

// False without a machine. At 100 credits a play, ten spins need 1000: a balance of 999 falls
// short, 1000 does not.
bool CannotPayFor(int spins) {
  const MachineFront* machine = MachineInPlay();
  return machine && Player::Instance().credits() < machine->currentPlayPrice() * spins;
}

// Any token but NONE counts, a NORMAL one too, so the prompts also wait through ordinary spins
// that are queued.
bool IsSpinQueued() { return MachineInPlay() && MachineInPlay()->NextToken() != SpinType::NONE; }

}  // namespace

REGISTER_COMPONENT(CurrencyStatsViewGameTopUI, FrameSkipper)
void CurrencyStatsViewGameTopUI::Describe(ClassTable<CurrencyStatsViewGameTopUI>& t) {
  using C = CurrencyStatsViewGameTopUI;
  t.Field("mode", &C::mode).Field("topUpUI", &C::topUpUI).Field("storeButton", &C::storeButton);
  t.Field("quickBuyPrompt", &C::quickBuyPrompt).Field("statusBoostUI", &C::statusBoostUI);
  t.Call("UpdateTopUpUI", &C::UpdateTopUpUI).Call("TrackPurchasePoint", &C::TrackPurchasePoint);
  t.Call(kDataReady, &C::UpdateTopUpUI).Call(kBetSelectionChange, &C::UpdateTopUpUI);
  t.Call(kSpinEnded, &C::OnSpinEnded).Call(kSlotsEngineSpinStarted, &C::OnSpinStarted);
  t.Call(kStoreClose, &C::OnStoreClose).Call(kUpdatePlayerStats, &C::UpdatePlayerStats);
}

void CurrencyStatsViewGameTopUI::OnCreated() {
  NotificationCenter::AddObserver(this, {kDataReady, kSpinEnded, kStoreClose, kBetSelectionChange,
                                         kUpdatePlayerStats, kSlotsEngineSpinStarted});
}

bool CurrencyStatsViewGameTopUI::IsAdventure() const {
  return mode == TopUIMode::Adventure_Mode || AdsSlots::IsAdventureMachineRunning();
}

// --- what shows

bool CurrencyStatsViewGameTopUI::CheckLowCredits() const {
  // Past this line there is a machine, since CannotPayFor is false without one; the code below
  // uses it unchecked.
  if (IsSpinQueued() || !CannotPayFor(kLowCreditsSpins)) return false;
  if (OOCFlow::Instance()) return true;
  // A consolation is about to come, and may change all.
  bool hasLost = MachineInPlay()->finalCreditPayout < MachineInPlay()->currentPlayPrice();
  // After a lost spin with an award ready, the warning keeps the state it has; otherwise it shows.
  // At a price of 100, a payout of 40 is a loss and a payout of 100 is not.
  return hasLost && ConsolationAward::GetReadyToGrantLowCreditAward() ? topUpUI->IsOn() : true;
}

bool CurrencyStatsViewGameTopUI::ShouldShowQuickBuy() const {
  // The limit of four spins lies within that of ten. At 100 a play, 900 credits bring the warning
  // alone, and 399 bring the quick buy too for someone who has bought before.
  return topUpUI->IsActive() && CannotPayFor(kQuickBuySpins) &&
         Player::Instance().total_purchased != 0;
}

void CurrencyStatsViewGameTopUI::UpdateTopUpUI() {
  // The warning goes first, because both lines below read its state.
  topUpUI->SetActive(CheckLowCredits());
  ToggleStoreButton();
  quickBuyPrompt->SetActive(ShouldShowQuickBuy());
}

void CurrencyStatsViewGameTopUI::ToggleStatusBoostUI(bool show) {
  const bool quick = ShouldShowQuickBuy();
  quickBuyPrompt->SetActive(quick);
  // The quick buy wins over the boost. The store button is settled after this line, since it reads
  // whether the boost shows.
  statusBoostUI->SetActive(show && !quick);
  ToggleStoreButton();
}

void CurrencyStatsViewGameTopUI::UpdateLogic() {
  // No notice tells of a boost that starts or runs out, so it is looked up here again and again.
  ToggleStatusBoostUI(VipHandler::IsStatusBoostLTOActive() && !isSpecialSpin_);
}

// --- when

void CurrencyStatsViewGameTopUI::OnSpinStarted() {
  isSpecialSpin_ = AdsSlots::IsSpecialSpin();
  // An ordinary spin leaves the prompts as they are.
  if (!isSpecialSpin_) return;
  topUpUI->SetActive(false);  // the balance that it hangs below has left the screen
  ToggleStatusBoostUI(false);
}

void CurrencyStatsViewGameTopUI::OnSpinEnded() {
  // With more spins queued, isSpecialSpin_ keeps its value, so the boost stays hidden through a
  // whole series of special spins.
  if (IsSpinQueued()) return;
  isSpecialSpin_ = false;
  UpdateTopUpUI();
}

void CurrencyStatsViewGameTopUI::OnStoreClose() {
  quickBuyPrompt->SetActive(false);  // it chooses its package anew
  UpdateTopUpUI();
}

// A balance that falls waits for the end of the spin.
void CurrencyStatsViewGameTopUI::UpdatePlayerStats() {
  if (CannotPayFor(kLowCreditsSpins)) return;
  // Dropping the earlier call first makes a burst of changes end in one update, two seconds after
  // the last of them.
  CancelCall("UpdateTopUpUI");
  CallLater("UpdateTopUpUI", 2);
}

void CurrencyStatsViewGameTopUI::TrackPurchasePoint() {
  using enum TrackerPurchasePoints;
  // The first case that fits wins. A running boost hides low credits, and adventure mode counts
  // only when credits are low: with enough of them, the point is Store_Game_Button there too.
  PurchaseProxy::CurrentPurchasePoint = VipHandler::IsStatusBoostLTOActive() ? Top_Up_Status_Boost
                                        : !CheckLowCredits()                 ? Store_Game_Button
                                        : IsAdventure() ? Adventure_Mode_Low_Credits
                                                        : Top_Up_Credits;
  AdsNonBuyerScore::Call(NonBuyerAction::Visit_Store);
}

// --- one tap

REGISTER_COMPONENT(QuickBuyPrompt, Component)
void QuickBuyPrompt::Describe(ClassTable<QuickBuyPrompt>& t) {
  t.Field("creditLabel", &QuickBuyPrompt::creditLabel);
  t.Field("priceLabel", &QuickBuyPrompt::priceLabel);
  t.Call("OnPurchaseButtonClicked", &QuickBuyPrompt::OnPurchaseButtonClicked);
}

void QuickBuyPrompt::OnCreated() {
  KeepOfferTrue(this, [this] { OnEnabled(); });
}

void QuickBuyPrompt::OnEnabled() {
  auto nearest = StoreController::GetPackageList_NearestToPrice(
      Consumable::credits, Player::Instance().lastItemPrice, 1, false);
  // With no package found, the former one and its labels stay. If there never was one,
  // purchasePackage is null and a tap does nothing.
  if (nearest.empty()) return;
  purchasePackage = nearest.front();
  purchasePackage->allowScratchers = true;
  creditLabel->SetText(FormatNumber(CreditsToCome(*purchasePackage), "#,##0"));
  priceLabel->SetText(Format(Localization::Localize("for_price"), {purchasePackage->LocalPrice()}));
}

void QuickBuyPrompt::OnPurchaseButtonClicked() {
  if (!purchasePackage) return;
  SceneSlots::CancelAutoSpin();
  if (!StoreViewUI::CheckConnection()) return;
  auto* bar = Owner()->GetAbove<CurrencyStatsViewGameTopUI>();
  // Outside adventure mode, the purchase point that was set before stands.
  if (bar && bar->IsAdventure()) {
    PurchaseProxy::CurrentPurchasePoint = TrackerPurchasePoints::Adventure_Mode_Top_Up;
  }
  // A copy, since a record takes up what its purchase grants.
  PurchaseProxy::Purchase(std::make_shared<PurchaseModel>(*purchasePackage));
}
