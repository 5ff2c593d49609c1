#include "runtime/sound/PackedMusic.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <memory>

namespace {

// A file in memory, as the library wants to see it.
struct MemoryFile {
  std::string bytes;
  sf_count_t at = 0;

  sf_count_t Size() const { return static_cast<sf_count_t>(bytes.size()); }
};

SF_VIRTUAL_IO kInMemory = {
    .get_filelen = [](void* file) { return static_cast<MemoryFile*>(file)->Size(); },
    .seek =
        [](sf_count_t offset, int from, void* data) {
          MemoryFile& file = *static_cast<MemoryFile*>(data);
          file.at = offset + (from == SEEK_CUR ? file.at : from == SEEK_END ? file.Size() : 0);
          return file.at;
        },
    .read =
        [](void* to, sf_count_t count, void* data) {
          MemoryFile& file = *static_cast<MemoryFile*>(data);
          count = std::clamp<sf_count_t>(file.Size() - file.at, 0, count);
          std::memcpy(to, file.bytes.data() + file.at, static_cast<std::size_t>(count));
          file.at += count;
          return count;
        },
    .write =
        [](const void* from, sf_count_t count, void* data) {
          MemoryFile& file = *static_cast<MemoryFile*>(data);
          file.bytes.resize(static_cast<std::size_t>(std::max(file.Size(), file.at + count)));
          std::memcpy(file.bytes.data() + file.at, from, static_cast<std::size_t>(count));
          file.at += count;
          return count;
        },
    .tell = [](void* file) { return static_cast<MemoryFile*>(file)->at; },
};

using PackedFile = std::unique_ptr<SNDFILE, decltype(&sf_close)>;

}  // namespace

std::string PackedMusic::Pack(const Samples& samples, const std::function<bool()>& goesOn) {
  constexpr std::size_t kStep = 8192;  // the library takes no more on its stack
  MemoryFile file;
  SF_INFO info = {.frames = 0,
                  .samplerate = Samples::kRate,
                  .channels = 2,
                  .format = SF_FORMAT_OGG | SF_FORMAT_VORBIS,
                  .sections = 0,
                  .seekable = 0};
  PackedFile packed(sf_open_virtual(&kInMemory, SFM_WRITE, &info, &file), sf_close);
  if (!packed) return "";
  double quality = 0.5;
  sf_command(packed.get(), SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);
  for (std::size_t at = 0; at < samples.values.size(); at += kStep) {
    if (!goesOn()) return "";
    const std::size_t count = std::min(kStep, samples.values.size() - at);
    sf_write_short(packed.get(), samples.values.data() + at, static_cast<sf_count_t>(count));
  }
  packed.reset();  // writes the end
  return std::move(file.bytes);
}

Samples PackedMusic::Unpack(std::string_view bytes) {
  MemoryFile file{std::string(bytes)};
  SF_INFO info = {};
  Samples samples;
  PackedFile packed(sf_open_virtual(&kInMemory, SFM_READ, &info, &file), sf_close);
  if (!packed || info.channels != 2 || info.samplerate != Samples::kRate) return samples;
  samples.values.resize(static_cast<std::size_t>(info.frames) * 2);
  if (sf_readf_short(packed.get(), samples.values.data(), info.frames) != info.frames) return {};
  return samples;
}
