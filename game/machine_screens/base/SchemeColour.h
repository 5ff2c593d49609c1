#pragma once
// A level may have a colour scheme for its low symbols: one colour each, from "02" on.
#include <optional>
#include <string_view>

#include "core/Text.h"
#include "game/reels/view/MachineLook.h"

inline std::optional<Colour> SchemeColour(std::string_view symbol) {
  const std::vector<Colour>& scheme = MachineLook::Current().DidizIzOravColorScheme;
  const int place = ParseInt(symbol).value_or(0) - 2;
  if (place < 0 || place >= std::ssize(scheme)) return std::nullopt;
  return scheme[place];
}
