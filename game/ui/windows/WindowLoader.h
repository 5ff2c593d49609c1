#pragma once
// Makes windows from templates/windows/NAME.xml, where the name is that of the window's class. A
// class without a template of its own gets frames/Notice, which it fills through its WindowFrame.
#include <string>
#include <string_view>

#include "runtime/scene/Object.h"

namespace WindowLoader {
// The component of that class among the loaded windows; none when it isn't there.
Component* Find(Object* home, std::string_view className);
// None, and an error, when there is no such class.
Component* Load(Object* home, const std::string& className);
}  // namespace WindowLoader
