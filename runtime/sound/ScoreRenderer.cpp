#include "runtime/sound/ScoreRenderer.h"

#include <fluidsynth.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <set>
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
constexpr int kCodeVersion = 4;  // raise it when scores begin to sound different
constexpr int kChannels = 16;
constexpr std::size_t kMostInstruments = 16;  // that stay unpacked
constexpr std::size_t kBlock = 64;            // frames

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

bool Stopped(const std::atomic<bool>* stop) { return stop && *stop; }

// Something that happens to the synthesizer at a frame.
struct Event {
  std::size_t frame;
  int order;  // within a frame: notes end, pitches move, notes begin
  int channel, key, value;
};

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
  fluid_settings_t* settings = new_fluid_settings();
  fluid_synth_t* synth = nullptr;
  int id = -1;
  std::set<std::pair<int, int>> unpacked;  // banks and numbers of instruments

  SoundFont() {
    fluid_set_log_function(FLUID_WARN, nullptr, nullptr);
    fluid_set_log_function(FLUID_INFO, nullptr, nullptr);
    fluid_settings_setnum(settings, "synth.sample-rate", Samples::kRate);
    fluid_settings_setint(settings, "synth.reverb.active", 0);
    fluid_settings_setint(settings, "synth.chorus.active", 0);
    fluid_settings_setint(settings, "synth.midi-channels", kChannels);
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

Samples ScoreRenderer::Render(const Score& score, const std::atomic<bool>* stop) {
  std::size_t frames = std::max<std::size_t>(Frames(score.seconds), 1);
  std::size_t ring = score.loop ? Frames(1.5f + score.reverbSeconds) : 0;
  Mix mix(frames + ring), send(frames + ring);
  Random random(7);
  complaint_.clear();
  if (font_ && font_->unpacked.size() > kMostInstruments) font_.reset();  // megabytes each
  int number = 0;
  for (const Score::Part& part : score.parts) {
    ++number;
    Mix played(frames + ring);
    if (part.source == Score::Source::Own) {
      for (const Score::Note& note : part.notes) {
        PlayOwnInstrument(part.instrument, note, random, played);
      }
    } else {
      PlayPart(part, played, stop);
    }
    if (Stopped(stop)) return {};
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
  if (score.reverb > 0) AddReverb(send, score.reverbSeconds, mix);
  send = Mix();  // of a piece of music it holds much memory
  if (Stopped(stop)) return {};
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

void ScoreRenderer::PlayPart(const Score::Part& part, Mix& mix, const std::atomic<bool>* stop) {
  if (!font_) font_ = std::make_unique<SoundFont>();
  fluid_synth_t* synth = font_->synth;
  if (font_->id < 0) return;
  fluid_synth_all_sounds_off(synth, -1);
  int bank = part.source == Score::Source::Drums ? 128 : 0;
  // Kept from now on: the next score likely wants it too, and unpacking it takes longest.
  if (font_->unpacked.emplace(bank, part.instrument).second) {
    fluid_synth_pin_preset(synth, font_->id, bank, part.instrument);
  }
  for (int channel = 0; channel < kChannels; ++channel) {
    fluid_synth_program_select(synth, channel, font_->id, bank, part.instrument);
    fluid_synth_pitch_wheel_sens(synth, channel, 24);
    fluid_synth_pitch_bend(synth, channel, 8192);
    fluid_synth_cc(synth, channel, 7, 110);
  }

  std::vector<Event> events;
  Random random(11);
  int lastGlide = 0;
  for (const Score::Note& note : part.notes) {
    // A gliding note bends its whole channel, so it gets one for itself.
    bool glides = note.glide != note.pitch;
    int channel = glides ? 1 + lastGlide++ % (kChannels - 1) : 0;
    int key = static_cast<int>(note.pitch);
    std::size_t start = Frames(note.start), end = Frames(note.start + note.length);
    // No player strikes twice with the same force.
    float force = note.loudness * 127 * random.Range(0.96f, 1.04f);
    events.push_back({start, 2, channel, key, std::clamp(static_cast<int>(force), 1, 127)});
    events.push_back({std::max(end, start + 64), 0, channel, key, 0});
    if (!glides) continue;
    for (std::size_t at = start; at <= end; at += 256) {
      float done = static_cast<float>(at - start) / static_cast<float>(std::max(end - start, 1ul));
      float bend = std::clamp((note.glide - note.pitch) * done / 24, -1.f, 1.f);
      events.push_back(
          {at, 1, channel, key, std::clamp(static_cast<int>(8192 + 8191 * bend), 0, 16383)});
    }
  }
  std::stable_sort(events.begin(), events.end(), [](const Event& a, const Event& b) {
    return a.frame != b.frame ? a.frame < b.frame : a.order < b.order;
  });

  std::size_t at = 0;
  auto playTo = [&](std::size_t frame) {
    frame = std::min(frame, mix.Frames());
    if (frame <= at) return;
    fluid_synth_write_float(synth, static_cast<int>(frame - at), mix.left.data(),
                            static_cast<int>(at), 1, mix.right.data(), static_cast<int>(at), 1);
    at = frame;
  };
  for (const Event& event : events) {
    if (Stopped(stop)) return;
    playTo(event.frame);
    if (event.order == 0) fluid_synth_noteoff(synth, event.channel, event.key);
    if (event.order == 1) fluid_synth_pitch_bend(synth, event.channel, event.value);
    if (event.order == 2) fluid_synth_noteon(synth, event.channel, event.key, event.value);
  }
  playTo(mix.Frames());
  // The synthesizer works in blocks; the next part begins with a whole one.
  float rest[2][kBlock];
  fluid_synth_write_float(synth, static_cast<int>((kBlock - at % kBlock) % kBlock), rest[0], 0, 1,
                          rest[1], 0, 1);
}
