/*
 * Loads a list of entries on first use and replaces what they match with stars, one per letter.
 * CensorText decodes the text and passes it through StarCensoredMatches entry by entry; EndOfMatch
 * tries an entry at each word edge.
 */
#include "game/social/Censor.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "core/Utf8.h"
#include "game/app/bus/NotificationCenter.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

static constexpr Notice<std::string> kCensorTextComplete{"OnCensorTextComplete", "text"};

REGISTER_COMPONENT(Censor, Component)

namespace {

bool IsWordEdge(std::u32string_view text, std::size_t at) {
  auto inWord = [&](std::size_t i) {
    return i < text.size() && (IsLetterOrDigit(text[i]) || text[i] == '_');
  };
  // An edge lies where just one of the two neighbours belongs to a word, so both ends of the text
  // can be edges.
  return inWord(at) != (at > 0 && inWord(at - 1));
}

char32_t SmallLetter(char32_t c) {
  // In both ranges the small letter lies 32 higher; the multiplication sign stands among the
  // capitals but has no small form.
  return (c >= 'A' && c <= 'Z') || (c >= U'À' && c <= U'Þ' && c != U'×') ? c + 32 : c;
}

// Where the shortest match that begins at `at` ends.
std::optional<std::size_t> EndOfMatch(std::u32string_view entry, std::u32string_view text,
                                      std::size_t at) {
  auto anyLetter = [&] { return at < text.size() && text[at] != '\n'; };
  for (; !entry.empty(); entry.remove_prefix(1), ++at) {
    if (entry[0] == '*') {
      for (;; ++at) {
        // Trying the rest at the nearest place first keeps the run short. It may cross spaces, but
        // no line break: "b*d" covers all of "bidden bad".
        if (auto end = EndOfMatch(entry.substr(1), text, at)) return end;
        if (!anyLetter()) return {};
      }
    }
    if (!anyLetter() || (entry[0] != '?' && SmallLetter(entry[0]) != SmallLetter(text[at]))) {
      return {};
    }
  }
  return IsWordEdge(text, at) ? std::optional(at) : std::nullopt;
}

std::u32string StarCensoredMatches(std::u32string_view entry, const std::u32string& text) {
  if (entry.starts_with('*')) entry.remove_prefix(1);  // a match still begins with a word
  std::u32string masked = text;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t end = IsWordEdge(text, at) ? EndOfMatch(entry, text, at).value_or(at) : at;
    masked.replace(at, end - at, end - at, '*');
    // An empty match or none leaves end at the same place, so at least one step keeps the loop
    // moving.
    at = std::max(end, at + 1);
  }
  return masked;
}

}  // namespace

void Censor::InitCensor() {
  Censor* censor = Instance();
  if (!censor) return;
  // Made before reading, so a missing file leaves an empty list and CensorText doesn't try to load
  // it on every call.
  censor->CensoredWords.emplace();
  const std::optional<std::string> file = Resources::ReadText("social/blacklist_words.txt");
  if (!file) return Log::Error("censoredWords dic not found");
  for (std::string_view line : Split(*file, '\n')) {
    if (!Trim(line).empty()) censor->CensoredWords->emplace_back(Trim(line));
  }
}

std::string Censor::CensorText(const std::string& text) {
  Censor* censor = Instance();
  if (!censor) return text;
  if (!censor->CensoredWords) InitCensor();
  std::u32string letters = Decode(text);
  for (const std::string& entry : *censor->CensoredWords) {
    letters = StarCensoredMatches(Decode(entry), letters);
  }
  std::string masked;
  for (char32_t letter : letters) masked += Encode(letter);
  return masked;
}

Routine Censor::CensorText_Async(std::string text) {
  text = CensorText(text);
  if (CensoredWords && !CensoredWords->empty()) co_await NextFrame();
  NotificationCenter::PostNotification(nullptr, kCensorTextComplete, text);
}
