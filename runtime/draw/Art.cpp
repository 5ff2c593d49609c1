#include "runtime/draw/Art.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/draw/ArtStore.h"

namespace {

constexpr int kSteadyFrames = 8;    // then a size is worth drawing anew
constexpr int kPulsingFrames = 30;  // without a steady size
constexpr int kBriefFrames = 10;    // about as long as a window fades in
constexpr int kForgetAfter = 3600;  // frames
constexpr int kInUseFor = 60;       // frames; what is younger is kept whatever the budget says
constexpr float kMostForgotten = 16 << 20;  // bytes at once: giving them back takes its time
constexpr float kMostArtBytes = 64 << 20;   // for the reference screen; more for more pixels

}  // namespace

Art::Store& Art::All() {
  static Store store;
  return store;
}

Art::Entry* Art::Get(Picture picture) {
  Store& store = All();
  std::uint32_t place = picture.id_ % Store::kPlaces;
  Entry* entry =
      place == 0 || place > store.entries.size() ? nullptr : store.entries[place - 1].get();
  return entry && entry->id == picture.id_ ? entry : nullptr;
}

Art::Entry* Art::Resolved(Picture picture) {
  Entry* entry = Get(picture);
  if (!entry || !entry->atlas) return entry;
  const Atlas* shown = entry->atlas->Shown();
  if (shown == entry->atlas) return entry;
  if (entry->shownAtlas != shown) {
    entry->shownAtlas = shown;
    entry->shown =
        ArtSource::Exists(shown->name_, entry->sprite) ? Get(Find(*shown, entry->sprite)) : entry;
  }
  return entry->shown;
}

Picture Art::Find(const Atlas& atlas, std::string_view sprite) {
  Store& store = All();
  std::string name = Str(atlas.name_, "/", sprite);
  auto known = store.names.find(name);
  if (known != store.names.end()) return known->second;
  Entry entry;
  entry.name = name;
  entry.sprite = sprite;
  entry.atlas = &atlas;
  entry.source = ArtSource::Read(atlas.name_, entry.sprite);
  // A sprite that only the stand-in has still gets a place of its own.
  if (entry.source.svg.empty() && !atlas.Has(sprite)) {
    Log::WarnOnce(Str("No picture \"", name, "\""));
    return {};
  }
  return store.names[name] = store.Add(std::move(entry));
}

void Art::PrepareLater(const std::vector<std::string>& names) {
  Store& store = All();
  if (!store.isWatched) return;
  auto start = [&](Picture picture) {
    Entry* entry = Resolved(picture);
    if (!entry) return;
    const float enough = store.Limit(*entry, store.Quick(*entry));
    if (!entry->Reaches(enough)) store.Start(*entry, store.Usual(*entry));
  };
  for (const std::string& name : names) {
    std::size_t star = name.find("/*");
    const Atlas* atlas = Atlas::Find(name.substr(0, star));
    if (!atlas) {
      start(Picture::Find(name));
      continue;
    }
    std::string variant = star == name.npos ? "" : name.substr(star + 2);
    for (const std::string& sprite : atlas->Names()) start(atlas->Get(sprite + variant));
  }
}

void Art::Prepare(const std::vector<std::string>& names) {
  PrepareLater(names);
  Store& store = All();
  {
    std::unique_lock guard(store.lock);
    store.finished.wait(
        guard, [&] { return store.jobs.empty() && store.sharper.empty() && store.running == 0; });
  }
  store.TakeDone();
}

int Art::Waiting() {
  Store& store = All();
  std::lock_guard guard(store.lock);
  return static_cast<int>(store.jobs.size()) + store.running - store.sharpening;
}

int Art::Drawing() {
  Store& store = All();
  std::lock_guard guard(store.lock);
  return static_cast<int>(store.jobs.size() + store.sharper.size()) + store.running;
}

void Art::ShowLate(bool late) { All().late = late; }
void Art::WaitAtMost(std::chrono::milliseconds time) { All().frameWaits = time; }
void Art::ShowLateBriefly() { All().lateUntil = All().frame + kBriefFrames; }

void Art::BeginFrame(float scale, Vec2 window) {
  Store& store = All();
  store.window = window;
  store.isWatched = true;
  store.patience = store.frameWaits;
  if (scale > 0) store.scale = scale;
  store.discarded.clear();
}

float Art::Scale() { return All().scale; }

Art::Shown Art::Show(Picture picture, float scale, Patience patience) {
  Entry* entry = Resolved(picture);
  Store& store = All();
  if (!entry || scale <= 0) return {};
  if (entry->lastFrame != store.frame) {
    entry->frameBefore = std::exchange(entry->lastFrame, store.frame);
  }
  auto show = [&](Entry::Level& level) {
    level.lastFrame = store.frame;
    const ArtSource& source = entry->source;
    Vec2 whole = source.WholeSize();
    return Shown{level.image.get(),
                 level.scale,
                 {source.bleed / whole.x, source.bleed / whole.y, source.size.x / whole.x,
                  source.size.y / whole.y}};
  };
  if (entry->source.svg.empty()) {
    return entry->levels.empty() ? Shown() : show(entry->levels.front());
  }
  float usual = store.Usual(*entry);
  scale *= entry->source.detail;
  if (Entry::IsSame(scale, usual)) scale = usual;
  scale = store.Limit(*entry, scale);
  if (Entry::Level* level = entry->FindLevel(scale)) return show(*level);
  if (patience == Patience::ForExact) return show(*store.DrawNow(*entry, scale, scale));
  if (entry->levels.empty() && patience == Patience::ForAny) {
    return show(*store.DrawNow(*entry, usual, store.Quick(*entry)));
  }
  if (entry->levels.empty()) {
    if (store.late || store.frame < store.lateUntil) entry->comesLate = true;
    store.Start(*entry, usual);
    store.Hurry(*entry);
    if (!entry->comesLate && store.Await(*entry)) return show(entry->levels.front());
    entry->comesLate = true;  // no further frame waits for it
    return {};
  }

  store.AskFor(*entry, scale, kSteadyFrames);
  // What pulses has no steady size of its own, and gets the usual one.
  const float whole = store.Limit(*entry, usual);
  if (!entry->Reaches(std::min(scale, whole))) store.AskFor(*entry, whole, kPulsingFrames);

  // Until then the nearest that is no smaller, or the largest.
  Entry::Level* best = nullptr;
  for (Entry::Level& level : entry->levels) {
    if (!best || (best->scale < scale ? level.scale > best->scale
                                      : level.scale >= scale && level.scale < best->scale)) {
      best = &level;
    }
  }
  while (best->scale > 2 * scale &&
         std::max(best->image->pixels.width, best->image->pixels.height) > 4) {
    entry->levels.push_back(
        {best->scale / 2, std::make_unique<Image>(best->image->pixels.Halved()), store.frame});
    best = &entry->levels.back();
  }
  return show(*best);
}

void Art::Store::AskFor(Entry& entry, float scale, int steadyFrames) {
  auto want = std::ranges::find_if(
      entry.wants, [&](const Entry::Want& w) { return Entry::IsSame(w.scale, scale); });
  if (want == entry.wants.end()) {
    std::erase_if(entry.wants, [&](const auto& w) { return w.lastFrame < entry.frameBefore; });
    entry.wants.push_back({scale, frame, 1});
  } else if (want->lastFrame != frame) {
    want->frames = want->lastFrame == entry.frameBefore ? want->frames + 1 : 1;
    want->lastFrame = frame;
    if (want->frames >= steadyFrames && entry.drawing == 0) Start(entry, scale);
  }
}

void Art::EndFrame() {
  Store& store = All();
  store.TakeDone();
  store.frame++;
  if (store.frame % 16 == 0) store.Forget();
}

// What wasn't shown for a minute goes; and more, the oldest first, while the budget is exceeded.
void Art::Store::Forget() {
  std::map<int, float, std::greater<>> bytesByFrame;
  for (const auto& entry : entries) {
    if (entry->source.svg.empty()) continue;  // can't be drawn again
    for (const Entry::Level& level : entry->levels) {
      bytesByFrame[level.lastFrame] += 4.f * static_cast<float>(level.image->pixels.data.size());
    }
  }
  int oldest = frame - kForgetAfter;
  float room = kMostArtBytes * std::clamp(scale * scale, 0.6f, 1.5f);
  for (const auto& [shown, bytes] : bytesByFrame) {
    if ((room -= bytes) >= 0) continue;
    oldest = std::clamp(shown + 1, oldest, frame - kInUseFor);
    break;
  }
  float most = kMostForgotten;
  for (auto& entry : entries) {
    if (entry->source.svg.empty()) continue;
    std::erase_if(entry->levels, [&](const auto& level) {
      if (level.lastFrame >= oldest || most <= 0) return false;
      most -= 4.f * static_cast<float>(level.image->pixels.data.size());
      return true;
    });
  }
}
