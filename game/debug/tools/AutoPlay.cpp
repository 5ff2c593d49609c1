/*
 * Plays the game unattended by looking at its state twice a second and doing one thing that fits:
 * wait, answer a window, pick a machine, spin or go back. Notices of spins and mini games feed the
 * counters, and a spin that starts also resets the measure of being stuck. Presses go through a
 * small component placed on the control, which waits a moment and gives up if auto play has
 * stopped. The playing flag and the totals are static, so they outlast any one component.
 */
#include "game/debug/tools/AutoPlay.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/debug/console/DebugConsole.h"
#include "game/debug/tools/Diagnostics.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/lobby/row/MachineButtonSliderController.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/presentation/minigames/MiniGameManager.h"
#include "game/reels/view/FreeSpinSlots.h"
#include "game/reels/view/ReelsManager.h"
#include "game/store/StoreViewUI.h"
#include "game/ui/windows/AbstractWindowsManager.h"
#include "game/ui/windows/BackButtonController.h"
#include "game/ui/windows/WindowStack.h"
#include "platform/ads/Adverts.h"
#include "platform/billing/BillingSheet.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"

REGISTER_COMPONENT(AutoPlaySelf, Component)
void AutoPlaySelf::Describe(ClassTable<AutoPlaySelf>& t) {
  using A = AutoPlaySelf;
  t.Field("panel", &A::panel).Field("infoLabel", &A::infoLabel);
  t.Field("spinsMin", &A::spinsMin).Field("spinsMax", &A::spinsMax);
  t.Call("Play", &A::Play).Call("Stop", &A::Stop).Call("SpinAgain", &A::SpinAgain);
  t.Call(kSpinStarted, &A::OnSpinStarted).Call(kSpinEnded, &A::OnSpinEnded);
  t.Call(kMiniGameComplete, &A::OnMiniGameComplete);
}

namespace {

constexpr float kStep = 0.5f;    // seconds between two looks at what to do
// Twenty looks at half a second each, so a tap is tried after about ten seconds without progress.
constexpr int kStuckSteps = 20;  // without a new spin: something wants a tap

bool IsBetweenScenes() {
  const TransitionUI* curtain = TransitionUI::Instance();
  return (curtain && curtain->IsActivated()) || Scenes::Find<MainSceneLoaderWindow>();
}

bool IsWindowOpen() {
  const AbstractWindowsManager* windows = AbstractWindowsManager::Instance();
  return (windows && windows->GetActiveWindowsCount() > 0) || StoreViewUI::IsShowing() ||
         Advert::Showing() || BillingSheet::Showing();
}

// A component that is already there has to be told to press again; a new one starts by itself in
// OnEnabled(). It stays on the control, which is then also pressed whenever it is enabled during
// auto play.
void PressSoon(Object* control) {
  if (auto* press = control->Get<AutoPressIfAutoPlay>()) return press->ClickSoon();
  control->Add<AutoPressIfAutoPlay>();  // which presses as it wakes
}

// Of those that a finger could reach, but for the staff's own, which might stop the clock.
void PressAnyOf(std::vector<Button*> buttons) {
  const Object* staffLayer = DebugConsole::Instance()->Owner();
  std::erase_if(buttons, [staffLayer](Button* button) {
    return button->Owner()->IsBelow(staffLayer) || !button->IsUsable() ||
           !SceneView::PlaceToTap(button->Owner());
  });
  const int count = static_cast<int>(buttons.size());
  if (count > 0) PressSoon(buttons[Random::Looks().Next(count)]->Owner());
}

void KeepSolvent() {
  const Decimal price = PlayedMachine().currentPlayPrice();
  // Tops up to a hundred plays: at a price of 50, a balance of 40 becomes 5,000, while one of 50
  // is left alone.
  if (Player::Instance().credits() < price) PlayerScore::SetCredits(price * 100);
}

}  // namespace

// The flag is static, so a new component that starts while auto play is on carries on without
// another Play().
void AutoPlaySelf::OnStart() {
  if (playing) Init();
}

void AutoPlaySelf::Play() {
  playing = true;
  Init();
}

void AutoPlaySelf::Stop() {
  playing = false;
  CancelCalls();
  panel->SetActive(false);
}

void AutoPlaySelf::Init() {
  Log::Info("Auto Play");
  spinsLeft = Random::Looks().Next(spinsMin, spinsMax);
  idleSteps_ = answers_ = 0;
  // Observers are added once for each component, however often Play() is called. Stop() leaves
  // them in place, which is why the handlers check the playing flag.
  if (!std::exchange(isObserving_, true)) {
    NotificationCenter::AddObserver(this, {kSpinStarted, kSpinEnded, kMiniGameComplete});
  }
  panel->SetActive(true);
  updateInfoLabel();
  // Without this a second Play() would leave two timers running and double the pace.
  CancelCalls();
  CallEvery("SpinAgain", kStep, kStep);
}

// The order of the checks matters: scene changes and windows come first, because neither the lobby
// nor the reels should be played beneath them. Time spent in a window doesn't add to idleSteps_.
void AutoPlaySelf::SpinAgain() {
  if (IsBetweenScenes()) return void(idleSteps_ = 0);
  if (IsWindowOpen()) return AnswerWindow();
  answers_ = 0;
  ++idleSteps_;
  if (GameLevelLoadLogic::InLobby()) return ChooseMachine();
  ReelsManager* reels = ReelsManager::Instance();
  if (!reels) return BackButtonController::Instance()->triggerTask();  // home from other scenes
  // Comes before the test for rest, so it also helps when the reels never come to rest. It fires
  // at 20, 40 and so on, and takes the place of a spin in that step.
  if (idleSteps_ % kStuckSteps == 0) return PressAnyOf(Scenes::FindAll<Button>());

  const bool isAtRest = SlotsEngine::Instance()->IsIdle() &&
                        reels->GetSpinState() == ReelsSpinState::Idle &&
                        FreeSpinSlots::Status() == FreeSpinStatus::Disabled;
  // The round of spins is used up, so the back key is pressed at each look until a window or
  // another scene takes over.
  if (isAtRest && spinsLeft <= 0) return BackButtonController::Instance()->triggerTask();
  if (isAtRest) KeepSolvent();
  // During free spins the button is pressed even if the reels aren't idle.
  if (isAtRest || FreeSpinSlots::Status() != FreeSpinStatus::Disabled)
    reels->SpinButtonPressedFromWeb();  // which also starts, picks and ends free spins
}

// The back key closes or collects most; where it doesn't, something wants an answer.
void AutoPlaySelf::AnswerWindow() {
  // Works in turns of eight looks, about four seconds: the third look presses the back key, the
  // seventh a random button of the top window, and the others give the window time. SpinAgain()
  // sets the count back to zero once no window is open.
  const int turn = answers_++ % 8;
  if (turn == 2) BackButtonController::Instance()->triggerTask();
  if (turn != 6) return;
  const std::vector<Object*> windows = WindowStack::FromTop();
  if (!windows.empty()) PressAnyOf(windows.front()->GetAllBelow<Button>());
}

void AutoPlaySelf::ChooseMachine() {
  const auto* row = MachineButtonSliderController::Instance();
  // Acts on looks 1, 7, 13 and so on, which is at once and then every three seconds, leaving the
  // last choice time to load.
  if (!row || idleSteps_ % 6 != 1) return;  // a locked one only says so
  spinsLeft = Random::Looks().Next(spinsMin, spinsMax);
  if (auto* press = row->Row()->Get<AutoPressIfAutoPlay>()) return press->ClickSoon();
  auto* press = row->Row()->Add<AutoPressIfAutoPlay>();
  // Set after Add() has already started the wait. That is early enough, because Click() reads them
  // only once the delays are over.
  press->randomlyPressAChild = press->countAsLevelLoad = true;
}

void AutoPlaySelf::OnSpinStarted() {
  if (!playing) return;
  idleSteps_ = 0;
  ++spinsPlayed;
  // May fall below zero if spins go on after the round is used up; the label shows zero then.
  --spinsLeft;
  updateInfoLabel();
}

void AutoPlaySelf::OnMiniGameComplete() {
  if (!playing) return;
  ++stairwaysPlayed;
  updateInfoLabel();
}

void AutoPlaySelf::updateInfoLabel() {
  if (!playing) return;
  const int seconds = static_cast<int>(Time::RealNow());
  const std::string text =
      Format(
          "Total Spins{0:#,##0}\nTotal Stairways: {1:#,##0}\nTotal Level Loads: {2:#,##0} "
          "(next in {3} spins)\nMem: {4:#,##0}",
          {spinsPlayed, stairwaysPlayed, levelsPlayed, std::max(spinsLeft, 0),
           MemoryUseLabel::HeapBytes()}) +
      Format("\nUptime: {0:D2}:{1:D2}:{2:D2}", {seconds / 3600, seconds / 60 % 60, seconds % 60});
  infoLabel->SetText(text);
  Log::Info(text);
}

// --- AutoPressIfAutoPlay

REGISTER_COMPONENT(AutoPressIfAutoPlay, Component)
void AutoPressIfAutoPlay::Describe(ClassTable<AutoPressIfAutoPlay>& t) {
  using A = AutoPressIfAutoPlay;
  t.Field("delay", &A::delay).Field("randomlyPressAChild", &A::randomlyPressAChild);
  t.Field("countAsLevelLoad", &A::countAsLevelLoad);
  t.Call("Click", &A::Click).Call("ClickAChild", &A::ClickAChild);
}

void AutoPressIfAutoPlay::ClickSoon() {
  // Drops a wait already begun, so that several calls in a row end in one press.
  StopAll();
  Start(WaitAndClick());
}

Routine AutoPressIfAutoPlay::WaitAndClick() {
  co_await Seconds(0.05f);
  // The component also wakes while auto play is off, and then stops here. The flag is read again
  // after the longer delay, as Stop() may have come in between.
  if (!AutoPlaySelf::playing) co_return;
  co_await Seconds(delay);
  if (AutoPlaySelf::playing) Click();
}

void AutoPressIfAutoPlay::Click() {
  if (randomlyPressAChild) return ClickAChild();
  Owner()->Send("OnClick");
}

void AutoPressIfAutoPlay::ClickAChild() {
  const std::vector<Object*>& children = Owner()->Children();
  if (children.empty()) return;
  Object* child = children[Random::Looks().Next(static_cast<int>(children.size()))];
  Log::Info("Randomly chose " + child->Name());
  // The choice is made among all children, including inactive ones, so the chosen one is switched
  // on before it gets the click.
  child->SetActive(true);
  if (countAsLevelLoad) ++AutoPlaySelf::levelsPlayed;
  child->Send("OnClick");
}
