#include "core/Slot.h"

#include <cstdio>
#include <cstdlib>

// Not through the log: this happens before main.
void SlotFilledTwice(std::source_location where) {
  std::fprintf(stderr, "%s:%u: this slot is filled already; several need a SlotList\n",
               where.file_name(), where.line());
  std::abort();
}
