/*
 * Plays a clip by binding it to the owner's objects as a ClipRun and moving that on once a frame
 * in the Clips phase. Load makes the run, PlayClip sets it to its start, and Advance drives it
 * until it is through. While playing_ is true there is a run_, and IsPlaying and Advance count on
 * that.
 */
#include "runtime/motion/ClipPlayer.h"

#include "runtime/motion/Advancing.h"
#include "runtime/motion/ClipRun.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(ClipPlayer, Component)
void ClipPlayer::Describe(ClassTable<ClipPlayer>& t) {
  t.Field("clip", &ClipPlayer::clip).Field("playOnEnable", &ClipPlayer::playOnEnable);
  t.Field("speed", &ClipPlayer::speed).Field("onFinished", &ClipPlayer::onFinished);
  t.Call("Play", &ClipPlayer::Play).Call("PlayClip", &ClipPlayer::PlayClip);
  t.Call("Stop", &ClipPlayer::Stop).Call("Rewind", &ClipPlayer::Rewind);
  t.Call("Check", &ClipPlayer::Check);
}

static Advancing<ClipPlayer> players(Frame::Phase::Clips);

void ClipPlayer::OnEnabled() {
  players.Join(this);
  if (playOnEnable && !clip.empty()) Play();
}

// Bound anew each time, for what lies below may have changed.
bool ClipPlayer::Load(const std::string& name) {
  const Clip* found = Clip::Find(name);
  run_ = found ? std::make_shared<ClipRun>(*found, Owner()) : nullptr;
  return run_ != nullptr;
}

void ClipPlayer::PlayClip(const std::string& name) {
  playing_ = Load(name);
  if (playing_) run_->GoTo(0);
}

void ClipPlayer::Rewind() {
  if (run_ || Load(clip)) run_->GoTo(0);
}

void ClipPlayer::Check() {
  // Making the run is the whole check: its constructor logs what it can't find. It is never shown,
  // so nothing moves.
  if (const Clip* found = clip.empty() ? nullptr : Clip::Find(clip)) ClipRun(*found, Owner());
}

bool ClipPlayer::IsPlaying(std::string_view name) const {
  return playing_ && (name.empty() || run_->Played().name == name);
}

float ClipPlayer::Length(std::string_view name) const {
  const Clip* found = Clip::Find(name.empty() ? clip : name);
  return found ? found->length : 0;
}

void ClipPlayer::Advance() {
  if (!playing_) return;
  // Calls of the clip may destroy this component or start another clip, so the run is held here,
  // and `self` is asked before any member is touched.
  Ref<ClipPlayer> self = this;
  std::shared_ptr<ClipRun> run = run_;
  run->Advance(Time::Delta() * speed);
  // A call of the clip may have ended or replaced it.
  if (!self || run != run_ || !playing_ || !run->IsThrough()) return;
  // Cleared before the event, so that a listener may start the next clip without it being stopped
  // here.
  playing_ = false;
  onFinished.Fire();
}
