#include "runtime/draw/Crew.h"

#include <algorithm>

Crew& Crew::Get() {
  static Crew crew;
  return crew;
}

Crew::Crew() {
  // A few are enough: memory is soon the limit.
  int hands = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, 4) - 1;
  for (int i = 0; i < hands; i++) {
    hands_.emplace_back([this](std::stop_token stop) { Help(stop); });
  }
}

Crew::~Crew() {
  for (std::jthread& hand : hands_) hand.request_stop();
}

void Crew::TakePieces() {
  for (int piece; (piece = next_++) < pieces_;) (*work_)(piece);
}

void Crew::Share(int pieces, const std::function<void(int)>& work) {
  {
    std::lock_guard guard(lock_);
    work_ = &work, pieces_ = pieces, next_ = 0;
  }
  start_.notify_all();
  TakePieces();
  // Hands that came too late to find a piece don't hold us up.
  std::unique_lock guard(lock_);
  done_.wait(guard, [&] { return busy_ == 0; });
  pieces_ = 0;
}

void Crew::Help(std::stop_token stop) {
  std::unique_lock guard(lock_);
  while (start_.wait(guard, stop, [&] { return next_ < pieces_; })) {
    busy_++;
    guard.unlock();
    TakePieces();
    guard.lock();
    if (--busy_ == 0) done_.notify_all();
  }
}
