#include "runtime/draw/SoftPainter.h"

#include <xxhash.h>

#include <algorithm>
#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <span>
#include <unordered_map>

#include "runtime/draw/Crew.h"
#include "runtime/draw/PixelRows.h"

namespace {

constexpr int kTile = 32;  // pixels, each way

struct Surface {
  std::uint32_t* data;
  int stride;
  std::uint32_t* At(int x, int y) const {
    return data + static_cast<std::ptrdiff_t>(y) * stride + x;
  }
};

// What a frame comes down to: one copy of pixels, or one convex shape over which a picture lies.
struct Piece {
  const DrawList::Command* command;
  std::array<DrawList::Corner, 4> corners;
  int count = 0;                  // of the corners that a shape has
  const Image* copied = nullptr;  // none: a shape
  int sourceX = 0, sourceY = 0;
  PixelRect area;         // of a copy
  PixelRect seen;         // all pixels that it may touch
  bool hides = false;     // all that lies below them
  std::uint64_t sum = 0;  // differs where anything of it does
};

std::uint32_t ToPixel(const DrawList::Corner& c) {
  return static_cast<std::uint32_t>(c.a) << 24 | static_cast<std::uint32_t>(c.r) << 16 |
         static_cast<std::uint32_t>(c.g) << 8 | c.b;
}

// The first pixel whose centre lies beyond the edge.
int FirstCentre(float edge) { return static_cast<int>(std::ceil(edge - 0.5f)); }

void PaintCopy(const Surface& to, const Piece& piece, const PixelRect& part) {
  const PixelRect seen = piece.seen.Intersect(part);
  const int width = seen.right - seen.left;
  const int sourceX = piece.sourceX + seen.left - piece.area.left;
  const int sourceY = piece.sourceY - piece.area.top;
  const PixelRows::Tint tint(piece.corners[0]);
  for (int y = seen.top; y < seen.bottom; y++) {
    const std::uint32_t* from = piece.copied->pixels.Row(sourceY + y) + sourceX;
    if (piece.hides) {
      std::memcpy(to.At(seen.left, y), from, static_cast<std::size_t>(width) * 4);
    } else {
      PixelRows::Mix(to.At(seen.left, y), from, width, tint, piece.command->multiply);
    }
  }
}

// Any convex shape over which the picture lies evenly.
void PaintShape(const Surface& to, const Piece& piece, const PixelRect& part) {
  const DrawList::Command& command = *piece.command;
  const auto& corner = piece.corners;
  const int corners = piece.count;
  struct Edge {
    float top, bottom, x, y, slope;  // from one of its ends
  };
  Edge edges[4];
  float top = corner[0].y, bottom = top;
  for (int i = 0; i < corners; i++) {
    const auto &p = corner[i], &q = corner[(i + 1) % corners];
    top = std::min(top, p.y), bottom = std::max(bottom, p.y);
    edges[i] = {std::min(p.y, q.y), std::max(p.y, q.y), p.x, p.y,
                p.y == q.y ? 0 : (q.x - p.x) / (q.y - p.y)};
  }
  int firstY = std::max({part.top, command.clip.top, FirstCentre(std::max(top, -1.f))});
  int lastY = std::min({part.bottom, command.clip.bottom, FirstCentre(std::min(bottom, 1e6f))});
  if (firstY >= lastY) return;

  const Pixels& pixels = command.image->pixels;
  const auto &a = corner[0], &b = corner[1], &c = corner[2];
  float x1 = b.x - a.x, y1 = b.y - a.y, x2 = c.x - a.x, y2 = c.y - a.y;
  float area = x1 * y2 - x2 * y1;
  if (std::abs(area) < 1e-6f) return;
  struct Slope {
    float base = 0, acrossX = 0, acrossY = 0;
    float At(float x, float y) const { return base + acrossX * x + acrossY * y; }
  };
  auto slope = [&](float at, float at1, float at2) {
    float d1 = at1 - at, d2 = at2 - at;
    float sx = (d1 * y2 - d2 * y1) / area, sy = (d2 * x1 - d1 * x2) / area;
    return Slope{at - sx * a.x - sy * a.y, sx, sy};
  };
  float w = static_cast<float>(pixels.width), h = static_cast<float>(pixels.height);
  Slope u = slope(a.u * w, b.u * w, c.u * w), v = slope(a.v * h, b.v * h, c.v * h);
  bool shaded = command.shape == DrawList::Shape::Triangles &&
                (ToPixel(a) != ToPixel(b) || ToPixel(a) != ToPixel(c));
  PixelRows::Shade shade;
  if (shaded) {
    Slope blue = slope(a.b, b.b, c.b), green = slope(a.g, b.g, c.g), red = slope(a.r, b.r, c.r),
          alpha = slope(a.a, b.a, c.a);
    shade.base = PixelRows::Shade::Channels{blue.base, green.base, red.base, alpha.base};
    shade.acrossX =
        PixelRows::Shade::Channels{blue.acrossX, green.acrossX, red.acrossX, alpha.acrossX};
    shade.acrossY =
        PixelRows::Shade::Channels{blue.acrossY, green.acrossY, red.acrossY, alpha.acrossY};
  }
  bool plain = pixels.data.size() == 1;
  constexpr DrawList::Corner kWhite{
      .x = 0, .y = 0, .u = 0, .v = 0, .r = 255, .g = 255, .b = 255, .a = 255};
  const PixelRows::Tint tint(shaded ? kWhite : a);
  std::vector<std::uint32_t> row(static_cast<std::size_t>(part.right - part.left));

  for (int y = firstY; y < lastY; y++) {
    float middle = y + 0.5f, left = 1e9f, right = -1e9f;
    for (int i = 0; i < corners; i++) {
      const Edge& edge = edges[i];
      if (middle < edge.top || middle >= edge.bottom) continue;
      float x = edge.x + edge.slope * (middle - edge.y);
      left = std::min(left, x), right = std::max(right, x);
    }
    int firstX = std::max(command.clip.left, FirstCentre(std::max(left, -1.f)));
    int lastX = std::min(command.clip.right, FirstCentre(std::min(right, 1e6f)));
    int first = std::max(firstX, part.left) - firstX, last = std::min(lastX, part.right) - firstX;
    if (first >= last) continue;
    float x = firstX + 0.5f;
    if (plain) {
      std::fill_n(row.begin(), last - first, pixels.data[0]);
    } else {
      PixelRows::Sample(pixels, row.data(), first, last, lastX - firstX,
                        {u.At(x, middle), v.At(x, middle), u.acrossX, v.acrossX});
    }
    if (shaded) shade.Apply(row.data(), first, last, x, middle);
    PixelRows::Mix(to.At(firstX + first, y), row.data(), last - first, tint, command.multiply);
  }
}

// Copies of pictures at the size in which they keep being shown, so that a stretched panel or a big
// soft light costs no more than a plain one.
struct ScaledCopies {
  struct Key {
    std::uint32_t image;
    int version, left, top, right, bottom, width, height;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    std::size_t operator()(const Key& k) const {
      std::size_t hash = k.image;
      for (int part : {k.version, k.left, k.top, k.right, k.bottom, k.width, k.height}) {
        hash = hash * 1000003 + static_cast<std::size_t>(part);
      }
      return hash;
    }
  };
  struct Copy {
    std::unique_ptr<Image> image;
    int lastFrame = 0, frames = 0;
  };
  static constexpr int kSteadyFrames = 3, kForgetAfter = 30;
  static constexpr int kMostMade = 500'000;  // pixels in a frame, about 2 ms

  std::unordered_map<Key, Copy, Hash> copies;
  int frame = 0, made = 0;

  void Begin() { frame++, made = 0; }

  // None until the same size was asked for in a few frames on end.
  const Image* Find(const Key& key, const Image& image) {
    Copy& copy = copies[key];
    if (copy.lastFrame != frame) copy.frames = copy.lastFrame == frame - 1 ? copy.frames + 1 : 1;
    copy.lastFrame = frame;
    if (!copy.image && copy.frames >= kSteadyFrames && made < kMostMade) {
      made += key.width * key.height;
      Pixels scaled(key.width, key.height);
      float stepU = static_cast<float>(key.right - key.left) / key.width;
      float stepV = static_cast<float>(key.bottom - key.top) / key.height;
      for (int y = 0; y < key.height; y++) {
        PixelRows::Sample(image.pixels, scaled.Row(y), 0, key.width, key.width,
                          {key.left + stepU / 2, key.top + (y + 0.5f) * stepV, stepU, 0});
      }
      copy.image = std::make_unique<Image>(std::move(scaled));
    }
    return copy.image.get();
  }
  void End() {
    std::erase_if(copies, [&](const auto& c) { return c.second.lastFrame < frame - kForgetAfter; });
  }
};

// Rows of tiles, each with the sum of what was last painted there.
struct Tiles {
  struct Run {
    PixelRect part;
    int row, first;  // the pieces that it shows begin here
    bool hidden;     // the ground
  };
  int width = 0, height = 0;
  std::vector<std::uint64_t> sums;
  std::vector<std::vector<const Piece*>> pieces;  // of each row, from the lowest
  std::vector<Run> runs;                          // that have changed

  void Begin(int newWidth, int newHeight, bool anew) {
    const int columns = (newWidth + kTile - 1) / kTile, rows = (newHeight + kTile - 1) / kTile;
    if (anew || newWidth != width || newHeight != height) {
      sums.assign(static_cast<std::size_t>(columns * rows), 0);
    }
    width = newWidth, height = newHeight;
    pieces.resize(static_cast<std::size_t>(rows));
    for (auto& row : pieces) row.clear();
    runs.clear();
  }

  void Add(const Piece& piece) {
    for (int row = piece.seen.top / kTile; row * kTile < piece.seen.bottom; row++) {
      pieces[static_cast<std::size_t>(row)].push_back(&piece);
    }
  }

  void FindChanges(std::uint64_t ground) {
    const int columns = (width + kTile - 1) / kTile;
    struct Tile {
      std::uint64_t sum;
      int first;
      bool hidden;
    };
    std::vector<Tile> tiles(static_cast<std::size_t>(columns));
    for (int row = 0; row * kTile < height; row++) {
      const int top = row * kTile, bottom = std::min(top + kTile, height);
      std::fill(tiles.begin(), tiles.end(), Tile{ground, 0, false});
      const auto& here = pieces[static_cast<std::size_t>(row)];
      for (int i = 0; i < static_cast<int>(here.size()); i++) {
        const Piece& piece = *here[static_cast<std::size_t>(i)];
        const bool hidesRow = piece.hides && piece.seen.top <= top && piece.seen.bottom >= bottom;
        for (int column = piece.seen.left / kTile; column * kTile < piece.seen.right; column++) {
          Tile& tile = tiles[static_cast<std::size_t>(column)];
          if (hidesRow && piece.seen.left <= column * kTile &&
              piece.seen.right >= std::min((column + 1) * kTile, width)) {
            tile = {0, i, true};
          }
          tile.sum = (std::rotl(tile.sum, 5) ^ piece.sum) * 0x9e3779b97f4a7c15;
        }
      }
      std::uint64_t* last = &sums[static_cast<std::size_t>(row * columns)];
      bool joins = false;
      for (int column = 0; column < columns; column++) {
        const Tile& tile = tiles[static_cast<std::size_t>(column)];
        const std::uint64_t sum = tile.sum | 1;  // never that of a new tile
        const bool changed = last[column] != sum;
        last[column] = sum;
        if (changed && !joins) {
          runs.push_back({{column * kTile, top, 0, bottom}, row, tile.first, true});
        }
        joins = changed;
        if (!changed) continue;
        Run& run = runs.back();
        run.part.right = std::min((column + 1) * kTile, width);
        run.first = std::min(run.first, tile.first);
        run.hidden &= tile.hidden;
      }
    }
  }
};

}  // namespace

struct SoftPainter::Memory {
  ScaledCopies copies;
  std::vector<Piece> pieces;
  Tiles tiles;

  void Split(const DrawList& frame);
  void Add(Piece piece);
};

// Finishes a piece whose command, corners and copy are known.
void SoftPainter::Memory::Add(Piece piece) {
  const DrawList::Command& command = *piece.command;
  const auto corners = std::span(piece.corners).first(static_cast<std::size_t>(piece.count));
  // What fades in or out often ends as nothing at all.
  if (!command.multiply &&
      std::ranges::all_of(corners, [](const DrawList::Corner& c) { return ToPixel(c) == 0; })) {
    return;
  }
  const Image& image = piece.copied ? *piece.copied : *command.image;
  if (piece.copied) {
    piece.seen = piece.area;
    piece.hides = image.opaque && !command.multiply && ToPixel(corners[0]) == 0xffffffff;
  } else {
    auto [left, right] = std::ranges::minmax(corners, {}, &DrawList::Corner::x);
    auto [top, bottom] = std::ranges::minmax(corners, {}, &DrawList::Corner::y);
    auto whole = [](float edge) { return FirstCentre(std::clamp(edge, -1e6f, 1e6f)); };
    piece.seen = {whole(left.x) - 1, whole(top.y), whole(right.x) + 1, whole(bottom.y)};
  }
  piece.seen = piece.seen.Intersect(command.clip).Intersect({0, 0, tiles.width, tiles.height});
  if (piece.seen.IsEmpty()) return;
  const PixelRect &clip = command.clip, &area = piece.area;
  const int rest[] = {static_cast<int>(image.number),
                      image.version,
                      piece.sourceX,
                      piece.sourceY,
                      area.left,
                      area.top,
                      area.right,
                      area.bottom,
                      clip.left,
                      clip.top,
                      clip.right,
                      clip.bottom,
                      command.multiply,
                      piece.count};
  piece.sum =
      XXH3_64bits_withSeed(corners.data(), corners.size_bytes(), XXH3_64bits(rest, sizeof rest));
  pieces.push_back(piece);
}

void SoftPainter::Memory::Split(const DrawList& frame) {
  pieces.clear();
  for (const DrawList::Command& command : frame.commands) {
    const DrawList::Corner* corner = &frame.corners[command.first];
    Piece piece{.command = &command};
    if (command.shape == DrawList::Shape::Triangles) {
      piece.count = 3;
      for (std::uint32_t i = 0; i + 3 <= command.count; i += 3) {
        std::copy_n(corner + i, 3, piece.corners.begin());
        Add(piece);
      }
      continue;
    }
    piece.count = 4;
    if (command.shape == DrawList::Shape::Quad) {
      std::copy_n(corner, 4, piece.corners.begin());
      Add(piece);
      continue;
    }
    const DrawList::Corner &a = corner[0], &b = corner[1];
    piece.corners = {a, a, b, a};
    piece.corners[1].x = b.x, piece.corners[1].u = b.u;
    piece.corners[3].y = b.y, piece.corners[3].v = b.v;
    // A plain copy, if there is one at its size.
    const Image& image = *command.image;
    if (image.pixels.data.size() > 1) {
      float w = static_cast<float>(image.pixels.width), h = static_cast<float>(image.pixels.height);
      auto whole = [](float f) {
        return static_cast<int>(std::lround(std::clamp(f, -1e8f, 1e8f)));
      };
      const PixelRect area{whole(a.x), whole(a.y), whole(b.x), whole(b.y)};
      const PixelRect part{whole(a.u * w), whole(a.v * h), whole(b.u * w), whole(b.v * h)};
      const int width = area.right - area.left, height = area.bottom - area.top;
      if (part.IsEmpty() || area.IsEmpty()) {  // mirrored, or nothing
      } else if (part.right - part.left == width && part.bottom - part.top == height) {
        piece.copied = &image, piece.sourceX = part.left, piece.sourceY = part.top;
      } else if (width <= 2 * frame.width && height <= 2 * frame.height) {
        piece.copied = copies.Find({image.number, image.version, part.left, part.top, part.right,
                                    part.bottom, width, height},
                                   image);
      }
      if (piece.copied) piece.area = area;
    }
    Add(piece);
  }
}

SoftPainter::SoftPainter() : memory_(std::make_unique<Memory>()) {}
SoftPainter::~SoftPainter() = default;

std::vector<PixelRect> SoftPainter::Paint(const DrawList& frame, std::uint32_t* target, int stride,
                                          bool anew) {
  Tiles& tiles = memory_->tiles;
  tiles.Begin(frame.width, frame.height, anew);
  memory_->copies.Begin();
  memory_->Split(frame);
  for (const Piece& piece : memory_->pieces) tiles.Add(piece);
  const std::uint32_t ground = ToPixel(frame.background);
  tiles.FindChanges(ground);

  const Surface to{target, stride};
  auto paint = [&](int number) {
    const Tiles::Run& run = tiles.runs[static_cast<std::size_t>(number)];
    const auto& pieces = tiles.pieces[static_cast<std::size_t>(run.row)];
    const PixelRect& part = run.part;
    if (!run.hidden) {
      for (int y = part.top; y < part.bottom; y++) {
        std::fill_n(to.At(part.left, y), part.right - part.left, ground);
      }
    }
    for (auto piece = pieces.begin() + run.first; piece != pieces.end(); ++piece) {
      if ((*piece)->seen.Intersect(part).IsEmpty()) continue;
      (*piece)->copied ? PaintCopy(to, **piece, part) : PaintShape(to, **piece, part);
    }
  };
  // Alone, or if there is much to do on several cores.
  constexpr int kMuch = 500'000;  // pixels of shapes, about 2 ms
  int shaped = 0;
  for (const Tiles::Run& run : tiles.runs) {
    const auto& pieces = tiles.pieces[static_cast<std::size_t>(run.row)];
    for (auto piece = pieces.begin() + run.first; piece != pieces.end(); ++piece) {
      const PixelRect seen = (*piece)->seen.Intersect(run.part);
      if ((*piece)->copied || seen.IsEmpty()) continue;
      shaped += (seen.right - seen.left) * (seen.bottom - seen.top);
    }
  }
  const int runs = static_cast<int>(tiles.runs.size());
  if (shaped < kMuch) {
    for (int run = 0; run < runs; run++) paint(run);
  } else {
    Crew::Get().Share(runs, paint);
  }
  memory_->copies.End();

  std::vector<PixelRect> changed;
  for (const Tiles::Run& run : tiles.runs) changed.push_back(run.part);
  return changed;
}
