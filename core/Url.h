#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace Url {
std::string Encode(std::string_view text);  // as a part of an address: "a&b" is "a%26b"
std::string Decode(std::string_view text);  // as forms write it: "+" is a space

struct Parts {
  std::string scheme, host, path;
  std::string query;  // with its "?"
};
std::optional<Parts> Split(const std::string& url);  // nothing in it is decoded
bool IsWeb(const std::string& url);                  // a well-formed address of http or https
}  // namespace Url

namespace Base64 {
std::string Encode(std::string_view bytes);
std::optional<std::string> Decode(std::string_view text);  // skips spaces, and wants its padding
}  // namespace Base64
