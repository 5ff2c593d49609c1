#pragma once
// Colour pictures of single letters, "🐺", from the system's emoji font. Safe on any thread.
#include <string_view>

#include "runtime/draw/Pixels.h"

namespace Emoji {
constexpr char kFont[] = "NotoColorEmoji";
constexpr float kAdvance = 1.18f;  // in a line of text, as part of the font's size

bool Has(char32_t code);
// As large as asked, square; empty when the font lacks it. Several letters may join into one
// picture.
Pixels Draw(std::string_view text, int size);
}  // namespace Emoji
