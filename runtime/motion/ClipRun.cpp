/*
 * Moves the objects below a root through a clip. The constructor resolves names to fields and
 * texts to numbers, so that a frame only has to search and blend. Advance moves the time, has Show
 * set the fields, then has MakeCalls fire what lies in the stretch just passed; calls thus find
 * the objects at their moment. GoTo may come from within such a call, and jumps_ tells the outer
 * Advance to leave the new time alone.
 */
#include "runtime/motion/ClipRun.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/scene/Template.h"

namespace {
constexpr float kSlack = 1e-5f;  // what sums of frame times may be off
}

ClipRun::ClipRun(const Clip& clip, Object* root) : clip_(clip) {
  std::string source = Str("clips/", clip.name);
  for (const Clip::Track& wanted : clip.tracks) {
    Object* object = wanted.object.empty() ? root : root->FindBelow(wanted.object);
    MovingField field(object, wanted.field);
    if (!field) {
      Log::Error(object ? Str(source, ": ", object->Path(), " has no field ", wanted.field)
                        : Str(source, ": no object ", wanted.object, " below ", root->Path()));
      continue;
    }
    Track track{field, {}};
    for (const Clip::Key& key : wanted.keys) {
      auto numbers = field.Read(key.value);
      if (!numbers) {
        Log::Error(Str(source, ": ", wanted.field, " can't be \"", key.value, "\""));
        continue;
      }
      // Points into the clip, which must therefore outlive the run.
      track.keys.push_back({key.time, key.ease, *numbers, &key.value});
    }
    // A track without a readable key is dropped, for Show expects at least one.
    if (!track.keys.empty()) tracks_.push_back(std::move(track));
  }
  for (const Clip::Call& call : clip.calls) {
    // One event for each call, so that calls_ and the clip's calls share their indices in
    // MakeCalls.
    calls_.emplace_back().Bind(Template::ReadCall(call.call, root, source));
  }
}

bool ClipRun::IsThrough() const { return !clip_.loop && time_ >= clip_.length - kSlack; }

void ClipRun::GoTo(float time) {
  time_ = std::clamp(time, 0.f, clip_.length);
  fresh_ = time <= 0;
  ++jumps_;
  // Forgotten so that texts are set again, even when the same key applies.
  for (Track& track : tracks_) track.shown = nullptr;
  Show();
}

void ClipRun::Advance(float seconds) {
  if (seconds <= 0 || IsThrough()) {
    // A step of no time, or a clip of no length, still makes the calls at 0, once.
    if (std::exchange(fresh_, false)) MakeCalls(-1, 0);
    return;
  }
  // MakeCalls leaves out `from` itself, so -1 lets the calls at 0 in.
  float from = std::exchange(fresh_, false) ? -1 : time_;
  time_ += seconds;
  // A round is played to its end before the next.
  while (clip_.loop && clip_.length > 0 && time_ >= clip_.length - kSlack) {
    float beyond = std::max(0.f, time_ - clip_.length);
    time_ = clip_.length;
    Show();
    if (!MakeCalls(from, time_)) return;
    time_ = beyond;
    from = -1;
  }
  if (!clip_.loop && time_ >= clip_.length - kSlack) time_ = clip_.length;
  Show();
  MakeCalls(from, time_);
}

bool ClipRun::MakeCalls(float from, float to) {
  unsigned jumps = jumps_;
  for (std::size_t i = 0; i < calls_.size(); ++i) {
    float at = clip_.calls[i].time;
    if (at <= from || at > to) continue;
    calls_[i].Fire();
    if (jumps_ != jumps) return false;
  }
  return true;
}

void ClipRun::Show() {
  for (Track& track : tracks_) {
    if (!track.field) continue;
    // The first key still to come. Among keys of the same time the last one counts as reached.
    auto next = std::ranges::upper_bound(track.keys, time_ + kSlack, {}, &Key::time);
    const Key* before = next == track.keys.begin() ? &*next : &next[-1];
    if (!track.field.IsSmooth()) {  // set once, so that the game may change it meanwhile
      if (std::exchange(track.shown, before) != before) track.field.SetText(*before->text);
      continue;
    }
    if (next == track.keys.begin() || next == track.keys.end()) {
      track.field.Set(before->numbers);
      continue;
    }
    // Never 0, as `next` lies beyond the moment and `before` doesn't. The ease is that of the key
    // being approached: from 0.5 at 0 to 1.2 at 0.3, Linear gives 0.85 at 0.15.
    float span = next->time - before->time;
    float part = Evaluate(next->ease, (time_ - before->time) / span);
    MovingField::Numbers now;
    for (std::size_t i = 0; i < now.size(); ++i) {
      now[i] = Lerp(before->numbers[i], next->numbers[i], part);
    }
    track.field.Set(now);
  }
}
