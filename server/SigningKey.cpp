#include "server/SigningKey.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <random>
#include <system_error>

#include "core/File.h"
#include "core/Signature.h"
#include "core/Text.h"

static constexpr std::size_t kShortest = 32;

// None that could be guessed: a full or damaged disk leaves a part of it, or zeros.
static std::string ReadKey(const std::string& file) {
  const std::string text = ReadFile(file).value_or("");
  const std::string_view key = Trim(text.c_str());
  return key.size() < kShortest ? "" : std::string(key);
}

static std::string NewKey() {
  std::random_device random;
  std::string bytes;
  for (int i = 0; i < 8; ++i) bytes += Str(random(), " ");
  return Md5Sum(bytes);
}

// Whether all of it is on the disk.
static bool Write(const std::string& file, const std::string& text) {
  const int opened = open(file.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
  if (opened < 0) return false;
  const bool isWritten =
      write(opened, text.data(), text.size()) == static_cast<ssize_t>(text.size()) &&
      fsync(opened) == 0;
  return close(opened) == 0 && isWritten;
}

std::string KeepSigningKey(const std::string& file) {
  if (const std::string key = ReadKey(file); !key.empty()) return key;
  const std::string key = NewKey(), aside = Str(file, ".", getpid());
  std::error_code error;
  std::filesystem::create_directories(std::filesystem::path(file).parent_path(), error);
  if (Write(aside, key)) {
    // Another copy may have been quicker, and its game has that key already.
    if (link(aside.c_str(), file.c_str()) != 0 && ReadKey(file).empty()) {
      std::rename(aside.c_str(), file.c_str());
    }
  }
  unlink(aside.c_str());
  const std::string kept = ReadKey(file);
  return kept.empty() ? key : kept;
}
