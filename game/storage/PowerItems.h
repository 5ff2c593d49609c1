#pragma once
// The power-ups that players can own.
#include <string>
#include <vector>

namespace PowerItems {
// Ids at random, a little more of the smaller ones; they may repeat.
std::vector<std::string> GetSample(int count);
}  // namespace PowerItems
