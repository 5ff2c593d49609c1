#pragma once
// Secrets of this installation, held by the system's kernel and never written to disk. They outlive
// the program, but not a restart of the machine or days without use: be ready to ask for it anew.
#include <string>
#include <string_view>

namespace KeyStore {
bool Keep(std::string_view name, std::string_view secret);  // an empty one is forgotten
std::string Recall(std::string_view name);                  // empty when there is none
}  // namespace KeyStore
