#pragma once
// Keeps the luck of a paid spin until it is settled. When the game ends in the middle of it, the
// next visit draws it again as it was, so that nobody loses what reels and wheels have shown. Only
// once: a spin that has ended the game must not do so again.
#include <string>

struct SpinLuck {
  enum class Of { Reels, Results };  // which are drawn one after the other
  // Before each of them: brings back what was kept, or keeps what comes. `spin` names the spin.
  // The odds refuse some draws of the reels, and may have changed by the next visit: so it also
  // answers how many draws the spin had taken, or 0.
  static int Keep(const std::string& spin, Of step);
  static void KeepDraws(const std::string& spin, int count);
  static void Forget(const std::string& spin);
};
