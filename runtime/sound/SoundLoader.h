#pragma once
// Makes sounds on a thread of its own, so that no frame waits for one: from the cache, or by
// playing their scores. What is ready lies in the speaker.
#include <condition_variable>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "runtime/sound/Samples.h"
#include "runtime/sound/Score.h"

class ScoreRenderer;
class Speaker;

class SoundLoader {
 public:
  struct Order {
    std::string name;
    std::uint64_t inputs;  // what the sound depends on
    std::shared_ptr<const Score> score;
    bool isAhead;  // nobody waits for it yet: it is only made, and kept in the cache
  };
  struct Ready {
    std::string name;
    unsigned sound;  // of the speaker, 0 when it failed
    std::size_t bytes;
  };

  // `patient`: leaves the processor to others, as long pieces do.
  SoundLoader(Speaker& speaker, bool patient);
  ~SoundLoader();  // leaves undone what still waits

  // All that is still wanted, the most urgent first. It gives up what isn't among them.
  void SetOrders(std::vector<Order> orders);
  std::vector<Ready> Take();
  void Finish();          // waits until everything is made
  void Rest(bool rests);  // at once, in the midst of a piece

 private:
  void Work(bool patient);
  void Make(const Order& order, ScoreRenderer& renderer);
  void Deliver(const std::string& name, const Samples& samples);
  bool IsDoneAhead();
  bool GoesOn();

  Speaker& speaker_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Order> orders_;
  std::vector<Ready> ready_;
  std::string making_;  // the name of what the thread is at, until it is delivered
  bool isAhead_ = false;
  bool isBusy_ = false;  // with that, or with writing it to the cache
  bool givesUp_ = false, rests_ = false, ends_ = false;
  std::thread thread_;  // last, as it uses all others
};
