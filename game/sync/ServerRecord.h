#pragma once
// The player's record as a server sends it, before anybody believes it.
#include "core/Json.h"

namespace ServerRecord {
// Without what can't be right, which is logged. Progress is whole or absent: one wrong number takes
// the "level" away, and without that the player takes none of it. None when it is another player's.
Json Checked(Json user);
inline bool HasProgress(const Json& checked) { return !checked["level"].IsNone(); }
bool IsAmount(const Json& value);  // that a player could hold or be given
}  // namespace ServerRecord
