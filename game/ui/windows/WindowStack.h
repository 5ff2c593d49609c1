#pragma once
// The windows that are open, whichever queue brought them or none: the latest lies on top.
#include <vector>

class Object;

namespace WindowStack {
enum class Through { Queue, Nothing };
void Open(Object* window, Through way);  // raises it and switches it on

std::vector<Object*> FromTop();
bool IsBesideQueue(const Object* window);
}  // namespace WindowStack
