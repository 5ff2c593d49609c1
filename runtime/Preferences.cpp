#include "runtime/Preferences.h"

#include <chrono>
#include <memory>
#include <set>
#include <thread>
#include <utility>
#include <vector>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/BeginFlush.h"
#include "runtime/SaveFile.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Time.h"

namespace {

using Value = SaveFile::Value;
SaveFile::Values values;
std::set<std::string, std::less<>> changed;  // and not on disk yet
std::unique_ptr<SaveFile> saveFile;
Preferences::Trouble lastTrouble = Preferences::Trouble::None;
bool saveAsked = false;
std::vector<std::function<void()>>& Additions() {
  static std::vector<std::function<void()>> additions;
  return additions;
}

void Store(std::string_view key, Value value) {
  auto found = values.find(key);
  if (found != values.end() && found->second == value) return;
  values.insert_or_assign(std::string(key), std::move(value));
  changed.emplace(key);
}

// If the data folder is deleted during play, a new one gets everything.
Preferences::Trouble BeginAnew() {
  for (const auto& [key, value] : values) changed.insert(key);
  if (!SaveFile::ClaimFolder()) return Preferences::Trouble::Locked;
  SaveFile::Values none;
  if (auto trouble = saveFile->Open(none); trouble != Preferences::Trouble::None) return trouble;
  saveFile->SetPatience(0);
  return Preferences::Trouble::None;
}

bool WriteChanges() {
  for (const auto& add : Additions()) add();
  saveAsked = false;
  if (!saveFile) return true;
  using enum Preferences::Trouble;
  Preferences::Trouble trouble = saveFile->IsGone() ? BeginAnew() : None;
  if (changed.empty()) return true;
  SaveFile::Changes changes;
  for (const std::string& key : changed) {
    auto found = values.find(key);
    changes[key] = found == values.end() ? std::nullopt : std::optional(found->second);
  }
  if (trouble == None) trouble = saveFile->Write(changes);
  bool wasWell = std::exchange(lastTrouble, trouble) == None;
  if (lastTrouble == None) {
    changed.clear();
  } else if (wasWell) {
    Log::Error("The preferences can't be written; they wait in the spare file");
  }
  return changed.empty();
}

}  // namespace

Preferences::Trouble Preferences::Open(const std::string& file) {
  Close();
  static bool joined = false;
  if (!std::exchange(joined, true)) {
    Frame::At(Frame::Phase::Save, [] {
      if (saveAsked || (lastTrouble != Trouble::None && Time::Frame() % 60 == 0)) WriteChanges();
    });
  }
  if (file.empty()) return Trouble::None;
  auto opened = std::make_unique<SaveFile>(file);
  if (Trouble trouble = opened->Open(values); trouble != Trouble::None) return trouble;
  saveFile = std::move(opened);
  saveFile->SetPatience(0);  // no frame waits for a lock
  return Trouble::None;
}

Preferences::Trouble Preferences::Close() {
  // The last chance: a disk that refuses for a moment is asked again.
  if (saveFile) saveFile->SetPatience(2000);
  for (int tries = 20; saveFile && !WriteChanges() && !saveFile->IsKept() && tries > 0; --tries) {
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
  }
  saveFile.reset();
  values.clear();
  changed.clear();
  saveAsked = false;
  return std::exchange(lastTrouble, Trouble::None);
}

Preferences::Trouble Preferences::LastTrouble() { return lastTrouble; }

bool Preferences::Has(std::string_view key) { return values.contains(key); }

std::string Preferences::GetText(std::string_view key, std::string_view fallback) {
  auto found = values.find(key);
  if (found == values.end()) return std::string(fallback);
  return std::visit([](const auto& value) { return Str(value); }, found->second);
}

int Preferences::GetInt(std::string_view key, int fallback) {
  auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (auto* number = std::get_if<int>(&found->second)) return *number;
  if (auto* number = std::get_if<float>(&found->second)) return static_cast<int>(*number);
  return ParseInt(std::get<std::string>(found->second)).value_or(fallback);
}

float Preferences::GetFloat(std::string_view key, float fallback) {
  auto found = values.find(key);
  if (found == values.end()) return fallback;
  if (auto* number = std::get_if<float>(&found->second)) return *number;
  if (auto* number = std::get_if<int>(&found->second)) return static_cast<float>(*number);
  return ParseFloat(std::get<std::string>(found->second)).value_or(fallback);
}

void Preferences::Set(std::string_view key, std::string_view value) {
  Store(key, std::string(value));
}
void Preferences::Set(std::string_view key, const char* value) { Store(key, std::string(value)); }
void Preferences::Set(std::string_view key, int value) { Store(key, value); }
void Preferences::Set(std::string_view key, float value) { Store(key, value); }

void Preferences::Remove(std::string_view key) {
  auto found = values.find(key);
  if (found == values.end()) return;
  values.erase(found);
  changed.emplace(key);
}

void Preferences::RemoveAll() {
  for (const auto& [key, value] : values) changed.insert(key);
  values.clear();
}

void Preferences::Save() { saveAsked = true; }

void Preferences::BeforeWrite(std::function<void()> add) { Additions().push_back(std::move(add)); }

bool Preferences::Flush() { return WriteChanges() && (!saveFile || saveFile->DiskWait()()); }

// What the save refuses waits in the spare file, which is as safe.
std::function<bool()> Preferences::BeginFlush() {
  WriteChanges();
  return saveFile ? saveFile->DiskWait() : [] { return true; };
}
