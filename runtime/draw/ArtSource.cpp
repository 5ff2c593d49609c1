/*
 * Turns the name of a picture into one finished SVG text, and that text into pixels with librsvg
 * and cairo. Read takes an atlas entry or a file, or else a variant, whose piece is filled with
 * the text of the picture it is based on; then it reads the measures from the root element. It
 * also loads the shared definitions, so Hash and Draw need nothing more from the art folders. Draw
 * parses its own copy of the text, replaces what librsvg doesn't know, adds the shared definitions
 * and renders tile after tile into one buffer.
 */
#include "runtime/draw/ArtSource.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <memory>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "core/Json.h"
#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Cache.h"
#include "runtime/Resources.h"
#include "runtime/draw/DrawList.h"
#include "runtime/draw/Emoji.h"
#include "runtime/draw/Font.h"
#include "runtime/draw/Lettering.h"

namespace {

constexpr int kPipeline = 2;  // raised when the same text would be drawn otherwise

// A layer is as large as what is drawn at once. So large pictures are drawn in tiles: fresh pages
// for whole layers would take most of their time, and hundreds of megabytes.
constexpr int kTile = 1024;  // pixels each way
// Draw multiplies this by its scale. An effect that reaches further than this would show seams
// where tiles meet.
constexpr int kReach = 48;   // units: tiles overlap as far as blurs and shadows reach

// Not every folder has each file, so a missing one is no fault here.
std::string ReadArt(const std::string& below) {
  auto path = Resources::FindFile("art/" + below);
  return path ? Resources::ReadText("art/" + below).value_or("") : "";
}

// The empty value is static because callers keep references and pointers into what they get here.
const Json& ReadJson(const std::string& below) {
  static const Json none;
  return Resources::FindFile("art/" + below) ? Resources::ReadJson("art/" + below) : none;
}

// Read once and never deleted, so the reference stays good even for a thread that still draws
// while statics are destroyed.
const std::string& Shared() {
  static const std::string* text = new std::string(ReadArt("shared.svg"));
  return *text;
}

// Enough for text between tags and for attributes in double quotes, the places where dealt values
// end up. Whole pictures given as {picture} don't pass through here, or their tags would turn into
// text.
std::string Escape(std::string_view text) {
  std::string out;
  for (char c : text) {
    if (c == '&') {
      out += "&amp;";
    } else if (c == '<') {
      out += "&lt;";
    } else if (c == '"') {
      out += "&quot;";
    } else {
      out += c;
    }
  }
  return out;
}

using Values = std::map<std::string, std::string>;

// "width/2-30", from left to right. None when it is no such sum.
std::optional<float> Reckon(std::string_view sum, const Values& values) {
  // Splitting at the last sign leaves all before it to be reckoned first, so no sign binds tighter
  // than another: "2+3*4" is 20, and "width/2-30" with a width of 200 is 70.
  std::size_t sign = sum.find_last_of("+-*/");
  std::string last(sign == sum.npos ? sum : sum.substr(sign + 1));
  auto named = values.find(last);
  std::optional<float> right = ParseFloat(named == values.end() ? last : named->second);
  if (sign == sum.npos || !right) return right;
  std::optional<float> left = Reckon(sum.substr(0, sign), values);
  if (!left) return {};
  if (sum[sign] == '+') return *left + *right;
  if (sum[sign] == '-') return *left - *right;
  return sum[sign] == '*' ? *left * *right : *left / *right;
}

// Of "a|b|c", the last picture of an entry gets c, the one before it b, and all others a.
std::string Deal(std::string_view choices, std::size_t fromEnd) {
  std::vector<std::string_view> all = Split(choices, '|');
  // For "Q|K|A", 0 from the end gives A, 1 gives K, and 2 or more give Q. So a single choice
  // serves all pictures of an entry.
  return all.empty() ? "" : Escape(all[all.size() - 1 - std::min(fromEnd, all.size() - 1)]);
}

// One pass from left to right. What it puts in isn't searched again here; FillPiece repeats the
// pass for values that contain places themselves.
std::string PutValues(const std::string& piece, const Values& values) {
  std::string out;
  std::size_t at = 0;
  while (at < piece.size()) {
    std::size_t open = piece.find('{', at), close = piece.find('}', open);
    if (close == piece.npos) break;
    std::string name = piece.substr(open + 1, close - open - 1);
    auto value = values.find(name);
    out.append(piece, at, open - at);
    if (value != values.end()) {
      out += value->second;
      at = close + 1;
    } else if (std::optional<float> number = Reckon(name, values)) {
      out += Str(*number);
      at = close + 1;
    } else {
      // Neither a value nor a sum: the brace stays as text and the search goes on right behind it.
      // So the braces of a style sheet survive, and in "{a{width}}" the inner place is still
      // filled.
      out += '{';
      at = open + 1;
    }
  }
  return out.append(piece, at);
}

// Overwrites what is there, so the values added last win.
void Add(Values& values, const Json& json, std::size_t fromEnd = 0) {
  for (const auto& [key, value] : json.Entries()) values[key] = Deal(value.AsText(), fromEnd);
}

// The text of a piece with its places filled. Defaults may themselves use other values.
std::string FillPiece(const std::string& name, Values values, std::size_t fromEnd = 0) {
  std::string piece = ReadArt(Str("pieces/", name, ".svg"));
  if (piece.empty()) {
    Log::WarnOnce(Str("No piece of art \"", name, "\""));
    return {};
  }
  pugi::xml_document document;
  document.load_string(piece.c_str());
  for (const auto& attribute : document.document_element().attributes()) {
    std::string_view key = attribute.name();
    if (key.starts_with("data-")) {
      // Keeps a value that the caller has given; the piece's own default only fills a gap.
      values.try_emplace(std::string(key.substr(5)), Deal(attribute.value(), fromEnd));
    }
  }
  // A default such as "{width/2}" is put in by the first pass and reckoned by the second. The
  // limit ends this for values that name themselves, which would otherwise grow or repeat forever.
  for (int depth = 0; depth < 3; depth++) {
    std::string filled = PutValues(piece, values);
    if (filled == piece) break;
    piece = std::move(filled);
  }
  return piece;
}

// The first ending that fits wins, in the order of the entries. The name must be longer than the
// ending, so that something is left to name the base picture.
const std::pair<std::string, Json>* FindVariant(const std::string& sprite) {
  for (const auto& variant : ReadJson("variants.json").Entries()) {
    if (sprite.size() > variant.first.size() && sprite.ends_with(variant.first)) return &variant;
  }
  return nullptr;
}

struct AtlasEntry {
  const Json* values = nullptr;
  std::size_t fromEnd = 0;  // among the names of its key, "02,03,04"
};

AtlasEntry FindEntry(const Json& entries, const std::string& sprite) {
  // A key of its own goes before any list that also contains the name.
  if (const Json* own = entries.Find(sprite)) return {own};
  for (const auto& [key, values] : entries.Entries()) {
    if (key.find(',') == key.npos) continue;
    std::vector<std::string_view> names = Split(key, ',');
    // Searching backwards gives the distance from the end that Deal needs: in "03,04,05", "04" is
    // found at 1.
    auto found = std::find(names.rbegin(), names.rend(), sprite);
    if (found != names.rend()) return {&values, static_cast<std::size_t>(found - names.rbegin())};
  }
  return {};
}

bool StandsAlone(const std::string& atlas, const std::string& sprite) {
  // "*" holds values for the others and is no picture itself.
  if (sprite.empty() || sprite == "*" || sprite.find('/') != sprite.npos) return false;
  return FindEntry(ReadJson(atlas + "/atlas.json"), sprite).values ||
         Resources::FindFile(Str("art/", atlas, "/", sprite, ".svg"));
}

std::string ReadText(const std::string& atlas, const std::string& sprite) {
  const Json& entries = ReadJson(atlas + "/atlas.json");
  // An entry goes before a file of the same name.
  if (auto [entry, fromEnd] = FindEntry(entries, sprite); entry) {
    Values values;
    // The common values come first, so that the entry's own replace them.
    Add(values, entries["*"], fromEnd);
    Add(values, *entry, fromEnd);
    return FillPiece(values["piece"], values, fromEnd);
  }
  return ReadArt(Str(atlas, "/", sprite, ".svg"));
}

Vec2 ReadSize(const pugi::xml_node& svg) {
  return {svg.attribute("width").as_float(100), svg.attribute("height").as_float(100)};
}

cairo_status_t Collect(void* out, const unsigned char* bytes, unsigned count) {
  static_cast<std::string*>(out)->append(reinterpret_cast<const char*>(bytes), count);
  return CAIRO_STATUS_SUCCESS;
}

using Surface = std::unique_ptr<cairo_surface_t, void (*)(cairo_surface_t*)>;

// The surface borrows the memory of the pixels instead of copying it, so they must outlive it. The
// PNG is gathered in memory, and the link holds the whole picture, so that librsvg has no file to
// load.
std::string ToDataLink(Pixels& pixels) {
  Surface surface(cairo_image_surface_create_for_data(
                      reinterpret_cast<unsigned char*>(pixels.data.data()), CAIRO_FORMAT_ARGB32,
                      pixels.width, pixels.height, pixels.width * 4),
                  cairo_surface_destroy);
  std::string png;
  cairo_surface_write_to_png_stream(surface.get(), Collect, &png);
  std::unique_ptr<char, void (*)(void*)> base64(
      g_base64_encode(reinterpret_cast<const guchar*>(png.data()), png.size()), g_free);
  return Str("data:image/png;base64,", base64.get());
}

void SetLettering(pugi::xml_node node) {
  Lettering words{.text = node.attribute("text").value(), .font = node.attribute("font").value()};
  std::istringstream(node.attribute("box").value()) >> words.corner.x >> words.corner.y >>
      words.size.x >> words.size.y;
  // Here and below, an attribute that is missing leaves the default of Lettering.
  words.lines = node.attribute("lines").as_int(words.lines);
  for (auto [name, value] : {std::pair{"stretch", &words.stretch},
                             {"leading", &words.leading},
                             {"spacing", &words.spacing},
                             {"arch", &words.arch},
                             {"flare", &words.flare},
                             {"slant", &words.slant},
                             {"rise", &words.rise}}) {
    *value = node.attribute(name).as_float(*value);
  }
  // The element becomes a group in its old place, so its fill, stroke or transform now apply to
  // the outlines inside.
  node.set_name("g");
  for (const std::string& path : words.Paths()) {
    node.append_child("path").append_attribute("d") = path.c_str();
  }
}

// Climbs until an element has the attribute. Past the root it returns an empty one, and the
// caller's default holds.
pugi::xml_attribute Inherited(pugi::xml_node node, const char* name) {
  while (node && !node.attribute(name)) node = node.parent();
  return node.attribute(name);
}

// Whatever has an opacity is drawn on a layer as large as the whole picture, each star of a sky on
// one of its own. A shape with only a fill or only a stroke looks the same in a thinner paint.
void ThinPaint(pugi::xml_node shape) {
  constexpr std::string_view kShapes[] = {"circle",  "ellipse",  "line", "path",
                                          "polygon", "polyline", "rect"};
  pugi::xml_attribute opacity = shape.attribute("opacity");
  if (!opacity || shape.attribute("filter") || !std::ranges::count(kShapes, shape.name())) return;
  // The defaults are those of SVG: without any attribute a shape is filled but has no stroke.
  bool filled = std::string_view(Inherited(shape, "fill").value()) != "none";
  bool stroked = std::string_view(Inherited(shape, "stroke").as_string("none")) != "none";
  // With both, the fill would shine through the inner half of a stroke that lies on it, so such a
  // shape keeps its layer.
  if (filled && stroked) return;
  for (const char* paint : {"fill-opacity", "stroke-opacity"}) {
    // A paint set on the shape hides the inherited one, so that has to be multiplied in: 0.5 from
    // a group and an opacity of 0.4 give 0.2.
    float thinner = Inherited(shape, paint).as_float(1) * opacity.as_float(1);
    shape.remove_attribute(paint);
    shape.append_attribute(paint) = thinner;
  }
  shape.remove_attribute(opacity);
}

// Colour letters become pictures as large as they will show, and lettering its outlines.
void Complete(pugi::xml_node node, float scale) {
  for (pugi::xml_node child = node.first_child(); child;) {
    // Taken first, since the child may be removed below.
    pugi::xml_node next = child.next_sibling();
    // A picture inside another keeps what reaches beyond its edges.
    if (std::string_view(child.name()) == "svg") child.append_attribute("overflow") = "visible";
    if (std::string_view(child.name()) == "emoji") {
      float size = child.attribute("size").as_float(100);
      // A size of 100 units at a scale of 1.5 asks for 150 pixels. The limits keep a tiny letter
      // from vanishing and a huge one from filling the memory.
      int pixels = std::clamp(static_cast<int>(std::lround(size * scale)), 1, 2048);
      std::string glyph = child.attribute("glyph").value();
      Pixels picture = Emoji::Draw(glyph, pixels);
      child.set_name("image");
      // cx and cy are the middle, while an image is placed by its corner. Without them the letter
      // starts at 0.
      child.append_attribute("x") = child.attribute("cx").as_float(size / 2) - size / 2;
      child.append_attribute("y") = child.attribute("cy").as_float(size / 2) - size / 2;
      child.append_attribute("width") = size;
      child.append_attribute("height") = size;
      for (const char* own : {"glyph", "size", "cx", "cy"}) child.remove_attribute(own);
      if (picture) {
        child.append_attribute("href") = ToDataLink(picture).c_str();
      } else {
        Log::WarnOnce(Str("The emoji font has no \"", glyph, "\""));
        node.remove_child(child);
      }
    } else if (std::string_view(child.name()) == "lettering") {
      SetLettering(child);
    } else {
      // Only the element itself is thinned; a group keeps its opacity, because its children may
      // overlap.
      ThinPaint(child);
      Complete(child, scale);
    }
    child = next;
  }
}

// Draws the whole document into `area` of the surface, which may reach beyond the surface's edges;
// cairo cuts that off. `error` may be null and is set only on failure.
bool Render(const std::string& svg, const RsvgRectangle& area, cairo_surface_t* surface,
            std::string* error) {
  GError* problem = nullptr;
  std::unique_ptr<RsvgHandle, void (*)(void*)> handle(
      rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &problem),
      g_object_unref);
  bool drawn = false;
  if (handle) {
    std::unique_ptr<cairo_t, void (*)(cairo_t*)> cairo(cairo_create(surface), cairo_destroy);
    drawn = rsvg_handle_render_document(handle.get(), cairo.get(), &area, &problem);
    // The pixels are read straight from memory afterwards, so cairo must have written all of them.
    cairo_surface_flush(surface);
  }
  if (!drawn && error) *error = problem ? problem->message : "not drawn";
  if (problem) g_error_free(problem);
  return drawn;
}

}  // namespace

bool ArtSource::AtlasExists(const std::string& atlas) {
  return !atlas.empty() && !Names(atlas).empty();
}

bool ArtSource::Exists(const std::string& atlas, const std::string& sprite) {
  if (StandsAlone(atlas, sprite)) return true;
  const auto* variant = FindVariant(sprite);
  // Cuts off one ending at a time, as Read does, so endings can be stacked.
  return variant && Exists(atlas, sprite.substr(0, sprite.size() - variant->first.size()));
}

std::vector<std::string> ArtSource::Names(const std::string& atlas) {
  // A set, because a name may have both an entry and a file; it also sorts them. Variants aren't
  // listed.
  std::set<std::string> names;
  for (const auto& [key, entry] : ReadJson(atlas + "/atlas.json").Entries()) {
    if (key == "*") continue;
    for (std::string_view name : Split(key, ',')) names.emplace(name);
  }
  for (std::string& name : Resources::List("art/" + atlas, ".svg")) {
    if (name.find('/') == name.npos) names.insert(std::move(name));
  }
  return {names.begin(), names.end()};
}

ArtSource ArtSource::Read(const std::string& atlas, const std::string& sprite) {
  Shared();  // workers only read it
  ArtSource source;
  if (StandsAlone(atlas, sprite)) {
    source.svg = ReadText(atlas, sprite);
  } else if (const auto* variant = FindVariant(sprite)) {
    ArtSource base = Read(atlas, sprite.substr(0, sprite.size() - variant->first.size()));
    // Without its base a variant would be an empty frame, so it counts as missing too.
    if (base.svg.empty()) return source;
    Values values{{"picture", base.svg},
                  {"width", Str(base.size.x)},
                  {"height", Str(base.size.y)},
                  {"bleed", Str(base.bleed)}};
    Add(values, variant->second);
    source.svg = FillPiece(values["piece"], values);
  }
  if (source.svg.empty()) return source;
  pugi::xml_document document;
  // Broken text gives an empty source, the same as a missing picture, after one warning.
  if (auto result = document.load_string(source.svg.c_str()); !result) {
    Log::WarnOnce(Str("art/", atlas, "/", sprite, ": ", result.description()));
    return {};
  }
  pugi::xml_node svg = document.document_element();
  source.size = ReadSize(svg);
  source.bleed = svg.attribute("data-bleed").as_float();
  source.detail = svg.attribute("data-detail").as_float(1);
  if (const char* border = svg.attribute("data-border").value(); *border) {
    if (auto read = TextForm<Rect>::Read(border)) source.border = *read;
  }
  return source;
}

std::uint64_t ArtSource::Hash(int width, int height) const {
  // The shared text counts for each picture, used or not: a change in it makes all of them be
  // drawn again.
  std::uint64_t hash = Cache::Hash(Shared(), Cache::Hash(svg, Font::Version()));
  return Cache::Hash(Str(width, " ", height, " ", kPipeline, " ", LIBRSVG_VERSION), hash);
}

Pixels ArtSource::Draw(int width, int height, std::string* error) const {
  pugi::xml_document document, shared;
  document.load_string(svg.c_str());
  pugi::xml_node root = document.document_element();
  // They describe the whole picture; each tile sets its own below.
  for (const char* own : {"viewBox", "width", "height"}) root.remove_attribute(own);
  const Vec2 whole = WholeSize();
  const float scale = static_cast<float>(height) / std::max(1.f, whole.y);
  // Width and height were rounded to pixels separately, so the proportions may be slightly off.
  // This stretches the picture to fill them instead of leaving a thin empty edge.
  root.append_attribute("preserveAspectRatio") = "none";
  if (!root.attribute("xmlns")) root.append_attribute("xmlns") = "http://www.w3.org/2000/svg";
  Complete(root, scale);
  if (shared.load_string(Shared().c_str())) {
    // Going from last to first while putting each in front keeps their order, and all of them come
    // before the picture's own elements.
    pugi::xml_node piece = shared.document_element().last_child();
    for (; piece; piece = piece.previous_sibling()) root.prepend_copy(piece);
  }
  pugi::xml_attribute box = root.append_attribute("viewBox");
  pugi::xml_attribute wide = root.append_attribute("width"), tall = root.append_attribute("height");

  Pixels pixels(width, height);
  const PixelRect all{0, 0, width, height};
  const int reach = static_cast<int>(std::lround(kReach * scale));
  // Up to 1024x1024 pixels a picture is a single tile. Beyond that, a tile and its overlap on both
  // sides fit into kTile: at a scale of 2 the reach is 96 and the side 832. At very large scales
  // the reach itself is the least side, or the step could fall to zero and the loops never end.
  const int side = width * height <= kTile * kTile ? std::max(width, height)
                                                   : std::max(reach, kTile - 2 * reach);
  for (int top = 0; top < height; top += side) {
    for (int left = 0; left < width; left += side) {
      const PixelRect tile = PixelRect{left, top, left + side, top + side}.Intersect(all);
      const PixelRect drawn =
          PixelRect{left - reach, top - reach, tile.right + reach, tile.bottom + reach}.Intersect(
              all);
      // From pixels back to units, with the corner moved out by the bleed. With 120 units on 240
      // pixels and a bleed of 10, a tile drawn from pixel 60 starts at 120 * 60 / 240 - 10 = 20.
      box = Str(whole.x * drawn.left / width - bleed, " ", whole.y * drawn.top / height - bleed,
                " ", whole.x * drawn.Width() / width, " ", whole.y * drawn.Height() / height)
                .c_str();
      wide = drawn.Width(), tall = drawn.Height();
      std::ostringstream text;
      document.save(text, "", pugi::format_raw);
      // A window into the full buffer: it starts at the tile's first pixel, but its rows are as
      // far apart as those of the whole picture. So the overlap falls outside and can't touch
      // neighbouring tiles.
      Surface surface(cairo_image_surface_create_for_data(
                          reinterpret_cast<unsigned char*>(pixels.Row(top) + left),
                          CAIRO_FORMAT_ARGB32, tile.Width(), tile.Height(), width * 4),
                      cairo_surface_destroy);
      // The offset is zero or negative, as the overlap begins left of and above the tile.
      const RsvgRectangle area{
          static_cast<double>(drawn.left - left), static_cast<double>(drawn.top - top),
          static_cast<double>(drawn.Width()), static_cast<double>(drawn.Height())};
      // One failed tile gives up the whole picture, so that no half-drawn one is returned.
      if (!Render(text.str(), area, surface.get(), error)) return {};
    }
  }
  return pixels;
}
