#pragma once
// The SVG texts of the art folders, put together from their pieces.
//
// A picture is a file `name.svg` in its atlas's folder, or an entry of the folder's atlas.json:
//   "05": {"piece": "symbol", "glyph": "🐺", "glow": "gold"}
// The piece is assets/art/pieces/symbol.svg; each {glyph} in it becomes the value given here, or
// the piece's own default, an attribute data-glyph of its <svg>. An entry "*" holds values for all.
// {width/2-30} is reckoned, from left to right. One entry may make several pictures, and deal
// values out among them, from the end: "03,04,05": {"piece": "low/letter", "text": "Q|K|A"}.
// assets/art/variants.json makes more pictures by the end of their name: {" BLUR": {"piece":
// "blur"}}; that piece gets the whole picture as {picture}, its size as {width} and {height}.
//
// Every picture may use what assets/art/shared.svg defines. <emoji glyph="🐺" cx="" cy="" size=""/>
// places a colour picture of a letter around a point, <lettering/> words (Lettering.h).
// data-border="left bottom right top" makes a nine-slice. Shadows and light may reach beyond the
// picture's width and height by its data-bleed; layouts don't see that. Soft lights need fewer
// pixels than they cover: data-detail="0.25" is a quarter each way.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/draw/Pixels.h"
#include "runtime/math/Geometry.h"

struct ArtSource {
  std::string svg;
  Vec2 size;  // without the bleed
  Rect border;
  float bleed = 0, detail = 1;
  Vec2 WholeSize() const { return size + Vec2{2 * bleed, 2 * bleed}; }

  // `atlas` is the folder, "ui". An empty text when there is no such picture.
  static ArtSource Read(const std::string& atlas, const std::string& sprite);
  static bool Exists(const std::string& atlas, const std::string& sprite);
  static bool AtlasExists(const std::string& atlas);
  static std::vector<std::string> Names(const std::string& atlas);

  // Sums up all that a drawing depends on.
  std::uint64_t Hash(int width, int height) const;
  // Safe on any thread. Empty when the text is broken; `error` says why.
  Pixels Draw(int width, int height, std::string* error) const;
};
