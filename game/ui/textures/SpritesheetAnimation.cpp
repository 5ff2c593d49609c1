/*
 * Swaps the picture of a sprite through a list of names. OnFrame moves on when the time of the
 * current frame is up, and each change goes through UpdateFrame, which also restarts that time.
 */
#include "game/ui/textures/SpritesheetAnimation.h"

#include <algorithm>
#include <utility>

#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(SpritesheetAnimation, Component)
void SpritesheetAnimation::Describe(ClassTable<SpritesheetAnimation>& t) {
  using Self = SpritesheetAnimation;
  t.Field("Prefix", &Self::Prefix).Field("Sequence", &Self::Sequence);
  t.Field("Transitions", &Self::Transitions).Field("PixelPerfect", &Self::PixelPerfect);
  t.Call("PlayOnce", &Self::PlayOnce).Call("PlayLoop", &Self::PlayLoop).Call("Pause", &Self::Pause);
  t.Call("StopAtStart", &Self::StopAtStart).Call("Reset", &Self::Reset);
  t.Call("UpdateFrame", &Self::UpdateFrame);
}

void SpritesheetAnimation::PlayOnce() {
  Reset();
  playing_ = Playing::Once;
}

void SpritesheetAnimation::UpdateFrame(int index) {
  auto* sprite = Get<Sprite>();
  // An index out of range, or a missing sprite, leaves picture and clock as they were.
  if (!sprite || index < 0 || index >= std::ssize(Sequence)) return;
  index_ = index;
  swappedAt_ = Time::Now();
  sprite->SetSprite(Prefix + Sequence[index]);
  if (PixelPerfect) sprite->FitPicture();
}

void SpritesheetAnimation::OnFrame() {
  if (playing_ == Playing::No || Sequence.empty()) return;
  // With no transitions, size() - 1 wraps to a huge number, but it is never used as an index then:
  // the picture changes at each call.
  std::size_t timed = std::min<std::size_t>(index_, Transitions.size() - 1);
  if (!Transitions.empty() && Time::Now() < swappedAt_ + Transitions[timed]) return;
  int count = static_cast<int>(Sequence.size());
  UpdateFrame((index_ + 1) % count);
  // One round ends on the last picture. A loop ends only on coming back to the first, and the
  // request to stop is used up just then.
  bool rests = playing_ == Playing::Once ? index_ == count - 1
                                         : index_ == 0 && std::exchange(stopsAtStart_, false);
  if (rests) Pause();
}
