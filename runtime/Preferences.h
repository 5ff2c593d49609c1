#pragma once
// The small things a device remembers: texts, ints and floats by key. Changes are seen at once and
// written to disk together at the end of a frame in which Save was asked for, all or none.
#include <functional>
#include <string>
#include <string_view>

namespace Preferences {
enum class Trouble { None, DiskFull, Locked, ReadOnly, Other };

// "" keeps everything in memory. A damaged file is put aside, and a new one begins with what can be
// read of it; with any other trouble the file is left alone, and the game must not go on.
Trouble Open(const std::string& file);
Trouble Close();        // of the last write
Trouble LastTrouble();  // a write that failed is tried again every second

bool Has(std::string_view key);
std::string GetText(std::string_view key, std::string_view fallback = {});
int GetInt(std::string_view key, int fallback = 0);
float GetFloat(std::string_view key, float fallback = 0);
void Set(std::string_view key, std::string_view value);
void Set(std::string_view key, const char* value);
void Set(std::string_view key, int value);
void Set(std::string_view key, float value);
void Remove(std::string_view key);
void RemoveAll();

void Save();  // at the end of this frame
// Called before each write, to add what lives in memory: it is then saved together with the rest.
void BeforeWrite(std::function<void()> add);
bool Flush();  // now, before others hear of it: see BeginFlush.h. False when the disk refuses
}  // namespace Preferences
