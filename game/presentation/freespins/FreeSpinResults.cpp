#include "game/presentation/freespins/FreeSpinResults.h"

#include <utility>

#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/config/GameNames.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/player/ZuzEdara.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/text/CountUpLabel.h"
#include "runtime/Preferences.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/TweenAlpha.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/TableLayout.h"

REGISTER_COMPONENT(FreeSpinResults, Component)

void FreeSpinResults::Describe(ClassTable<FreeSpinResults>& t) {
  t.Field("spinsResultsLabel", &FreeSpinResults::spinsResultsLabel);
  t.Field("amount", &FreeSpinResults::amount);
  t.Field("continueButton", &FreeSpinResults::continueButton);
  t.Field("respinButton", &FreeSpinResults::respinButton);
  t.Field("buttonsGrid", &FreeSpinResults::buttonsGrid);
  t.Field("respinLTOIndicator", &FreeSpinResults::respinLTOIndicator);
  t.Field("respinLabel", &FreeSpinResults::respinLabel);
  t.Field("winEffect", &FreeSpinResults::winEffect);
  t.Field("continueEffect", &FreeSpinResults::continueEffect);
  t.Field("particleSound", &FreeSpinResults::particleSound);
  t.Field("effectTime", &FreeSpinResults::effectTime).Field("fade", &FreeSpinResults::fade);
  t.Call("OnContinueClick", &FreeSpinResults::OnContinueClick);
  t.Call("OnRespinClick", &FreeSpinResults::OnRespinClick);
  t.Call(kPurchaseFailed, &FreeSpinResults::OnPurchaseFailed);
}

MachineFront& FreeSpinResults::machine() const { return PlayedMachine(); }

void FreeSpinResults::OnCreated() {
  NotificationCenter::AddObserver(this, kPurchaseFailed);
  if (continueButton) continueButton->onClick.Add(this, [this] { OnContinueClick(); });
  if (respinButton) respinButton->onClick.Add(this, [this] { OnRespinClick(); });
  if (amount) amount->onCountUpComplete.Add(this, [this] { StopCounting(); });
}

void FreeSpinResults::SetResult(const Decimal& won, const std::string& text) {
  won_ = won;
  if (spinsResultsLabel) spinsResultsLabel->SetText(text);
  if (!amount) return;
  amount->mStartValue = 0;  // it counts when it shows
  amount->targetValue = won;
}

void FreeSpinResults::OnEnabled() {
  isTaken_ = false;
  Repaint();
  if (winEffect) winEffect->SetActive(won_.Sign() > 0);
  SlotsSoundManager::PlaySound(
      won_.Sign() > 0 ? "wins/free-spins-end" : SlotsSoundManager::general().popupOpen, "UI");
  if (won_.Sign() > 0) counting_ = SlotsSoundManager::PlaySFX("coins/count-loop", {.loop = true});
}

void FreeSpinResults::StopCounting() {
  if (!counting_.IsPlaying()) return;
  counting_.Stop();
  SlotsSoundManager::PlaySound("coins/count-end", "UI");
}

// Until the perk is bought, the button leads to its price.
void FreeSpinResults::OnFrame() {
  const bool isBought = FreeSpinResultSlots::IsRespinSaleActive();
  if (respinLTOIndicator) respinLTOIndicator->SetActive(isBought);
  const std::string words = isBought ? "free_spins_again" : "free_spins_offer";
  if (respinLabel && respinLabel->Key() != words) respinLabel->SetKey(words);
}

bool FreeSpinResults::AbleToRespin() const {
  return FreeSpinResultSlots::IsRespinOffered() && respinButton && !respinedThisSet &&
         machine().freespinRetryCount < 1 && MachineTypeDefinition::Current().repeatsFreeSpins;
}

void FreeSpinResults::Repaint() {
  if (respinButton) {
    respinButton->SetActive(AbleToRespin());
    respinButton->SetUsable(true);
  }
  if (continueButton) {
    continueButton->SetActive(true);
    continueButton->SetUsable(true);
  }
  if (buttonsGrid) buttonsGrid->Arrange();
}

// --- taking it

void FreeSpinResults::OnContinueClick() {
  if (isTaken_) return;
  if (continueButton) continueButton->SetUsable(false);
  if (respinButton) respinButton->SetUsable(false);
  bool won = machine().totalFreespinPayout.Sign() > 0;
  if (amount) amount->FinishAt(won_);  // it must not fade away half counted
  Take();
  if (won && continueEffect) continueEffect->Play();
  Start(CloseAfterEffect(won));
  NotificationCenter::PostNotification(this, kFreeSpinContinueClick);
  SlotsSoundManager::PlaySound(particleSound, "UI");
}

void FreeSpinResults::Take() {
  isTaken_ = true;
  StopCounting();
  respinedThisSet = false;
  TryRestoreFreeSpin();
  Settle(this);
}

void FreeSpinResults::Settle(Component* window) {
  FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  freeSpins->SetFreeSpinStatus(FreeSpinStatus::Disabled);
  freeSpins->isTotalDue = false;
  ControlBars::UnlockAndShow();
  if (CurrencyStatView* balance = freeSpins->playerCurrencyStatView) {
    balance->HoldDisplayValue(false);
  }
  NotificationCenter::PostNotification(window, kUpdatePlayerStats);

  const Decimal& total = PlayedMachine().totalFreespinPayout;
  WinValueDisplay::ShowCounted(total);
  Game::ZuzEdara::last_awarded_amount = total;
  ControlBars::OfferDoubleOrNothing(total.Sign() > 0);
  if (GlobalGameNames::currentGame != GlobalGameNames::GameNames::Oakhavel) {
    FreeSpinResultSlots::FeedHousePrize(total);
  }
  SpinSlots::PlayTournamentRound(0, total);
  FreeSpinResultSlots::FreeSpinsCollected();
}

Routine FreeSpinResults::CloseAfterEffect(bool won) {
  if (won) co_await Seconds(effectTime);
  if (fade) {
    fade->PlayBackward();
    co_await Seconds(fade->duration);
  }
  SetActive(false);
}

void FreeSpinResults::OnDisabled() {
  counting_.Stop();
  FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  if (!freeSpins || !SlotsEngine::Instance()) return;  // the game ends
  // Closed by another's hand: the total still counts, and the machine plays on.
  if (!isTaken_) Take();
  freeSpins->OnResultsClosed();
}

// --- once more

void FreeSpinResults::OnRespinClick() {
  if (isTaken_) return;
  if (!FreeSpinResultSlots::IsRespinSaleActive()) return FreeSpinResultSlots::ShowRespinSale();
  FreeSpinResultSlots::RetryDonation();  // first: a purse that lacks it would stop at 0
  TryDeductForRespin();
  CleanupForRespin();
}

void FreeSpinResults::TryDeductForRespin() {
  if (std::exchange(deductedForRespin, true)) return;
  machine().DeductFreeSpinPayout();
}

void FreeSpinResults::TryRestoreFreeSpin() {
  if (std::exchange(deductedForRespin, false)) machine().RestoreFreeSpinPayout();
}

void FreeSpinResults::OnPurchaseFailed() {
  if (FreeSpinResultSlots::IsRespinSaleActive()) TryRestoreFreeSpin();
}

void FreeSpinResults::CleanupForRespin() {
  isTaken_ = respinedThisSet = true;
  deductedForRespin = false;
  FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  if (CurrencyStatView* balance = freeSpins->playerCurrencyStatView) {
    balance->HoldDisplayValue(false);
  }
  freeSpins->SetFreeSpinStatus(FreeSpinStatus::Disabled);
  PlayerScore::UpdateCreditsDisplays();
  machine().RetryFreespins();
  Preferences::Save();  // they are owed from now on, in place of the total
  SlotsEngine::Instance()->CancelSpinInvoke();
  ChallengeTracker::RespunFreeSpins();
  ReelsManager::Instance()->ClearUIForRespin();
  SetActive(false);
  ControlBars::OfferDoubleOrNothing(false);
  freeSpins->ShowFreeSpinWindow();
}
