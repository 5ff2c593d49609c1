// What stands around the reels while free spins run: how many are left, what they have won, and the
// bars on which that is read.
#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/presentation/freespins/FreeSpinStartBar.h"
#include "game/presentation/freespins/FreeSpinStatusBar.h"
#include "game/presentation/freespins/FreeSpinStatusUI.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/text/WinMessage.h"
#include "runtime/motion/TweenPosition.h"
#include "runtime/sound/Music.h"

// Seconds that the total waits, so that it doesn't change before the coins arrive.
static constexpr float kTimeForCoinsToFlyIn = 0.35f;

void FreeSpinUI::UpdateFreeSpinsText() {
  // Two quick updates must leave one pending refresh, not two; it reads the total when it runs, so
  // nothing is lost by dropping the older.
  CancelCall("RefreshTotalWon");
  if (ReelsViewSlots::WaitForCoinsToUpdateStats())
    RefreshTotalWon();
  else
    CallLater("RefreshTotalWon", kTimeForCoinsToFlyIn);
  // A window that says how many more there are must not be forestalled.
  const bool isTold = isRetrigger && freeSpinStartBar && freeSpinStartBar->IsActive();
  if (!isTold) UpdateFreeSpinsRemaining();
}

void FreeSpinUI::RefreshTotalWon() {
  const Decimal& total = machine().totalFreespinPayout;
  if (freeSpinStatusBar) freeSpinStatusBar->SetTotalWinLabel(total);
  if (freeSpinStatusUI) freeSpinStatusUI->SetTotalWinLabel(total);
}

void FreeSpinUI::UpdateFreeSpinsRemaining() {
  // A nudge or free respin leaves the counts on the displays as they were.
  if (machine().nudging || machine().freeGameRespin) return;
  int spins = SpinsLeft();
  if (freeSpinStatusBar) freeSpinStatusBar->SetSpinsRemainingLabel(spins);
  CallPanel("RizodizeVoduStarsBonus", "SetSpinsRemainingLabel", spins);
  if (freeSpinStatusUI) freeSpinStatusUI->SetSpinsRemainingLabel(spins);
}

void FreeSpinUI::SpinHUDSetActive(bool isActive) {
  if (freeSpinStatusBar) {
    if (isActive) CallPanel("BonusStarsBar", "ResetVisibleStars");
    // A slide out that is still waiting would switch the bar off after this call had shown it.
    Stop(statusBarSlide_);
    statusBarSlide_ =
        Start(SlideHud(freeSpinStatusBar->Owner(), freeSpinStatusBar->spinHUDTween, isActive));
  }
  if (!freeSpinStatusUI) return;
  if (TweenPosition* tween = freeSpinStatusUI->spinHUDTween()) {
    Stop(statusUISlide_);
    statusUISlide_ = Start(SlideHud(freeSpinStatusUI->Owner(), tween, isActive));
  } else {
    freeSpinStatusUI->EndFreeSpin();
  }
}

// Takes its Refs by value, so the coroutine holds its own copies across the wait. The object is on
// before it slides in and goes off only after it has slid out; without a tween it switches at
// once.
Routine FreeSpinUI::SlideHud(Ref<Object> hud, Ref<TweenPosition> tween, bool show) {
  if (show) hud->SetActive(true);
  if (tween) {
    tween->Play(!show);
    co_await Seconds(tween->delay + tween->duration);
  }
  if (!show) hud->SetActive(false);
}

void FreeSpinUI::Spin2xLabelSetActive(bool isActive) {
  // The label's parent is switched, not the label alone, so whatever hangs beside it goes along;
  // without a bar or label nothing happens.
  Object* label = freeSpinStatusBar ? freeSpinStatusBar->freeSpin2XLabel.Get() : nullptr;
  if (label) label->Parent()->SetActive(isActive);
}
void FreeSpinUI::Spin3xLabelSetActive(bool isActive) {
  Object* label = freeSpinStatusBar ? freeSpinStatusBar->freeSpin3XLabel.Get() : nullptr;
  if (label) label->Parent()->SetActive(isActive);
}
FILL_SLOTS {
  ControlSlots::HideSpinXLabels = [] {
    // The slot can be called when no free spin screen is up.
    FreeSpinUI* screen = FreeSpinUI::Instance();
    if (!screen) return;
    screen->Spin2xLabelSetActive(false);
    screen->Spin3xLabelSetActive(false);
  };
}

void FreeSpinUI::RefreshStarsInBar() {
  // A multiplier of 2 lights the first label, 3 or more both, 1 neither.
  Spin2xLabelSetActive(machine().creditWinningsMult >= 2);
  Spin3xLabelSetActive(machine().creditWinningsMult >= 3);
}

void FreeSpinUI::freeSpinReachedBonusStar(int num) { ShowAdditionalSpins(Str("+", num)); }

void FreeSpinUI::ShowAdditionalSpins(const std::string& text) {
  if (!additionalSpinsMessage) {
    return Log::Error(
        Str("No additionalSpinsMessage loaded in machine type ", EnumName(machine().type)));
  }
  additionalSpinsMessage->ShowMessage(text);
}

void FreeSpinUI::PlayFreeSpinMusic() {
  const SoundClip& own = SlotsSoundManager::GetMachineSound(MachineSoundNormalType::freeSpinsMusic);
  // Only a view of the name, so own has to live as long as it does. A machine without its own
  // music gets the common track.
  std::string_view music = own.empty() ? std::string_view("music/free-spins") : own;
  if (Music::Current() != music) Music::Play(music);  // else it would begin anew
}
