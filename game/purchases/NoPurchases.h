#pragma once
// While one of these lives, the store isn't asked: a key may open, answer and collect, but money is
// spent by a tap alone.
class NoPurchases {
 public:
  NoPurchases() { ++count_; }
  ~NoPurchases() { --count_; }
  NoPurchases(const NoPurchases&) = delete;
  NoPurchases& operator=(const NoPurchases&) = delete;
  static bool Hold() { return count_ > 0; }

 private:
  static inline int count_ = 0;
};
