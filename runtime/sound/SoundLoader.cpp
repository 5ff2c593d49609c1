#include "runtime/sound/SoundLoader.h"

#include <algorithm>
#include <cstring>
#include <utility>

#include "core/Text.h"
#include "runtime/Cache.h"
#include "runtime/sound/ScoreRenderer.h"
#include "runtime/sound/Speaker.h"

SoundLoader::SoundLoader(Speaker& speaker) : speaker_(speaker), thread_([this] { Work(); }) {}

SoundLoader::~SoundLoader() {
  {
    std::lock_guard lock(mutex_);
    stop_ = true;
  }
  changed_.notify_all();
  thread_.join();
}

void SoundLoader::Load(Order order) {
  {
    std::lock_guard lock(mutex_);
    bool made = std::any_of(ready_.begin(), ready_.end(),
                            [&](const Ready& ready) { return ready.name == order.name; });
    if (made || order.name == making_) return;
    auto same = std::find_if(orders_.begin(), orders_.end(),
                             [&](const Order& other) { return other.name == order.name; });
    if (same != orders_.end()) {
      order.wanted |= same->wanted;
      orders_.erase(same);
    }
    auto rank = [](const Order& o) { return std::pair(!o.wanted, o.score->seconds); };
    auto later = std::find_if(orders_.begin(), orders_.end(),
                              [&](const Order& other) { return rank(other) > rank(order); });
    orders_.insert(later, std::move(order));
  }
  changed_.notify_all();
}

std::vector<SoundLoader::Ready> SoundLoader::Take() {
  std::lock_guard lock(mutex_);
  return std::exchange(ready_, {});
}

void SoundLoader::Finish() {
  std::unique_lock lock(mutex_);
  changed_.wait(lock, [this] { return orders_.empty() && making_.empty(); });
}

void SoundLoader::Work() {
  std::unique_ptr<ScoreRenderer> renderer;
  std::unique_lock lock(mutex_);
  while (true) {
    if (orders_.empty() && renderer) {
      lock.unlock();
      renderer.reset();  // its instruments take much memory
      lock.lock();
    }
    changed_.wait(lock, [this] { return stop_ || !orders_.empty(); });
    if (stop_) return;
    Order order = std::move(orders_.front());
    orders_.pop_front();
    making_ = order.name;
    lock.unlock();
    if (!renderer) renderer = std::make_unique<ScoreRenderer>();
    Ready ready = Make(order, *renderer);
    lock.lock();
    making_.clear();
    ready_.push_back(std::move(ready));
    changed_.notify_all();
  }
}

SoundLoader::Ready SoundLoader::Make(const Order& order, ScoreRenderer& renderer) {
  std::string file = Str("sounds/", Replace(order.name, "/", "-"));
  Samples samples;
  if (auto bytes = Cache::Read(file, order.inputs)) {
    samples.values.resize(bytes->size() / 2);
    std::memcpy(samples.values.data(), bytes->data(), samples.values.size() * 2);
  } else {
    samples = renderer.Render(*order.score, &stop_);
    if (stop_) return {order.name, 0, 0};
    Cache::Write(file, order.inputs,
                 {reinterpret_cast<const char*>(samples.values.data()), samples.values.size() * 2});
  }
  return {order.name, speaker_.Keep(samples), samples.values.size() * 2};
}
