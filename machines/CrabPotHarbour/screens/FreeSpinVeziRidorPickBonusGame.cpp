#include "machines/CrabPotHarbour/screens/FreeSpinVeziRidorPickBonusGame.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/player/ZuzEdara.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/presentation/pieces/SpinSwitches.h"
#include "game/reels/celebrations/WinValueDisplay.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/tracking/Events.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/CrabPotHarbour/VeziRidorSlotMachine.h"
#include "machines/CrabPotHarbour/screens/VeziRidorPickGameWheel.h"
#include "machines/CrabPotHarbour/screens/VeziRidorPicker.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Music.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/GridLayout.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(FreeSpinVeziRidorPickBonusGame, Component)

using FishingTrip = FreeSpinVeziRidorPickBonusGame;

void FishingTrip::Describe(ClassTable<FishingTrip>& t) {
  using G = FishingTrip;
  t.Field("screen", &G::screen).Field("frameRenderer", &G::frameRenderer);
  t.Field("totalWinCountUpLabel", &G::totalWinCountUpLabel);
  t.Field("mapPanel", &G::mapPanel).Field("mapCover", &G::mapCover);
  t.Field("mapCoverLabel", &G::mapCoverLabel);
  t.Field("trapTemplate", &G::trapTemplate).Field("pickerGrid", &G::pickerGrid);
  t.Field("pickerPanel", &G::pickerPanel).Field("pickerRemainLabel", &G::pickerRemainLabel);
  t.Field("winWindow", &G::winWindow).Field("winCountUp", &G::winCountUp);
  t.Field("winStartPos", &G::winStartPos).Field("winEndPos", &G::winEndPos);
  t.Field("bonusPickGameBGSound", &G::bonusPickGameBGSound);
  t.Field("pickerClickSound", &G::pickerClickSound).Field("winSound", &G::winSound);
  t.Call("OnAreaClicked", &G::OnAreaClicked).Call("ShowPicker", &G::ShowPicker);
}

static constexpr int kTraps = 12;

VeziRidorSlotMachine& FishingTrip::machine() {
  return dynamic_cast<VeziRidorSlotMachine&>(PlayedMachine());
}

// --- the map

void FishingTrip::ShowScreen() {
  ControlBars::HideAndLock();
  for (Object* part : {mapPanel, mapCover, pickerPanel, winWindow}) part->SetActive(false);
  screen->SetActive(true);
  frameRenderer->colour = {};
  totalWinCountUpLabel->FinishAt(machine().freespinHitCreditValue);
  Music::Stop();
}

void FishingTrip::Open() {
  ShowScreen();
  if (pickers.empty()) CreatePickers();
  mapPanel->SetActive(true);
  SetPickerTopLabel();
  bgSoundAudioSource =
      SlotsSoundManager::PlaySFX(bonusPickGameBGSound, {.delay = 0.5f, .loop = true});
}

void FishingTrip::OpenAtPayout() {
  ShowScreen();
  Start(FinishPickerGame(1));
}

void FishingTrip::CreatePickers() {
  for (int i = 0; i < kTraps; ++i) {
    Object* made = Template::Make(trapTemplate, pickerGrid->Owner());
    made->SetName(Str("Trap ", i + 1));
    auto* picker = made->Get<VeziRidorPicker>();
    made->Get<Button>()->onClick.Add(this, [this, picker] { OnPickerClick(*picker); });
    pickers.emplace_back(picker);
  }
  pickerGrid->Arrange();
}

void FishingTrip::OnAreaClicked() {
  if (machine().bonusPhase != VeziRidorSlotMachine::BonusPhase::ChoosingNumPicks) return;
  machine().SubselectPrizeCount();
  SetMapCover(true);
  mapCoverLabel->SetText(Format(Localization::Get("x_picks_won"), {machine().prizePicks}));
  Start(SetMapCoverTimeout());
}

void FishingTrip::SetMapCover(bool show) {
  mapCover->SetActive(show);
  frameRenderer->colour = show ? Colour() : Colour{0.5f, 0.5f, 0.5f, 1};
}

Routine FishingTrip::SetMapCoverTimeout() {
  co_await Seconds(2);
  ShowPicker();
}

// --- the traps

void FishingTrip::ShowPicker() {
  if (pickerPanel->IsOn()) return;
  SetMapCover(false);
  mapPanel->SetActive(false);
  pickerPanel->SetActive(true);
  Start(EnterPickers());
}

// From the middle to both ends.
Routine FishingTrip::EnterPickers() {
  co_await Seconds(0.1f);
  for (int step = 0, middle = kTraps / 2; step <= middle; ++step) {
    pickers[middle - step]->Enter();
    if (middle + step < kTraps) pickers[middle + step]->Enter();
    co_await Seconds(0.05f);
  }
}

void FishingTrip::SetPickerTopLabel() { pickerRemainLabel->SetText(Str(machine().prizePicks)); }

void FishingTrip::OnPickerClick(VeziRidorPicker& picker) {
  if (onWheelPlay || picker.Picked() || machine().prizePicks < 1) return;
  SlotsSoundManager::PlaySFX(pickerClickSound);
  const Decimal prize = machine().PickPrize();
  picker.PickReward(prize);
  SetPickerTopLabel();
  onWheelPlay = prize.IsZero();
  if (onWheelPlay)
    Start(PlayWheel(&picker));
  else
    AfterPick();
}

Routine FishingTrip::PlayWheel(Ref<VeziRidorPicker> picker) {
  co_await Seconds(0.5f);
  VeziRidorPickGameWheel::Show(machine().wheelValues, machine().wheelResultIndex,
                               [game = Ref<FishingTrip>(this), picker] {
                                 if (game) game->Start(game->WheelPickerClickedCallback(picker));
                               });
}

Routine FishingTrip::WheelPickerClickedCallback(Ref<VeziRidorPicker> picker) {
  co_await Seconds(0.6f);
  picker->ShowWheelReward(machine().wheelValues[machine().wheelResultIndex]);
  onWheelPlay = false;
  AfterPick();
}

void FishingTrip::AfterPick() {
  totalWinCountUpLabel->SetText(machine().freespinHitCreditValue);
  if (machine().prizePicks > 0) return;
  for (VeziRidorPicker* picker : pickers) {
    if (!picker->Picked()) picker->ShowRemainedReward(machine().RemainingPrize());
  }
  Start(FinishPickerGame(3));
}

// --- the catch

Routine FishingTrip::FinishPickerGame(float delay) {
  co_await Seconds(delay);
  SlotsSoundManager::PlaySFX(winSound);
  CoinsEffectsManager::Instance()->ShowBank(winEndPos, false);
  winCountUp->targetValue = machine().freespinHitCreditValue;
  winWindow->SetActive(true);
  co_await Seconds(1);

  const Decimal total = machine().CollectPrizes();
  Player::Instance().AddCredits(total, Events::DO_NOT_TRACK);
  FreeTimeBonusSlots::AddCurrentFreeWin(total);
  Player::Instance().SoftSave();
  CoinsEffectsManager::Instance()->PlayEffect(winStartPos, nullptr, true, 2.5f);
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
  winCountUp->SetText(0, total);
  co_await Seconds(2);
  HandBack();
}

void FishingTrip::HandBack() {
  const Decimal total = machine().freespinHitCreditValue;
  const std::string level = MachineSlots::currentLevelName();
  // The choice was the start window of free spins: they end here, having won nothing.
  FreeSpinResults::Settle(this);
  for (Notice<> notice : {kFreeSpinsEnd, kTournamentEnable, kCheckStatus}) {
    NotificationCenter::PostNotification(this, notice);
  }
  bgSoundAudioSource.Stop();
  SlotsSoundManager::PlayConnection(level);
  WinValueDisplay::ShowCounted(total);
  Game::ZuzEdara::last_awarded_amount = total;
  ControlBars::OfferDoubleOrNothing(total.Sign() > 0);
  SpinSlots::CommitFreeSpinsWinnings();
  if (const Decimal gain = total - machine().currentPlayPrice(); gain.Sign() > 0) {
    SpinSlots::ContributeLeaguePoints(gain, level);
    NotificationCenter::PostNotification(this, kSpinEnded);
  }

  screen->SetActive(false);
  SlotsEngine& engine = *SlotsEngine::Instance();
  if (engine.HasState(SlotsEngineState::AUTOSPIN | SlotsEngineState::TURBOSPIN)) {
    engine.CallLater("Spin", 1);
  }
}
