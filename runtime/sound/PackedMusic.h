#pragma once
// Music as it is kept on the disk: a tenth of its size, without a change that one could hear.
#include <atomic>
#include <string>
#include <string_view>

#include "runtime/sound/Samples.h"

namespace PackedMusic {
// `stop` may end it early; the result is then empty.
std::string Pack(const Samples& samples, const std::atomic<bool>* stop = nullptr);
Samples Unpack(std::string_view bytes);  // empty when they are damaged
}  // namespace PackedMusic
