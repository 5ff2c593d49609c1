/*
 * Picks one of three groups to show from the state the bonus manager reports when the window
 * opens, not when it was asked for, since it may have waited in a queue. That choice holds until
 * the next opening; meanwhile only the remaining time is rewritten, by UpdateLogic while the
 * locked group is on. Leaving the summary by either button goes through the collect handler, which
 * reports to the manager.
 */
#include "game/bonuses/free_time/FreeTimeBonusPopup.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/bonuses/free_time/FreeTimeBonusEconomy.h"
#include "game/bonuses/free_time/FreeTimeBonusManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/CanvasMonolithWindow.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(FreeTimeBonusPopup, FrameSkipper)
void FreeTimeBonusPopup::Describe(ClassTable<FreeTimeBonusPopup>& t) {
  using Self = FreeTimeBonusPopup;
  t.Field("readyGroup", &Self::readyGroup).Field("descText_ready", &Self::descText_ready);
  t.Field("lockedGroup", &Self::lockedGroup).Field("descText_locked", &Self::descText_locked);
  t.Field("spinsRemainingText", &Self::spinsRemainingText);
  t.Field("timeRemainingText", &Self::timeRemainingText);
  t.Field("collectGroup", &Self::collectGroup).Field("prizeAmountText", &Self::prizeAmountText);
  t.Field("collectDescriptionText", &Self::collectDescriptionText);
  t.Call("OnCollectButtonClicked", &Self::OnCollectButtonClicked);
  t.Call("OnCloseButtonClicked", &Self::OnCloseButtonClicked);
}

// A request is silently dropped where the feature can't be shown; the state is judged only later,
// in OnEnabled.
void FreeTimeBonusPopup::Show(int priority) {
  if (!FreeTimeBonusManager::FeatureCanBeShown()) return;
  CanvasWindowManager::Instance()->ShowCanvasMonolith<FreeTimeBonusPopup>(priority);
}

std::string FreeTimeBonusPopup::GetRetriggerTimeRemaining() {
  const TimeSpan left = FreeTimeBonusManager::Instance()->currentRetriggerTimeRemaining();
  // Both patterns get the same three values and the short one skips index 0, so 0, 39 and 41 come
  // out as 39:41. The indexes must stay in step with the list.
  return Format(left.Hours() < 1 ? "{1:00}:{2:00}" : "{0:00}:{1:00}:{2:00}",
                {left.Hours(), left.Minutes(), left.Seconds()});
}

void FreeTimeBonusPopup::OnEnabled() {
  using enum FreeTimeState;
  FreeTimeBonusManager* manager = FreeTimeBonusManager::Instance();
  if (!manager) return;
  const FreeTimeState state = manager->GetCurrentState();
  // PAUSED here means that the player walked out on free spins; the next spin ends them.
  readyGroup->SetActive(state == READY || state == READY_RUNNING || state == PAUSED);
  lockedGroup->SetActive(state == READY_LOCKED);
  collectGroup->SetActive(state == COLLECT);
  if (readyGroup->IsOn()) {
    const std::string text = Localization::Localize("freetime_info_unlocked");
    // The text names the unit itself.
    descText_ready->SetText(Format(text, {FreeTimeBonusEconomy::freeTimeSeconds}));
  } else if (state == READY_LOCKED) {
    ShowRetrigger();
  } else if (state == COLLECT) {
    Sound::Play("free_time/over");
    prizeAmountText->SetText(FormatNumber(manager->FreeWinnings(), "#,##0"));
    const std::string text = Localization::Localize("freetime_info_collect");
    collectDescriptionText->SetText(Format(text, {manager->currentRetriggerSpinsReq()}));
    collectDescriptionText->SetActive(!FreeTimeBonusManager::IsAdventureMode());
  } else {  // its time ran out while it waited for its turn
    // Only UNAVAILABLE gets here. All three groups are off by now, so the window would otherwise
    // stand empty.
    Owner()->GetOrAdd<CanvasMonolithWindow>()->CloseWindow();
  }
}

void FreeTimeBonusPopup::ShowRetrigger() {
  const FreeTimeBonusManager& manager = *FreeTimeBonusManager::Instance();
  const std::string needed = FormatNumber(manager.currentRetriggerSpinsReq(), "#,##0");
  const std::string text = Localization::Localize("freetime_info_locked");
  descText_locked->SetText(Format(
      text,
      {needed, FormatNumber(Decimal(FreeTimeBonusEconomy::retriggerTimeSeconds / 60), "#,##0"),
       MetricSystem::Abbreviate(FreeTimeBonusEconomy::RetriggerMinBet(), 3, true, true, 1000,
                                true)}));
  // The needed count is already formatted text, so only the first value gets its grouping here:
  // 1250 of 2000 reads 1,250/2,000.
  spinsRemainingText->SetText(
      Format("{0:#,##0}/{1}", {manager.currentRetriggerSpinsCount(), needed}));
  // Fills in the time at once instead of at the next update. OnEnabled has to switch the locked
  // group on before this, or UpdateLogic would do nothing.
  UpdateLogic();
}

void FreeTimeBonusPopup::UpdateLogic() {
  if (lockedGroup->IsOn()) timeRemainingText->SetText(GetRetriggerTimeRemaining());
}

void FreeTimeBonusPopup::OnCollectButtonClicked() {
  FreeTimeBonusManager::Instance()->SetRetriggerExpireTime();
  SetActive(false);
  // Free spins still in progress on the machine are started from here, once the summary is
  // collected and the window is off.
  if (FreeSpinSlots::Status() == FreeSpinStatus::InProgress)
    FreeSpinSlots::OnStartFreeSpinPressed();
}

void FreeTimeBonusPopup::OnCloseButtonClicked() {
  // Closing the summary counts as collecting it; otherwise the window could go away with the
  // manager still waiting in COLLECT.
  collectGroup->IsOn() ? OnCollectButtonClicked() : SetActive(false);
}
