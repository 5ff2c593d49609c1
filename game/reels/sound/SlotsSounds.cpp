#include "game/reels/sound/SlotsSounds.h"

#include <algorithm>

#include "core/Random.h"
#include "game/engine/controller/SlotsEngine.h"

void SoundSequence::PlayNext(std::string_view cappedID, int reelNumber) {
  if (sounds.empty()) return;
  int count = static_cast<int>(sounds.size());
  currentIndex = random ? Random::Looks().Next(count) : std::min(currentIndex + 1, count - 1);
  SlotsEngine* engine = SlotsEngine::Instance();
  int reels = engine && engine->machine() ? engine->machine()->numberOfReels : 0;
  float pan = 0;
  if (reelNumber >= 0 && reels > 1) {
    pan =
        2.f * static_cast<float>(std::min(reelNumber, reels - 1)) / static_cast<float>(reels - 1) -
        1;
  }
  Sound::Play(sounds[currentIndex], {.pan = pan, .group = cappedID});
}

void SoundEffectsReels::PlaySpinLongerLoop() {
  if (spinLongerAnticipationLoop.empty()) {
    if (!spinLongerAnticipation.empty()) Sound::Play(spinLongerAnticipation);
    return;
  }
  if (spinLongerLoop) spinLongerLoop->Stop();
  spinLongerLoop = Sound::Play(spinLongerAnticipationLoop);
}

void SoundEffectsReels::StopSpinLongerLoop() {
  if (!spinLongerLoop) return;
  spinLongerLoop->Stop();
  spinLongerLoop.reset();
  if (!spinLongerAnticipation.empty()) Sound::Play(spinLongerAnticipation);
}
