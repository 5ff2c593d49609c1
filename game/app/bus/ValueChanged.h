#pragma once
// Says that a value has changed which the staff's tools may be showing. It costs next to nothing
// while nobody listens, and the caller knows of no page:
//
//   ValueChanged::Notify("Player", "Credits");
#include <string_view>

#include "runtime/scene/Signal.h"

namespace ValueChanged {
inline Signal<std::string_view /*subject*/, std::string_view /*property*/> listeners;

inline void Notify(std::string_view subject, std::string_view property) {
  listeners.Emit(subject, property);
}
}  // namespace ValueChanged
