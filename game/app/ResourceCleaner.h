#pragma once
// For screens that have held much: gives the system back what is free now. Pictures and sounds
// leave by themselves once nothing shows them.
namespace ResourceCleaner {
void Release();  // at most once in five seconds
}
