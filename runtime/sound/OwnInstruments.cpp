#include "runtime/sound/OwnInstruments.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/Random.h"

namespace {

constexpr float kTurn = 2 * std::numbers::pi_v<float>;
constexpr float kStep = 1.f / Samples::kRate;

float Hertz(float key) { return 440 * std::exp2((key - 69) / 12); }

// Where a note sounds, and how it gets from its first pitch to its last.
struct Stroke {
  Mix& mix;
  std::size_t first;
  float seconds;
  float low, high;
  float loudness;

  float HertzAt(float t) const { return low * std::pow(high / low, std::min(t / seconds, 1.f)); }
  std::size_t End(float length) const {
    return std::min(mix.Frames(), first + static_cast<std::size_t>(length * Samples::kRate));
  }
};

// A sine that dies away; `soften` is the length of its attack.
void Ring(const Stroke& s, float delay, float hertz, float loudness, float decay, float pan = 0,
          float soften = 0.001f) {
  if (hertz > 15000) return;
  std::size_t start = s.first + static_cast<std::size_t>(delay * Samples::kRate);
  std::size_t end =
      std::min(s.mix.Frames(), start + static_cast<std::size_t>(decay * 7 * Samples::kRate));
  float left = std::sqrt((1 - pan) / 2) * 1.414f, right = std::sqrt((1 + pan) / 2) * 1.414f;
  for (std::size_t i = start; i < end; ++i) {
    float t = static_cast<float>(i - start) * kStep;
    float value =
        loudness * std::sin(kTurn * hertz * t) * std::exp(-t / decay) * std::min(t / soften, 1.f);
    s.mix.left[i] += value * left;
    s.mix.right[i] += value * right;
  }
}

// Lets a band of noise through; the band may move. Twice the same filter, so that no hiss is left.
class Band {
 public:
  float Step(float input, float hertz, float width) {
    float f = 2 * std::sin(std::numbers::pi_v<float> * std::min(hertz, 7000.f) * kStep);
    for (Stage& stage : stages_) {
      stage.low += f * stage.band;
      stage.band += f * (input - stage.low - width * stage.band);
      input = stage.band * width;
    }
    return input;
  }

 private:
  struct Stage {
    float low = 0, band = 0;
  };
  Stage stages_[2];
};

void PlayBlip(const Stroke& s) {
  float phase = 0, decay = s.seconds / 3.5f;
  for (std::size_t i = s.first, end = s.End(s.seconds); i < end; ++i) {
    float t = static_cast<float>(i - s.first) * kStep;
    phase += s.HertzAt(t) * kStep;
    float body = std::exp(-t / decay);
    float value = std::sin(kTurn * phase) * body +
                  0.22f * std::sin(2 * kTurn * phase) * body * body +
                  0.07f * std::sin(3 * kTurn * phase) * body * body * body;
    value *= 0.55f * s.loudness * std::min({t / 0.004f, (s.seconds - t) / 0.01f, 1.f});
    s.mix.left[i] += value;
    s.mix.right[i] += value;
  }
}

void PlayTick(const Stroke& s) {
  Ring(s, 0, s.low, 0.6f * s.loudness, 0.011f, 0, 0.0006f);
  Ring(s, 0, s.low * 2.76f, 0.22f * s.loudness, 0.004f, 0, 0.0004f);
}

void PlayThud(const Stroke& s, Random& random) {
  float phase = 0, decay = s.seconds / 4;
  Band contacts;
  for (std::size_t i = s.first, end = s.End(s.seconds); i < end; ++i) {
    float t = static_cast<float>(i - s.first) * kStep;
    // The blow pushes the pitch up for an instant; that is what makes it heavy.
    phase += s.HertzAt(t) * (1 + 1.6f * std::exp(-t / 0.022f)) * kStep;
    float body = std::sin(kTurn * phase) * std::exp(-t / decay);
    float contact = contacts.Step(random.Range(-1, 1), 1600, 0.9f) * std::exp(-t / 0.01f);
    // Small speakers play nothing so deep: this is what they make of it.
    float knock = std::sin(5.2f * kTurn * phase) * std::exp(-t / 0.045f);
    float value = (0.7f * body + 0.7f * knock + 2.6f * contact) * s.loudness *
                  std::min({t / 0.002f, (s.seconds - t) / 0.01f, 1.f});
    s.mix.left[i] += value;
    s.mix.right[i] += value;
  }
}

void PlayCoin(const Stroke& s, Random& random) {
  // A thin disc: its overtones are no harmonics. It touches twice, as a coin on coins does.
  constexpr float kTones[][2] = {{1, 1},         {1.004f, 0.5f}, {1.73f, 0.25f},
                                 {2.33f, 0.45f}, {3.91f, 0.35f}, {5.3f, 0.2f}};
  float second = random.Range(0.028f, 0.045f);
  float decay = s.seconds / 4;
  for (const auto& [ratio, share] : kTones) {
    float pan = random.Range(-0.35f, 0.35f);
    float loudness = 0.34f * share * s.loudness;
    Ring(s, 0, s.low * ratio, loudness * 0.6f, decay * 0.35f / std::sqrt(ratio), pan);
    Ring(s, second, s.high * ratio, loudness, decay / std::sqrt(ratio), pan);
  }
}

void PlaySparkle(const Stroke& s, Random& random) {
  // Five tones that never quarrel.
  constexpr int kTones[] = {0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};
  for (float t = 0; t < s.seconds; t += random.Range(0.022f, 0.06f)) {
    float hertz = s.HertzAt(t) * std::exp2(static_cast<float>(kTones[random.Next(11)]) / 12);
    float swell = std::sin(std::numbers::pi_v<float> * std::sqrt(t / s.seconds));
    float loudness = 0.16f * s.loudness * swell * random.Range(0.4f, 1);
    float pan = random.Range(-0.8f, 0.8f);
    Ring(s, t, hertz, loudness, 0.09f, pan, 0.002f);
    Ring(s, t, hertz * 2.01f, loudness * 0.2f, 0.04f, pan, 0.002f);
  }
}

void PlaySweep(const Stroke& s, Random& random) {
  Band left, right;
  for (std::size_t i = s.first, end = s.End(s.seconds); i < end; ++i) {
    float t = static_cast<float>(i - s.first) * kStep;
    float swell = std::sin(std::numbers::pi_v<float> * t / s.seconds);
    float loudness = 1.6f * s.loudness * swell * swell, hertz = s.HertzAt(t);
    float shared = random.Range(-0.6f, 0.6f);
    s.mix.left[i] += loudness * left.Step(shared + random.Range(-0.6f, 0.6f), hertz, 0.6f);
    s.mix.right[i] += loudness * right.Step(shared + random.Range(-0.6f, 0.6f), hertz, 0.6f);
  }
}

void PlayRiser(const Stroke& s, Random& random) {
  Band left, right;
  float phase = 0, shake = 0;
  for (std::size_t i = s.first, end = s.End(s.seconds); i < end; ++i) {
    float t = static_cast<float>(i - s.first) * kStep, done = t / s.seconds;
    float hertz = s.HertzAt(t);
    phase += hertz * kStep;
    shake += (6 + 10 * done) * kStep;  // trembles faster and faster
    float tremble = 1 - 0.35f * (0.5f + 0.5f * std::cos(kTurn * shake));
    float loudness = s.loudness * std::pow(done, 1.4f) * std::min((s.seconds - t) / 0.02f, 1.f);
    float tone = 0.26f * tremble *
                 (std::sin(kTurn * phase) + 0.4f * std::sin(kTurn * phase * 1.5f) +
                  0.3f * std::sin(kTurn * phase * 2.003f));
    s.mix.left[i] += loudness * (tone + 0.8f * left.Step(random.Range(-1, 1), hertz * 2, 0.6f));
    s.mix.right[i] += loudness * (tone + 0.8f * right.Step(random.Range(-1, 1), hertz * 2, 0.6f));
  }
}

}  // namespace

void PlayOwnInstrument(int instrument, const Score::Note& note, Random& random, Mix& mix) {
  Stroke s{mix,
           static_cast<std::size_t>(note.start * Samples::kRate),
           note.length,
           Hertz(note.pitch),
           Hertz(note.glide),
           note.loudness * note.loudness};
  switch (instrument) {
    case Score::Blip:
      return PlayBlip(s);
    case Score::Tick:
      return PlayTick(s);
    case Score::Thud:
      return PlayThud(s, random);
    case Score::Coin:
      return PlayCoin(s, random);
    case Score::Sparkle:
      return PlaySparkle(s, random);
    case Score::Sweep:
      return PlaySweep(s, random);
    case Score::Riser:
      return PlayRiser(s, random);
  }
}
