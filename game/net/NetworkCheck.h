#pragma once
// For a button that leads to something of the server's: asks now, where
// JsonApiRequester::Reachable says how it was last time.
#include <functional>

#include "runtime/scene/Ref.h"

namespace App {
// Every asker gets the answer, unless its owner is gone by then or the scene has changed.
void CheckNetWorkImmediatly(const Living* owner, std::function<void(bool reachable)> callback);
}  // namespace App
