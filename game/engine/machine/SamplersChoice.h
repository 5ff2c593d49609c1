#pragma once
// What a player settles on at a machine, such as to buy better spins or how to take his free spins.
// The sampler does it in his place. A machine that leaves him such a choice asks here while it is
// sampled, and names the choices in the table "choices" of its data; `./sample --all` plays each of
// them by itself, since none may return more than was paid.
#include <utility>

struct SamplersChoice {
  static inline thread_local int kept = -1;  // below 0: all are taken in turn
  static inline thread_local int turn = 0;

  static int Of(int choices) { return kept >= 0 ? kept : std::exchange(turn, turn + 1) % choices; }
};
