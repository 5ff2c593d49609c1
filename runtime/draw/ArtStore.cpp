#include "runtime/draw/ArtStore.h"

#include <hb.h>
#include <malloc.h>

#include <algorithm>
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Cache.h"
#include "runtime/draw/View.h"

namespace {

constexpr float kSame = 0.01f;      // scales that differ by less are one
constexpr int kLongestSide = 4096;  // pixels
constexpr float kSmall = 2 / 3.f;   // pixels for each unit in a window of 1280x720
constexpr float kSoon = 100'000;    // pixels that are drawn soon enough in any window
constexpr int kGoneAfter = 60;      // frames; nobody waits for a picture to become sharp any more

}  // namespace

bool Art::Entry::IsSame(float scale, float other) {
  return std::abs(scale - other) <= kSame * other;
}

Art::Entry::Level* Art::Entry::FindLevel(float scale) {
  for (Level& level : levels) {
    if (IsSame(level.scale, scale)) return &level;
  }
  return nullptr;
}

bool Art::Entry::Reaches(float scale) const {
  return std::ranges::any_of(levels, [&](const Level& level) {
    return level.scale > scale || IsSame(level.scale, scale);
  });
}

Art::Store::Store() {
  // The letters' library frees its languages at exit. Asked for one before the store is complete,
  // it does so only after the workers have ended.
  hb_language_get_default();
  // Drawing takes and frees layer after layer, some of them as large as the picture: with fresh
  // pages for each, a background takes up to three times as long.
  mallopt(M_MMAP_THRESHOLD, 12 << 20);
  mallopt(M_TRIM_THRESHOLD, 28 << 20);  // with more, 4K screens take over 600 MB
  // The workers share the heaps that there are by now. With a single one they would wait for each
  // other, and a machine would open half as slowly again.
  mallopt(M_ARENA_MAX, 1);
}

Art::Store::~Store() {
  for (std::jthread& worker : workers) worker.request_stop();
}

float Art::Store::Usual(const Entry& entry) const {
  const Vec2 size = entry.source.size;
  float usual = scale;
  // A background is larger than the reference screen, for windows of any shape, and covers them.
  if (window.x > 0 && size.x >= View::kReference.x && size.y >= View::kReference.y) {
    usual = std::min(scale, std::max(window.x / size.x, window.y / size.y));
  }
  return usual * entry.source.detail;
}

float Art::Store::Quick(const Entry& entry) const {
  const float usual = Usual(entry);
  const float units = std::min(window.x / View::kReference.x, window.y / View::kReference.y);
  const Vec2 size = entry.source.WholeSize() * usual;
  return units <= 1 || size.x * size.y <= kSoon ? usual : usual * kSmall / units;
}

float Art::Store::Limit(const Entry& entry, float wanted) const {
  Vec2 size = entry.source.WholeSize();
  return std::min(wanted, kLongestSide / std::max({1.f, size.x, size.y}));
}

Art::Store::Job Art::Store::MakeJob(Entry& entry, float wanted, float enough) const {
  // One file for each part of the window's scale, and one for what shows first: other windows
  // replace them instead of adding more.
  auto size = [&](float scale) {
    const long part = std::lround(100 * scale / Usual(entry));
    const bool isQuick = Entry::IsSame(scale, Quick(entry));
    return Job::Size{Limit(entry, scale),
                     Str("art/", entry.name, ".", isQuick ? "quick" : std::to_string(part))};
  };
  return {.entry = &entry, .wanted = size(wanted), .enough = size(enough)};
}

void Art::Store::Job::Draw() {
  const ArtSource& source = entry->source;
  int width = 0, height = 0;
  std::uint64_t inputs = 0;
  for (const Size* size : {&wanted, &enough}) {
    scale = size->scale;
    const Vec2 whole = source.WholeSize() * scale;
    width = std::max(1, static_cast<int>(std::lround(whole.x)));
    height = std::max(1, static_cast<int>(std::lround(whole.y)));
    inputs = source.Hash(width, height);
    if (auto kept = Cache::Read(size->cacheName, inputs)) pixels = Pixels::Unpack(*kept);
    if (pixels.width == width && pixels.height == height) return;
  }
  pixels = source.Draw(width, height, &error);
  tookLayers = pixels.data.size() > kSoon;
  if (pixels) Cache::Write(enough.cacheName, inputs, pixels.Pack());
}

void Art::Store::Start(Entry& entry, float wanted) {
  wanted = Limit(entry, wanted);
  if (entry.source.svg.empty() || entry.drawing == wanted) return;
  entry.drawing = wanted;
  const float quick = Quick(entry), enough = std::min(Limit(entry, quick), wanted);
  const bool isFirst = !entry.Reaches(enough);
  std::lock_guard guard(lock);
  if (workers.empty()) {
    // No more than four: each holds the layers of a whole background while it draws.
    unsigned cores = std::clamp(std::thread::hardware_concurrency(), 1u, 4u);
    for (unsigned i = 0; i < cores; i++) {
      workers.emplace_back([this](const std::stop_token& stop) { Run(stop); });
    }
  }
  Job job = MakeJob(entry, wanted, isFirst ? enough : wanted);
  if (isFirst || quick == Usual(entry)) {
    jobs.push_back(std::move(job));
  } else {
    sharper.push_front(std::move(job));  // what was asked for earlier may be out of sight by now
  }
  work.notify_one();
}

void Art::Store::Hurry(const Entry& entry) {
  std::lock_guard guard(lock);
  for (std::deque<Job>* queue : {&jobs, &sharper}) {
    auto job = std::ranges::find(*queue, &entry, &Job::entry);
    if (job == queue->end()) continue;
    Job first = std::move(*job);
    queue->erase(job);
    return jobs.push_front(std::move(first));
  }
}

bool Art::Store::Await(const Entry& entry) {
  const auto start = std::chrono::steady_clock::now();
  {
    std::unique_lock guard(lock);
    finished.wait_for(guard, patience,
                      [&] { return std::ranges::find(done, &entry, &Job::entry) != done.end(); });
  }
  patience -= std::chrono::steady_clock::now() - start;
  TakeDone();
  return !entry.levels.empty();
}

void Art::Store::Run(const std::stop_token& stop) {
  std::unique_lock guard(lock);
  auto next = [&]() -> std::deque<Job>* {
    if (!jobs.empty()) return &jobs;
    return sharper.empty() || sharpening ? nullptr : &sharper;
  };
  while (work.wait(guard, stop, [&] { return next() != nullptr; })) {
    std::deque<Job>& queue = *next();
    const bool sharpens = &queue == &sharper;
    Job job = std::move(queue.front());
    queue.pop_front();
    running++, sharpening |= sharpens;
    guard.unlock();
    job.Draw();
    guard.lock();
    tookLayers |= job.tookLayers;
    done.push_back(std::move(job));
    finished.notify_all();
    // The last one gives back what their layers took; again, if others began and ended meanwhile.
    // A curtain still waits for it, but not for those that only sharpen.
    auto isLast = [&] {
      return jobs.empty() &&
             (sharpens ? running == 1 && sharper.empty() : running - sharpening == 1);
    };
    while (isLast() && std::exchange(tookLayers, false)) {
      guard.unlock();
      malloc_trim(0);
      guard.lock();
    }
    running--;
    if (sharpens) sharpening = false;
    finished.notify_all();
    work.notify_one();  // this one may go on with something else
  }
}

Art::Entry::Level* Art::Store::DrawNow(Entry& entry, float wanted, float enough) {
  Job job = MakeJob(entry, wanted, enough);
  auto find = [&] {
    Entry::Level* level = entry.FindLevel(job.wanted.scale);
    return level ? level : entry.FindLevel(job.enough.scale);
  };
  if (Entry::Level* level = find()) return level;
  if (entry.drawing == job.wanted.scale) {
    std::unique_lock guard(lock);
    auto isIt = [&](const Job& other) {
      return other.entry == &entry && other.wanted.scale == job.wanted.scale;
    };
    if (std::erase_if(jobs, isIt) + std::erase_if(sharper, isIt) == 0) {
      finished.wait(guard, [&] { return std::ranges::any_of(done, isIt); });
      guard.unlock();
      TakeDone();
      if (Entry::Level* level = find()) return level;
    }
    entry.drawing = 0;  // it was still waiting for its turn
  }
  job.Draw();
  return Take(std::move(job));
}

Art::Entry::Level* Art::Store::Take(Job job) {
  Entry& entry = *job.entry;
  if (!job.pixels) {
    Log::WarnOnce(Str("art/", entry.name, " can't be drawn: ", job.error));
    job.pixels = Pixels(1, 1);
  }
  if (Entry::Level* same = entry.FindLevel(job.scale)) return same;
  entry.levels.push_back({job.scale, std::make_unique<Image>(std::move(job.pixels)), frame});
  return &entry.levels.back();
}

void Art::Store::TakeDone() {
  std::deque<Job> ready;
  {
    std::lock_guard guard(lock);
    ready.swap(done);
    std::erase_if(sharper, [&](const Job& job) {
      if (job.entry->lastFrame >= frame - kGoneAfter) return false;
      job.entry->drawing = 0;
      return true;
    });
  }
  for (Job& job : ready) {
    job.entry->drawing = 0;
    job.entry->comesLate = false;
    Take(std::move(job));
  }
}

Picture Art::Store::Add(Entry entry) {
  if (free.empty()) {
    entries.push_back(std::make_unique<Entry>());
    free.push_back(static_cast<std::uint32_t>(entries.size()));
  }
  std::uint32_t id = entry.id = free.back();
  free.pop_back();
  *entries[id % kPlaces - 1] = std::move(entry);
  return Picture(id);
}
