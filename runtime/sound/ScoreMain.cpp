// Plays scores into WAV files, for those who write them:
//
//   score FOLDER FILE.score ...     writes FOLDER/FILE.wav and tells length, loudness and peak;
//                                   an encore goes into "FILE!.wav"
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "core/File.h"
#include "core/Text.h"
#include "runtime/sound/Mastering.h"
#include "runtime/sound/ScoreRenderer.h"

namespace {

void WriteWav(const std::filesystem::path& path, const Samples& samples) {
  auto bytes = static_cast<std::uint32_t>(samples.values.size() * 2);
  std::ofstream out(path, std::ios::binary);
  auto number = [&](std::uint32_t value, int size) {
    for (; size-- > 0; value >>= 8) out.put(static_cast<char>(value & 255));
  };
  out << "RIFF";
  number(36 + bytes, 4);
  out << "WAVEfmt ";
  number(16, 4);
  number(1, 2);
  number(2, 2);
  number(Samples::kRate, 4);
  number(Samples::kRate * 4, 4);
  number(4, 2);
  number(16, 2);
  out << "data";
  number(bytes, 4);
  out.write(reinterpret_cast<const char*>(samples.values.data()), bytes);
}

Mix ToMix(const Samples& samples) {
  Mix mix(samples.Frames());
  for (std::size_t i = 0; i < mix.Frames(); ++i) {
    mix.left[i] = static_cast<float>(samples.values[2 * i]) / 32768;
    mix.right[i] = static_cast<float>(samples.values[2 * i + 1]) / 32768;
  }
  return mix;
}

void Write(const std::filesystem::path& folder, const std::string& name, const Score& score,
           ScoreRenderer& renderer) {
  Samples samples = renderer.Render(score);
  if (!renderer.Complaint().empty()) {
    std::fprintf(stderr, "%s: %s\n", name.c_str(), renderer.Complaint().c_str());
  }
  Mix mix = ToMix(samples);
  Loudness loudness = Measure(mix);
  std::printf("%-28s %6.2f s%s  loudest %5.1f dB, mean %5.1f dB, peak %.2f\n", name.c_str(),
              score.seconds, score.loop ? " loop" : "     ", loudness.moment, loudness.mean,
              Peak(mix));
  WriteWav(folder / (name + ".wav"), samples);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 3) {
    std::fprintf(stderr, "score FOLDER FILE.score ...\n");
    return 2;
  }
  std::filesystem::path folder = arguments[1];
  std::filesystem::create_directories(folder);
  ScoreRenderer renderer;
  int bad = 0;
  for (int i = 2; i < count; ++i) {
    std::filesystem::path path = arguments[i];
    const std::string text = ReadFile(path).value_or("");
    std::string error;
    std::optional<Score> score = Score::Read(text, &error);
    if (!score) {
      std::fprintf(stderr, "%s: %s\n", path.c_str(), error.c_str());
      ++bad;
      continue;
    }
    std::string name = path.stem();
    Write(folder, name, *score, renderer);
    if (score->hasEncore) {
      Write(folder, name + "!", *Score::Read(text, &error, Score::Form::Encore), renderer);
    }
  }
  return bad ? 1 : 0;
}
