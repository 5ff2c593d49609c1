/*
 * Picks the next clip of a sequence and pans it by reel, and pairs the suspense loop of a late
 * reel with the sound that releases it.
 */
#include "game/reels/sound/SlotsSounds.h"

#include <algorithm>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"

void SoundSequence::PlayNext(std::string_view cappedID, int reelNumber) {
  if (sounds.empty()) return;
  int count = static_cast<int>(sounds.size());
  // In order, the index stops at the last clip: with five clips the sixth call plays index 4
  // again.
  currentIndex = random ? Random::Looks().Next(count) : std::min(currentIndex + 1, count - 1);
  Sound::Play(sounds[currentIndex], {.pan = PanOf(reelNumber), .group = cappedID});
}

float SoundSequence::PanOf(int reelNumber) {
  SlotsEngine* engine = SlotsEngine::Instance();
  const int last = engine && engine->machine() ? engine->machine()->numberOfReels - 1 : 0;
  if (reelNumber < 0 || last < 1) return 0;
  // With five reels, reel 0 gives -1, reel 1 gives -0.5 and reel 4 gives 1.
  return 2.f * static_cast<float>(std::min(reelNumber, last)) / static_cast<float>(last) - 1;
}

void SoundEffectsReels::PlaySpinLongerLoop() {
  if (spinLongerAnticipationLoop.empty()) {
    if (!spinLongerAnticipation.empty()) Sound::Play(spinLongerAnticipation);
    return;
  }
  if (spinLongerLoop) spinLongerLoop->FadeOut(0.1f);
  spinLongerLoop = Sound::Play(spinLongerAnticipationLoop);
}

void SoundEffectsReels::StopSpinLongerLoop() {
  // Clearing the handle makes a second stop silent.
  if (!spinLongerLoop) return;
  spinLongerLoop->FadeOut(0.1f);
  spinLongerLoop.reset();
  if (!spinLongerAnticipation.empty()) Sound::Play(spinLongerAnticipation);
}
