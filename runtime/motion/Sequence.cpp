/*
 * Gathers tweens into one: a part is taken out of the list that runs it and filed by start time
 * among the parts of the sequence's own Playing, whose duration grows to cover it. The other
 * builders end in Insert, apart from Wait, which just stretches the duration.
 */
#include "runtime/motion/Sequence.h"

#include <algorithm>
#include <cmath>

#include "runtime/motion/Playing.h"

Sequence::Sequence(const Living* owner) : Tween(Make(owner, 0, nullptr)) {}

Sequence& Sequence::Append(Tween tween) { return Insert(Length(), tween); }

Sequence& Sequence::Join(Tween tween) { return Insert(playing_ ? playing_->lastAt : 0, tween); }

Sequence& Sequence::Insert(double at, Tween tween) {
  if (!playing_ || !tween.playing_) return *this;
  auto part = Playing::Take(tween.playing_);
  if (!part) return *this;
  // One that loops for ever counts with one round; it runs until the sequence ends.
  double length = std::isfinite(part->Length()) ? part->Length() : part->duration;
  // Inserted at 1 with a delay of 0.5 and a length of 2, a part stretches the round to at least
  // 3.5.
  playing_->duration = std::max(playing_->duration, at + part->delay + length);
  playing_->lastAt = at;
  // Parts with equal times keep the order in which they were added.
  auto after = std::ranges::upper_bound(playing_->parts, at, {}, &Playing::Part::at);
  playing_->parts.insert(after, {at, std::move(part)});
  return *this;
}

Sequence& Sequence::Wait(float seconds) {
  if (playing_) playing_->duration += std::max(0.f, seconds);
  return *this;
}

Sequence& Sequence::Call(std::function<void()> call) { return CallAt(Length(), std::move(call)); }

Sequence& Sequence::CallAt(double at, std::function<void()> call) {
  if (!playing_) return *this;
  const Living* owner = playing_->target;
  return Insert(at, Make(owner, 0, nullptr).OnComplete(owner, std::move(call)));
}

double Sequence::Length() const { return playing_ ? playing_->duration : 0; }
