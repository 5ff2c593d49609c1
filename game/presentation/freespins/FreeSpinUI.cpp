#include "game/presentation/freespins/FreeSpinUI.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/data/Localization.h"
#include "game/engine/controller/AtRest.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/presentation/freespins/FreeSpinResults.h"
#include "game/presentation/freespins/FreeSpinStartBar.h"
#include "game/presentation/freespins/FreeSpinStatusBar.h"
#include "game/presentation/freespins/FreeSpinStatusUI.h"
#include "game/presentation/freespins/FreeSpinUIElement.h"
#include "game/reels/controls/ControlBars.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/reels/view/MachineReelsHandler.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/hud/CurrencyStatView.h"
#include "game/ui/text/WinMessage.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "platform/Device.h"
#include "runtime/draw/Art.h"
#include "runtime/input/Keys.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Music.h"

REGISTER_COMPONENT(FreeSpinUI, Component)

void FreeSpinUI::Describe(ClassTable<FreeSpinUI>& t) {
  t.Field("freeSpinStartBar", &FreeSpinUI::freeSpinStartBar);
  t.Field("freeSpinStatusBar", &FreeSpinUI::freeSpinStatusBar);
  t.Field("freeSpinResults", &FreeSpinUI::freeSpinResults);
  t.Field("additionalSpinsMessage", &FreeSpinUI::additionalSpinsMessage);
  t.Call(kSpinStarted, &FreeSpinUI::OnSpinStarted);
  t.Call("OnStartFreeSpinPressed", &FreeSpinUI::OnStartFreeSpinPressed);
  t.Call("PlayFreeSpinMusic", &FreeSpinUI::PlayFreeSpinMusic);
  t.Call("ResultsUISetActive", &FreeSpinUI::ResultsUISetActive);
  t.Call("ShowDudazazoResults", &FreeSpinUI::ShowDudazazoResults);
  t.Call("RefreshTotalWon", &FreeSpinUI::RefreshTotalWon);
  t.Call("PlayStartSound", &FreeSpinUI::PlayStartSound);
  t.Call("TellPrizeChosen", &FreeSpinUI::TellPrizeChosen);
}

namespace {

// What it holds the spin controller with.
constexpr const char* kStartHold = "FreeSpinUI.WaitingForFreeSpinStart";
constexpr const char* kRetriggerHold = "FreeSpinUI.WaitingForRetriggerFreeSpinStart";
constexpr const char* kEndHold = "FreeSpinUI.EndFreeSpinDelayed";
constexpr const char* kDudazazoHold = "FreeSpinUI.ShowDudazazoResults";

constexpr float kEndAfterAWin = 3.2f, kEndAfterNoWin = 0.2f;

SlotsEngine& Engine() { return *SlotsEngine::Instance(); }

MachineReelsHandler& ReelsHandler() {
  return *ReelsManager::Instance()->currentmachineReelsHandler();
}

// The window closes last of all that a feature shows.
bool AreWindowsOpen() {
  const auto* windows = AbstractWindowsManager::Instance();
  return windows && windows->GetQueuedWindowsCount() + windows->GetActiveWindowsCount() > 0;
}

// A show of the machine's own lets the start window wait as it does with the next spin: by a hold
// on the controller, or HaltNextSpinWhileActive in its template.
bool IsMachineShowing() {
  for (int i = 0; i < Engine().GetOverlayCount(); ++i) {
    const std::string hold = Engine().GetOverlayName(i);
    const bool isOfTheSpinItself =
        hold.starts_with("FreeSpinUI.") || hold.starts_with("ReelsManager.OnSlotsEngine_SpinEnded");
    if (!isOfTheSpinItself) return true;
  }
  return false;
}

Routine ShowAfterMachine(Ref<Object> window) {
  co_await Until([] { return !IsMachineShowing(); });
  OtherWindowsManager::Instance()->ShowWindow(window);
}

FILL_SLOTS {
  using UI = FreeSpinUI;
  FreeSpinSlots::Status = UI::IfThere<&UI::status>();
  FreeSpinSlots::OnStartFreeSpinPressed = UI::IfThere<&UI::StartFreeSpin>();
  FreeSpinSlots::ShowFreeSpinWindow = UI::IfThere<&UI::ShowFreeSpinWindow>();
  FreeSpinSlots::EndFreeSpin = UI::IfThere<&UI::EndFreeSpin>();
  FreeSpinSlots::UpdateFreeSpinsRemaining = UI::IfThere<&UI::UpdateFreeSpinsRemaining>();
  FreeSpinSlots::UpdateFreeSpinsText = UI::IfThere<&UI::UpdateFreeSpinsText>();
  FreeSpinSlots::ShowAdditionalSpins = UI::IfThere<&UI::ShowAdditionalSpins>();
  FreeSpinSlots::hasPrizeSelection = UI::IfThere<&UI::hasPrizeSelection>();
  FreeSpinSlots::ShowChoosePrize = UI::IfThere<&UI::ShowChoosePrize>();
  FreeSpinSlots::isChoosingPrize = UI::IfThere<&UI::isChoosingPrize>();
  FreeSpinSlots::pickedPrizeThisSpin = UI::IfThere<&UI::pickedPrizeThisSpin>();
  FreeSpinSlots::CoinDestination = []() -> Object* {
    UI* ui = UI::Instance();
    if (!ui) return nullptr;
    if (ui->freeSpinStatusUI && ui->freeSpinStatusUI->freeSpinCoinDestination()) {
      return ui->freeSpinStatusUI->freeSpinCoinDestination();
    }
    return ui->freeSpinStatusBar ? ui->freeSpinStatusBar->freeSpinCoinDestination.Get() : nullptr;
  };
  FreeSpinSlots::ClickPrizePicker = [] {
    Component* picker = UI::Instance() ? UI::Instance()->Panel("ChestPickerUI") : nullptr;
    if (picker) picker->Owner()->Send("OnClick");
  };
}

}  // namespace

MachineFront& FreeSpinUI::machine() const { return *Engine().machine(); }
int FreeSpinUI::SpinsLeft() const { return machine().GetTokenCount(SpinType::FREESPIN); }

// --- set-up

void FreeSpinUI::InitSceneSingleton() { NotificationCenter::AddObserver(this, kSpinStarted); }

Routine FreeSpinUI::SetUp() {
  co_await Until([] { return Engine().machine() && !Engine().IsLoadingMachine(); });
  MakePanels();
  if (Component* fillBar = Panel("ZovaZivuFillBar")) {  // it shows between free spins too
    for (Object* part = fillBar->Owner(); part != Owner(); part = part->Parent())
      part->SetActive(true);
  }
  // The great moment must not wait for its pictures.
  Art::PrepareLater({"freespins", "ui/rays", "ui/banner", "ui/star", "ui/glow"});
  if (freeSpinStatusBar) freeSpinStatusBar->SetActive(false);
  if (Object* balance = Scenes::FindTag("PlayerCreditsStatView")) {
    playerCurrencyStatView = balance->Get<CurrencyStatView>();
  }
  co_await NextFrame();
  for (FreeSpinUIElement* element : Owner()->GetAllBelow<FreeSpinUIElement>(Inactive::Include)) {
    element->SetActive(element->IsForMachine());
  }
}

void FreeSpinUI::MakePanels() {
  const MachineTypeDefinition& definition = MachineTypeDefinition::Current();
  auto make = [this](const std::string& name) {
    Object* made = Template::Make(name, Owner());
    if (made) made->SetLayer(Owner()->Layer(), true);
    return made;
  };
  for (const std::string& name : definition.freeSpinUITemplates) make(name);
  if (!definition.freeSpinStatusUI.empty()) {
    Object* made = make(definition.freeSpinStatusUI);
    freeSpinStatusUI = made ? made->Get<FreeSpinStatusUI>() : nullptr;
  }
  if (!freeSpinStartBar) freeSpinStartBar = Panel<FreeSpinStartBar>();
  if (!freeSpinStatusBar) freeSpinStatusBar = Panel<FreeSpinStatusBar>();
  if (!freeSpinResults) freeSpinResults = Panel<FreeSpinResults>();
  if (!additionalSpinsMessage) additionalSpinsMessage = Panel<WinMessage>();
}

Component* FreeSpinUI::Panel(std::string_view className) const {
  const ClassInfo* wanted = ClassInfo::Find(className);
  if (!wanted) return nullptr;
  Component* last = nullptr;
  for (Component* component : Owner()->GetAllBelow<Component>(Inactive::Include)) {
    if (component->Class() && component->Class()->Is(wanted)) last = component;
  }
  return last;
}

void FreeSpinUI::CallPanel(std::string_view className, std::string_view operation,
                           const std::any& argument) const {
  Component* panel = Panel(className);
  if (panel && !panel->Call(operation, argument)) {
    Log::Error(Str("The panel ", className, " has no operation ", operation));
  }
}

void FreeSpinUI::OnDisabled() {
  CancelCalls();
  // Its routines end here, and with them what they would have released.
  SlotsEngine* engine = SlotsEngine::Instance();
  if (!engine) return;
  for (const char* hold : {kStartHold, kRetriggerHold, kEndHold, kDudazazoHold}) {
    engine->RemoveOverlay(hold);
  }
  status_ = FreeSpinStatus::Disabled;
  isChoosingPrize = isStarted_ = false;
}

// Goals and tournaments hear of the total when the player takes it, and now he never will. What was
// left has been played out by now, even where he had yet to choose or to start.
void FreeSpinUI::OnAppQuit() {
  if (!isTotalDue) return;
  // The last of them may have been a respin, as all of a hot streak are.
  const bool isAnnounced =
      status_ != FreeSpinStatus::Disabled && machine().totalFreespinPayout.Sign() > 0;
  if (isAnnounced || machine().spinType == SpinType::FREESPIN) FreeSpinResults::Settle(this);
}

// The space bar spins, and here it presses the window's button; not before that has been seen.
void FreeSpinUI::OnFrame() {
  const Component* window = nullptr;
  if (status_ == FreeSpinStatus::WaitingForUserToStartFreespins) window = freeSpinStartBar;
  if (status_ == FreeSpinStatus::Ended) window = freeSpinResults;
  if (status_ == FreeSpinStatus::WaitingForUserChoice) window = Panel("ChestPickerUI");
  windowSeen_ = window && window->IsActive() ? windowSeen_ + Time::Delta() : 0;
  if (windowSeen_ > 1 && Keys::WasPressed("Space")) {
    ReelsManager::Instance()->SpinButtonPressedFromWeb();
  }
}

bool FreeSpinUI::IsShowing() const { return isStarted_; }

void FreeSpinUI::SetFreeSpinStatus(FreeSpinStatus status) {
  status_ = status;
  if (status != FreeSpinStatus::Disabled) return;
  isStarted_ = false;
  Engine().RemoveOverlay(kEndHold);
}

// --- the start

void FreeSpinUI::ShowFreeSpinWindow() {
  if (ReelsHandler().HasHotStreak()) {
    Engine().RemoveOverlay("ReelsManager.OnSlotsEngine_SpinEnded");
    Engine().PlayerPressSpinButton();
    ControlBars::HideAndLock();
    return Survive([] { ReelsHandler().StartHotStreak(); });
  }
  if (starting_.IsRunning()) return;
  isRetrigger = false;
  starting_ = Start(ShowStart());
  RefreshStarsInBar();
  if (pickedPrizeThisSpin) ControlBars::HideAndLock();
}

std::string FreeSpinUI::StartText() const {
  return Format(Localization::Get(MachineTypeDefinition::Current().freeSpinsText), {SpinsLeft()});
}

Routine FreeSpinUI::ShowStart() {
  status_ = FreeSpinStatus::WaitingToShowFreeSpinStart;
  Engine().AddOverlay(kStartHold);
  co_await Seconds(0.2f);
  if (pickedPrizeThisSpin)
    CurrencyStatView::FinishCounting();  // out of sight since the pick
  else
    co_await LetWinBeSeen();
  co_await Until([] { return !IsMachineShowing(); });
  ControlBars::HideAndLock();
  co_await NextFrame();
  co_await Until([] { return !AreWindowsOpen(); });
  Music::Stop();
  auto* windows = OtherWindowsManager::Instance();
  if (freeSpinStartBar) {
    freeSpinStartBar->SetSpinsStartLabel(StartText());
    if (!windows) {
      freeSpinStartBar->SetActive(true);
    } else {
      windows->ShowWindow(freeSpinStartBar->Owner());
    }
  } else if (ReelsHandler().OpensFreeSpinStart()) {
    Log::Error(Str("No Free Spin Start Bar... Add it to the ", EnumName(machine().type),
                   " MachineTypeDefinition."));
  }
  Engine().RemoveOverlay(kStartHold);
  NotificationCenter::PostNotification(nullptr, kFreeSpinsStart);
  NotificationCenter::PostNotification(nullptr, kTournamentDisable);
  CallLater("PlayStartSound", 0.2f);
  status_ = FreeSpinStatus::WaitingForUserToStartFreespins;
}

void FreeSpinUI::PlayStartSound() {
  const SoundClip& own =
      SlotsSoundManager::GetMachineSound(MachineSoundNormalType::freeSpinsStartSound);
  SlotsSoundManager::PlaySound(own.empty() ? SlotsSoundManager::rewards().freeSpinsStartSound : own,
                               "UI");
}

void FreeSpinUI::StartFreeSpin() {
  SlotsSoundManager::reels().StopSpinLongerLoop();
  if (pressing_.IsRunning() || Engine().HasState(SlotsEngineState::SPINNING)) return;
  // With the window up, the player is heard at once; the spin itself waits until it may.
  if (Engine().HasState(SlotsEngineState::OVERLAY) &&
      status_ != FreeSpinStatus::WaitingForUserToStartFreespins) {
    return;
  }
  if (SpinsLeft() == 0) return;
  ShowStarted();
  pressing_ = Start(PressSpin());
}

void FreeSpinUI::ShowStarted() {
  isStarted_ = true;
  if (freeSpinStartBar) {
    if (auto* windows = AbstractWindowsManager::Instance()) {
      windows->RemoveFromQueue(freeSpinStartBar->Owner());  // it may not have had its turn
    }
    freeSpinStartBar->CloseAnimation();
  }
  NotificationCenter::PostNotification(nullptr, kStartFreeSpin);
  if (playerCurrencyStatView) playerCurrencyStatView->HoldDisplayValue(true);
  SpinHUDSetActive(true);
  UpdateFreeSpinsText();
  Survive([] { ReelsHandler().OnFreeSpinsStart(); });
  CallPanel("FreeSpinLockedSymbolsIndicator", "InitializeFreeGameDisplay");
  PlayFreeSpinMusic();
  if (freeSpinStatusUI) freeSpinStatusUI->Show();
  Device::KeepAwake(true);
}

// The controller may be busy when the time has come, so it is asked until it spins.
Routine FreeSpinUI::PressSpin() {
  co_await Seconds(1);
  PlayFreeSpinMusic();
  status_ = FreeSpinStatus::InProgress;
  while (!Engine().HasState(SlotsEngineState::SPINNING)) {
    if (machine().NextToken() == SpinType::NONE) {  // taken away meanwhile
      Leave();
      co_return;
    }
    Engine().PlayerPressSpinButton();
    co_await NextFrame();
  }
}

void FreeSpinUI::OnSpinStarted() {
  pickedPrizeThisSpin = false;
  isTotalDue = true;
  if (status_ != FreeSpinStatus::WaitingForUserToStartFreespins) return;
  // Started past the window, with the spin button.
  if (!isStarted_ && machine().spinType == SpinType::FREESPIN) ShowStarted();
  Stop(pressing_);
  status_ = FreeSpinStatus::InProgress;
}

void FreeSpinUI::RetriggerFreeSpin() {
  SlotsSoundManager::PlayMachineSoundImmediately(MachineSoundNormalType::freespinsStart);
  isRetrigger = true;
  if (!freeSpinStartBar) return;
  if (!Engine().HasOverlay(kRetriggerHold)) Engine().AddOverlay(kRetriggerHold);
  Start(ShowAfterMachine(freeSpinStartBar->Owner()));
}

// --- the prize before them

bool FreeSpinUI::hasPrizeSelection() const {
  return ReelsHandler().OpensChest() && Panel("ChestPickerUI");
}

void FreeSpinUI::ShowChoosePrize(float /*delay*/) {
  if (!Panel("ChestPickerUI")) {
    Log::Warning(
        Str("VidaroVuzoz/ChestPicker is null for a ", EnumName(machine().type), " reel set"));
    return;
  }
  ControlBars::HideAndLock();
  isChoosingPrize = pickedPrizeThisSpin = true;
  Start(ChoosePrize());
}

Routine FreeSpinUI::ChoosePrize() {
  status_ = FreeSpinStatus::WaitingToShowChestPicker;
  co_await Until([] { return !AreWindowsOpen(); });
  Panel("ChestPickerUI")->SetActive(true);
  status_ = FreeSpinStatus::WaitingForUserChoice;
}

void FreeSpinUI::SubmitVidaroVuzoz() {
  isChoosingPrize = false;
  CallLater("TellPrizeChosen", 0);
}
void FreeSpinUI::TellPrizeChosen() {
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

void FreeSpinUI::ShowZuzovozaDuduzChoice() {
  if (Component* choice = Panel("ZuzovozaDuduzChoiceSelection")) choice->SetActive(true);
}

// --- the end

void FreeSpinUI::EndFreeSpin() {
  if (!ending_.IsRunning()) ending_ = Start(End());
}

Routine FreeSpinUI::End() {
  Engine().AddOverlay(kEndHold);
  bool won = machine().finalCreditPayout.Sign() > 0;
  if (won) ReelsManager::Instance()->AddExtraWaitTimeAfterResults(kEndAfterAWin);
  co_await Seconds(won ? kEndAfterAWin : kEndAfterNoWin);
  co_await LetWinBeSeen();  // some machines pay each spin at once
  SlotsSoundManager::PlayConnection(MachineSlots::currentLevelName());

  status_ = FreeSpinStatus::Ended;
  if (!ReelsHandler().HasOwnEnd()) SpinResults();
  Device::KeepAwake(Engine().HasState(SlotsEngineState::AUTOSPIN));
  NotificationCenter::PostNotification(nullptr, kFreeSpinsEnd);
  NotificationCenter::PostNotification(nullptr, kTournamentEnable);
}

void FreeSpinUI::SpinResults(const Decimal& winnings) {
  const Decimal& total = machine().totalFreespinPayout;
  const Decimal& amount = winnings.IsZero() ? total : winnings;
  SpinHUDSetActive(false);
  bool isShown = false;
  Survive([&] { isShown = ReelsHandler().ShowOwnFreeSpinResults(amount); });
  if (isShown) return;
  if (!freeSpinResults) {
    Log::Error(Str("No Free Spin Results Bar... Add it to the ", EnumName(machine().type),
                   " MachineTypeDefinition."));
    return Leave();
  }
  freeSpinResults->SetResult(amount, Localization::Get("with_free_spins"));
  auto* windows = OtherWindowsManager::Instance();
  if (windows)
    windows->ShowWindow(freeSpinResults->Owner(), QConsts::FreeSpinResultsProxy);
  else
    freeSpinResults->SetActive(true);
}

void FreeSpinUI::Leave() {
  ControlBars::UnlockAndShow();
  SetFreeSpinStatus(FreeSpinStatus::Disabled);
  SpinHUDSetActive(false);
  if (playerCurrencyStatView) playerCurrencyStatView->HoldDisplayValue(false);
}

void FreeSpinUI::OnResultsClosed() {
  NotificationCenter::PostNotification(nullptr, kCloseFreeSpinResults);
}

void FreeSpinUI::ResultsUISetActive(bool isActive) {
  if (freeSpinResults) freeSpinResults->SetActive(isActive);
}

void FreeSpinUI::ShowDudazazoResults() {
  Component* results = Panel("RizodizeVoduResults");
  if (!results) return;
  Engine().AddOverlay(kDudazazoHold);
  results->SetActive(true);
  FreeSpinResultSlots::FillDudazazoResults(*results);
}
