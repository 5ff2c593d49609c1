/*
 * Answers the notices of scene and spin by moving the pieces around the reels, and takes requests
 * to hide or show the bars. Such a request has to pass the lock in locks_ and then goes out as a
 * notice from kBarNotices. The start of a spin refreshes the count of bonus spins, takes back the
 * double-or-nothing offer and, for a normal spin, shows the bet turning into experience. Its end
 * may leave the bonus mode and make the offer again. The current machine is looked up afresh
 * through Machine() each time.
 */
#include "game/lobby/bars/GameControlUI.h"

#include "core/Json.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/SpinNotices.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/AsyncExecution.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SpinSlots.h"
#include "game/engine/machine/RandomSet.h"
#include "game/lobby/bars/ExperienceEffects.h"
#include "game/lobby/bars/PlayerExperienceBar.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/player/AchievementsManager.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/player/PlayerSlots.h"
#include "game/player/ZuzEdara.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/behaviours/FullScreenSlots.h"
#include "game/ui/coins/GeneralCoinStack.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/layout/SavedLayouts.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/StrayTaps.h"
#include "runtime/app/Loop.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/motion/TweenScale.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

static constexpr Notice<> kFreeSpinUI{"OnFreeSpinUI"};
static constexpr Notice<> kReachDestination{"ReachDestination"};

REGISTER_COMPONENT(GameControlUI, Component)
void GameControlUI::Describe(ClassTable<GameControlUI>& t) {
  t.Field("notCreditsMaxBetPrompt", &GameControlUI::notCreditsMaxBetPrompt)
      .Field("bonusSpinCount", &GameControlUI::bonusSpinCount)
      .Field("bonusSpinsRemainingLabel", &GameControlUI::bonusSpinsRemainingLabel)
      .Field("twinvaleButton", &GameControlUI::twinvaleButton)
      .Field("playerExpBar", &GameControlUI::playerExpBar)
      .Field("particleBetExp", &GameControlUI::particleBetExp)
      .Field("particleBetExpPortrait", &GameControlUI::particleBetExpPortrait)
      .Field("effectObjectBetExp", &GameControlUI::effectObjectBetExp)
      .Field("scoreParticle", &GameControlUI::scoreParticle)
      .Field("showCoinStacks", &GameControlUI::showCoinStacks)
      .Field("newBetShine", &GameControlUI::newBetShine)
      .Field("ReelsFrameFreeSpin", &GameControlUI::ReelsFrameFreeSpin)
      .Call("OnDoubleBetPress", &GameControlUI::OnDoubleBetPress)
      .Call("OnMaxBetPress", &GameControlUI::OnMaxBetPress)
      .Call("OnHighestAffordableBetPress", &GameControlUI::OnHighestAffordableBetPress)
      .Call(kDataReady, &GameControlUI::OnDataReady)
      .Call("OnQuitGamePressed", &GameControlUI::OnQuitGamePressed)
      .Call(kReelsInitialized, &GameControlUI::OnReelsInitialized)
      .Call(kSpinStarted, &GameControlUI::OnSpinStarted)
      .Call(kSpinEnded, &GameControlUI::OnSpinEnded)
      .Call(kFreeSpinUI, &GameControlUI::OnFreeSpinUI)
      .Call(kShowOutOfCredits, &GameControlUI::ShowOutOfCredits)
      .Call(kCancelAutoSpinButton, &GameControlUI::CancelAutoSpinButton);
}

REGISTER_COMPONENT(GameControlUIMenu, Component)
void GameControlUIMenu::Describe(ClassTable<GameControlUIMenu>& t) {
  t.Field("mainMenuUIPanels", &GameControlUIMenu::mainMenuUIPanels);
}

using enum ControlsType;
// The order in which the bars are hidden and shown together. Other is left out, since hiding and
// showing post nothing for it.
static constexpr ControlsType kBars[] = {BottomStatusBar, TopStatusBar, RightStatusBar,
                                         LeftStatusBar, BetControls};

// Can be null while no machine is there, so callers test the result; the engine itself is taken to
// exist.
static MachineFront* Machine() { return SlotsEngine::Instance()->machine(); }

void GameControlUI::InitSceneSingleton() {
  // No method is named here: each notice finds its handler through its Call entry in Describe, so
  // a new notice needs a line in both places.
  NotificationCenter::AddObserver(this, {kDataReady, kReelsInitialized, kSpinStarted, kSpinEnded,
                                         kShowOutOfCredits, kCancelAutoSpinButton, kFreeSpinUI});
}

void GameControlUI::OnStart() {
  PlayerScore::newBetShine = newBetShine;
  PlayerScore::ClearNewBetAvailable();
  ToggleTwinvaleButton(false);
  // Bonus spins already held when the scene starts turn the mode on here, without waiting for a
  // notice.
  OnFreeSpinUI();
  UpdateBonusSpinsText();
  for (const std::string& path : MachineTypeDefinition::Current().additionalUITemplates) {
    // Made under the parent, so these templates become siblings of the controls and not their
    // children.
    Template::Make(path, Owner()->Parent());
  }
  ControlSlots::HideSpinXLabels();
}

// --- the bars

void GameControlUI::HideStatusBar(ControlsType bar, bool setAsLocked) {
  // A locked bar is left alone entirely, so a second call with setAsLocked false does not release
  // it. Only LockStatusBar and LockAllStatusBars clear a lock.
  if (bar == Other || locks_[Index(bar)]) return;
  locks_[Index(bar)] = setAsLocked;
  NotificationCenter::PostNotification(this, kBarNotices[bar].hides);
  if (bar == TopStatusBar) NotificationCenter::PostNotification(this, kDisplayUIElement);
}

void GameControlUI::ShowStatusBar(ControlsType bar) {
  // A locked bar drops the request and does not remember it: after unlocking, somebody has to ask
  // for it again.
  if (bar != Other && !locks_[Index(bar)]) {
    NotificationCenter::PostNotification(this, kBarNotices[bar].shows);
  }
  // The bet controls are asked for even if the bottom bar itself is locked; their own lock then
  // decides. The call goes one step deep, as BetControls brings nothing further.
  if (bar == BottomStatusBar) ShowStatusBar(BetControls);
}

void GameControlUI::HideAllControls() {
  for (ControlsType bar : kBars) HideStatusBar(bar);
}
void GameControlUI::ShowAllControls() {
  for (ControlsType bar : kBars) ShowStatusBar(bar);
}

void GameControlUI::FinishSpinResults() {
  // Both locks must be open before the bar is shown, or ShowStatusBar would post nothing. Showing
  // the bottom bar then brings the bet controls too.
  LockStatusBar(BottomStatusBar, false);
  LockStatusBar(BetControls, false);
  ShowStatusBar(BottomStatusBar);
  TweenReelFrames(true);
}

void GameControlUI::TweenReelFrames(bool forward) {
  if (ReelsFrameFreeSpin) ReelsFrameFreeSpin->Play(forward);
}

void GameControlUI::ToggleGiftIndicator(bool show) {
  // Inactive objects are searched as well, otherwise an indicator that was hidden once could not
  // be found to be shown again.
  Component* indicator = Scenes::FindClass("SecretGiftIndicator", Inactive::Include);
  if (indicator) indicator->SetActive(show);
}

static void FadeMainMenu(float alpha, float delay) {
  GameControlUIMenu* menu = GameControlUIMenu::Instance();
  if (!menu) return;
  for (Panel* panel : menu->mainMenuUIPanels) {
    // Ends a fade that is still running or waiting. Hiding waits one second, so if the menu is
    // shown again after half a second, the pending fade to 0 would otherwise start later and hide
    // it once more.
    Tween::Kill(panel);
    Tween::Alpha(panel, alpha, 0.5f).Delay(delay);
  }
}

void GameControlUI::HideMainMenuUI() {
  FadeMainMenu(0, 1);
  FullScreenSlots::FireFullScreen();
}
void GameControlUI::ShowMainMenuUI() { FadeMainMenu(1, 0); }

// --- bets

void GameControlUI::OnDoubleBetPress() { SlotsEngine::Instance()->DoubleBetLevel(); }

void GameControlUI::SetMaxBet(bool highestAffordable) {
  SlotsEngine* engine = SlotsEngine::Instance();
  // Returning here for a stray tap also keeps firstMaxBetEver_ for the first real press.
  if (!engine->machine() || IsStrayTap()) return;
  engine->machine()->SetLineLevel(engine->machine()->numberOfLines());
  if (highestAffordable)
    engine->SetHighestAffordableBet(false);
  else
    engine->SetMaxBetLevel();
  // The exchange drops the flag on the first accepted press, whether or not the player is new, so
  // the event is tracked at most once in the life of this component. Both the maximum and the
  // highest affordable bet count as that press.
  if (std::exchange(firstMaxBetEver_, false) && Player::Instance().isNew) {
    TrackerManager::track(Events::MAX_BET, "Count", "1");
  }
}

bool GameControlUI::ShowNotCreditsMaxBetPrompt() {
  if (!notCreditsMaxBetPrompt || !Machine()) return false;
  Decimal highest = Economy::getBet(Economy::getBetCount() - 1);
  // Measured against the price of the last bet in the list, not the bet now chosen. Once the
  // prompt has appeared, show stays false, so the next call hides it and returns false.
  bool show =
      !promptAppeared_ && Player::Instance().credits() < Machine()->PlayPriceForBetLevel(highest);
  promptAppeared_ |= show;
  notCreditsMaxBetPrompt->SetActive(show);
  return show;
}

// --- double or nothing

void GameControlUI::ToggleTwinvaleButton(bool show) {
  if (!twinvaleButton || twinvaleButton->Children().empty() || !Machine()) return;
  if (MachineTypeDefinition::Current().Lacks(FeatureNames::TWINVALE) ||
      !FeatureLocker::IsFeatureUnlocked(FeatureNames::TWINVALE, 1)) {
    return;
  }
  // The first child is what gets switched; twinvaleButton itself is left as it is.
  Object* offer = twinvaleButton->Children().front();
  if (!show) return offer->SetActive(false);
  // From here on only showing is meant: hiding has returned already and needs neither the draw nor
  // these conditions.
  if (Machine()->bigWin || ControlSlots::HidesTwinvale()) return;
  constexpr int kOneIn = 5;
  bool isForced = SlotsEngine::Instance()->debug.debugForceTwinvale;
  // A draw of 1 lets the offer through and a higher one leaves it hidden, unless the debug switch
  // forces it.
  if (RandomSet::singleInRange(1, kOneIn) > 1 && !isForced) return;
  offer->SetActive(true);
  ControlSlots::TwinvaleOffered();
}

// --- bonus spins

void GameControlUI::OnFreeSpinUI() {
  // Only ever turns the mode on; OnSpinEnded turns it off after the last bonus spin.
  if (Machine() && Machine()->GetTokenCount(SpinType::BONUS) > 0) BonusSpinMode(true);
}

// Marks what makes way for the count of bonus spins.
class HideDuringBonusSpins : public Component {};
REGISTER_COMPONENT(HideDuringBonusSpins, Component)

void GameControlUI::BonusSpinMode(bool on) {
  if (!bonusSpinCount) {
    D::LogClientError("bonusSpinCount is null in GameControlUI");
    return;
  }
  // The markers are gathered when the mode first comes on and kept for the way back. Inactive ones
  // are included, and the search is repeated only as long as it has found none.
  if (on && hideDuringBonusSpins.empty()) {
    for (auto* marker : Scenes::FindAll<HideDuringBonusSpins>(Inactive::Include)) {
      hideDuringBonusSpins.emplace_back(marker->Owner());
    }
  }
  for (const Ref<Object>& object : hideDuringBonusSpins) {
    // A kept object may have been destroyed since it was gathered, hence the test.
    if (object) object->SetActive(!on);
  }
  NotificationCenter::PostNotification(this, kReachDestination);
  ToggleTwinvaleButton(false);
  bonusSpinCount->SetActive(on);
  UpdateBonusSpinsText();
}

void GameControlUI::UpdateBonusSpinsText() {
  if (!bonusSpinsRemainingLabel || !Machine()) return;
  bonusSpinsRemainingLabel->SetText(Str(Machine()->GetTokenCount(SpinType::BONUS)));
}

// --- the course of play

void GameControlUI::OnDataReady() {
  if (GameLevelLoadLogic::InGame()) PlayerScore::CheckForLevelUp();
}

void GameControlUI::OnReelsInitialized() {
  // Stays true for 0.6 seconds after the reels are ready.
  firstEntryToGame = true;
  AsyncExecution::Async(this, [this] { firstEntryToGame = false; }, 0.6f);
}

void GameControlUI::OnQuitGamePressed() { Loop::Quit(); }

void GameControlUI::ShowMultiplier() {
  if (Machine()) lastMultiplier = Machine()->creditWinningsMult;
}

void GameControlUI::ShowBetBecomingExperience() {
  bool upright = UISavedLayoutsManager::currentLayoutType == UISavedLayoutType::Portrait;
  // Upright, the portrait particles stand for the whole effect: the return also skips the star, so
  // no kDestinationReachedEXP follows from this spin.
  if (particleBetExpPortrait && upright) return particleBetExpPortrait->Play();
  if (particleBetExp) particleBetExp->Play();
  if (!effectObjectBetExp || !effectObjectBetExp->IsActive()) return;  // where nothing is bet
  if (!playerExpBar || FreeTimeBonusSlots::IsRunning()) return;
  if (playerExpBar->starSprite) effectObjectBetExp->Send(playerExpBar->starSprite->Owner());
}

void GameControlUI::OnSpinStarted() {
  const MachineFront* machine = Machine();
  // Free and bonus spins skip this, as their type is not NORMAL.
  if (machine && machine->spinType == SpinType::NORMAL) ShowBetBecomingExperience();
  UpdateBonusSpinsText();
  ToggleTwinvaleButton(false);
  int bets = Economy::getBetCount();
  // Both bet and lines must be at their top: if the last bet is 500 and the machine has 20 lines,
  // 500 on 20 lines unlocks the achievement and 500 on 19 does not. Testing bets first keeps the
  // index bets - 1 from falling below zero.
  if (machine && bets > 0 && machine->spinBetLevel >= Economy::getBet(bets - 1) &&
      machine->spinLineLevel >= machine->numberOfLines()) {
    AchievementsManager::UnlockAchievement(AchievementsManager::SLOTS_MAX_BET());
  }
}

void GameControlUI::OnSpinEnded() {
  const MachineFront* machine = Machine();
  if (!machine) return;
  // Must come before the offer below: BonusSpinMode also takes the offer back, so in the other
  // order one made after the last bonus spin would vanish at once.
  if (machine->spinType == SpinType::BONUS && machine->GetTokenCount(SpinType::BONUS) == 0) {
    BonusSpinMode(false);
  }
  // An offer needs a win and nothing left to play: any token still held by the machine, of
  // whatever type, holds it back.
  if (Game::ZuzEdara::last_awarded_amount > 0 && machine->spinType != SpinType::FREESPIN &&
      machine->tokens.empty()) {
    ToggleTwinvaleButton(true);
  }
}

void GameControlUI::ShowOutOfCredits() {
  // When this flow answers true it has taken over, and the plain message stays closed.
  if (ControlSlots::ShowOutOfCreditsFlow()) return;
  ConnectionlessPopupManager::EnableWindow("OutOfCreditsMessage", 128, true);
}

void GameControlUI::CancelAutoSpinButton() { SceneSlots::CancelAutoSpin(); }

FILL_SLOTS {
  GeneralCoinSlots::scoreParticle = GameControlUI::IfThere<&GameControlUI::scoreParticle>();
}
