/*
 * Keeps the sounds that play as a list of voices and has their samples made in the background.
 * Play looks the name up in a table of clips, adds a voice and orders the samples from a loader;
 * Step takes what is ready, moves the voices on and starts those whose time has come. A handle
 * holds just a number, looked up anew at each call, and finds nothing once its voice is gone.
 * Delays and fades run on the seconds given to Step, so they go on without a speaker. The loaders
 * use the speaker from their own threads and must be gone before it is.
 */
#include "runtime/sound/Sound.h"

#include <algorithm>
#include <cmath>
#include <exception>
#include <map>
#include <optional>
#include <tuple>
#include <utility>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "runtime/Cache.h"
#include "runtime/Resources.h"
#include "runtime/sound/Music.h"
#include "runtime/sound/ScoreRenderer.h"
#include "runtime/sound/SoundLoader.h"
#include "runtime/sound/Speaker.h"

namespace {

constexpr std::size_t kMostVoices = 128;
constexpr std::size_t kMostBytes = 40u << 20;  // of short sounds that are kept ready
constexpr float kTooLate = 0.3f;               // a short sound that isn't ready by then is left out
constexpr float kFanfareDucks = 0.5f;          // the music to so much of its volume
constexpr float kDuckDown = 0.15f, kDuckUp = 0.8f;  // seconds for the whole way
constexpr float kNearly = 1e-4f;

// A sound that was asked for, whether or not it can be heard yet.
struct Clip {
  std::string_view name;
  std::shared_ptr<const Score> score;  // none when missing or bad
  std::uint64_t inputs = 0;
  unsigned sound = 0;  // of the speaker, once it is ready
  bool failed = false;
  std::size_t bytes = 0;
  long lastUse = 0;
  float Seconds() const { return score ? score->seconds : 0; }
  bool IsDue() const { return score && !sound && !failed; }
};

// Makes one kind of sounds.
struct Maker {
  std::unique_ptr<SoundLoader> loader;
  std::vector<Clip*> orders;  // what it still has to make
};

struct Voice {
  std::uint32_t number;
  Clip* clip;
  SoundOptions options;
  std::string group;
  float pitch;
  float waits;         // seconds until it begins
  float from = 0;      // where in the sound it begins
  float position = 0;  // where it has got to
  float volume;
  float fadeTo = 0, fadeSeconds = 0;
  bool stopsAfterFade = false, paused = false;
  long frame = 0;        // in which it was asked for
  bool leftOut = false;  // it came too late to be heard
  // Zero until Begin succeeds, and again after Open has changed the speaker. Where it isn't zero
  // there is a speaker, which is why that is then called without a check.
  unsigned heard = 0;    // the speaker's voice
};

bool IsEncore(std::string_view name) { return name.ends_with('!'); }

std::string FileOf(std::string_view name) {
  if (IsEncore(name)) name.remove_suffix(1);
  return Str(name.starts_with("music/") ? "" : "sounds/", name, ".score");
}

float Towards(float value, float goal, float step) {
  return value < goal ? std::min(value + step, goal) : std::max(value - step, goal);
}

}  // namespace

// Everything that plays.
struct SoundDesk {
  // The loaders use the speaker, so they go first.
  std::unique_ptr<Speaker> speaker;
  Maker makers[2];  // of short sounds, and of music: no click waits for a piece of minutes
  // Voices and makers point straight at the clips in here. A map leaves its entries where they are
  // when others are added; a container that moves them would break those pointers.
  std::map<std::string, Clip, std::less<>> clips;
  std::vector<Voice> voices;
  std::uint32_t lastNumber = 0;
  float volumes[3] = {1, 1, 1};
  bool paused = false;
  float duckVolume = 1, duckPitch = 1;
  long steps = 0;
  bool isLost = false;  // the speaker, and no other was found yet
  bool logsAll = false;

  static SoundDesk& Get() {
    static SoundDesk desk;
    return desk;
  }

  static SoundHandle Handle(std::uint32_t number) { return SoundHandle(number); }
  static Voice* Find(const SoundHandle& handle) {
    if (!handle.number_) return nullptr;
    std::vector<Voice>& voices = Get().voices;
    auto voice = std::find_if(voices.begin(), voices.end(),
                              [&](const Voice& v) { return v.number == handle.number_; });
    return voice == voices.end() ? nullptr : &*voice;
  }

  // A clip is stored even when its score is missing or bad, so the file is read once and not at
  // each Play. Such a clip is never due and lasts zero seconds.
  Clip& ClipOf(std::string_view name) {
    if (auto found = clips.find(name); found != clips.end()) return found->second;
    Clip clip;
    if (std::optional<std::string> text = Resources::ReadText(FileOf(name))) {
      std::string error;
      Score::Form form = IsEncore(name) ? Score::Form::Encore : Score::Form::Piece;
      if (std::optional<Score> score = Score::Read(*text, &error, form)) {
        clip.score = std::make_shared<Score>(std::move(*score));
        clip.inputs = Cache::Hash(*text, Cache::Hash(ScoreRenderer::Version()));
      } else {
        Log::Error(Str(FileOf(name), ", ", error));
      }
    }
    auto kept = clips.emplace(name, std::move(clip)).first;
    // The view has to be of the stored key, as the name passed in may be gone after the call.
    kept->second.name = kept->first;
    return kept->second;
  }

  bool IsAwaited(const Clip* clip) const {
    return std::ranges::any_of(voices, [&](const Voice& voice) { return voice.clip == clip; });
  }

  // Lets sounds be made: first what plays already, then the latest wish. A piece of music for which
  // nobody waits any more is given up.
  void Order(const std::vector<Clip*>& wanted) {
    for (bool isMusic : {false, true}) {
      Maker& maker = makers[isMusic];
      std::vector<Clip*> orders;
      auto add = [&](Clip* clip) {
        if (std::ranges::find(orders, clip) == orders.end()) orders.push_back(clip);
      };
      for (Clip* clip : wanted) {
        clip->lastUse = steps;
        if (clip->IsDue() && clip->score->IsMusic() == isMusic) add(clip);
      }
      // A kind of which nothing new is due keeps its list as it is, so a click that is ready
      // already doesn't disturb the music in the making.
      if (orders.empty() || !maker.loader) continue;
      for (Clip* clip : maker.orders) {
        if (!isMusic || IsAwaited(clip)) add(clip);
      }
      std::ranges::stable_partition(orders, [&](Clip* clip) { return IsAwaited(clip); });
      maker.orders = std::move(orders);
      std::vector<SoundLoader::Order> list;
      for (const Clip* clip : maker.orders) {
        // Music that is only prepared is left in the cache instead of going to the speaker. Its
        // clip stays due, so a later Play orders it again, no longer as ahead.
        const bool isAhead = isMusic && !IsAwaited(clip);
        list.push_back({std::string(clip->name), clip->inputs, clip->score, isAhead});
      }
      maker.loader->SetOrders(std::move(list));
    }
  }

  Speaker::Tone ToneOf(const Voice& voice) const {
    bool music = voice.options.music;
    // A voice at 0.8, with the music's volume at 0.5 and ducked to 0.5, gets 0.2. The volume for
    // All isn't in here, as the speaker is given it directly.
    float volume = voice.volume * volumes[music ? 2 : 1] * (music ? duckVolume : 1);
    return {volume, voice.pitch * (music ? duckPitch : 1), voice.options.pan};
  }

  // Lets a voice be heard as soon as its time has come and its sound is ready.
  void Begin(Voice& voice) {
    if (voice.heard || voice.leftOut || voice.waits > 0 || voice.paused || !voice.clip->sound)
      return;
    if (voice.options.loop) {
      voice.position = voice.from;  // nothing of it is lost
    } else if (voice.position - voice.from > kTooLate) {
      voice.leftOut = true;
      return LeaveOut(voice.clip->name, "it wasn't ready in time");
    }
    voice.heard = speaker->Start(voice.clip->sound, ToneOf(voice), voice.options.loop);
    voice.leftOut = !voice.heard;
    if (voice.leftOut) LeaveOut(voice.clip->name, "the sound card has no voice left");
    if (voice.heard && voice.from > 0) speaker->Seek(voice.heard, voice.from);
  }

  static void LeaveOut(std::string_view name, std::string_view why) {
    Log::Info(Str("The sound ", name, " is left out: ", why));
  }

  void Tell(const Voice& voice, std::string_view what) const {
    if (logsAll) Log::Info(Str("The sound ", voice.clip->name, ' ', what));
  }

  // The voice that plays just that already, since this very frame: twice at once is only louder.
  const Voice* Twin(const Clip& clip, const SoundOptions& options) const {
    if (options.music || options.loop || options.onEnd) return nullptr;
    auto isTwin = [&](const Voice& voice) {
      // The count changes only in Step, so what is asked for between two steps compares equal. A
      // range of pitches never matches, as its ends differ. A quieter repeat finds its twin, while
      // a louder one, 0.8 after 0.5, gets a voice of its own.
      return voice.clip == &clip && voice.frame == steps && voice.pitch == options.pitch.low &&
             voice.pitch == options.pitch.high && voice.options.pan == options.pan &&
             voice.options.delay == options.delay && voice.options.volume >= options.volume &&
             !voice.options.loop && !voice.stopsAfterFade;
    };
    auto twin = std::ranges::find_if(voices, isTwin);
    return twin == voices.end() ? nullptr : &*twin;
  }

  void TellStop(const Voice& voice) const {
    const float rest = voice.options.loop ? 0 : voice.clip->Seconds() - voice.position;
    Tell(voice, rest > 0 ? Str("is cut off, ", rest, " s before its end") : "ends");
  }

  void TakeReady() {
    for (Maker& maker : makers) {
      if (!maker.loader) continue;
      for (const SoundLoader::Ready& ready : maker.loader->Take()) {
        Clip& clip = clips.find(ready.name)->second;
        clip.sound = ready.sound;
        clip.bytes = ready.bytes;
        clip.failed = !ready.sound;
        std::erase(maker.orders, &clip);
      }
    }
    DropUnused();
  }

  bool Drop(Clip& clip) {
    if (!speaker->Drop(clip.sound)) return false;
    clip.sound = 0;
    clip.bytes = 0;
    return true;
  }

  // Music goes as soon as it has ended: it is large, and quickly back from the cache. Of the short
  // sounds go those that weren't used for longest, and of equals the largest.
  void DropUnused() {
    std::size_t bytes = 0;
    std::vector<Clip*> unused;
    for (auto& [name, clip] : clips) {
      if (!clip.sound) continue;
      // With steps at 1000, a clip last used at 940 still counts as used, one at 939 doesn't.
      const bool isUsed = clip.lastUse >= steps - 60;
      if (clip.score->IsMusic()) {
        if (!isUsed) Drop(clip);
        continue;
      }
      bytes += clip.bytes;
      if (!isUsed) unused.push_back(&clip);
    }
    if (bytes <= kMostBytes) return;
    std::ranges::sort(unused, [](const Clip* a, const Clip* b) {
      return std::tie(a->lastUse, b->bytes) < std::tie(b->lastUse, a->bytes);
    });
    // With 46 MB kept and unused clips of 4, 3 and 5 MB in this order, the first two go if the
    // speaker agrees, which leaves 39. The size is read first because Drop sets it to zero.
    for (Clip* clip : unused) {
      const std::size_t size = clip->bytes;
      if (bytes > kMostBytes && Drop(*clip)) bytes -= size;
    }
  }

  // Moves one voice on; false when it is over.
  bool Advance(Voice& voice, float seconds) {
    voice.clip->lastUse = steps;
    if (voice.paused) return true;
    if (voice.waits > 0) {
      voice.waits -= seconds;
      if (voice.waits > kNearly) return true;
      // What is left of the frame after the delay counts for the sound: 0.010 s to wait in a frame
      // of 0.016 s leaves 0.006 s to play.
      seconds = std::max(-voice.waits, 0.f);
      voice.waits = 0;
    }
    if (voice.options.music && speaker && voice.clip->IsDue()) return true;  // it loses nothing
    if (voice.fadeSeconds > 0) {
      float share = std::min(seconds / voice.fadeSeconds, 1.f);
      // The share is of the time that is left, which makes the fade even: from 1 to 0 in 1 s, by
      // steps of 0.25 s, the shares are 1/4, 1/3, 1/2 and 1, and the volumes 0.75, 0.5, 0.25 and
      // 0.
      voice.volume += (voice.fadeTo - voice.volume) * share;
      voice.fadeSeconds -= seconds;
      if (voice.fadeSeconds < kNearly) {
        voice.fadeSeconds = 0;
        voice.volume = voice.fadeTo;
        if (voice.stopsAfterFade) {
          voice.options.onEnd = nullptr;
          return false;
        }
      }
    }
    voice.position += seconds * ToneOf(voice).pitch;
    float length = voice.clip->Seconds();
    // The game drops frames when it is busy, the sound card doesn't: over a whole piece that adds
    // up.
    if (voice.options.music && voice.heard) {
      voice.position = speaker->Position(voice.heard).value_or(length);
    }
    if (voice.position < length - kNearly) return true;
    // A sound without a score has length zero and ends here even if it loops; fmod by zero would
    // give no number.
    if (!voice.options.loop || length <= 0) return false;
    voice.position = std::fmod(voice.position, length);
    return true;
  }

  void Duck(float seconds) {
    float volume = 1, pitch = 1;
    for (const Voice& voice : voices) {
      if (voice.waits > 0 || voice.paused) continue;
      volume = std::min(volume, voice.options.duckVolume);
      pitch = std::min(pitch, voice.options.duckPitch);
    }
    // In a frame of 0.03 s the volume may fall by 0.2 but rise by only 0.0375, so the way from 1
    // to 0.5 takes 0.075 s and the way back 0.4 s. Of several voices that duck, the lowest value
    // counts; they aren't multiplied.
    duckVolume = Towards(duckVolume, volume, seconds / (volume < duckVolume ? kDuckDown : kDuckUp));
    duckPitch = Towards(duckPitch, pitch, seconds / (pitch < duckPitch ? kDuckDown : kDuckUp));
  }

  void Step(float seconds) {
    ++steps;
    ReplaceLostSpeaker();
    if (speaker) speaker->Step();
    // Taken before the voices move, so a sound can begin in the very step in which it arrives.
    // This goes on during a pause, while delays and fades stand still.
    TakeReady();
    if (paused) return;
    Duck(seconds);
    // The callbacks wait until the list is whole again: one may call Play or Stop, which would
    // change the voices while erase_if goes through them.
    std::vector<std::function<void()>> ends;
    std::erase_if(voices, [&](Voice& voice) {
      if (Advance(voice, seconds)) {
        Begin(voice);
        if (voice.heard) speaker->Change(voice.heard, ToneOf(voice));
        return false;
      }
      if (voice.heard) {
        // A short sound that came a little late is heard from its beginning and so lags behind the
        // position kept here. Stop would cut off its last moments; at volume zero there are none
        // to keep.
        voice.volume > 0 ? speaker->LetEnd(voice.heard) : speaker->Stop(voice.heard);
      }
      Tell(voice, "ends");
      if (voice.options.onEnd) ends.push_back(std::move(voice.options.onEnd));
      return true;
    });
    for (const std::function<void()>& end : ends) {
      try {
        end();
      } catch (const std::exception& error) {
        Log::Error(Str("At the end of a sound: ", error.what()));
      }
    }
  }

  // All that plays goes on in another speaker, or silently while there is none. What was kept in
  // the old one is gone with it, and is loaded again.
  void Open(std::unique_ptr<Speaker> other) {
    for (Maker& maker : makers) maker = {};
    speaker = std::move(other);
    for (Voice& voice : voices) {
      voice.heard = 0;
      voice.from = voice.position;  // which moves on while nobody hears it
    }
    std::vector<Clip*> playing;
    for (auto& [name, clip] : clips) {
      clip.sound = 0;
      clip.bytes = 0;
      clip.failed = false;
      if (IsAwaited(&clip)) playing.push_back(&clip);
    }
    if (!speaker) return;
    for (bool isMusic : {false, true}) {
      makers[isMusic].loader = std::make_unique<SoundLoader>(*speaker, isMusic);
    }
    // Comes after the loaders are made, as Order passes over a kind without one. The clips are due
    // again because their sounds were set to zero above.
    Order(playing);
    speaker->SetVolume(volumes[0]);
    Suspend();
  }

  // A game that is left for a while does nothing for its sounds.
  void Suspend() {
    if (!speaker) return;
    speaker->Suspend(paused);
    for (Maker& maker : makers) maker.loader->Rest(paused);
  }

  // A sound server may restart, and a card may be pulled out.
  void ReplaceLostSpeaker() {
    if (speaker && speaker->IsLost()) {
      Log::Info("The sound card has gone; the game looks for it.");
      isLost = true;
      Open(nullptr);
    } else if (isLost && steps % 60 == 0) {
      Open(Speaker::Open());
      isLost = !speaker;
    }
  }

  void Stop(Voice& voice) {
    TellStop(voice);
    if (voice.heard) speaker->Stop(voice.heard);
    // The index comes from the address, so the voice has to be an element of the list, and the
    // reference is not to be used afterwards. Its onEnd isn't called.
    voices.erase(voices.begin() + (&voice - voices.data()));
  }
};

bool SoundHandle::IsPlaying() const { return SoundDesk::Find(*this); }

void SoundHandle::Stop() {
  if (Voice* voice = SoundDesk::Find(*this)) SoundDesk::Get().Stop(*voice);
}

void SoundHandle::Fade(float volume, float seconds) {
  Voice* voice = SoundDesk::Find(*this);
  if (!voice) return;
  voice->fadeTo = volume;
  voice->fadeSeconds = std::max(seconds, 0.f);
  voice->stopsAfterFade = false;
  if (seconds <= 0) voice->volume = volume;
}

void SoundHandle::FadeOut(float seconds) {
  Voice* voice = SoundDesk::Find(*this);
  if (!voice) return;
  // A paused voice doesn't fade, as Advance returns before it gets to that, so it would not reach
  // its stop while the pause lasts.
  if (seconds <= 0 || voice->paused) return Stop();
  Fade(0, seconds);
  // Set after Fade, which clears it.
  voice->stopsAfterFade = true;
}

void SoundHandle::SetVolume(float volume) { Fade(volume, 0); }

void SoundHandle::Pause(bool paused) {
  Voice* voice = SoundDesk::Find(*this);
  if (!voice || voice->paused == paused) return;
  voice->paused = paused;
  if (voice->heard) SoundDesk::Get().speaker->Pause(voice->heard, paused);
}

bool SoundHandle::IsHeard() const {
  const Voice* voice = SoundDesk::Find(*this);
  if (!voice || voice->waits > 0) return false;
  // Also true for a sound that is missing, failed or left out, and without a speaker, so waiting
  // for this doesn't hang on a sound that can't come.
  return voice->heard || !SoundDesk::Get().speaker || !voice->clip->IsDue();
}

float SoundHandle::Volume() const {
  const Voice* voice = SoundDesk::Find(*this);
  return voice ? voice->volume : 0;
}

float SoundHandle::Position() const {
  const Voice* voice = SoundDesk::Find(*this);
  return voice ? voice->position : 0;
}

float SoundHandle::Length() const {
  const Voice* voice = SoundDesk::Find(*this);
  return voice ? voice->clip->Seconds() : 0;
}

void SoundHandle::SetPosition(float seconds) {
  Voice* voice = SoundDesk::Find(*this);
  if (!voice || voice->clip->Seconds() <= 0) return;
  // Wraps around: 7 s in a sound of 3 s is 1 s. A voice that hasn't begun will start there, and
  // its lateness is counted from there.
  voice->from = voice->position = std::fmod(std::max(seconds, 0.f), voice->clip->Seconds());
  if (voice->heard) SoundDesk::Get().speaker->Seek(voice->heard, voice->position);
}

bool Sound::Open() {
  Open(Speaker::Open());
  if (!SoundDesk::Get().speaker) Log::Info("No sound card: the game plays without sound.");
  return SoundDesk::Get().speaker != nullptr;
}

void Sound::Open(std::unique_ptr<Speaker> speaker) { SoundDesk::Get().Open(std::move(speaker)); }

void Sound::Close() {
  SoundDesk& desk = SoundDesk::Get();
  Music::Reset();
  // The assignment below would replace the speaker before the loaders, whose threads still use it,
  // so they are ended by hand first.
  for (Maker& maker : desk.makers) maker = {};
  desk.speaker.reset();
  // Numbers go on, so that an old handle never holds a new sound.
  std::uint32_t lastNumber = desk.lastNumber;
  desk = SoundDesk();
  desk.lastNumber = lastNumber;
}

void Sound::Step(float seconds) {
  SoundDesk::Get().Step(seconds);
  Music::Step();
}

SoundHandle Sound::Play(std::string_view name, SoundOptions options) {
  SoundDesk& desk = SoundDesk::Get();
  Clip& clip = desk.ClipOf(name);
  if (const Voice* twin = desk.Twin(clip, options)) return desk.Handle(twin->number);
  const bool isFanfare = clip.score && clip.score->fanfare;
  if (desk.voices.size() >= kMostVoices) {
    desk.LeaveOut(name, "too many play");
    return {};
  }
  if (!options.group.empty() && !isFanfare) {
    auto playing = std::count_if(desk.voices.begin(), desk.voices.end(),
                                 [&](const Voice& voice) { return voice.group == options.group; });
    if (playing >= kVoicesOfGroup) {
      desk.LeaveOut(name, Str("too many of the group ", options.group, " play"));
      return {};
    }
  }
  if (isFanfare && options.duckVolume == 1) options.duckVolume = kFanfareDucks;
  PitchRange range = options.pitch;
  float pitch = range.low == range.high ? range.low : Random::Looks().Range(range.low, range.high);
  Voice voice{.number = ++desk.lastNumber,
              .clip = &clip,
              .options = std::move(options),
              .group = {},
              .pitch = std::max(pitch, 0.05f),
              .waits = 0,
              .volume = 0};
  // The options hold only a view of the group's name, which may be gone after the call, so the
  // voice keeps a copy and the view is emptied.
  voice.group = std::exchange(voice.options.group, {});
  voice.waits = std::max(voice.options.delay, 0.f);
  voice.volume = voice.options.volume;
  voice.frame = desk.steps;
  desk.voices.push_back(std::move(voice));
  // The voice has to be in the list by now: that makes its clip an awaited one, which goes to the
  // front and, if it is music, isn't ordered as ahead.
  desk.Order({&clip});
  desk.Tell(desk.voices.back(), "begins");
  if (!desk.paused) desk.Begin(desk.voices.back());
  return SoundDesk::Handle(desk.lastNumber);
}

void Sound::StopEffects() {
  SoundDesk& desk = SoundDesk::Get();
  std::erase_if(desk.voices, [&](const Voice& voice) {
    if (voice.options.music) return false;
    if (voice.heard) desk.speaker->Stop(voice.heard);
    desk.TellStop(voice);
    return true;
  });
}

void Sound::Prepare(const std::vector<std::string>& names) {
  SoundDesk& desk = SoundDesk::Get();
  std::vector<Clip*> clips;
  for (const std::string& name : names) clips.push_back(&desk.ClipOf(name));
  desk.Order(clips);
}

void Sound::FinishPreparing() {
  SoundDesk& desk = SoundDesk::Get();
  for (Maker& maker : desk.makers) {
    if (maker.loader) maker.loader->Finish();
  }
  // Takes the finished sounds in at once, so a Play right after this can begin without another
  // Step.
  desk.TakeReady();
}

bool Sound::Exists(std::string_view name) {
  if (!Resources::FindFile(FileOf(name))) return false;
  if (!IsEncore(name)) return true;
  auto score = Score::Read(Resources::ReadText(FileOf(name)).value_or(""));
  return score && score->hasEncore;
}

float Sound::Length(std::string_view name) { return SoundDesk::Get().ClipOf(name).Seconds(); }

void Sound::SetVolume(SoundVolume which, float volume) {
  SoundDesk& desk = SoundDesk::Get();
  // The order of the enum is the index that ToneOf relies on: 0 for All, 1 for Effects, 2 for
  // Music. The last two reach the voices with the next Step that isn't paused.
  desk.volumes[static_cast<int>(which)] = std::clamp(volume, 0.f, 1.f);
  if (desk.speaker) desk.speaker->SetVolume(desk.volumes[0]);
}

float Sound::Volume(SoundVolume which) { return SoundDesk::Get().volumes[static_cast<int>(which)]; }

void Sound::Pause(bool paused) {
  SoundDesk& desk = SoundDesk::Get();
  desk.paused = paused;
  desk.Suspend();
}

void Sound::LogAll(bool on) { SoundDesk::Get().logsAll = on; }
