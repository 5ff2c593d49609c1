#pragma once
// Music as it is kept on the disk: a tenth of its size, without a change that one could hear.
#include <functional>
#include <string>
#include <string_view>

#include "runtime/sound/Samples.h"

namespace PackedMusic {
// `goesOn` is asked now and then: it may wait, or end the work early. The result is then empty.
std::string Pack(const Samples& samples, const std::function<bool()>& goesOn);
Samples Unpack(std::string_view bytes);  // empty when they are damaged
}  // namespace PackedMusic
