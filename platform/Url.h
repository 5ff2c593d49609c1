#pragma once
#include <string>
#include <string_view>

namespace Url {
std::string Encode(std::string_view text);  // as a part of an address: "a&b" is "a%26b"
}
