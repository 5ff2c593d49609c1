#include "game/machine_screens/base/EnhancedSpinsPanel.h"

#include <utility>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/machine_screens/base/HeldSymbols.h"
#include "game/machines/locks/EnhancedSpins.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/MetricSystem.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(EnhancedSpinsPanel, BaseMachineAnimationEffects)

FILL_SLOTS {
  EnhancedSpinsSlots::Charge = [](const Decimal& price) {
    PlayerScore::RemoveCredits(price);
    Player::Instance().SoftSave();
  };
  EnhancedSpinsSlots::LockBet = [](bool locked) { HoldBet(locked); };
}

void EnhancedSpinsPanel::Describe(ClassTable<EnhancedSpinsPanel>& t) {
  using Self = EnhancedSpinsPanel;
  t.Field("activateBtn", &Self::activateBtn).Field("btnText", &Self::btnText);
  t.Field("contentCoins", &Self::contentCoins).Field("contentCoinsLabel", &Self::contentCoinsLabel);
  t.Field("contentSpinRemains", &Self::contentSpinRemains);
  t.Field("contentSpinRemainslabel", &Self::contentSpinRemainslabel);
  t.Field("coinGo", &Self::coinGo).Field("flyIcons", &Self::flyIcons);
  t.Field("activateSound", &Self::activateSound).Call("Purchase", &Self::Purchase);
}

void EnhancedSpinsPanel::Init() {
  if (Game::tournamentMode) return SetActive(false);  // bought spins wait for its end
  seller_ = dynamic_cast<SellsEnhancedSpins*>(&PlayedMachine());
  if (!seller_) return SetActive(false);
  if (seller_->enhancedSpinsRemaining > 0) Start(Resume());
  UpdateStatus();
}

// Spins from an earlier visit. The engine's set-up chooses a bet of its own and frees the selector.
Routine EnhancedSpinsPanel::Resume() {
  SlotsEngine& engine = *SlotsEngine::Instance();
  co_await Until([&engine] { return !engine.IsLoadingMachine(); });
  if (!CanPlayNext()) co_return;
  const bool isDearer = seller_->enhancedSpinsBetLevel > engine.OwnBet();
  engine.LendBet(seller_->enhancedSpinsBetLevel,
                 [panel = Ref<EnhancedSpinsPanel>(this)] { return panel && panel->CanPlayNext(); });
  HoldBet(true);
  // Nor do they take more coins by themselves than the player now bets.
  if (seller_->enhancedSpinsStopped || isDearer) co_return;
  co_await Until([] { return ReelsManager::Instance()->IsInitialized(); });
  co_await AutoSpinAfter(1);
}

Routine EnhancedSpinsPanel::AutoSpinAfter(float seconds) {
  co_await Seconds(seconds);
  startedAutoSpin_ = CanPlayNext();
  startedAutoSpin_ ? Game::StartAutoSpin() : HoldBet(false);
}

// Spins that are queued would not be enhanced, and a feature is no time to shop.
bool EnhancedSpinsPanel::CanBuy() const {
  const MachineFront& machine = PlayedMachine();
  const SlotsEngine& engine = *SlotsEngine::Instance();
  return seller_ && seller_->canBuyEnhancedSpins() && !inEnhancedSpin_ && engine.IsBetSeen() &&
         machine.NextToken() == SpinType::NONE &&
         (machine.spinType == SpinType::NORMAL || engine.IsIdle());
}

bool EnhancedSpinsPanel::CanPlayNext() const {
  return seller_->enhancedSpinsRemaining > 0 &&
         Player::Instance().credits() >=
             PlayedMachine().PlayPriceForBetLevel(seller_->enhancedSpinsBetLevel);
}

void EnhancedSpinsPanel::Purchase() {
  if (!CanBuy() || !seller_->PurchaseEnhancedSpins()) return;
  SlotsEngine::Instance()->RememberPrice();
  SlotsSoundManager::PlaySFX(SlotsSoundManager::GetMachineSound(activateSound));
  UpdateStatus();
  FlyIcons();
  coinGo->SetActive(false);
  coinGo->SetActive(true);
  Start(AutoSpinAfter(1));
}

void EnhancedSpinsPanel::FlyIcons() {
  for (int reel = 0; Object * icon : flyIcons) {
    icon->SetWorldPosition(
        SymbolPositionManager::Instance()->GetCenterOfReelPosition(CameraSpace::GAME, reel));
    icon->SetActive(true);
    Tween::Move(icon, Vec2(), 0.6f + 0.08f * static_cast<float>(reel++))
        .Ease(Ease::BackIn)
        .OnComplete(icon, [icon] { icon->SetActive(false); });
  }
}

void EnhancedSpinsPanel::OnSpinStarted(const Notification&) {
  inEnhancedSpin_ = seller_ && seller_->isEnhanced;
  UpdateStatus();
}

void EnhancedSpinsPanel::OnSpinEnded(const Notification&) {
  if (!seller_) return;
  inEnhancedSpin_ = false;
  UpdateStatus();
  if (!SlotsEngine::Instance()->HasState(SlotsEngineState::AUTOSPIN)) NoteStop();
  if (PlayedMachine().NextToken() != SpinType::NONE || CanPlayNext()) return;
  if (std::exchange(startedAutoSpin_, false)) Game::StopAutoSpin();
  if (seller_->enhancedSpinsRemaining > 0) HoldBet(false);
}

// So that neither the next visit nor the next start goes on by itself.
void EnhancedSpinsPanel::NoteStop() {
  if (!std::exchange(startedAutoSpin_, false)) return;
  seller_->StopEnhancedSpins();
  Player::Instance().SoftSave();
}

// The balance changes in many ways.
void EnhancedSpinsPanel::OnFrame() {
  if (const bool canBuy = CanBuy(); canBuy != activateBtn->IsUsable())
    activateBtn->SetUsable(canBuy);
}

void EnhancedSpinsPanel::UpdateStatus() {
  if (!seller_) return;
  constexpr int kAll = SellsEnhancedSpins::kEnhancedSpins;
  const bool isActive = seller_->enhancedSpinsRemaining > 0 || inEnhancedSpin_;
  contentSpinRemainslabel->SetText(Format(Localization::Localize("spin_x_of_y"),
                                          {kAll - seller_->enhancedSpinsRemaining, kAll}));
  contentCoinsLabel->SetText(
      MetricSystem::Abbreviate(seller_->enhancedSpinsPrice(), 3, true, false));
  contentSpinRemains->SetActive(isActive);
  contentCoins->SetActive(!isActive);
  btnText->SetText(isActive ? Localization::Localize("ltp_active")
                            : Localization::Localize("activate_upper"));
}
