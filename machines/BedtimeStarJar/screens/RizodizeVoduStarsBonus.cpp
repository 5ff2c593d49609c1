/*
 * Moves stars from the reels to the jar after a spin and, after the last free spin, from the jar
 * to the total. The machine has already added everything up by then, so the screen only holds back
 * what has yet to land. OnSpinEnded chooses between a plain update of the total and the CountDown
 * routine, which ends by asking for the results. Skip goes to a summary instead.
 */
#include "machines/BedtimeStarJar/screens/RizodizeVoduStarsBonus.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/presentation/freespins/FreeSpinUI.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/view/ReelsManager.h"
#include "game/ui/text/CountUpLabel.h"
#include "machines/BedtimeStarJar/DudazazoSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Label.h"

static constexpr Notice<> kUpdateBonusLabel{"UpdateBonusLabel"};

REGISTER_COMPONENT(DudazazoStarAnimationHandler, Component)
REGISTER_COMPONENT(RizodizeVoduStarsBonus, Component)

static const DudazazoSlotMachine& Dudazazo() {
  return dynamic_cast<DudazazoSlotMachine&>(PlayedMachine());
}

// --- the star on its way to the total

void DudazazoStarAnimationHandler::Describe(ClassTable<DudazazoStarAnimationHandler>& t) {
  using Self = DudazazoStarAnimationHandler;
  t.Field("easeType", &Self::easeType).Field("nodes", &Self::nodes).Field("burst", &Self::burst);
  t.Field("staticStarCountUI", &Self::staticStarCountUI);
  t.Field("dynamicStarUI", &Self::dynamicStarUI);
  t.Field("duration", &Self::duration).Field("delay", &Self::delay);
  t.Field("extraWaitBetween", &Self::extraWaitBetween);
}

void DudazazoStarAnimationHandler::OnEnabled() {
  staticStarCountUI->SetActive(true);
  dynamicStarUI->SetActive(false);
}

void DudazazoStarAnimationHandler::PlayTween() {
  // Fly reads the first and last point, so an empty path must not reach it.
  if (nodes.empty()) return Log::Error("DudazazoStarAnimationHandler nodes array is empty.");
  std::vector<Vec3> points;
  for (Object* node : nodes) points.push_back(node->WorldPosition());
  Start(Fly(std::move(points)));
}

// The points are taken by value, as they must last through the wait. The star is placed before it
// is switched on, so it doesn't show at the end of its last flight. The wait equals the tween's
// duration, so the burst comes as the star lands.
Routine DudazazoStarAnimationHandler::Fly(std::vector<Vec3> points) {
  dynamicStarUI->SetWorldPosition(points.front());
  dynamicStarUI->SetActive(true);
  Tween::PathInWorld(dynamicStarUI, points, duration).Ease(easeType);
  co_await Seconds(duration);
  dynamicStarUI->SetActive(false);
  burst->Owner()->SetWorldPosition(points.back());
  burst->Play();
  Sound::Play("rewards/star");
}

// --- the jar

void RizodizeVoduStarsBonus::Describe(ClassTable<RizodizeVoduStarsBonus>& t) {
  using Self = RizodizeVoduStarsBonus;
  t.Field("spinsRemainingLabel", &Self::spinsRemainingLabel);
  t.Field("totalWonLabel", &Self::totalWonLabel);
  t.Field("freeSpinBonusLabel", &Self::freeSpinBonusLabel);
  t.Field("flyingMGTemplate", &Self::flyingMGTemplate);
  t.Field("flyingMGParentGroup", &Self::flyingMGParentGroup);
  t.Field("flyingMGMidPoint", &Self::flyingMGMidPoint);
  t.Field("flyingMGFlyToEnd", &Self::flyingMGFlyToEnd);
  t.Field("animationHandler", &Self::animationHandler);
  t.Field("freeSpinCoinDestination", &Self::freeSpinCoinDestination);
  t.Field("starsInJar", &Self::starsInJar).Field("skipButton", &Self::skipButton);
  t.Call("Show", &Self::Show).Call("SetSpinsRemainingLabel", &Self::SetSpinsRemainingLabel);
  t.Call(kSpinEnded, &Self::OnSpinEnded).Call(kUpdateBonusLabel, &Self::UpdateBonusLabel);
  t.Call("DestinationReached", &Self::OnStarArrived).Call("Skip", &Self::Skip);
}

void RizodizeVoduStarsBonus::OnCreated() {
  NotificationCenter::AddObserver(this, kSpinEnded);
  NotificationCenter::AddObserver(this, kUpdateBonusLabel);
  // One star for each cell is enough even if stars fill the window. FlyStarsIn picks them by reel
  // + row * numberOfReels: with five reels, reel 2 in row 1 uses star 7.
  for (int cell = 0; cell < Dudazazo().numberOfReels * Dudazazo().numberOfRows; ++cell) {
    flyingMGList_.emplace_back(
        Template::Make(flyingMGTemplate, flyingMGParentGroup)->Get<FlyToTarget>());
  }
}

void RizodizeVoduStarsBonus::OnEnabled() {
  totalWonLabel->FinishAt(Dudazazo().totalFreespinPayout);
  UpdateBonusLabel();
  skipButton->SetActive(false);
  for (FlyToTarget* star : flyingMGList_) star->SetActive(false);
}

void RizodizeVoduStarsBonus::SetSpinsRemainingLabel(int spins) {
  spinsRemainingLabel->SetText(Str(spins));
}

void RizodizeVoduStarsBonus::UpdateTotalWinningLabel() { ShowTotalWithout(0); }
void RizodizeVoduStarsBonus::UpdateBonusLabel() { ShowStars(Dudazazo().totalFreespinBonusSymbols); }

void RizodizeVoduStarsBonus::ShowStars(int count) {
  freeSpinBonusLabel->SetText(Str(count));
  // The label can go beyond the jar: with room for 20 and a count of 30, all 20 are lit and the
  // label says 30.
  for (int i = 0; i < std::ssize(starsInJar); ++i) starsInJar[i]->SetActive(i < count);
}

// Shows the total less the share of the stars that haven't landed. With a total of 900, of which
// 600 is for 12 stars, and 5 still to come, it shows 900 - 50 * 5 = 650. The test for stars above
// zero also keeps a count of zero out of the division.
void RizodizeVoduStarsBonus::ShowTotalWithout(int stars) {
  const DudazazoSlotMachine& machine = Dudazazo();
  Decimal total = machine.totalFreespinPayout;
  if (stars > 0)
    total -= machine.finalFreespinExtraBonus / machine.totalFreespinBonusSymbols * stars;
  totalWonLabel->SetText(total);
}

void RizodizeVoduStarsBonus::OnSpinEnded() {
  if (!IsActive()) return;
  // The stars of the last spin fly in too; CountDown waits for them before it takes any out.
  FlyStarsIn();
  if (Dudazazo().IsLastFreeSpin()) {
    Start(CountDown());
  } else {
    UpdateTotalWinningLabel();
  }
}

void RizodizeVoduStarsBonus::FlyStarsIn() {
  constexpr float kLeavingSeconds = 0.5f;  // the reels stand until the stars are off them
  const MachineFront& machine = Dudazazo();
  if (machine.numMinigameSymbols == 0) return;
  for (int reel = 0; reel < machine.numberOfReels; ++reel) {
    for (int row = 0; row < machine.numberOfRows; ++row) {
      if (machine.slotResults[reel][row] != MachineFront::SYMBOL_MINIGAME) continue;
      FlyToTarget* star = flyingMGList_[reel + row * machine.numberOfReels];
      const Vec3 cell =
          SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1);
      // Switched off and on again around the move, so a star still out from an earlier flight
      // starts afresh from its cell.
      star->SetActive(false);
      star->Owner()->SetWorldPosition(cell);
      star->SetActive(true);
      star->Fly({cell, flyingMGMidPoint->WorldPosition(), flyingMGFlyToEnd->WorldPosition()},
                Owner());
    }
  }
  // Reached only when the spin had stars, so other spins aren't held up.
  ReelsManager::Instance()->AddExtraWaitTimeAfterResults(kLeavingSeconds);
}

void RizodizeVoduStarsBonus::OnStarArrived() {
  // The machine's count already includes the whole spin, so the first star to arrive brings the
  // jar to its full number and the others change nothing.
  UpdateBonusLabel();
  Sound::Play("machines/BedtimeStarJar/jar");
}

// Holds the stars' pay back at once, then lets it in star by star. At the default times each star
// takes 1.15 seconds, so 12 of them need 13.8 after the first wait. With no stars it goes straight
// to the closing wait.
Routine RizodizeVoduStarsBonus::CountDown() {
  const auto hasEnded = [] { return FreeSpinUI::Instance()->status() == FreeSpinStatus::Ended; };
  int left = Dudazazo().totalFreespinBonusSymbols;
  ShowTotalWithout(left);
  // An arrival during the count would put the full number back in the jar, so the flights from the
  // reels get this time first.
  if (left > 0) co_await Seconds(animationHandler->duration);
  while (left > 0) {
    co_await Seconds(animationHandler->extraWaitBetween);
    // Asked anew for each star, since the free spins may reach their end while the count is
    // running.
    skipButton->SetActive(hasEnded());
    // The jar loses its star as the flight begins, and the total gains the share after it lands.
    ShowStars(--left);
    animationHandler->PlayTween();
    co_await Seconds(animationHandler->duration);
    ShowTotalWithout(left);
  }
  skipButton->SetActive(false);
  co_await Seconds(animationHandler->delay + animationHandler->duration / 2);
  // A result that was taken before their end would leave the free spins hanging.
  co_await Until(hasEnded);
  FreeSpinUI::Instance()->SpinResults();
  SetActive(false);
}

// Puts the full total up at once, the stars included. SpinResults isn't called here; the continue
// button of the summary does that.
void RizodizeVoduStarsBonus::Skip() {
  UpdateTotalWinningLabel();
  FreeSpinUI::Instance()->ShowDudazazoResults();
  SetActive(false);
}
