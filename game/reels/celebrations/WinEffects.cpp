#include "game/reels/celebrations/WinEffects.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinNeighbours.h"
#include "game/player/Game.h"
#include "game/player/Neighbours.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/ZuzEdara.h"
#include "game/reels/celebrations/BigWinEffect.h"
#include "game/reels/celebrations/CelebrationNeighbours.h"
#include "game/reels/celebrations/CoinFlight.h"
#include "game/reels/celebrations/WinEffectMega.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/tracking/Events.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(WinEffects, Component)

void WinEffects::Describe(ClassTable<WinEffects>& t) {
  t.Field("bigWinOverride", &WinEffects::bigWinOverride);
  t.Call("OnSpinEnded", &WinEffects::OnSpinEnded);
}

namespace {

constexpr const char* kOverlay = "ReelsManager.PlayWinEffects";
constexpr int kMostMissing = 10;
constexpr int kFewestCoins = 8, kMostCoins = 36;

ReelsManager& Reels() { return *ReelsManager::Instance(); }
Decimal BigWinPayout() { return PlayedMachine().GetBigWinPayoutValue(Reels().isFreeSpin()); }

// More coins for a larger win.
int CoinsFor(const Decimal& win) {
  Decimal price = PlayedMachine().currentPlayPrice();
  double bets = price.Sign() > 0 ? (win / price).ToDouble() : 0;
  return std::clamp(static_cast<int>(kFewestCoins + 4 * bets), kFewestCoins, kMostCoins);
}

FILL_SLOTS {
  CelebrationSlots::CacheWindows = []() -> Routine {
    // A first big win must not stutter.
    ConnectionlessPopupManager::GetWindow<BigWinEffect>();
    co_await NextFrame();
    ConnectionlessPopupManager::GetWindow<BigWinEffect2>();
    co_await NextFrame();
    ConnectionlessPopupManager::GetWindow<BigWinEffect4>();
  };
  CelebrationSlots::PlayWinEffects = WinEffects::IfThere<&WinEffects::PlayWinEffects>();
  CelebrationSlots::PlayAfterBigWinEffects =
      WinEffects::IfThere<&WinEffects::PlayAfterBigWinEffects>();
  CelebrationSlots::CashOutStacks = [](const std::vector<Object*>& stacks, Object* target) {
    auto* flight = CoinFlight::Instance();
    if (!flight) return;
    // The next spin may have been quicker, and lost.
    if (PlayedMachine().finalCreditPayout.Sign() <= 0) {
      return NotificationCenter::PostNotification(flight, "UpdatePlayerStats");
    }
    for (Object* stack : stacks) {
      flight->Fly(stack->WorldPosition(), target, CoinsFor(PlayedMachine().finalCreditPayout));
    }
  };
  ReelsViewSlots::WaitForCoinsToUpdateStats = [] {
    return CoinFlight::Instance() && CoinFlight::Instance()->IsActive();
  };
}

}  // namespace

void WinEffects::InitSceneSingleton() { NotificationCenter::AddObserver(this, "OnSpinEnded"); }

void WinEffects::OnDestroyed() { HoldToasts(false); }

void WinEffects::HoldToasts(bool held) {
  if (std::exchange(toastsHeld_, held) != held) BigWinSlots::HoldToasts(held);
}

// --- a win

void WinEffects::PlayWinEffects() {
  SlotMachine& machine = PlayedMachine();
  if (machine.type == MachineType::Brassfell) return SaveRecord();  // it has shows of its own
  bool celebrated = machine.bigWin && machine.GetBigWinNumber(Reels().isFreeSpin()) >= 1 &&
                    !Reels().jackpotWonThisSet;
  if (celebrated)
    PlayBigWin();
  else
    PlayWinSound();
  SaveRecord();

  bool lacksWindow =
      machine.type == MachineType::Sorrelwick || machine.type == MachineType::RovuzuduvIvoza ||
      machine.type == MachineType::Racetrack || machine.type == MachineType::RovuzuduvIvoza2;
  if (!machine.bigWin && !machine.fullWinningLines.empty() && !lacksWindow) {
    BigWinSlots::ShowFiveOfAKind();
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

void WinEffects::PlayBigWin() {
  int level =
      bigWinOverride > 0 ? bigWinOverride : PlayedMachine().GetBigWinNumber(Reels().isFreeSpin());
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
  auto* queue = OtherWindowsManager::Instance();
  if (!window || !queue) return PlayWinSound();

  SlotsEngine::Instance()->AddOverlay(kOverlay);
  Reels().playingBigWinEffect = true;
  Survive([&] { Reels().currentmachineReelsHandler()->PlayBigWinSound(); });
  window_ = window->Owner();
  missing_ = 0;
  queue->ShowWindow(window_, QConsts::priority_big_win);
  BigWinSlots::TryShowForcedReviewPrompt();

  Reels().payoutForMW = BigWinPayout();
  if (OfferMultiplierWheel(level)) return;
  BigWinSlots::ShowClubPointsNotification();
  SpinType type = PlayedMachine().spinType;
  if (type != SpinType::FREESPIN && type != SpinType::RESPIN) {
    NotificationCenter::PostNotification(this, "SweepstakesHandleWin",
                                         {{"amount", Reels().payoutForMW}});
  }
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
  if (BigWinSlots::IsAdventureRunning()) return true;
  MultiplierWheelSlots::ShowPopup(win);
  MultiplierWheelSlots::TrackShown(true);
  return true;
}

// --- its end

void WinEffects::OnWindowClosed() {
  if (auto* engine = SlotsEngine::Instance()) engine->RemoveOverlay(kOverlay);
  if (!MultiplierWheelSlots::IsNextWindow() && Instance()) Instance()->OnBigWinComplete();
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

void WinEffects::PlayAfterBigWinEffects() { HoldToasts(false); }

void WinEffects::HandleMultiplierClosed(const Decimal& totalReward) {
  Game::ZuzEdara::last_awarded_amount = Reels().payoutForMW = totalReward;
  if (totalReward.Sign() <= 0) return;
  Decimal extra = std::max(totalReward - BigWinPayout(), Decimal());
  BigWinSlots::CountExtra(extra);
  PlayerScore::AddCredits(extra, 0.5f, false, true, Events::DO_NOT_TRACK);
  if (auto* display = WinValueDisplay::Instance()) {
    display->UpdateWinLabel(WinLabelType::PRIMARY, totalReward, "", "");
  }
  SpinType type = PlayedMachine().spinType;
  bool goesOn = (type == SpinType::FREESPIN || type == SpinType::RESPIN) &&
                PlayedMachine().NextToken() != SpinType::NONE;
  if (!goesOn) {
    SpinSlots::ContributeDonation(extra, type == SpinType::FREESPIN || type == SpinType::RESPIN);
  }
  if (PlayedMachine().bigWin) BigWinSlots::ShowClubPointsNotification();
  NotificationCenter::PostNotification(this, "SweepstakesHandleWin", {{"amount", totalReward}});
  Player::Instance().SoftSave();
}
