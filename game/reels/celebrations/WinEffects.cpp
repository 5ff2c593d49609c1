#include "game/reels/celebrations/WinEffects.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/player/ZuzEdara.h"
#include "game/reels/celebrations/BigWinEffect.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/FiveOfAKind.h"
#include "game/reels/celebrations/WinEffectMega.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/places/TransformPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/tracking/Events.h"
#include "game/ui/coins/CoinStackManager.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "game/ui/toasts/ToastNotificationManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/draw/Art.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"

static constexpr Notice<Decimal> kSweepstakesHandleWin{"SweepstakesHandleWin", "amount"};

REGISTER_COMPONENT(WinEffects, Component)

void WinEffects::Describe(ClassTable<WinEffects>& t) {
  t.Field("bigWinOverride", &WinEffects::bigWinOverride);
  t.Call(kSpinEnded, &WinEffects::OnSpinEnded).Call("AutoCashOut", &WinEffects::AutoCashOut);
}

namespace {

constexpr const char* kOverlay = "ReelsManager.PlayWinEffects";
constexpr int kMostMissing = 10;

ReelsManager& Reels() { return *ReelsManager::Instance(); }
MachineReelsHandler& Handler() { return *Reels().currentmachineReelsHandler(); }
Decimal BigWinPayout() { return PlayedMachine().GetBigWinPayoutValue(Reels().isFreeSpin()); }

std::vector<Object*> StackPlaces() {
  return TransformPositionManager::Instance()->GetPositions(
      TransformPositionManager::baseCoinStackSpawns);
}
Object* CoinDestination() {
  return TransformPositionManager::Instance()->GetPosition(
      TransformPositionManager::baseCoinDestination);
}

FILL_SLOTS {
  AtRestSlots::IsWinNew.Add([] {
    // A window that is due would wait for the ribbon, too, and come amid the next spin.
    return ReelsManager::Instance() &&
           (Reels().IsCallPending("WinPost") || Scenes::Find<FiveOfAKind>());
  });
  ReelsViewSlots::WaitForCoinsToUpdateStats = [] {
    return CoinStackManager::Instance() != nullptr;
  };
  GeneralCoinSlots::IsSpinHurried = [] {
    return ReelsManager::Instance() && Reels().spinCancelled && !PlayedMachine().bigWin;
  };
}

}  // namespace

void WinEffects::InitSceneSingleton() { NotificationCenter::AddObserver(this, kSpinEnded); }

void WinEffects::OnDestroyed() { HoldToasts(false); }

void WinEffects::HoldToasts(bool held) {
  if (std::exchange(toastsHeld_, held) != held) ToastNotificationManager::SetCanShowToasts(!held);
}

Routine WinEffects::CacheWindows() {
  ConnectionlessPopupManager::GetWindow<BigWinEffect>();
  ConnectionlessPopupManager::GetWindow<BigWinMaxBetUI>();
  co_await NextFrame();
  ConnectionlessPopupManager::GetWindow<BigWinEffect2>();
  co_await NextFrame();
  ConnectionlessPopupManager::GetWindow<BigWinEffect4>();
  const std::string fullLine = PlayedMachine().numberOfReels > 5 ? "six" : "five";
  const std::string name = Str("reelfx/", fullLine, "-of-a-kind");
  ConnectionlessPopupManager::GetWindow<FiveOfAKind>()->blast->SetPictures({name});
  Art::PrepareLater({name});
}

// --- a win

int WinEffects::Celebration() const {
  const MachineFront& machine = PlayedMachine();
  if (!machine.bigWin || Reels().jackpotWonThisSet || Handler().HasOwnWinEffects() ||
      Hack_SpareMeProlongedBigWinPopups) {
    return 0;
  }
  const int level = machine.GetBigWinNumber(Reels().isFreeSpin());
  return level > 0 && bigWinOverride > 0 ? bigWinOverride : level;
}

void WinEffects::PlayWinEffects() {
  MachineFront& machine = PlayedMachine();
  if (Handler().HasOwnWinEffects()) return Survive([] { Handler().PlayOwnWinEffects(); });
  if (const int level = Celebration(); level > 0)
    PlayBigWin(level);
  else
    PlayWinSound();
  SaveRecord();

  if (!machine.bigWin && !machine.fullWinningLines.empty() && machine.numberOfReels >= 5) {
    ConnectionlessPopupManager::EnableWindow<FiveOfAKind>(4, true);
  }
  HoldToasts(true);
}

void WinEffects::PlayWinSound() {
  SoundEffectsWins& wins = SlotsSoundManager::wins();
  bool isMid = Reels().payout >= Reels().bet * 2;
  bool isSmall = PlayedMachine().finalCreditPayout >= Reels().bet;
  SlotsSoundManager::PlaySound(isMid     ? wins.midWinSound
                               : isSmall ? wins.smallWinSound
                                         : wins.tinyWinSound,
                               "UI");
}

void WinEffects::SaveRecord() {
  std::string level = MachineSlots::currentLevelName();
  if (BigWinPayout() > BigWinCollectionSlots::getLastSavedBigWin(level)) {
    BigWinCollectionSlots::saveWin(level, BigWinPayout());
  }
}

void WinEffects::PlayBigWin(int level) {
  BigWinEffect::FinalCreditPayout = BigWinPayout();
  Component* window = nullptr;
  switch (level) {
    case 1:
      window = ConnectionlessPopupManager::GetWindow<BigWinEffect4>();
      break;
    case 2:
      window = ConnectionlessPopupManager::GetWindow<BigWinEffect2>();
      break;
    case 3:
      window = ConnectionlessPopupManager::GetWindow<BigWinEffect>();
      break;
    default:
      Log::Error(Str("No celebration for a big win of level ", level));
  }
  if (!window || !OtherWindowsManager::Instance()) return PlayWinSound();

  const SoundEffectsWins& sounds = SlotsSoundManager::wins();
  if (sounds.bigWinCountUp.empty()) SlotsSoundManager::PlaySound(sounds.bigWinSound, "UI");
  Survive([] { Handler().PlayBigWinSound(); });
  HoldFor(window->Owner());
  BigWinSlots::TryShowForcedReviewPrompt();

  Reels().payoutForMW = BigWinPayout();
  if (OfferMultiplierWheel(level)) return;
  BigWinSlots::ShowClubPointsNotification();
  SpinType type = PlayedMachine().spinType;
  if (type != SpinType::FREESPIN && type != SpinType::RESPIN) {
    NotificationCenter::PostNotification(this, kSweepstakesHandleWin, Reels().payoutForMW);
  }
}

void WinEffects::HoldFor(Object* window) {
  SlotsEngine::Instance()->AddOverlay(kOverlay);
  Reels().playingBigWinEffect = true;
  window_ = window;
  missing_ = 0;
  OtherWindowsManager::Instance()->ShowWindow(window, QConsts::priority_big_win);
}

// In place of what a big win of the upper two levels brings otherwise. True when it is offered.
bool WinEffects::OfferMultiplierWheel(int level) {
  if (!MultiplierWheelSlots::Exists()) return false;
  const Decimal& win = Reels().payoutForMW;
  bool isTooLarge = win > Game::base199CreditPackSize() * multiplierWheelThreshold;
  bool isShown = MultiplierWheelSlots::IsAvailable(win) && !isTooLarge && !Reels().isFreeSpin() &&
                 PlayedMachine().spinType != SpinType::FREESPIN;
  if (isTooLarge && !isShown) MultiplierWheelSlots::TrackShown(false);
  if (!isShown || level == 1) return false;
  if (LobbySlots::IsAdventureRunning()) return true;
  offeredWin_ = win;
  isWheelDue_ = true;
  return true;
}

// The coins of the greatest celebration are still to fall: after the wheel, and with what it adds.
Routine WinEffects::ShowMultiplierWheel() {
  co_await LetWinBeSeen();
  MultiplierWheelSlots::ShowPopup(offeredWin_);
  MultiplierWheelSlots::TrackShown(true);
  if (!MultiplierWheelSlots::IsNextWindow()) OnBigWinComplete();
}

// --- its end

void WinEffects::OnWindowClosed() {
  if (auto* engine = SlotsEngine::Instance()) engine->RemoveOverlay(kOverlay);
  WinEffects* effects = Instance();
  if (!effects) return;
  effects->window_ = nullptr;
  if (std::exchange(effects->isWheelDue_, false))
    effects->Start(effects->ShowMultiplierWheel());
  else
    effects->OnBigWinComplete();
}

void WinEffects::OnBigWinComplete() {
  window_ = nullptr;
  if (auto* reels = ReelsManager::Instance()) reels->playingBigWinEffect = false;
}

// A celebration that was thrown out of the queue never opens, and so never closes.
void WinEffects::OnFrame() {
  if (!window_) return;
  auto* queue = OtherWindowsManager::Instance();
  bool comes = window_->IsOn() || (queue && queue->GetQueuedWindowsCount() > 0);
  missing_ = comes ? 0 : missing_ + 1;
  if (missing_ > kMostMissing) OnWindowClosed();
}

void WinEffects::HandleMultiplierClosed(const Decimal& totalReward) {
  Reels().payoutForMW = totalReward;
  if (totalReward.Sign() <= 0) return;
  Decimal extra = std::max(totalReward - offeredWin_, Decimal());
  Game::ZuzEdara::last_awarded_amount += extra;  // the stake lacks what was donated of the win
  BigWinSlots::CountExtra(extra);
  const bool bringsBalance = !CoversReels();  // else the coins do, which are still to fall
  PlayerScore::AddCredits(extra, 0.5f, false, bringsBalance, Events::DO_NOT_TRACK);
  FreeTimeBonusSlots::AddCurrentFreeWin(extra);
  WinValueDisplay::ShowCounted(totalReward);
  SpinSlots::UpdateReleaseEvent(extra, false);
  SpinType type = PlayedMachine().spinType;
  bool goesOn = (type == SpinType::FREESPIN || type == SpinType::RESPIN) &&
                PlayedMachine().NextToken() != SpinType::NONE;
  if (!goesOn) {
    SpinSlots::ContributeDonation(extra, type == SpinType::FREESPIN || type == SpinType::RESPIN);
  }
  if (PlayedMachine().bigWin) BigWinSlots::ShowClubPointsNotification();
  NotificationCenter::PostNotification(this, kSweepstakesHandleWin, totalReward);
  Player::Instance().SoftSave();
}

// --- the coins

void WinEffects::PlayAfterBigWinEffects() {
  const MachineFront& machine = PlayedMachine();
  bool showsCoins = true;
  Survive([&] { showsCoins = Handler().ShouldShowCoins(); });
  // The greatest celebration leaves the balance to its coins.
  if (!showsCoins && CoversReels()) NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  if (!showsCoins || (!machine.bigWin && machine.NextToken() == SpinType::RESPIN)) return;
  const bool isDue =
      machine.bigWin ? BigWinEffect::showCoinStack() : !FreeSpinSlots::pickedPrizeThisSpin();
  if (isDue && !SendsCoins()) PlayCoinStackAnimation();  // no win is paid twice
  HoldToasts(false);
}

void WinEffects::PlayCoinStackAnimation() {
  const MachineFront& machine = PlayedMachine();
  PlayCoinStackAnimation(std::max(machine.finalCreditPayout, machine.totalRespinPayout), false);
}

void WinEffects::PlayCoinStackAnimation(const Decimal& winAmt, bool AutoCashOutStacks) {
  constexpr int kBetsForFullStacks = 6;
  const MachineFront& machine = PlayedMachine();
  if (!ReelsManager::playCoinStackAnimation) return;
  if (!machine.bigWin && !Handler().DropsCoinStacks()) return;
  const GameControlUI* controls = GameControlUI::Instance();
  bool isWanted =
      machine.bigWin || !controls || controls->showCoinStacks == InGameCoinStacksOption::AllWins;
  if (auto* stacks = CoinStackManager::Instance(); stacks && isWanted) {
    Decimal full = machine.currentPlayPrice() * kBetsForFullStacks;
    Decimal part = full.Sign() > 0 ? std::clamp(winAmt / full, 0.25_d, Decimal(1)) : Decimal(1);
    stacks->FallStacks(part * winAmt, StackPlaces(), CoinDestination());
  }
  if (AutoCashOutStacks) CallLater("AutoCashOut", 1);
}

void WinEffects::AutoCashOut() {
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  CashOutStacks();
}

void WinEffects::CashOutStacks(Object* target) {
  if (!target) target = CoinDestination();
  auto* stacks = CoinStackManager::Instance();
  if (stacks && stacks->CashOutStacks(StackPlaces(), target)) return;
  // No coins will come, and the balance must not wait for them.
  NotificationCenter::PostNotification(Instance(), kUpdatePlayerStats);
}
