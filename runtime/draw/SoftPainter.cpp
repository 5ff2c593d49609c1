/*
 * Turns a draw list into pixels in stages. Split makes pieces in drawing order, Tiles compares
 * their sums with those of the last frame, and the pieces are listed by horizontal band. Each band
 * is then painted from the ground upwards, on this thread or shared among a crew. Memory lives on
 * between calls because copies, cover maps and tile sums are of use only across frames.
 */
#include "runtime/draw/SoftPainter.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>

#include "runtime/draw/Crew.h"
#include "runtime/draw/ScaledCopies.h"
#include "runtime/draw/SoftPiece.h"
#include "runtime/draw/Tiles.h"

namespace {

// Whether two triangles, a b c and a c d, are the halves of one parallelogram of one colour. All
// particles are, and painted as one they cost half.
bool AreHalves(const DrawList::Corner* corner) {
  // The six corners come as a b c, a c d, so the fourth corner of the parallelogram is the last of
  // them.
  const DrawList::Corner &a = corner[0], &b = corner[1], &c = corner[2], &d = corner[5];
  auto isSame = [](const DrawList::Corner& one, const DrawList::Corner& other) {
    return one.x == other.x && one.y == other.y && one.u == other.u && one.v == other.v;
  };
  if (!isSame(a, corner[3]) || !isSame(c, corner[4])) return false;
  // In a parallelogram both diagonals have the same middle, so a + c equals b + d: for (0,0)
  // (10,0) (12,5) (2,5) both sums are (12,5). The picture's coordinates must agree too, since the
  // brush works them out from the first three corners alone.
  constexpr float kHair = 1e-3f;
  auto areOne = [](float one, float other) { return std::abs(one - other) < kHair; };
  return areOne(a.x + c.x, b.x + d.x) && areOne(a.y + c.y, b.y + d.y) &&
         areOne(a.u + c.u, b.u + d.u) && areOne(a.v + c.v, b.v + d.v) &&
         std::ranges::all_of(std::span(corner, 6),
                             [&](const auto& each) { return ToPixel(each) == ToPixel(a); });
}

}  // namespace

struct SoftPainter::Memory {
  ScaledCopies copies;
  CoverMaps maps;
  std::vector<SoftPiece> pieces;  // of the frame, from the lowest
  Tiles tiles;
  std::vector<std::vector<int>> bands;  // of the window, with the pieces that they show

  void Split(const DrawList& frame, const PixelRect& window);
  void FindCopy(SoftPiece& piece, const PixelRect& window);
};

// Turns an upright rectangle into a plain copy, if there is one at its size.
void SoftPainter::Memory::FindCopy(SoftPiece& piece, const PixelRect& window) {
  const Image& image = *piece.command->image;
  // A picture of one pixel is a plain colour. It stays a shape, whose rows are filled without
  // sampling.
  if (image.pixels.data.size() == 1) return;
  const float width = static_cast<float>(image.pixels.width);
  const float height = static_cast<float>(image.pixels.height);
  const DrawList::Corner &a = piece.corners[0], &b = piece.corners[2];
  const PixelRect area{FirstPixel(a.x), FirstPixel(a.y), FirstPixel(b.x), FirstPixel(b.y)};
  const PixelRect part{FirstPixel(a.u * width), FirstPixel(a.v * height), FirstPixel(b.u * width),
                       FirstPixel(b.v * height)};
  if (part.IsEmpty() || area.IsEmpty()) return;  // mirrored, or nothing
  const bool isAsItIs = part.Width() == area.Width() && part.Height() == area.Height();
  if (isAsItIs) {
    // Anything more than twice as wide or high as the window stays a shape, since most of a copy
    // would lie outside.
    piece.copied = &image;
  } else if (area.Width() <= 2 * window.right && area.Height() <= 2 * window.bottom) {
    piece.copied = copies.Find(image, part, area.Width(), area.Height(), {b.x - a.x, b.y - a.y});
  }
  if (!piece.copied) return;
  piece.seen = area;
  // Added to a place in the window, the offset gives the place in the picture. With the area at
  // 100 and the part at 20 it is -80, so pixel 100 reads column 20; a scaled copy starts at column
  // 0, which gives -100.
  piece.offsetX = (isAsItIs ? part.left : 0) - area.left;
  piece.offsetY = (isAsItIs ? part.top : 0) - area.top;
}

void SoftPainter::Memory::Split(const DrawList& frame, const PixelRect& window) {
  pieces.clear();
  auto add = [&](SoftPiece& piece) {
    if (piece.Finish(window, maps)) pieces.push_back(piece);
  };
  for (const DrawList::Command& command : frame.commands) {
    const DrawList::Corner* corner = &frame.corners[command.first];
    // It points into the frame, so the frame has to stay as it is until the painting is done.
    SoftPiece piece{.command = &command};
    switch (command.shape) {
      case DrawList::Shape::Triangles:
        // Corners left over at the end that don't make a whole triangle are passed over.
        for (std::uint32_t i = 0; i + 3 <= command.count; i += 3) {
          piece.count = 3;
          std::copy_n(corner + i, 3, piece.corners.begin());
          if (i + 6 <= command.count && AreHalves(corner + i)) {
            // This steps over the second half, so that `i + 2` is now its last corner, d.
            i += 3;
            piece.corners[3] = corner[i + 2];
            piece.count = 4;
          }
          add(piece);
        }
        break;
      case DrawList::Shape::Quad:
        piece.count = 4;
        std::copy_n(corner, 4, piece.corners.begin());
        add(piece);
        break;
      case DrawList::Shape::Rect: {
        const DrawList::Corner &a = corner[0], &b = corner[1];
        piece.count = 4;
        // From two opposite corners to four, in order around the outline, as MeasureShape joins
        // each corner to the next.
        piece.corners = {a, a, b, a};
        piece.corners[1].x = b.x, piece.corners[1].u = b.u;
        piece.corners[3].y = b.y, piece.corners[3].v = b.v;
        FindCopy(piece, window);
        add(piece);
        break;
      }
    }
  }
}

SoftPainter::SoftPainter() : memory_(std::make_unique<Memory>()) {}
SoftPainter::~SoftPainter() = default;

std::vector<PixelRect> SoftPainter::Paint(const DrawList& frame, std::uint32_t* target, int stride,
                                          bool anew) {
  const PixelRect window{0, 0, frame.width, frame.height};
  const std::uint32_t ground = ToPixel(frame.background);
  const std::vector<SoftPiece>& pieces = memory_->pieces;
  Tiles& tiles = memory_->tiles;
  // The order matters: Split asks for copies, which count by frame, and Tiles needs the sums that
  // Finish gives the pieces.
  memory_->copies.BeginFrame();
  memory_->Split(frame, window);
  tiles.Find(pieces, ground, window, anew);

  // From the lowest piece to the highest, in bands that stay in the processor's cache.
  constexpr int kBand = 4 * Tiles::kSide;
  std::vector<std::vector<int>>& bands = memory_->bands;
  // Rounded up: 200 rows make 4 bands of 64. A band is a whole number of tiles high because Each
  // answers with whole tiles; otherwise two bands would paint the same one.
  bands.resize(static_cast<std::size_t>((frame.height + kBand - 1) / kBand));
  for (std::vector<int>& band : bands) band.clear();
  for (int i = 0; i < static_cast<int>(pieces.size()); i++) {
    const PixelRect& seen = pieces[static_cast<std::size_t>(i)].seen;
    // A piece on rows 60 to 130 goes into bands 0, 1 and 2. As the numbers are added in rising
    // order, each band keeps the order of drawing.
    for (int band = seen.top / kBand; band * kBand < seen.bottom; band++) {
      bands[static_cast<std::size_t>(band)].push_back(i);
    }
  }
  const Surface to{target, stride};
  // Each call writes only to the rows of its own band and otherwise reads what is shared, so bands
  // can be painted at the same time.
  auto paint = [&](int number) {
    const PixelRect band = window.Intersect({0, number * kBand, frame.width, (number + 1) * kBand});
    // The ground is painted only in changed tiles that no opaque piece fills.
    tiles.Each(band, Tiles::kGround, [&](const PixelRect& part) {
      for (int y = part.top; y < part.bottom; y++) {
        std::fill_n(to.At(part.left, y), part.Width(), ground);
      }
    });
    for (const int i : bands[static_cast<std::size_t>(number)]) {
      const SoftPiece& piece = pieces[static_cast<std::size_t>(i)];
      std::optional<SoftBrush> brush;
      tiles.Each(piece.seen.Intersect(band), i, [&](const PixelRect& part) {
        // The brush is made at the first part that needs paint, so a piece that is hidden or
        // unchanged in this band isn't measured.
        if (!brush) brush.emplace(piece);
        brush->Paint(to, part);
      });
    }
  };
  // Alone, or if there is much to do on several cores.
  constexpr int kMuch = 500'000 / (Tiles::kSide * Tiles::kSide);  // about 2 ms
  const int count = static_cast<int>(bands.size());
  // The limit is 500,000 / 256, or 1953 tiles of shapes. Copies aren't counted.
  if (tiles.ShapesToPaint() < kMuch) {
    for (int band = 0; band < count; band++) paint(band);
  } else {
    Crew::Get().Share(count, paint);
  }
  // Only now, as the pieces point to copies and maps while they are painted.
  memory_->copies.EndFrame();
  memory_->maps.EndFrame();

  std::vector<PixelRect> changed;
  // kTop is at least as high as any tile's lowest piece, so every changed tile is answered, with
  // neighbours in a row joined into one rectangle.
  tiles.Each(window, Tiles::kTop, [&](const PixelRect& part) { changed.push_back(part); });
  return changed;
}
