#include "runtime/sound/Mastering.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <deque>
#include <numbers>

namespace {

constexpr double kPi = std::numbers::pi;

using Both = double __attribute__((vector_size(16)));  // left and right, reckoned at once

// A second-order filter.
class Filter {
 public:
  static Filter LowPass(double hertz, double q = 0.707) {
    double w = 2 * kPi * hertz / Samples::kRate, alpha = std::sin(w) / (2 * q), c = std::cos(w);
    return {(1 - c) / 2, 1 - c, (1 - c) / 2, 1 + alpha, -2 * c, 1 - alpha};
  }
  static Filter HighPass(double hertz, double q = 0.707) {
    double w = 2 * kPi * hertz / Samples::kRate, alpha = std::sin(w) / (2 * q), c = std::cos(w);
    return {(1 + c) / 2, -1 - c, (1 + c) / 2, 1 + alpha, -2 * c, 1 - alpha};
  }
  static Filter HighShelf(double hertz, double decibels) {
    double a = std::pow(10, decibels / 40), w = 2 * kPi * hertz / Samples::kRate;
    double c = std::cos(w), r = 2 * std::sqrt(a) * std::sin(w) / 2 * std::numbers::sqrt2;
    return {a * ((a + 1) + (a - 1) * c + r), -2 * a * ((a - 1) + (a + 1) * c),
            a * ((a + 1) + (a - 1) * c - r), (a + 1) - (a - 1) * c + r,
            2 * ((a - 1) - (a + 1) * c),     (a + 1) - (a - 1) * c - r};
  }

  Both Step(Both input) {
    const Both out = b0_ * input + z1_;
    z1_ = (b1_ * input + z2_) - a1_ * out;  // what waits for `out` comes last
    z2_ = b2_ * input - a2_ * out;
    return out;
  }

 private:
  Filter(double b0, double b1, double b2, double a0, double a1, double a2)
      : b0_(b0 / a0), b1_(b1 / a0), b2_(b2 / a0), a1_(a1 / a0), a2_(a2 / a0) {}
  double b0_, b1_, b2_, a1_, a2_;
  Both z1_{}, z2_{};
};

void Apply(Filter filter, Mix& mix) {
  for (std::size_t i = 0; i < mix.Frames(); ++i) {
    const Both value = filter.Step(Both{mix.left[i], mix.right[i]});
    mix.left[i] = static_cast<float>(value[0]);
    mix.right[i] = static_cast<float>(value[1]);
  }
}

}  // namespace

void LowPass(Mix& mix, float hertz) { Apply(Filter::LowPass(hertz), mix); }
void HighPass(Mix& mix, float hertz) { Apply(Filter::HighPass(hertz), mix); }

void AddReverb(const Mix& send, float seconds, Mix& mix) {
  // Eight echoes that feed each other: each pass mixes them all, and takes some of the highs away.
  constexpr std::size_t kLines = 8;
  constexpr std::array<std::size_t, kLines> kDelays = {1123, 1367, 1601, 1907,
                                                       2179, 2503, 2833, 3169};
  std::array<std::vector<float>, kLines> lines;
  std::array<std::size_t, kLines> at{};
  std::array<float, kLines> keep, damped{};
  for (std::size_t i = 0; i < kLines; ++i) {
    lines[i].assign(kDelays[i], 0);
    keep[i] = std::pow(0.001f, static_cast<float>(kDelays[i]) / (seconds * Samples::kRate));
  }
  // No mud below, no hiss above.
  Filter low = Filter::HighPass(220), high = Filter::LowPass(6500);
  for (std::size_t frame = 0; frame < mix.Frames(); ++frame) {
    const Both heard = high.Step(low.Step(Both{send.left[frame], send.right[frame]}));
    const float left = static_cast<float>(heard[0]), right = static_cast<float>(heard[1]);
    std::array<float, kLines> out;
    float sum = 0;
    for (std::size_t i = 0; i < kLines; ++i) {
      damped[i] += 0.7f * (lines[i][at[i]] - damped[i]);
      out[i] = damped[i] * keep[i];
      sum += out[i];
    }
    for (std::size_t i = 0; i < kLines; ++i) {
      lines[i][at[i]] = out[i] - sum * (2.f / kLines) + (i % 2 ? right : left);
      if (++at[i] == kDelays[i]) at[i] = 0;
    }
    mix.left[frame] += 0.35f * (out[0] + out[2] - out[4] + out[6]);
    mix.right[frame] += 0.35f * (out[1] - out[3] + out[5] + out[7]);
  }
}

Loudness Measure(const Mix& mix) {
  // The ear hears highs better than lows, and takes about a third of a second to judge.
  constexpr std::size_t kBlock = Samples::kRate / 20, kWindow = 6;
  std::vector<double> blocks(mix.Frames() / kBlock + 1);
  Filter shelf = Filter::HighShelf(1500, 4), low = Filter::HighPass(38, 0.5);
  for (std::size_t block = 0; block < blocks.size(); ++block) {
    const std::size_t end = std::min((block + 1) * kBlock, mix.Frames());
    Both power{};
    for (std::size_t i = block * kBlock; i < end; ++i) {
      const Both value = low.Step(shelf.Step(Both{mix.left[i], mix.right[i]}));
      power += value * value;
    }
    blocks[block] = (power[0] + power[1]) / kBlock;
  }
  double all = 0, window = 0, loudest = 0;
  for (std::size_t i = 0; i < blocks.size(); ++i) {
    all += blocks[i];
    window += blocks[i] - (i >= kWindow ? blocks[i - kWindow] : 0);
    loudest = std::max(loudest, window);
  }
  auto decibels = [](double power) {
    return static_cast<float>(10 * std::log10(power + 1e-12) - 0.7);
  };
  return {decibels(loudest / kWindow), decibels(all / static_cast<double>(blocks.size()))};
}

void Scale(Mix& mix, float factor) {
  for (float& value : mix.left) value *= factor;
  for (float& value : mix.right) value *= factor;
}

float Peak(const Mix& mix) {
  float peak = 0;
  for (float value : mix.left) peak = std::max(peak, std::abs(value));
  for (float value : mix.right) peak = std::max(peak, std::abs(value));
  return peak;
}

void Limit(Mix& mix, float ceiling, bool loop) {
  std::size_t frames = mix.Frames();
  if (frames == 0 || Peak(mix) <= ceiling) return;
  // The least gain that is needed within `kReach` frames on either side, then smoothed over as
  // many: the gain is down before the peak comes.
  constexpr long kReach = 220;
  long count = static_cast<long>(frames);
  auto need = [&](long i) {
    if (loop) i = (i % count + count) % count;
    if (i < 0 || i >= count) return 1.f;
    auto at = static_cast<std::size_t>(i);
    float peak = std::max(std::abs(mix.left[at]), std::abs(mix.right[at]));
    return peak > ceiling ? ceiling / peak : 1.f;
  };
  std::vector<float> least;  // from -kReach to frames + kReach
  least.reserve(frames + 2 * kReach);
  std::deque<std::pair<long, float>> window;
  for (long i = -2 * kReach; i < count + 2 * kReach; ++i) {
    float gain = need(i);
    while (!window.empty() && window.back().second >= gain) window.pop_back();
    window.emplace_back(i, gain);
    if (window.front().first < i - 2 * kReach) window.pop_front();
    if (i >= 0) least.push_back(window.front().second);
  }
  double sum = 0;
  for (std::size_t i = 0; i < 2 * kReach; ++i) sum += least[i];
  for (std::size_t i = 0; i < frames; ++i) {
    sum += least[i + 2 * kReach];
    float gain = static_cast<float>(sum / (2 * kReach + 1));
    sum -= least[i];
    mix.left[i] *= gain;
    mix.right[i] *= gain;
  }
}
