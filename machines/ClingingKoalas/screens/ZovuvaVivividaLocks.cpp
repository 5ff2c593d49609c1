/*
 * Turns the machine's lock counts into leaves on a twig over each cell. Play places the cell
 * effects and RefreshLockStatus hands each its count through SetFilled, which animates the step
 * from the old level to the new; on outer reels only the glow is switched. Stop refreshes once
 * more and lets TurnOffWhenDone end the effect after a short wait. That wait depends on
 * fillBarIsVisible, which each cell keeps up to date.
 */
#include "machines/ClingingKoalas/screens/ZovuvaVivividaLocks.h"

#include <algorithm>
#include <utility>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/view/ReelsManager.h"
#include "machines/ClingingKoalas/ZovuvaVivividaSlotMachine.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(ZovuvaVivividaLockEffect, Component)
REGISTER_COMPONENT(ReelFXTypeZovuvaVivivida, ReelFXType)

void ZovuvaVivividaLockEffect::Describe(ClassTable<ZovuvaVivividaLockEffect>& t) {
  using Self = ZovuvaVivividaLockEffect;
  t.Field("fillSprites", &Self::fillSprites).Field("fillRoot", &Self::fillRoot);
  t.Field("glowRoot", &Self::glowRoot).Field("particlesOnFillOff", &Self::particlesOnFillOff);
}

// From 3 to 2 just one leaf goes, with particles. Any rise shows the whole twig again, and a fall
// to 0 shrinks it away. An unchanged level returns early, so repeated refreshes start nothing
// twice.
void ZovuvaVivividaLockEffect::SetFilled(int numberFilled) {
  constexpr float kWhileItTurns = 0.5f, kShrinking = 0.5f;
  const int before = std::exchange(currentFillLevel, numberFilled);
  if (numberFilled == before) return;
  RefreshFill();
  if (numberFilled < before) PlayParticles(before);
  if (numberFilled > 0 && numberFilled < before) return;
  const bool appears = numberFilled > 0;
  const float appearing = ReelsManager::Instance()->spinCancelled ? 0 : kWhileItTurns;
  // Set before the delay begins, or IsDoneAnimating would take a twig that is about to appear for
  // finished.
  fillBarIsVisible |= appears;
  Stop(showingFillSequence);
  showingFillSequence = Start(ShowFillUI(appears, appears ? appearing : kShrinking));
}

void ZovuvaVivividaLockEffect::RefreshFill() {
  for (int i = 0; Object * leaf : fillSprites) leaf->SetActive(i++ < currentFillLevel);
}

// Levels count from 1: a fall from 3 to 2 passes 3 and plays at sprite 2, the leaf that has just
// gone out.
void ZovuvaVivividaLockEffect::PlayParticles(int fillNumber) {
  particlesOnFillOff->Owner()->SetWorldPosition(fillSprites.at(fillNumber - 1)->WorldPosition());
  particlesOnFillOff->Play();
}

Routine ZovuvaVivividaLockEffect::ShowFillUI(bool state, float delay) {
  Tween::Kill(fillRoot);
  if (state) {
    // An earlier shrink has left the scale at 0.
    fillRoot->SetScale(1);
  } else {
    Tween::Scale(fillRoot, 0, delay).Ease(Ease::BackIn);
  }
  if (delay > 0) co_await Seconds(delay);
  fillRoot->SetActive(state);
  ShowGlow(state);
  fillBarIsVisible = state;
}

void ZovuvaVivividaLockEffect::ShowGlow(bool show) { glowRoot->SetActive(show); }

void ZovuvaVivividaLockEffect::TurnEverythingOff() {
  Stop(showingFillSequence);
  if (fillRoot) fillRoot->SetActive(false);
  if (glowRoot) glowRoot->SetActive(false);
  fillBarIsVisible = false;
  // Without this, the next SetFilled with the old number would see no change and show nothing.
  currentFillLevel = 0;
}

// --- a reel of them

void ReelFXTypeZovuvaVivivida::Describe(ClassTable<ReelFXTypeZovuvaVivivida>& t) {
  t.Field("symbolInColumn", &ReelFXTypeZovuvaVivivida::symbolInColumn);
}

void ReelFXTypeZovuvaVivivida::Play() {
  ReelFXType::Play();
  for (int row = 0; ZovuvaVivividaLockEffect * lock : symbolInColumn) {
    lock->Owner()->SetWorldPosition(
        SymbolPositionManager::Instance()->GetPosition(CameraSpace::REELS, reelNumber, ++row));
  }
  RefreshLockStatus();
}

void ReelFXTypeZovuvaVivivida::Stop() {
  // The flag is cleared before the refresh, which is what puts out the glow on the outer reels. A
  // second Stop returns at once.
  if (!std::exchange(isPlaying_, false) || !IsActive()) return;
  RefreshLockStatus();
  Start(TurnOffWhenDone());
}

void ReelFXTypeZovuvaVivivida::RefreshLockStatus() {
  const auto& machine = dynamic_cast<const ZovuvaVivividaSlotMachine&>(PlayedMachine());
  for (int row = 0; row < std::ssize(symbolInColumn); ++row) {
    if (machine.IsOuterReel(reelNumber)) {
      symbolInColumn[row]->ShowGlow(isPlaying_ && machine.featureThisSpin.Has(reelNumber, row));
    } else {
      symbolInColumn[row]->SetFilled(machine.locks[reelNumber][row]);
    }
  }
}

bool ReelFXTypeZovuvaVivivida::IsDoneAnimating() const {
  return std::ranges::none_of(symbolInColumn, [](auto& lock) { return lock->fillBarIsVisible; });
}

Routine ReelFXTypeZovuvaVivivida::TurnOffWhenDone() {
  co_await NextFrame();
  if (!IsDoneAnimating()) co_await Seconds(0.45f);
  // Play may have been called again during the wait, and then the effect must stay.
  if (!isPlaying_) ReelFXType::Stop();
}
