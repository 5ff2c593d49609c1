#pragma once
// Makes sounds on a thread of its own, so that no frame waits for one: from the cache, or by
// playing their scores. What is ready lies in the speaker.
#include <atomic>
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "runtime/sound/Score.h"

class ScoreRenderer;
class Speaker;

class SoundLoader {
 public:
  struct Order {
    std::string name;
    std::uint64_t inputs;  // what the sound depends on
    std::shared_ptr<const Score> score;
    bool wanted = false;  // it plays already, and waits to be heard
  };
  struct Ready {
    std::string name;
    unsigned sound;  // of the speaker, 0 when it failed
    std::size_t bytes;
  };

  explicit SoundLoader(Speaker& speaker);
  ~SoundLoader();  // leaves undone what still waits

  // What is wanted goes first, then what is short. Asking again may only make it wanted.
  void Load(Order order);
  std::vector<Ready> Take();
  void Finish();  // waits until everything is made

 private:
  void Work();
  Ready Make(const Order& order, ScoreRenderer& renderer);

  Speaker& speaker_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Order> orders_;
  std::vector<Ready> ready_;
  std::string making_;  // the name of what the thread is at
  std::atomic<bool> stop_ = false;
  std::thread thread_;  // last, as it uses all others
};
