/*
 * Reads, writes and resizes pictures whose pixels hold colour multiplied by alpha. Load hands a
 * file's bytes to Decode, which checks the size that the header promises before SDL unpacks
 * anything; Take and FromRgba then multiply the plain colours. SavePng goes back through ToRgba,
 * while Pack and Unpack keep the pixels as they are for the cache. Resized works in two passes,
 * across and then down, with weights from MakeTaps.
 */
#include "runtime/draw/Pixels.h"

#include <SDL_image.h>
#include <png.h>
#include <sys/mman.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <new>

#include "core/File.h"

namespace {

// Blue first and alpha last, by the place of the byte in the pixel. Between the passes of Resized,
// values stay unrounded and may fall below 0, as Catmull-Rom has negative weights.
struct Channels {
  float value[4];
};

Channels Split(std::uint32_t p) {
  return {{static_cast<float>(p & 255), static_cast<float>(p >> 8 & 255),
           static_cast<float>(p >> 16 & 255), static_cast<float>(p >> 24)}};
}

// Weights with which the old pixels make up one new one.
struct Tap {
  int first;
  std::vector<float> weights;
};

std::vector<Tap> MakeTaps(int from, int to) {
  std::vector<Tap> taps(to);
  float step = static_cast<float>(from) / to;
  // Shrinking widens the filter so that no old pixel is left out: from 100 to 25 the step is 4 and
  // the reach 8, so new pixel 0, with its centre at 2, takes old pixels 0 to 10.
  float reach = 2 * std::max(1.f, step);
  for (int i = 0; i < to; i++) {
    float centre = (i + 0.5f) * step;
    int first = std::max(0, static_cast<int>(std::floor(centre - reach)));
    int last = std::min(from - 1, static_cast<int>(std::ceil(centre + reach)));
    taps[i].first = first;
    float sum = 0;
    for (int j = first; j <= last; j++) {
      // Catmull-Rom.
      float d = std::abs(j + 0.5f - centre) / std::max(1.f, step);
      float w = d < 1   ? 1 + d * d * (1.5f * d - 2.5f)
                : d < 2 ? 2 + d * (-4 + d * (2.5f - 0.5f * d))
                        : 0;
      taps[i].weights.push_back(w);
      sum += w;
    }
    // At the borders some weights are cut off; without this, the picture would get lighter or
    // darker there.
    for (float& w : taps[i].weights) w /= sum;
  }
  return taps;
}

constexpr std::uint32_t kMostPixels = 16384;  // a side

png_image MakeHeader(const Pixels& pixels, unsigned format) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<std::uint32_t>(pixels.width);
  image.height = static_cast<std::uint32_t>(pixels.height);
  image.format = format;
  return image;
}

// The address sanitizer guards only what comes from the heap.
bool HasOwnPages(std::size_t bytes) {
#ifdef __SANITIZE_ADDRESS__
  return false;
#endif
  // Depends on the size alone, since deallocate has to come to the same answer as allocate did.
  // 256 KiB are 65536 pixels, such as 256 by 256.
  return bytes >= 256 << 10;
}

}  // namespace

std::uint32_t* Pixels::Memory::allocate(std::size_t count) {
  const std::size_t bytes = count * sizeof(std::uint32_t);
  // Both ways give zeros, and construct without a colour writes nothing, so a new picture is clear
  // without being touched. mmap reports failure as MAP_FAILED, calloc as null.
  void* place = HasOwnPages(bytes) ? mmap(nullptr, bytes, PROT_READ | PROT_WRITE,
                                          MAP_PRIVATE | MAP_ANONYMOUS, -1, 0)
                                   : std::calloc(count, sizeof(std::uint32_t));
  if (!place || place == MAP_FAILED) throw std::bad_alloc();
  return static_cast<std::uint32_t*>(place);
}

void Pixels::Memory::deallocate(std::uint32_t* place, std::size_t count) {
  const std::size_t bytes = count * sizeof(std::uint32_t);
  if (HasOwnPages(bytes)) {
    munmap(place, bytes);
  } else {
    std::free(place);
  }
}

bool Pixels::IsOpaque() const {
  // An empty picture counts as opaque.
  return std::all_of(data.begin(), data.end(), [](std::uint32_t p) { return p >> 24 == 255; });
}

Pixels Pixels::Halved() const {
  // A side of 1 stays 1 and its pixels are read twice; of 5 columns, the last is dropped.
  Pixels half(std::max(1, width / 2), std::max(1, height / 2));
  for (int y = 0; y < half.height; y++) {
    const std::uint32_t* a = Row(std::min(2 * y, height - 1));
    const std::uint32_t* b = Row(std::min(2 * y + 1, height - 1));
    for (int x = 0; x < half.width; x++) {
      int l = std::min(2 * x, width - 1), r = std::min(2 * x + 1, width - 1);
      auto mean = [&](int shift) {
        return ((a[l] >> shift & 255) + (a[r] >> shift & 255) + (b[l] >> shift & 255) +
                (b[r] >> shift & 255) + 2) /
                   4
               << shift;
      };
      half.Row(y)[x] = mean(0) | mean(8) | mean(16) | mean(24);
    }
  }
  return half;
}

Pixels Pixels::Resized(int newWidth, int newHeight) const {
  if (newWidth == width && newHeight == height) return *this;
  if (data.empty()) return Pixels(newWidth, newHeight);
  // In steps, so that slanted edges don't turn into stairs.
  if (newWidth > 2 * width && newHeight > 2 * height) {
    // From 10 to 50 it goes by 20 and 40. Exactly twice the size isn't split again, which ends the
    // recursion.
    return Resized(2 * width, 2 * height).Resized(newWidth, newHeight);
  }
  Pixels out(newWidth, newHeight);
  std::vector<Tap> across = MakeTaps(width, newWidth), down = MakeTaps(height, newHeight);
  std::vector<Channels> rows(static_cast<std::size_t>(newWidth) * height);
  for (int y = 0; y < height; y++) {
    const std::uint32_t* row = Row(y);
    for (int x = 0; x < newWidth; x++) {
      Channels sum{};
      for (std::size_t i = 0; i < across[x].weights.size(); i++) {
        Channels c = Split(row[across[x].first + i]);
        for (int k = 0; k < 4; k++) sum.value[k] += c.value[k] * across[x].weights[i];
      }
      rows[static_cast<std::size_t>(y) * newWidth + x] = sum;
    }
  }
  float growth = std::max(1.f, static_cast<float>(newHeight) / height);
  float sharpness = std::min(0.7f, growth - 1);
  for (int y = 0; y < newHeight; y++) {
    float row = (y + 0.5f) * height / newHeight - 0.5f;
    for (int x = 0; x < newWidth; x++) {
      Channels sum{};
      for (std::size_t i = 0; i < down[y].weights.size(); i++) {
        const Channels& c = rows[static_cast<std::size_t>(down[y].first + i) * newWidth + x];
        for (int k = 0; k < 4; k++) sum.value[k] += c.value[k] * down[y].weights[i];
      }
      // Keep within what the four nearest old pixels span, and pull towards its ends: this keeps
      // the edges of enlarged flat art crisp.
      float column = (x + 0.5f) * width / newWidth - 0.5f;
      int x0 = std::clamp(static_cast<int>(std::floor(column)), 0, width - 1);
      int y0 = std::clamp(static_cast<int>(std::floor(row)), 0, height - 1);
      int x1 = std::min(x0 + 1, width - 1), y1 = std::min(y0 + 1, height - 1);
      Channels near[4] = {Split(Row(y0)[x0]), Split(Row(y0)[x1]), Split(Row(y1)[x0]),
                          Split(Row(y1)[x1])};
      std::uint32_t pixel = 0;
      int alpha = 255;
      for (int k = 3; k >= 0; k--) {
        float low =
            std::min({near[0].value[k], near[1].value[k], near[2].value[k], near[3].value[k]});
        float high =
            std::max({near[0].value[k], near[1].value[k], near[2].value[k], near[3].value[k]});
        float value = sum.value[k];
        // At twice the height, 150 between 0 and 200 becomes 150 + 50 * 0.7 = 185.
        if (growth > 1) value += (value - (low + high) / 2) * sharpness;
        // At half the height or less, a new pixel stands for more than its four nearest, so they
        // no longer limit it.
        if (growth > 1 || newHeight > height / 2) value = std::clamp(value, low, high);
        // Alpha comes first, at k = 3, because no colour may exceed it once multiplied; weights
        // and sharpening could break that.
        int whole = std::clamp(static_cast<int>(value + 0.5f), 0, alpha);
        if (k == 3) alpha = whole;
        pixel |= static_cast<std::uint32_t>(whole) << 8 * k;
      }
      out.Row(y)[x] = pixel;
    }
  }
  return out;
}

Pixels Pixels::FromRgba(int width, int height, const std::uint8_t* rgba) {
  Pixels out(width, height);
  for (std::uint32_t& pixel : out.data) {
    std::uint32_t a = rgba[3];
    // Rounds: 200 at alpha 128 gives 25727 / 255 = 100.
    auto part = [a](std::uint32_t v) { return (v * a + 127) / 255; };
    pixel = a << 24 | part(rgba[0]) << 16 | part(rgba[1]) << 8 | part(rgba[2]);
    rgba += 4;
  }
  return out;
}

static Pixels Take(SDL_Surface* loaded) {
  using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface*)>;
  Surface file(loaded, SDL_FreeSurface);
  if (!file) return {};
  Surface rgba(SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
  // FromRgba expects rows without gaps.
  if (!rgba || rgba->pitch != rgba->w * 4) return {};
  return Pixels::FromRgba(rgba->w, rgba->h, static_cast<const std::uint8_t*>(rgba->pixels));
}

// The number of pixels that the header of a PNG or JPEG file promises; 0 for anything else.
static std::uint64_t PromisedPixels(std::string_view file) {
  // Highest byte first. Past the file's end it gives 0, which also ends the loop over segments
  // when a file is cut short.
  auto number = [&](std::size_t at, std::size_t bytes) {
    std::uint64_t value = 0;
    for (unsigned char byte : file.substr(std::min(at, file.size()), bytes))
      value = value << 8 | byte;
    return value;
  };
  if (file.starts_with({"\x89PNG\r\n\x1a\n\0\0\0\rIHDR", 16})) return number(16, 4) * number(20, 4);
  if (!file.starts_with("\xff\xd8")) return 0;
  // From segment to segment, up to the one that begins the frame.
  for (std::size_t at = 2; number(at, 1) == 0xff; at += 2 + number(at + 2, 2)) {
    std::uint64_t kind = number(at + 1, 1);
    // A segment's length counts itself but not the two bytes before it. In a frame, height and
    // width follow the length and one more byte.
    if (kind >= 0xc0 && kind <= 0xc2) return number(at + 5, 2) * number(at + 7, 2);
    bool isTable = kind == 0xc4 || kind == 0xdb || kind == 0xdd;
    bool isRemark = (kind >= 0xe0 && kind <= 0xef) || kind == 0xfe;
    if (!isTable && !isRemark) break;
  }
  return 0;
}

Pixels Pixels::Load(const std::string& path) { return Decode(ReadFile(path).value_or("")); }

Pixels Pixels::Decode(std::string_view file) {
  // A few kilobytes from the network can unpack to gigabytes.
  std::uint64_t promised = PromisedPixels(file);
  if (promised == 0 || promised > 4096 * 4096) return {};
  return Take(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
}

std::vector<std::uint8_t> Pixels::ToRgba() const {
  std::vector<std::uint8_t> rgba(data.size() * 4);
  for (std::size_t i = 0; i < data.size(); i++) {
    std::uint32_t a = data[i] >> 24;
    auto part = [&](int shift) {
      // Undoes the multiplication as far as rounding allows: 200 at alpha 3 is stored as 2 and
      // comes back as 170. Clear pixels give 0, which avoids dividing by it.
      std::uint32_t v = data[i] >> shift & 255;
      return static_cast<std::uint8_t>(a ? std::min(255u, (v * 255 + a / 2) / a) : 0);
    };
    rgba[4 * i] = part(16), rgba[4 * i + 1] = part(8), rgba[4 * i + 2] = part(0);
    rgba[4 * i + 3] = static_cast<std::uint8_t>(a);
  }
  return rgba;
}

bool Pixels::SavePng(const std::string& path) const {
  png_image image = MakeHeader(*this, PNG_FORMAT_RGBA);
  return !data.empty() &&
         png_image_write_to_file(&image, path.c_str(), 0, ToRgba().data(), 0, nullptr) != 0;
}

std::string Pixels::Pack() const {
  if (data.empty()) return {};
  // BGRA is the order of the bytes in memory where the lowest comes first, so libpng takes the
  // multiplied pixels as they are and Unpack gets them back exactly.
  png_image image = MakeHeader(*this, PNG_FORMAT_BGRA);
  image.flags = PNG_IMAGE_FLAG_FAST;
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  // Takes only the pages that it fills: the most that it could need is more than the pixels.
  const auto packed = std::make_unique_for_overwrite<char[]>(size);
  // The size goes in as the room there is and comes out as the bytes written.
  if (!png_image_write_to_memory(&image, packed.get(), &size, 0, data.data(), 0, nullptr))
    return {};
  return {packed.get(), size};
}

Pixels Pixels::Unpack(std::string_view packed) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, packed.data(), packed.size())) return {};
  // Set after the header is read, since libpng puts the file's own format there.
  image.format = PNG_FORMAT_BGRA;
  Pixels out;
  // Checked before memory is asked for the pixels: the most is 16384 * 16384 * 4 bytes, 1 GiB.
  if (image.width <= kMostPixels && image.height <= kMostPixels) {
    out = Pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, out.data.data(), 0, nullptr)) out = {};
  }
  // Needed when the size was refused; after a finished read there is nothing left to free.
  png_image_free(&image);
  return out;
}
