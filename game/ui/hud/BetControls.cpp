#include "game/ui/hud/BetControls.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/PlayerSlots.h"
#include "game/ui/hud/HudSlots.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/StrayTaps.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(BetControls, Component)

void BetControls::Describe(ClassTable<BetControls>& t) {
  t.Field("betHighlight1", &BetControls::betHighlight1);
  t.Field("betHighlight2", &BetControls::betHighlight2);
  t.Field("betChangedPanelActivate", &BetControls::betChangedPanelActivate);
  t.Field("betPopupLabel", &BetControls::betPopupLabel);
  t.Field("betUnlitLabel", &BetControls::betUnlitLabel);
  t.Field("buttonMinus", &BetControls::buttonMinus).Field("buttonPlus", &BetControls::buttonPlus);
  t.Field("buttonMax", &BetControls::buttonMax);
  t.Field("displayMultipliedBets", &BetControls::displayMultipliedBets);
  t.Field("soundsEnabled", &BetControls::soundsEnabled);
  t.Call("BetPlusButton", &BetControls::BetPlusButton);
  t.Call("BetMinusButton", &BetControls::BetMinusButton);
  t.Call("EnableSounds", &BetControls::EnableSounds);
  t.Call(kBetSelectionChange, &BetControls::SetText);  // the notice
  t.Call(kBetButtonLock, &BetControls::OnBetButtonLock);
  t.Call(kBetButtonUnlock, &BetControls::OnBetButtonUnlock);
}

BetControls* BetControls::Instance() {
  static Ref<BetControls> instance;
  if (!instance) instance = Scenes::Find<BetControls>();
  return instance;
}

// A level-up asks for it, from below.
FILL_SLOTS {
  ScreenSlots::UpdateBetPopupChoices = [] {
    if (BetControls* controls = BetControls::Instance()) controls->UpdateBetPopupChoices(false);
  };
}

void BetControls::OnCreated() {
  NotificationCenter::AddObserver(this, {kBetSelectionChange, kBetButtonLock, kBetButtonUnlock});
}

void BetControls::OnEnabled() {
  UpdateBetPopupChoices(false);
  SetText();
  if (!initialized) Start(Initialize());
}

Routine BetControls::Initialize() {
  co_await EndOfFrame();
  SetText();
  initialized = true;
}

Decimal BetControls::ShownBet() const {
  const Decimal& bet = SlotsEngine::betLevelSelection;
  return displayMultipliedBets ? EngineSlots::PlayPrice(bet) : bet;
}

void BetControls::SetText() {
  Decimal bet = ShownBet();
  std::string text = Game::useMetricDisplay() ? MetricSystem::Abbreviate(bet)
                                              : FormatNumber(bet, Game::numberFormatInt);
  if (betPopupLabel && text != betPopupLabel->Text()) {
    if (initialized) {
      PlayBetChangedEffect();
      if (lastBet > 0 && bet != lastBet) PlayBetChangedSound(bet > lastBet);
    }
    lastBet = bet;
  }
  SetLabelText(text);
  RefreshButtons();
}

void BetControls::SetLabelText(const std::string& bet) {
  if (betPopupLabel) betPopupLabel->SetText(bet);
}

// As many dark digits as there can be lit ones.
void BetControls::SetUnlitText() {
  if (!betUnlitLabel) return Log::Warning("Classics needs an unlit label, please add it!");
  const std::string& bet = betPopupLabel->Text();
  std::size_t point = bet.find('.');
  std::size_t places = point == bet.npos || point == 0 ? 0 : bet.size() - point - 1;
  betUnlitLabel->SetText(places == 4   ? "00.0000"
                         : places == 3 ? "000.000"
                         : places == 2 ? "0000.00"
                                       : "000000");
}

std::vector<std::string> BetControls::MakeBetList() const {
  Economy::recalcPercentageBets();
  std::vector<std::string> bets;
  for (int i = 0; i < Economy::getBetCount(); ++i) {
    Decimal bet = Economy::getBet(i);
    bets.push_back(FormatNumber(displayMultipliedBets ? EngineSlots::PlayPrice(bet) : bet,
                                Game::numberFormatInt));
  }
  return bets;
}

void BetControls::UpdateBetPopupChoices(bool selectMin) {
  const std::vector<std::string> betList = MakeBetList();
  if (selectMin && !betList.empty()) SetLabelText(betList.front());
  RefreshButtons();
}

void BetControls::BetPlusButton() {
  if (IsStrayTap()) return;
  SlotsEngine::Instance()->IncrementBet(false);
  OnBetSelectionChange(FormatNumber(ShownBet(), Game::numberFormatInt));
  SceneSlots::CancelAutoSpin();
}

void BetControls::BetMinusButton() {
  if (IsStrayTap()) return;
  SlotsEngine::Instance()->DecrementBet(false);
  OnBetSelectionChange(FormatNumber(ShownBet(), Game::numberFormatInt));
  SceneSlots::CancelAutoSpin();
}

// Everybody refreshes, this one too, even when the controller has refused.
void BetControls::OnBetSelectionChange(const std::string& /*selected*/) {
  NotificationCenter::PostNotification(this, kBetSelectionChange);
  if (!betChangedPanelActivate) return;
  if (betChangedPanelActivate->IsOn())
    HudSlots::RefreshBetTip();
  else
    betChangedPanelActivate->SetActive(true);
}

void BetControls::EnableSounds() {
  CancelCalls();
  soundsEnabled = true;
}

void BetControls::PlayBetChangedEffect() {
  for (const auto& highlight : {betHighlight1, betHighlight2}) {
    if (highlight) highlight->Restart(true);
  }
}

void BetControls::PlayBetChangedSound(bool betRaised) {
  if (soundsEnabled) Sound::Play(betRaised ? "ui/bet-up" : "ui/bet-down", {.group = "UI"});
}

void BetControls::LockButtons(bool locked) {
  locked_ = locked;
  RefreshButtons();
}

void BetControls::RefreshButtons() {
  SlotsEngine* engine = SlotsEngine::Instance();
  if (!engine) return;
  bool wraps = engine->betWrapping;
  if (buttonPlus) buttonPlus->SetUsable(!locked_ && (wraps || engine->CanIncrementBet()));
  if (buttonMax) buttonMax->SetUsable(!locked_ && engine->CanIncrementBet());
  if (buttonMinus) buttonMinus->SetUsable(!locked_ && (wraps || engine->CanDecrementBet()));
}
