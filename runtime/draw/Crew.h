#pragma once
// Helping hands for work that falls into equal pieces within a frame. Waits until all are done.
#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

class Crew {
 public:
  static Crew& Get();
  ~Crew();
  // Calls `work` once for each piece from 0, on several cores. One caller at a time.
  void Share(int pieces, const std::function<void(int)>& work);

 private:
  Crew();
  void Help(std::stop_token stop);
  void TakePieces();

  std::mutex lock_;
  std::condition_variable_any start_, done_;
  const std::function<void(int)>* work_ = nullptr;
  int pieces_ = 0, busy_ = 0;
  std::atomic<int> next_ = 0;
  std::vector<std::jthread> hands_;
};
