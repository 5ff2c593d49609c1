/*
 * Runs the windows that pop up for totals and for the express bonus, and the bar that starts free
 * spins. Open picks one panel, starts its count and the tweens, and leaves the rest to the Stay
 * routine, which times the coins and the closing. As the closing begins, OnClosing lets the game
 * go on: the totals window settles free spins and runs its callback, the express bonus takes its
 * overlay off the engine.
 */
#include "machines/BrassStarRailway/screens/BrassfellWindows.h"

#include <utility>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/player/PlayerSlots.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/presentation/freespins/FreeSpinStartBar.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/BrassStarRailway/screens/BrassfellSymbols.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(BrassfellWindow, Component)
REGISTER_COMPONENT(UIBrassfellWins, BrassfellWindow)

// In place of the machine's music, which comes back after it.
static void PlayFanfare(MachineSoundNormalType fanfare) {
  SlotsSoundManager::PlayMachineSoundImmediately(
      fanfare, false, [] { SlotsSoundManager::PlayConnection(MachineSlots::currentLevelName()); });
}

void BrassfellWindow::Describe(ClassTable<BrassfellWindow>& t) {
  using Self = BrassfellWindow;
  t.Field("content", &Self::content).Field("panels", &Self::panels);
  t.Field("tweenScale", &Self::tweenScale).Field("tweenBGColor", &Self::tweenBGColor);
  t.Field("CoinParticle", &Self::CoinParticle);
}

void BrassfellWindow::Open(int panel, const Decimal& amount, float coinsAfter, float closeAfter) {
  for (int i = 0; i < std::ssize(panels); ++i) panels[i]->SetActive(i == panel);
  CoinParticle->SetActive(false);
  content->SetActive(true);
  // Every panel that can be opened has to hold a CountUpLabel.
  panels[panel]->GetBelow<CountUpLabel>()->SetText(amount, 0);
  tweenScale->Restart(true);
  tweenBGColor->Restart(true);
  // Without this, the routine of an earlier opening would close the new window at the old time.
  Stop(staying_);
  staying_ = Start(Stay(coinsAfter, closeAfter));
}

// Both times count from the opening, so closeAfter has to be at least coinsAfter plus the 4 coin
// seconds. With 1.5 and 9, the coins start at 1.5 and stop at 5.5, and after 3.5 more the window
// closes at 9.
Routine BrassfellWindow::Stay(float coinsAfter, float closeAfter) {
  constexpr float kCoinSeconds = 4;
  co_await Seconds(coinsAfter);
  CoinParticle->SetActive(true);
  co_await Seconds(kCoinSeconds);
  CoinParticle->GetBelow<Particles>()->Stop();
  co_await Seconds(closeAfter - coinsAfter - kCoinSeconds);
  tweenScale->PlayBackward();
  tweenBGColor->PlayBackward();
  // Called as the closing starts, with the content still on the screen for the length of the scale
  // tween.
  OnClosing();
  co_await Seconds(tweenScale->duration);
  content->SetActive(false);
}

// --- totals

void UIBrassfellWins::Describe(ClassTable<UIBrassfellWins>& t) {
  t.Field("boards", &UIBrassfellWins::boards);
}

UIBrassfellWins* UIBrassfellWins::Instance() { return Scenes::Find<UIBrassfellWins>(); }

void UIBrassfellWins::OnOpenWinType(WinType type, const Decimal& amount,
                                    std::function<void()> onComplete) {
  enum { kCollect, kFreeSpins, kGreatFreeSpins };  // the panels
  winType_ = type;
  onCountUpComplete_ = std::move(onComplete);
  const bool isFree = type == WinType::FREE;
  const Decimal bets = amount / PlayedBrassfell()->currentPlayPrice();
  // Free spins are judged by their win in bets: 20 bets open the plain panel, with blue boards,
  // and 25 or more the great one, with red boards.
  const int panel = !isFree ? kCollect : bets < 25 ? kFreeSpins : kGreatFreeSpins;
  for (Sprite* board : boards)
    board->colour = panel == kFreeSpins ? Colour{0, 0, 1, 1} : Colour{1, 0, 0, 1};
  if (isFree)
    PlayFanfare(MachineSoundNormalType::customWinSound2);
  else  // the feature's end chooses what follows
    SlotsSoundManager::PlayMachineSoundImmediately(MachineSoundNormalType::customWinSound);
  // The longer stay starts later than the great panel: 30 bets have that panel but close after 6
  // seconds, 40 bets after 7.
  Open(panel, amount, 1.5f, !isFree ? 9 : bets < 40 ? 6 : 7);
}

void UIBrassfellWins::OnClosing() {
  if (winType_ == WinType::FREE) {
    FreeSpinResults::Settle(this);
    FreeSpinUI::Instance()->OnResultsClosed();
  }
  // The member is emptied before the call, so a callback runs once, and one that opens this window
  // again doesn't have its new callback wiped.
  if (auto complete = std::exchange(onCountUpComplete_, nullptr)) complete();
}

namespace {

// It covers the reels, so the next spin waits for it.
class UIBrassfellExpressBonus : public BrassfellWindow {
 public:
  static void Describe(ClassTable<UIBrassfellExpressBonus>& t) {
    using Self = UIBrassfellExpressBonus;
    t.Field("creditPrizeNum", &Self::creditPrizeNum).Field("jackpotNum", &Self::jackpotNum);
    t.Field("jackpotSprite", &Self::jackpotSprite);
    t.Call(kSlotsEngineSpinEnded, &Self::OnSpinEnded);
  }
  Ref<Label> creditPrizeNum, jackpotNum;
  Ref<Sprite> jackpotSprite;

  void OnCreated() override { NotificationCenter::AddObserver(this, kSlotsEngineSpinEnded); }

 private:
  static constexpr const char* kHold = "Brassfell.ExpressBonus";

  void OnClosing() override { SlotsEngine::Instance()->RemoveOverlay(kHold); }
  void OnSpinEnded() {
    using enum PrizeDisplay;
    const BrassfellSlotMachine* machine = PlayedBrassfell();
    // Leaves before the overlay is added, since each hold needs an opened window whose closing
    // takes it off.
    if (!machine || machine->minigameHitCreditValue.Sign() <= 0) return;
    const bool hasJackpot = machine->expressPrizeDisplay != NOTHING;
    creditPrizeNum->SetText(FormatNumber(machine->creditPrize, Game::numberFormatInt));
    jackpotNum->SetText(FormatNumber(machine->jackpotPrize(), Game::numberFormatInt));
    jackpotSprite->SetSprite(machine->expressPrizeDisplay == GRAND_JACKPOT_LABEL ? "jackpot_grand"
                                                                                 : "jackpot_major");
    PlayFanfare(MachineSoundNormalType::customWinSound);
    SlotsEngine::Instance()->AddOverlay(kHold);
    // The bool serves as the panel number: 0 without a jackpot, 1 with one. Closing after 5 or 6
    // seconds leaves room for the coins, which run from 0.5 to 4.5.
    Open(hasJackpot, machine->minigameHitCreditValue, 0.5f, hasJackpot ? 6 : 5);
  }
};

// Also for more free spins on the way; then it goes by itself.
class FreeSpinStartBarBrassfell : public FreeSpinStartBar {
 public:
  static void Describe(ClassTable<FreeSpinStartBarBrassfell>& t) {
    using Self = FreeSpinStartBarBrassfell;
    t.Field("text", &Self::text).Field("start", &Self::start).Field("retrigger", &Self::retrigger);
  }
  Ref<Label> text;
  Ref<Object> start, retrigger;

  void OnEnabled() override {
    FreeSpinStartBar::OnEnabled();
    // Without a FreeSpinUI it counts as a first start.
    const bool isRetrigger = FreeSpinUI::Instance() && FreeSpinUI::Instance()->isRetrigger;
    text->SetText(isRetrigger ? Localization::Get("Brassfell_retrigger")
                              : Localization::Get("Brassfell_free_spins"));
    start->SetActive(!isRetrigger);
    retrigger->SetActive(isRetrigger);
  }
};

}  // namespace

REGISTER_COMPONENT(UIBrassfellExpressBonus, BrassfellWindow)
REGISTER_COMPONENT(FreeSpinStartBarBrassfell, FreeSpinStartBar)
