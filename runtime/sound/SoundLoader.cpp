/*
 * Makes ordered sounds on a thread of its own, from the cache if it can and by rendering
 * otherwise. The owner hands in a list that replaces the one before, and later takes what is
 * ready; the worker makes one order at a time without holding the lock. The state they share is
 * guarded by mutex_, and changed_ wakes whoever waits for it to change.
 */
#include "runtime/sound/SoundLoader.h"

#include <sys/resource.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <iterator>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Cache.h"
#include "runtime/sound/PackedMusic.h"
#include "runtime/sound/ScoreRenderer.h"
#include "runtime/sound/Speaker.h"

namespace {

std::string Bytes(const Samples& samples) {
  return {reinterpret_cast<const char*>(samples.values.data()), samples.values.size() * 2};
}

Samples FromBytes(const std::string& bytes) {
  Samples samples;
  samples.values.resize(bytes.size() / 2);
  std::memcpy(samples.values.data(), bytes.data(), samples.values.size() * 2);
  return samples;
}

}  // namespace

SoundLoader::SoundLoader(Speaker& speaker, bool patient)
    : speaker_(speaker), thread_([this, patient] { Work(patient); }) {}

SoundLoader::~SoundLoader() {
  {
    std::lock_guard lock(mutex_);
    ends_ = givesUp_ = true;
  }
  changed_.notify_all();
  thread_.join();
}

void SoundLoader::SetOrders(std::vector<Order> orders) {
  {
    std::lock_guard lock(mutex_);
    auto isMaking = [this](const Order& order) { return order.name == making_; };
    if (!making_.empty() && std::ranges::none_of(orders, isMaking)) givesUp_ = true;
    for (const Order& order : orders) {
      if (isMaking(order)) isAhead_ = order.isAhead;
    }
    // What is ready or in the making isn't made twice. The exception is a sound that is being
    // given up but is wanted again: its samples won't come, so the order stays.
    std::erase_if(orders, [&](const Order& order) {
      auto isIt = [&](const Ready& ready) { return ready.name == order.name; };
      return std::ranges::any_of(ready_, isIt) || (isMaking(order) && !givesUp_);
    });
    orders_.assign(std::move_iterator(orders.begin()), std::move_iterator(orders.end()));
  }
  changed_.notify_all();
}

std::vector<SoundLoader::Ready> SoundLoader::Take() {
  std::lock_guard lock(mutex_);
  return std::exchange(ready_, {});
}

void SoundLoader::Finish() {
  std::unique_lock lock(mutex_);
  changed_.wait(lock, [this] { return orders_.empty() && !isBusy_; });
}

void SoundLoader::Rest(bool rests) {
  {
    std::lock_guard lock(mutex_);
    rests_ = rests;
  }
  changed_.notify_all();
}

// Asked all the time while a sound is made.
bool SoundLoader::GoesOn() {
  std::unique_lock lock(mutex_);
  // A pause holds the renderer here in the middle of its work. Giving up has to end the wait too,
  // or the destructor would join a thread that never returns.
  changed_.wait(lock, [this] { return !rests_ || givesUp_; });
  return !givesUp_;
}

void SoundLoader::Work(bool patient) {
  if (patient) setpriority(PRIO_PROCESS, static_cast<id_t>(gettid()), 5);  // of this thread alone
  std::unique_ptr<ScoreRenderer> renderer;
  std::unique_lock lock(mutex_);
  while (true) {
    // Freed without the lock, so the owner isn't held up. Orders that arrive meanwhile aren't
    // missed, as the wait below checks before it sleeps.
    if (orders_.empty() && renderer) {
      lock.unlock();
      renderer.reset();  // its instruments take much memory
      lock.lock();
    }
    changed_.wait(lock, [this] { return ends_ || (!orders_.empty() && !rests_); });
    if (ends_) return;
    Order order = std::move(orders_.front());
    orders_.pop_front();
    making_ = order.name;
    isAhead_ = order.isAhead;
    isBusy_ = true;
    givesUp_ = false;
    lock.unlock();
    if (!renderer) renderer = std::make_unique<ScoreRenderer>();
    Make(order, *renderer);
    lock.lock();
    making_.clear();
    isBusy_ = false;
    changed_.notify_all();
  }
}

void SoundLoader::Make(const Order& order, ScoreRenderer& renderer) {
  const bool isMusic = order.score->IsMusic();
  const std::string file = Str(isMusic ? "music/" : "sounds/", Replace(order.name, "/", "-"));
  const auto kept = Cache::Read(file, order.inputs);
  if (kept && IsDoneAhead()) return;
  Samples samples;
  if (kept) samples = isMusic ? PackedMusic::Unpack(*kept) : FromBytes(*kept);
  if (!samples.values.empty()) return Deliver(order.name, samples);
  const auto goesOn = [this] { return GoesOn(); };
  samples = renderer.Render(*order.score, goesOn);
  if (samples.values.empty()) return;
  if (!renderer.Complaint().empty()) Log::Error(Str(order.name, ": ", renderer.Complaint()));
  if (!IsDoneAhead()) Deliver(order.name, samples);
  // It is heard meanwhile.
  const std::string bytes = isMusic ? PackedMusic::Pack(samples, goesOn) : Bytes(samples);
  if (!bytes.empty()) Cache::Write(file, order.inputs, bytes);
}

// From now on it comes from the cache.
bool SoundLoader::IsDoneAhead() {
  std::lock_guard lock(mutex_);
  // With the name cleared, SetOrders no longer takes the sound for one in the making, and a Play
  // that comes now gets its order queued.
  if (isAhead_) making_.clear();
  return isAhead_;
}

void SoundLoader::Deliver(const std::string& name, const Samples& samples) {
  const Ready ready{name, speaker_.Keep(samples), samples.values.size() * 2};
  std::lock_guard lock(mutex_);
  // Both change under one lock, so SetOrders finds the name either in the making or ready and
  // doesn't order it again in between.
  making_.clear();
  ready_.push_back(ready);
}
