/*
 * Turns names, raw pixels and image files into small handles, each an id for an entry that Art
 * keeps. Those made from pixels or files end up in one FromPixels, which stores a single Image and
 * the size in which it shows; those found by name belong to an atlas. Update and Discard work on
 * the shared entry, not on the handle, and leave atlas art alone.
 */
#include "runtime/draw/Picture.h"

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/draw/ArtStore.h"

Picture Picture::Find(std::string_view name) {
  std::size_t slash = name.rfind('/');
  Atlas* atlas = slash == name.npos ? nullptr : Atlas::Find(name.substr(0, slash));
  if (atlas) return atlas->Get(name.substr(slash + 1));
  if (!name.empty()) Log::WarnOnce(Str("No picture \"", name, "\""));
  return {};
}

Picture Picture::Plain() {
  static const Picture plain = [] {
    Pixels white(1, 1);
    white.data[0] = 0xffffffff;
    return FromPixels(std::move(white), {1, 1});
  }();
  return plain;
}

Picture Picture::FromPixels(Pixels pixels, Vec2 size) {
  if (!pixels) return {};
  Art::Entry entry;
  entry.source.size = size;
  // The scale is how many pixels make one unit: 200 pixels shown 100 units wide give 2.
  float scale = size.x > 0 ? pixels.width / size.x : 1;
  entry.levels.push_back({scale, std::make_unique<Image>(std::move(pixels)), 0});
  return Art::All().Add(std::move(entry));
}

Picture Picture::FromPixels(int width, int height, const std::uint8_t* rgba) {
  if (width <= 0 || height <= 0) return {};
  return FromPixels(Pixels::FromRgba(width, height, rgba));
}

Picture Picture::FromPixels(Pixels pixels) {
  Vec2 size{static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  return FromPixels(std::move(pixels), size);
}

Picture Picture::FromFile(std::string_view path) {
  return FromPixels(Pixels::Load(std::string(path)));
}

void Picture::Update(Pixels pixels) {
  Art::Entry* entry = Art::Get(*this);
  if (!entry || entry->atlas || !pixels) return;
  Image& image = *entry->levels.front().image;
  image.pixels = std::move(pixels);
  image.opaque = image.pixels.IsOpaque();
  image.version++;
}

void Picture::Discard() {
  Art::Entry* entry = Art::Get(*this);
  // Callers of Plain share one picture, so discarding it through one handle would take it from the
  // others.
  if (entry && !entry->atlas && !entry->levels.empty() && *this != Plain()) {
    Art::All().discarded.push_back(std::move(entry->levels.front().image));
    *entry = {};
    // The place comes back under a higher id, so old copies of this handle don't equal the next
    // picture that lives there.
    std::uint32_t next = id_ + Art::Store::kPlaces;
    if (next > id_) Art::All().free.push_back(next);  // else the place has had its last
  }
  id_ = 0;
}

Vec2 Picture::Size() const {
  const Art::Entry* entry = Art::Resolved(*this);
  return entry ? entry->source.size : Vec2();
}

Rect Picture::Border() const {
  const Art::Entry* entry = Art::Resolved(*this);
  return entry ? entry->source.border : Rect();
}

std::string_view Picture::Name() const {
  const Art::Entry* entry = Art::Get(*this);
  return entry ? std::string_view(entry->name) : std::string_view();
}
