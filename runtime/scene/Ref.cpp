#include "runtime/scene/Ref.h"

#include <stdexcept>
#include <vector>

namespace {

// Slots are reused; the generation tells a new tenant from the old one.
struct Slots {
  std::vector<std::uint32_t> generations = {0};  // slot 0 is of the dead
  std::vector<std::uint32_t> free;
};

Slots& AllSlots() {
  static auto* slots = new Slots;  // outlives every static object
  return *slots;
}

}  // namespace

std::uint32_t* Living::generations = AllSlots().generations.data();

Living::Living() {
  Slots& slots = AllSlots();
  if (slots.free.empty()) {
    slot_ = static_cast<std::uint32_t>(slots.generations.size());
    slots.generations.push_back(1);
    generations = slots.generations.data();
  } else {
    slot_ = slots.free.back();
    slots.free.pop_back();
  }
  generation_ = slots.generations[slot_];
}

void Living::Die() {
  if (slot_ == 0) return;
  Slots& slots = AllSlots();
  ++slots.generations[slot_];
  slots.free.push_back(slot_);
  slot_ = 0;
}

void ThrowGone() { throw std::logic_error("used an object or component that is gone"); }
