#include "runtime/draw/Art.h"

#include <algorithm>
#include <cmath>
#include <condition_variable>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/draw/ArtSource.h"

namespace {

constexpr int kSteadyFrames = 8;     // then a size is worth drawing anew
constexpr int kForgetAfter = 3600;   // frames
constexpr float kSame = 0.01f;       // scales that differ by less are one
constexpr int kLongestSide = 4096;   // pixels
constexpr std::uintmax_t kCacheSize = 768u << 20;

std::string UsualCacheFolder() {
  if (const char* cache = std::getenv("XDG_CACHE_HOME"); cache && *cache) {
    return Str(cache, "/skarnholt/art");
  }
  const char* home = std::getenv("HOME");
  return home && *home ? Str(home, "/.cache/skarnholt/art") : "";
}

bool IsSame(float a, float b) { return std::abs(a - b) <= kSame * b; }

// Lets go of the drawings that were made longest ago once there are too many.
void Tidy(const std::string& folder) {
  struct File {
    std::filesystem::file_time_type time;
    std::uintmax_t size;
    std::filesystem::path path;
  };
  std::vector<File> files;
  std::uintmax_t total = 0;
  std::error_code error;
  for (const auto& entry : std::filesystem::directory_iterator(folder, error)) {
    File file{entry.last_write_time(error), entry.file_size(error), entry.path()};
    if (error) continue;
    total += file.size;
    files.push_back(std::move(file));
  }
  if (total <= kCacheSize) return;
  std::sort(files.begin(), files.end(),
            [](const File& a, const File& b) { return a.time < b.time; });
  for (const File& file : files) {
    if (total <= kCacheSize / 2) break;
    if (std::filesystem::remove(file.path, error)) total -= file.size;
  }
}

}  // namespace

struct Art::Entry {
  struct Level {
    float scale;
    std::unique_ptr<Image> image;
    int lastFrame;
  };
  struct Want {
    float scale;
    int lastFrame, frames;
  };
  std::string name;
  Atlas* atlas = nullptr;  // none: made from pixels
  std::string sprite;
  ArtSource source;
  std::vector<Level> levels;
  std::vector<Want> wants;
  float drawing = 0;  // the scale at which a worker is at it
  const Atlas* shownAtlas = nullptr;
  Entry* shown = nullptr;  // in that atlas

  Level* FindLevel(float scale) {
    for (Level& level : levels) {
      if (IsSame(level.scale, scale)) return &level;
    }
    return nullptr;
  }
};

struct Art::Store {
  struct Job {
    Entry* entry;
    float scale;
    Pixels pixels;
    std::string error;
  };

  std::vector<std::unique_ptr<Entry>> entries;
  std::vector<std::uint32_t> free;  // entries of discarded pictures
  std::vector<std::unique_ptr<Image>> discarded;  // the last frame may show them
  std::map<std::string, Picture, std::less<>> names;
  std::map<std::string, std::unique_ptr<Atlas>, std::less<>> atlases;
  float scale = 1;
  int frame = 0;
  bool late = false;

  std::mutex lock;
  std::condition_variable_any work, finished;
  std::string cache = UsualCacheFolder();
  std::deque<Job> jobs, done;
  int running = 0;
  std::vector<std::jthread> workers;  // last, so that they end first

  ~Store() {
    for (std::jthread& worker : workers) worker.request_stop();
  }

  float Limit(const Entry& entry, float wanted) const {
    Vec2 size = entry.source.WholeSize();
    float side = std::max({1.f, size.x, size.y});
    return std::min(wanted, kLongestSide / side);
  }

  void Draw(Job& job, const std::string& folder) const {
    const ArtSource& source = job.entry->source;
    Vec2 size = source.WholeSize();
    int width = std::max(1, static_cast<int>(std::lround(size.x * job.scale)));
    int height = std::max(1, static_cast<int>(std::lround(size.y * job.scale)));
    std::string file;
    if (!folder.empty()) {
      file = Str(folder, "/", source.Fingerprint(width, height), ".png");
      job.pixels = Pixels::Restore(file);
      if (job.pixels.width == width && job.pixels.height == height) return;
    }
    job.pixels = source.Draw(width, height, &job.error);
    if (file.empty() || !job.pixels) return;
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    job.pixels.Keep(file);
  }

  void Run(std::stop_token stop, bool tidies) {
    std::unique_lock guard(lock);
    if (tidies) {
      std::string folder = cache;
      guard.unlock();
      Tidy(folder);
      guard.lock();
    }
    while (work.wait(guard, stop, [&] { return !jobs.empty(); })) {
      Job job = std::move(jobs.front());
      jobs.pop_front();
      running++;
      std::string folder = cache;
      guard.unlock();
      Draw(job, folder);
      guard.lock();
      running--;
      done.push_back(std::move(job));
      finished.notify_all();
    }
  }

  void Start(Entry* entry, float wanted) {
    wanted = Limit(*entry, wanted);
    if (entry->source.svg.empty() || entry->drawing == wanted) return;
    entry->drawing = wanted;
    std::lock_guard guard(lock);
    if (workers.empty()) {
      unsigned cores = std::clamp(std::thread::hardware_concurrency(), 1u, 8u);
      for (unsigned i = 0; i < cores; i++) {
        workers.emplace_back([this, i](std::stop_token stop) { Run(stop, i == 0); });
      }
    }
    jobs.push_back({entry, wanted, {}, {}});
    work.notify_one();
  }

  Entry::Level* Take(Job job) {
    Entry& entry = *job.entry;
    if (!job.pixels) {
      Log::WarnOnce(Str("art/", entry.name, " can't be drawn: ", job.error));
      job.pixels = Pixels(1, 1);
    }
    if (Entry::Level* same = entry.FindLevel(job.scale)) return same;
    entry.levels.push_back({job.scale, std::make_unique<Image>(std::move(job.pixels)), frame});
    return &entry.levels.back();
  }

  void TakeDone() {
    std::deque<Job> ready;
    {
      std::lock_guard guard(lock);
      ready.swap(done);
    }
    for (Job& job : ready) {
      job.entry->drawing = 0;
      Take(std::move(job));
    }
  }

  Entry::Level* DrawNow(Entry& entry, float wanted) {
    Job job{&entry, Limit(entry, wanted), {}, {}};
    if (Entry::Level* same = entry.FindLevel(job.scale)) return same;
    Draw(job, cache);
    return Take(std::move(job));
  }

  Picture Add(Entry entry) {
    std::uint32_t at;
    if (free.empty()) {
      entries.push_back(std::make_unique<Entry>());
      at = static_cast<std::uint32_t>(entries.size());
    } else {
      at = free.back();
      free.pop_back();
    }
    *entries[at - 1] = std::move(entry);
    return Picture(at);
  }
};

Art::Store& Art::All() {
  static Store store;
  return store;
}

Art::Entry* Art::Get(Picture picture) {
  Store& store = All();
  return picture.id_ == 0 || picture.id_ > store.entries.size()
             ? nullptr
             : store.entries[picture.id_ - 1].get();
}

Art::Entry* Art::Resolved(Picture picture) {
  Entry* entry = Get(picture);
  if (!entry || !entry->atlas) return entry;
  const Atlas* shown = entry->atlas->Shown();
  if (shown == entry->atlas) return entry;
  if (entry->shownAtlas != shown) {
    entry->shownAtlas = shown;
    entry->shown = Get(Find(*const_cast<Atlas*>(shown), entry->sprite));
  }
  return entry->shown;
}

Picture Art::Find(Atlas& atlas, std::string_view sprite) {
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
  auto start = [&](Picture picture) {
    Entry* entry = Resolved(picture);
    if (!entry) return;
    float usual = store.scale * entry->source.detail;
    if (!entry->FindLevel(usual)) store.Start(entry, usual);
  };
  for (const std::string& name : names) {
    if (ArtSource::AtlasExists(name)) {
      Atlas* atlas = Atlas::Find(name);
      for (const std::string& sprite : atlas->Names()) start(atlas->Get(sprite));
    } else {
      start(Picture::Find(name));
    }
  }
}

void Art::Prepare(const std::vector<std::string>& names) {
  PrepareLater(names);
  Store& store = All();
  {
    std::unique_lock guard(store.lock);
    store.finished.wait(guard, [&] { return store.jobs.empty() && store.running == 0; });
  }
  store.TakeDone();
}

int Art::Waiting() {
  Store& store = All();
  std::lock_guard guard(store.lock);
  return static_cast<int>(store.jobs.size()) + store.running;
}

void Art::ShowLate(bool late) { All().late = late; }

void Art::BeginFrame(float scale) {
  Store& store = All();
  if (scale > 0) store.scale = scale;
  store.discarded.clear();
}

float Art::Scale() { return All().scale; }

void Art::SetCacheFolder(const std::string& folder) {
  Store& store = All();
  std::lock_guard guard(store.lock);
  store.cache = folder;
}

Art::Shown Art::Show(Picture picture, float scale, bool exact) {
  Entry* entry = Resolved(picture);
  Store& store = All();
  if (!entry || scale <= 0) return {};
  auto show = [&](Entry::Level& level) {
    level.lastFrame = store.frame;
    const ArtSource& source = entry->source;
    Vec2 whole = source.WholeSize();
    return Shown{level.image.get(), level.scale,
                 {source.bleed / whole.x, source.bleed / whole.y, source.size.x / whole.x,
                  source.size.y / whole.y}};
  };
  if (entry->source.svg.empty()) {
    return entry->levels.empty() ? Shown() : show(entry->levels.front());
  }
  float usual = store.scale * entry->source.detail;
  scale *= entry->source.detail;
  if (IsSame(scale, usual)) scale = usual;
  scale = store.Limit(*entry, scale);
  if (Entry::Level* level = entry->FindLevel(scale)) return show(*level);
  if (exact) return show(*store.DrawNow(*entry, scale));
  if (entry->levels.empty()) {
    if (!store.late) return show(*store.DrawNow(*entry, usual));
    store.Start(entry, usual);
    return {};
  }

  auto want = std::find_if(entry->wants.begin(), entry->wants.end(),
                           [&](const Entry::Want& w) { return IsSame(w.scale, scale); });
  if (want == entry->wants.end()) {
    std::erase_if(entry->wants, [&](const auto& w) { return w.lastFrame < store.frame - 1; });
    want = entry->wants.insert(entry->wants.end(), {scale, store.frame, 1});
  } else if (want->lastFrame != store.frame) {
    want->frames = want->lastFrame == store.frame - 1 ? want->frames + 1 : 1;
    want->lastFrame = store.frame;
    if (want->frames >= kSteadyFrames && entry->drawing == 0) store.Start(entry, scale);
  }

  // Until then the nearest that is no smaller, or the largest.
  Entry::Level* best = nullptr;
  for (Entry::Level& level : entry->levels) {
    if (!best || (best->scale < scale ? level.scale > best->scale
                                      : level.scale >= scale && level.scale < best->scale)) {
      best = &level;
    }
  }
  while (best->scale > 2 * scale && std::max(best->image->pixels.width, best->image->pixels.height) > 4) {
    entry->levels.push_back(
        {best->scale / 2, std::make_unique<Image>(best->image->pixels.Halved()), store.frame});
    best = &entry->levels.back();
  }
  return show(*best);
}

void Art::EndFrame() {
  Store& store = All();
  store.TakeDone();
  store.frame++;
  if (store.frame % 256 != 0) return;
  for (auto& entry : store.entries) {
    if (entry->source.svg.empty()) continue;
    std::erase_if(entry->levels,
                  [&](const auto& l) { return l.lastFrame < store.frame - kForgetAfter; });
  }
}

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
  float scale = size.x > 0 ? pixels.width / size.x : 1;
  entry.levels.push_back({scale, std::make_unique<Image>(std::move(pixels)), 0});
  return Art::All().Add(std::move(entry));
}

Picture Picture::FromPixels(int width, int height, const std::uint8_t* rgba) {
  if (width <= 0 || height <= 0) return {};
  return FromPixels(Pixels::FromRgba(width, height, rgba),
                    {static_cast<float>(width), static_cast<float>(height)});
}

Picture Picture::FromFile(std::string_view path) {
  Pixels pixels = Pixels::Load(std::string(path));
  Vec2 size{static_cast<float>(pixels.width), static_cast<float>(pixels.height)};
  return FromPixels(std::move(pixels), size);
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
  if (entry && !entry->atlas && !entry->levels.empty() && *this != Plain()) {
    Art::All().discarded.push_back(std::move(entry->levels.front().image));
    *entry = {};
    Art::All().free.push_back(id_);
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

Atlas* Atlas::Find(std::string_view name) {
  auto& atlases = Art::All().atlases;
  auto known = atlases.find(name);
  if (known != atlases.end()) return known->second.get();
  std::string whole(name);
  if (!ArtSource::AtlasExists(whole)) return nullptr;
  return atlases.emplace(whole, std::unique_ptr<Atlas>(new Atlas(whole))).first->second.get();
}

bool Atlas::Has(std::string_view sprite) const {
  return ArtSource::Exists(Shown()->name_, std::string(sprite));
}

Picture Atlas::Get(std::string_view sprite) { return Art::Find(*this, sprite); }

std::vector<std::string> Atlas::Names() const { return ArtSource::Names(Shown()->name_); }

void Atlas::StandIn(Atlas* other) { standIn_ = other == this ? nullptr : other; }

const Atlas* Atlas::Shown() const {
  const Atlas* shown = this;
  for (int i = 0; i < 8 && shown->standIn_; i++) shown = shown->standIn_;
  return shown;
}
