/*
 * Counts the waiting spins of one type by comparing each token's spinType.
 */
#include "game/engine/machine/SpinResult.h"

#include <algorithm>

int SpinResult::GetTokenCount(SpinType tokenType) const {
  return static_cast<int>(std::ranges::count(tokens, tokenType, &SpinToken::spinType));
}
