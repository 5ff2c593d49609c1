#pragma once
// How the staff's texts write down what belongs to no single feature.
#include <string>

namespace GameFacts {
// The path of what was pressed last, or "None". Only what asks in every frame misses nothing.
std::string LastHit();
}  // namespace GameFacts
