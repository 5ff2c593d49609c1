/*
 * Shows the prize chest and tells the free spins when it is done. Enabling the picker fades it in
 * and queues an empty window; the instantiator beside it builds a chest and hands it over through
 * Setup, which must come before any treasure is filled. A tap leads through OnChestClick and Play
 * to the labels and the rising treasures. The skip button, the timer and the chest all end in
 * CloseWindow, and OnDisabled then clears up and settles the free spins' status.
 */
#include "game/presentation/chest/ChestPickerUI.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Game.h"
#include "game/presentation/chest/PrizeChest3DController.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/controls/ControlBars.h"
#include "game/ui/effects/Effect3DInstiator.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Frame.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/Panel.h"

// An empty window: other windows wait behind it while the chest is up, and it hears the back key.
class ChestPickerQueueOccupier : public Component {
 public:
  static void Describe(ClassTable<ChestPickerQueueOccupier>& t) {
    t.Call("OnBackKey", &ChestPickerQueueOccupier::OnBackKey);
  }
  Ref<ChestPickerUI> picker;

 private:
  void OnBackKey() {
    if (picker) picker->OnClick();
  }
};
REGISTER_COMPONENT(ChestPickerQueueOccupier, Component)

// Beside the picker: a fresh chest for each showing, and no spin meanwhile.
class ChestPicker3DInstantiator : public Effect3DInstiator {
 public:
  void OnDisabled() override {
    Effect3DInstiator::OnDisabled();
    DestroyEffect();
  }

 private:
  const char* overlayName() const override { return "ChestPicker3D"; }
  void OnInstantiatedEffect3D() override {
    Get<ChestPickerUI>()->Setup(*effect3DInstance()->Get<PrizeChest3DController>());
  }
};
REGISTER_COMPONENT(ChestPicker3DInstantiator, Effect3DInstiator)

REGISTER_COMPONENT(ChestPickerUI, Component)
void ChestPickerUI::Describe(ClassTable<ChestPickerUI>& t) {
  using C = ChestPickerUI;
  t.Field("appearSound", &C::appearSound, "sound").Field("appearSoundDelay", &C::appearSoundDelay);
  t.Field("openSound", &C::openSound, "sound")
      .Field("showContentsSound", &C::showContentsSound, "sound");
  t.Field("showContentsSoundDelay", &C::showContentsSoundDelay).Field("skipButton", &C::skipButton);
  t.Call("OpenWindow", &C::OpenWindow).Call("CloseWindow", &C::CloseWindow);
  t.Call("DelayCloseWindow", &C::DelayCloseWindow).Call("OnSkipClick", &C::CloseWindow);
  t.Call("TreasureButtonEnabled", &C::TreasureButtonEnabled).Call("OnClick", &C::OnClick);
}

static const MachineFront* ChestMachine() {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  return engine ? engine->machine() : nullptr;
}

// A machine that nobody answers for keeps multiplier 0, and TotalTreasureSetup then hides that
// treasure.
ChestPrize ChestPickerUI::PrizeOf(const MachineFront& machine) {
  ChestPrize prize;
  Prizes(machine, prize);
  return prize;
}

// --- it comes

void ChestPickerUI::OnEnabled() {
  constexpr int kPriority = 128;
  CancelCalls();
  SetTreasureButton(false);
  // The chest can't be tapped for the first second. Setup also turns its button off, as the chest
  // may arrive after this line has run.
  CallLater("TreasureButtonEnabled", 1);
  Sound::Play(appearSound, {.delay = appearSoundDelay});
  FadePanel(0, 1);
  skipButton->SetActive(false);
  // Kept so that OnDisabled can take the same window out of the queue again; it may be null.
  auto* place = ConnectionlessPopupManager::EnableWindow<ChestPickerQueueOccupier>(kPriority, true);
  if (place) place->picker = this;
  chestPickerQueueOccupier_ = place;
}

void ChestPickerUI::Setup(PrizeChest3DController& chest) {
  chest.chestPickerUI = this;
  treasureButton_ = chest.Get<Button>();
  treasureButton_->onClick.Add(this, [this] { OnChestClick(); });
  contentsGrid_ = chest.contentsGrid;
  treasures_ = chest.treasures;
  SetTreasureButton(false);
  Reset();
}

void ChestPickerUI::Reset() {
  for (ChestPickTreasure* treasure : treasures_) {
    if (!treasure) continue;
    // This also resets the trail, so when the grid later moves the treasure, its visible part
    // still starts from down here.
    treasure->SetPosition({0, -512});
    treasure->SetActive(false);
  }
}

void ChestPickerUI::SetTreasureButton(bool enabled) {
  if (treasureButton_) treasureButton_->SetEnabled(enabled);
}

void ChestPickerUI::FadePanel(float from, float to) {
  Panel* panel = Get<Panel>();
  Tween::Kill(panel);
  panel->SetAlpha(from);
  Tween::Alpha(panel, to, 2).Ease(Ease::Linear);
}

// --- it opens

void ChestPickerUI::OnClick() {
  // The skip button comes on only with the chest's click, so one press opens and the next closes.
  if (skipButton->IsOn())
    CloseWindow();
  else if (treasureButton_ && treasureButton_->IsOn())
    treasureButton_->Click();
}

void ChestPickerUI::OnChestClick() {
  // Off before Play, so that a second tap can't fill the chest and start its sounds again.
  SetTreasureButton(false);
  skipButton->SetActive(true);
  Play();
}

void ChestPickerUI::Play() {
  // Without a free spin screen or a machine the labels stay as they are, and only the sounds and
  // the timer start; SampleChest fills the treasures itself.
  if (const MachineFront* machine = FreeSpinUI::Instance() ? ChestMachine() : nullptr) {
    const ChestPrize prize = PrizeOf(*machine);
    TotalTreasureSetup(prize.credits, machine->freespinsGained, prize.multiplier);
  }
  Sound::Play(openSound);
  Sound::Play(showContentsSound, {.delay = showContentsSoundDelay});
  DelayCloseWindow(12);  // should the chest itself not close it
}

void ChestPickerUI::TotalTreasureSetup(const Decimal& credits, int spins, int multiplier) {
  SetChips("+" + FormatNumber(credits, Game::numberFormatInt));
  SetSpins(Str("+", spins));
  SetMulti(Str(multiplier));
  // Credits of 250000, 7 spins and multiplier 3 show all three; a multiplier of 1 changes nothing
  // and stays hidden.
  Start(RewardsToShow(credits.Sign() > 0, spins > 0, multiplier > 1));
}

Routine ChestPickerUI::RewardsToShow(bool credits, bool spins, bool multiplier) {
  co_await Seconds(0.4f);
  ShowItem(0, credits);
  ShowItem(1, spins);
  ShowItem(2, multiplier);
  contentsGrid_->Arrange();
  // They rise from the chest. Their own frames begin with the next, too late for this one.
  for (ChestPickTreasure* treasure : treasures_) treasure->OnLateFrame();
}

void ChestPickerUI::SetItemLabel(int index, const std::string& text) {
  // Throws if the chest has no treasure at this index, so Setup must have run first.
  treasures_.at(index)->SetLabel(text);
}
void ChestPickerUI::ShowItem(int index, bool show) { treasures_.at(index)->SetActive(show); }

// --- it goes

void ChestPickerUI::DelayCloseWindow(float delay) {
  delay > 0 ? CallLater("CloseWindow", delay) : CloseWindow();
}

void ChestPickerUI::CloseWindow() {
  // Timer, skip button and chest may each call this; once the object is off, later calls don't
  // submit again.
  if (!Owner()->IsOn()) return;
  // Submitting comes before SetActive, because OnDisabled submits with a warning if
  // isChoosingPrize is still set.
  if (FreeSpinUI* freeSpins = FreeSpinUI::Instance()) freeSpins->SubmitVidaroVuzoz();
  SetActive(false);
}

void ChestPickerUI::OnDisabled() {
  // Otherwise the 12 second timer from this showing could close the next one.
  CancelCalls();
  Reset();
  if (Frame::IsQuitting()) return;
  if (chestPickerQueueOccupier_) {
    Object* place = chestPickerQueueOccupier_->Owner();
    if (auto* windows = AbstractWindowsManager::Instance()) windows->RemoveFromQueue(place);
    place->SetActive(false);
  }
  FreeSpinUI* freeSpins = FreeSpinUI::Instance();
  if (!freeSpins || !freeSpins->IsEnabled()) return;  // the whole screen goes
  if (freeSpins->isChoosingPrize) {
    freeSpins->SubmitVidaroVuzoz();
    Log::Warning(
        "Error: ChestPickerUI was closed when isChoosingPrize was true. This shouldn't happen but "
        "may leave the free spins waiting.");
  }
  // Another free spin follows, so the status and the bars stay as they are; otherwise, or without
  // a machine, both are released below.
  if (ChestMachine() && ChestMachine()->NextToken() == SpinType::FREESPIN) return;
  freeSpins->SetFreeSpinStatus(FreeSpinStatus::Disabled);
  ControlBars::UnlockAndShow();
}
