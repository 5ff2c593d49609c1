#pragma once
// Looks at the balance in every frame of the game, and tells of each window that opens unasked
// while coins that have just been won are still counted there.
#include <functional>
#include <string>

void WatchTheCount(std::function<void(const std::string& fault)> report);
