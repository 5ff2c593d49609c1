#include "runtime/sound/ScoreRenderer.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <set>
#include <tuple>
#include <utility>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "runtime/sound/Mastering.h"
#include "runtime/sound/OwnInstruments.h"

namespace {

// The first that is installed plays. The second comes with the game's packages; the first one,
// fluid-soundfont-gm, is larger, and the last plays some instruments off key.
constexpr const char* kFonts[] = {"/usr/share/sounds/sf2/FluidR3_GM.sf2",
                                  "/usr/share/sounds/sf3/FluidR3Mono_GM.sf3",
                                  "/usr/share/sounds/sf2/TimGM6mb.sf2"};
constexpr int kCodeVersion = 5;                  // raise it when scores begin to sound different
constexpr float kUnheard = 1e-4f;                // of a note's peak
constexpr int kStraight = 8192, kMostBend = 24;  // of a pitch wheel, and its semitones
constexpr std::size_t kMostInstruments = 16;     // that stay unpacked
constexpr std::size_t kBlock = 64;               // frames

// Decibels below full scale. Music lies lower, as it plays all the time.
constexpr float kEffectLoudness = -17, kMusicLoudness = -21;
constexpr float kPartLoudness = -20, kInaudible = -90;
constexpr float kCeiling = 0.89f;

std::size_t Frames(float seconds) {
  return static_cast<std::size_t>(std::lround(std::max(seconds, 0.f) * Samples::kRate));
}

const char* FontFile() {
  const char* const* found =
      std::find_if(std::begin(kFonts), std::end(kFonts), [](const char* file) {
        std::error_code error;
        return std::filesystem::exists(file, error);
      });
  return found == std::end(kFonts) ? nullptr : *found;
}

float Factor(float decibels) { return std::pow(10.f, decibels / 20); }

// The hi-hat's three keys are one thing: each stroke ends the one before.
constexpr int kHat = 42, kFootHat = 44, kOpenHat = 46;
bool IsHat(const Score::Part& part, const Score::Note& note) {
  const int key = static_cast<int>(note.pitch);
  return part.source == Score::Source::Drums && (key == kHat || key == kFootHat || key == kOpenHat);
}

// Adds a sound from a frame on. Once it is damped, it is gone within a second.
void Lay(const Mix& sound, std::size_t start, float gain, std::size_t damped, Mix& mix) {
  const float damping = Factor(-110.f / Samples::kRate);  // a frame
  const std::size_t end = std::min(sound.Frames(), mix.Frames() - std::min(start, mix.Frames()));
  const std::size_t free = std::min(end, damped);
  for (std::size_t i = 0; i < free; ++i) mix.left[start + i] += gain * sound.left[i];
  for (std::size_t i = 0; i < free; ++i) mix.right[start + i] += gain * sound.right[i];
  for (std::size_t i = free; i < end && gain > 1e-5f; ++i) {
    gain *= damping;
    mix.left[start + i] += gain * sound.left[i];
    mix.right[start + i] += gain * sound.right[i];
  }
}

void FadeOut(Mix& mix, float seconds) {
  std::size_t length = std::min(mix.Frames(), Frames(seconds));
  for (std::size_t i = 0; i < length; ++i) {
    float left = static_cast<float>(i) / static_cast<float>(length);  // from the end
    float gain = left * left * (3 - 2 * left);
    mix.left[mix.Frames() - 1 - i] *= gain;
    mix.right[mix.Frames() - 1 - i] *= gain;
  }
}

// What rings on after the end of a loop sounds at its start.
void WrapTail(Mix& mix, std::size_t frames) {
  for (std::vector<float>* side : {&mix.left, &mix.right}) {
    for (std::size_t i = frames; i < side->size(); ++i) (*side)[i % frames] += (*side)[i];
    side->resize(frames);
  }
}

}  // namespace

struct ScoreRenderer::SoundFont {
  fluid_settings_t* settings = nullptr;
  fluid_synth_t* synth = nullptr;
  int id = -1;
  std::set<std::pair<int, int>> unpacked;  // banks and numbers of instruments

  SoundFont() {
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
    fluid_set_log_function(FLUID_INFO, nullptr, nullptr);
    settings = new_fluid_settings();  // which already speaks of sound drivers that nobody uses here
    fluid_settings_setnum(settings, "synth.sample-rate", Samples::kRate);
    fluid_settings_setint(settings, "synth.reverb.active", 0);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setnum(settings, "synth.gain", 0.8);
    fluid_settings_setint(settings, "synth.dynamic-sample-loading", 1);
    synth = new_fluid_synth(settings);
    const char* file = FontFile();
    // Leaves the channels as they are: a reset would unpack the piano for each.
    if (synth && file) id = fluid_synth_sfload(synth, file, 0);
    if (id < 0) Log::WarnOnce("No sound font: most instruments stay silent");
  }
  ~SoundFont() {
    delete_fluid_synth(synth);
    delete_fluid_settings(settings);
  }

  void Take(int bank, int instrument) {
    // Kept from now on: the next score likely wants it too, and unpacking it takes longest.
    if (unpacked.emplace(bank, instrument).second) {
      fluid_synth_pin_preset(synth, id, bank, instrument);
    }
    fluid_synth_program_select(synth, 0, id, bank, instrument);
    fluid_synth_pitch_wheel_sens(synth, 0, kMostBend);
    fluid_synth_cc(synth, 0, 7, 110);
  }

  // A note by itself, held for so long, until nobody hears it any more.
  void Play(const Score::Note& note, std::size_t length, Mix& sound) {
    sound.left.clear();
    sound.right.clear();
    float peak = 0, last = 0;
    auto go = [&](std::size_t frames) {
      const std::size_t at = sound.Frames();
      sound.left.resize(at + frames);
      sound.right.resize(at + frames);
      fluid_synth_write_float(synth, static_cast<int>(frames), sound.left.data(),
                              static_cast<int>(at), 1, sound.right.data(), static_cast<int>(at), 1);
      last = 0;
      for (std::size_t i = at; i < at + frames; ++i) {
        last = std::max({last, std::abs(sound.left[i]), std::abs(sound.right[i])});
      }
      peak = std::max(peak, last);
    };
    const int key = static_cast<int>(note.pitch);
    const std::size_t step = note.glide == note.pitch ? length : 4 * kBlock;
    fluid_synth_pitch_bend(synth, 0, kStraight);
    fluid_synth_noteon(synth, 0, key, std::clamp(static_cast<int>(note.loudness * 127), 1, 127));
    for (std::size_t at = 0; at < length; at += step) {
      const float done = static_cast<float>(at) / static_cast<float>(length);
      const float bend = std::clamp((note.glide - note.pitch) * done / kMostBend, -1.f, 1.f);
      fluid_synth_pitch_bend(synth, 0, static_cast<int>(kStraight + (kStraight - 1) * bend));
      go(std::min(step, length - at));
    }
    fluid_synth_noteoff(synth, 0, key);
    do {
      go(32 * kBlock);
    } while (last > kUnheard * peak);
    fluid_synth_all_sounds_off(synth, 0);
    go(kBlock);  // the synthesizer lets go of it
  }
};

ScoreRenderer::ScoreRenderer() = default;
ScoreRenderer::~ScoreRenderer() = default;

const std::string& ScoreRenderer::Version() {
  static const std::string version = [] {
    const char* file = FontFile();
    std::error_code error;
    return Str(kCodeVersion, ' ', file, ' ', file ? std::filesystem::file_size(file, error) : 0);
  }();
  return version;
}

Samples ScoreRenderer::Render(const Score& score, const GoesOn& goesOn) {
  std::size_t frames = std::max<std::size_t>(Frames(score.seconds), 1);
  std::size_t ring = score.loop ? Frames(1.5f + score.reverbSeconds) : 0;
  Mix mix(frames + ring), send(frames + ring), played(frames + ring);
  Random random(7);
  complaint_.clear();
  if (font_ && font_->unpacked.size() > kMostInstruments) font_.reset();  // megabytes each
  int number = 0;
  for (const Score::Part& part : score.parts) {
    ++number;
    std::ranges::fill(played.left, 0);
    std::ranges::fill(played.right, 0);
    if (part.source == Score::Source::Own) {
      for (const Score::Note& note : part.notes) {
        PlayOwnInstrument(part.instrument, note, random, played);
      }
    } else {
      PlayPart(part, played, goesOn);
    }
    if (!goesOn()) return {};
    if (part.lowpass > 0) LowPass(played, part.lowpass);
    // Instruments differ much in how loud they were recorded; a part's volume shouldn't.
    Loudness loudness = Measure(played);
    if (loudness.moment < kInaudible) {
      bool isMute = part.notes.empty() || (font_ && font_->id < 0);  // the latter is told already
      if (!isMute) complaint_ += Str(complaint_.empty() ? "" : ", ", "part ", number, " is silent");
      continue;
    }
    float volume = part.volume * Factor(kPartLoudness - loudness.moment);
    float left = volume * std::min(1 - part.pan, 1.f);
    float right = volume * std::min(1 + part.pan, 1.f);
    float wet = score.reverb * part.reverb;
    for (std::size_t i = 0; i < played.Frames(); ++i) {
      mix.left[i] += played.left[i] * left;
      mix.right[i] += played.right[i] * right;
      send.left[i] += played.left[i] * left * wet;
      send.right[i] += played.right[i] * right * wet;
    }
  }
  played = Mix();  // of a piece of music it holds much memory
  if (score.reverb > 0) AddReverb(send, score.reverbSeconds, mix);
  send = Mix();
  if (!goesOn()) return {};
  HighPass(mix, 25);  // some recordings don't swing around zero, and would click
  if (score.loop) {
    FadeOut(mix, 0.5f);
    WrapTail(mix, frames);
  } else {
    FadeOut(mix, std::min(score.tail, 0.6f));
  }

  bool music = score.IsMusic();
  float target = (music ? kMusicLoudness : kEffectLoudness) + score.level;
  // A click is too short to be loud: its peak sets the bound.
  Loudness loudness = Measure(mix);
  Scale(mix, std::min(Factor(target - (music ? loudness.mean : loudness.moment)),
                      1.5f * kCeiling / std::max(Peak(mix), 1e-6f)));
  Limit(mix, kCeiling, score.loop);

  Samples samples;
  samples.values.resize(frames * 2);
  for (std::size_t i = 0; i < frames; ++i) {
    samples.values[2 * i] = static_cast<std::int16_t>(std::lround(mix.left[i] * 32767));
    samples.values[2 * i + 1] = static_cast<std::int16_t>(std::lround(mix.right[i] * 32767));
  }
  return samples;
}

// Each different note is played once, and laid in wherever it comes.
void ScoreRenderer::PlayPart(const Score::Part& part, Mix& mix, const GoesOn& goesOn) {
  if (!font_) font_ = std::make_unique<SoundFont>();
  if (font_->id < 0) return;
  font_->Take(part.source == Score::Source::Drums ? 128 : 0, part.instrument);

  std::map<int, std::set<std::size_t>> strokes;  // of each key
  auto strokesOf = [&](const Score::Note& note) -> std::set<std::size_t>& {
    return strokes[IsHat(part, note) ? kHat : static_cast<int>(note.pitch)];
  };
  for (const Score::Note& note : part.notes) strokesOf(note).insert(Frames(note.start));

  struct Place {
    std::size_t start, free;  // until the key is struck again
    float force;
  };
  using Kind = std::tuple<float, float, float, std::size_t>;
  std::map<Kind, std::vector<Place>> places;
  Random random(11);
  for (const Score::Note& note : part.notes) {
    const std::size_t start = Frames(note.start);
    const auto next = strokesOf(note).upper_bound(start);
    const std::size_t free = next == strokesOf(note).end() ? mix.Frames() : *next - start;
    const std::size_t blocks =
        std::max<std::size_t>(std::min(Frames(note.length), free) / kBlock, 1);
    // No player strikes twice with the same force.
    const float force = random.Range(0.96f, 1.04f);
    places[{note.pitch, note.glide, note.loudness, blocks}].push_back({start, free, force * force});
  }
  Mix sound;
  for (const auto& [kind, where] : places) {
    if (!goesOn()) return;
    const auto& [pitch, glide, loudness, blocks] = kind;
    const Score::Note note{.pitch = pitch, .glide = glide, .loudness = loudness};
    font_->Play(note, blocks * kBlock, sound);
    for (const Place& place : where) {
      const std::size_t free = IsHat(part, note) ? place.free : mix.Frames();
      Lay(sound, place.start, place.force, free, mix);
    }
  }
}
