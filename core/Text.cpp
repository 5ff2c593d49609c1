#include "core/Text.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

char Lower(char c) { return c >= 'A' && c <= 'Z' ? static_cast<char>(c + 32) : c; }
char Upper(char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 32) : c; }

// The shortest digits that read back, written out in full as far as people would: 1e+20 beyond.
template <class T>
void AppendFloating(std::string& out, T value) {
  if (value == 0) value = 0;  // no "-0"
  T size = std::abs(value);
  // Above this, the plain form would add digits that mean nothing.
  constexpr T kExact = T(1ull << std::numeric_limits<T>::digits);
  bool plain = size == 0 || (size >= T(1e-5) && size < std::min(kExact, T(1e15)));
  char text[64];
  auto end = std::to_chars(text, std::end(text), value,
                           plain ? std::chars_format::fixed : std::chars_format::scientific);
  std::string_view written(text, end.ptr);
  if (size >= kExact && size < T(1e15))
    AppendPiece(out, *Decimal::Parse(written));
  else
    out += written;
}

template <class T>
std::optional<T> ParseWhole(std::string_view text) {
  text = Trim(text);
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  T value{};
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  return value;
}

// The digits of a number and where its point stands: 0.012 is "12" with the point at -1.
class Digits {
 public:
  explicit Digits(const Decimal& size) {
    char text[32];
    char* end = size.ToChars(text);
    char* point = std::find(text, end, '.');
    char* first = std::find_if(text, end, [](char c) { return c != '0' && c != '.'; });
    point_ = static_cast<int>(point - first) + (point < first);
    for (; first != end; ++first) {
      if (*first != '.') digits_[count_++] = *first;
    }
    DropZeros();
  }

  bool IsZero() const { return count_ == 0; }
  int Wholes() const { return std::max(point_, 0); }              // digits before the point
  int Fractions() const { return std::max(count_ - point_, 0); }  // and after it
  // The digit that counts 10^place.
  char At(int place) const {
    int index = point_ - 1 - place;
    return index >= 0 && index < count_ ? digits_[index] : '0';
  }
  void MovePoint(int places) {
    if (count_ > 0) point_ += places;
  }
  void Round(int places) {
    int keep = point_ + places;
    if (keep >= count_) return;
    bool up = keep >= 0 && digits_[keep] >= '5';
    count_ = std::max(keep, 0);
    if (up) {
      while (count_ > 0 && digits_[count_ - 1] == '9') --count_;
      if (count_ > 0) {
        ++digits_[count_ - 1];
      } else {
        digits_[count_++] = '1';
        ++point_;
      }
    }
    DropZeros();
  }

 private:
  void DropZeros() {
    while (count_ > 0 && digits_[count_ - 1] == '0') --count_;
    if (count_ == 0) point_ = 0;
  }

  char digits_[32];
  int count_ = 0;
  int point_ = 0;
};

// Calls use(character, literal) for each character of a pattern that isn't a quote or an escape.
template <class Use>
void EachSign(std::string_view pattern, Use use) {
  char quote = 0;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    if (quote) {
      if (c == quote)
        quote = 0;
      else
        use(c, true);
    } else if (c == '"' || c == '\'') {
      quote = c;
    } else if (c == '\\' && i + 1 < pattern.size()) {
      use(pattern[++i], true);
    } else {
      use(c, false);
    }
  }
}

// What one section of a pattern asks for.
struct Layout {
  int wholes = 0;       // placeholders before the point
  int fractions = 0;    // and after it
  int leastWholes = 0;  // digits shown even when they are 0
  int leastFractions = 0;
  int shift = 0;  // places by which the point moves, for "%" and for commas before the point
  bool grouped = false;

  explicit Layout(std::string_view section) {
    bool point = false;
    int commas = 0;
    int firstZero = -1;
    EachSign(section, [&](char c, bool literal) {
      if (literal) return;
      if (c == '0' || c == '#') {
        if (point) {
          ++fractions;
          if (c == '0') leastFractions = fractions;
        } else {
          if (commas > 0) grouped = true;
          commas = 0;
          if (c == '0' && firstZero < 0) firstZero = wholes;
          ++wholes;
        }
      } else if (c == ',' && !point && wholes > 0) {
        ++commas;
      } else if (c == '.') {
        point = true;
      } else if (c == '%') {
        shift += 2;
      }
    });
    shift -= 3 * commas;
    if (firstZero >= 0) leastWholes = wholes - firstZero;
  }
};

void WriteSection(std::string& out, std::string_view section, const Layout& layout,
                  const Digits& digits) {
  auto whole = [&](int place) {
    out += digits.At(place);
    if (layout.grouped && place > 0 && place % 3 == 0) out += ',';
  };
  int place = layout.wholes;  // of the placeholder before; negative after the point
  bool point = false;
  EachSign(section, [&](char c, bool literal) {
    if (literal) {
      out += c;
    } else if (c == '0' || c == '#') {
      if (!point) {
        // The first placeholder stands for all digits that have none of their own.
        if (place == layout.wholes) {
          for (int more = digits.Wholes() - 1; more >= place; --more) whole(more);
        }
        --place;
        if (place < std::max(digits.Wholes(), layout.leastWholes)) whole(place);
      } else {
        --place;
        if (-place <= std::max(digits.Fractions(), layout.leastFractions)) out += digits.At(place);
      }
    } else if (c == '.') {
      if (point) return;
      point = true;
      if (layout.wholes == 0) {
        for (int more = digits.Wholes() - 1; more >= 0; --more) whole(more);
      }
      place = 0;
      if (digits.Fractions() > 0 || layout.leastFractions > 0) out += '.';
    } else if (c != ',') {
      out += c;
    }
  });
}

std::vector<std::string_view> Sections(std::string_view pattern) {
  std::vector<std::string_view> sections;
  std::size_t start = 0;
  char quote = 0;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    if (quote) {
      if (c == quote) quote = 0;
    } else if (c == '"' || c == '\'') {
      quote = c;
    } else if (c == '\\') {
      ++i;
    } else if (c == ';') {
      sections.push_back(pattern.substr(start, i - start));
      start = i + 1;
    }
  }
  sections.push_back(pattern.substr(start));
  return sections;
}

// "n2" and its like, spelt out. None for a pattern of another kind.
std::optional<std::string> SpellOut(std::string_view pattern) {
  if (pattern.empty() || pattern.size() > 3) return std::nullopt;
  char kind = Lower(pattern[0]);
  if (std::string_view("nfdcp").find(kind) == std::string_view::npos) return std::nullopt;
  int places = kind == 'd' ? 1 : 2;
  if (pattern.size() > 1) {
    if (!std::all_of(pattern.begin() + 1, pattern.end(), IsDigit)) return std::nullopt;
    places = *ParseInt(pattern.substr(1));
  }
  if (kind == 'd') return std::string(static_cast<std::size_t>(std::max(places, 1)), '0');
  std::string spelt = kind == 'f' ? "0" : kind == 'c' ? "$#,##0" : "#,##0";
  if (places > 0) spelt.append(1, '.').append(static_cast<std::size_t>(places), '0');
  return kind == 'p' ? spelt + "%" : spelt;
}

}  // namespace

void AppendPiece(std::string& out, std::string_view piece) { out += piece; }
void AppendPiece(std::string& out, const Decimal& piece) {
  char text[32];
  out.append(text, piece.ToChars(text));
}
void AppendPiece(std::string& out, float piece) { AppendFloating(out, piece); }
void AppendPiece(std::string& out, double piece) { AppendFloating(out, piece); }

std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n\v\f";
  auto first = text.find_first_not_of(kBlanks);
  if (first == text.npos) return {};
  return text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

std::vector<std::string_view> Split(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (auto at = text.find(separator); at != text.npos; at = text.find(separator)) {
    pieces.push_back(text.substr(0, at));
    text.remove_prefix(at + 1);
  }
  pieces.push_back(text);
  return pieces;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
  std::string out;
  for (std::size_t i = 0; i < pieces.size(); ++i) {
    if (i > 0) out += separator;
    out += pieces[i];
  }
  return out;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
  if (from.empty()) return std::string(text);
  std::string out;
  for (auto at = text.find(from); at != text.npos; at = text.find(from)) {
    out.append(text.substr(0, at)).append(to);
    text.remove_prefix(at + from.size());
  }
  return out.append(text);
}

std::string ToLower(std::string_view text) {
  std::string out(text);
  std::transform(out.begin(), out.end(), out.begin(), Lower);
  return out;
}

std::string ToUpper(std::string_view text) {
  std::string out(text);
  std::transform(out.begin(), out.end(), out.begin(), Upper);
  // Western accents: "ñ" is C3 B1, "Ñ" C3 91. "÷" has no capital, and that of "ÿ" lies elsewhere.
  for (std::size_t i = 1; i < out.size(); ++i) {
    const auto letter = static_cast<unsigned char>(out[i]);
    if (out[i - 1] == '\xC3' && letter >= 0xA0 && letter < 0xBF && letter != 0xB7) out[i] -= 0x20;
  }
  return out;
}

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](char x, char y) { return Lower(x) == Lower(y); });
}

std::optional<int> ParseInt(std::string_view text) { return ParseWhole<int>(text); }

std::optional<float> ParseFloat(std::string_view text) {
  auto value = ParseWhole<float>(text);
  return value && std::isfinite(*value) ? value : std::nullopt;
}

std::optional<bool> ParseBool(std::string_view text) {
  text = Trim(text);
  if (EqualsIgnoreCase(text, "true") || text == "1") return true;
  if (EqualsIgnoreCase(text, "false") || text == "0") return false;
  return std::nullopt;
}

std::string FormatNumber(const Decimal& value, std::string_view pattern) {
  if (pattern.empty() || EqualsIgnoreCase(pattern, "g")) return value.ToText();
  auto spelt = SpellOut(pattern);
  std::vector<std::string_view> sections = Sections(spelt ? *spelt : pattern);

  // A section for negative numbers writes its own sign.
  bool negative = value.Sign() < 0;
  std::size_t chosen = negative && sections.size() > 1 && !sections[1].empty() ? 1 : 0;
  Layout layout(sections[chosen]);
  Digits digits(value.Abs());
  digits.MovePoint(layout.shift);
  digits.Round(layout.fractions);
  if (digits.IsZero()) {  // also what only rounds to zero
    negative = false;
    chosen = sections.size() > 2 && !sections[2].empty() ? 2 : 0;
    layout = Layout(sections[chosen]);
  }
  std::string out;
  if (negative && chosen == 0) out += '-';
  WriteSection(out, sections[chosen], layout, digits);
  return out;
}

std::string FormatValue::ToText(std::string_view pattern) const {
  if (auto* number = std::get_if<Decimal>(&value_)) return FormatNumber(*number, pattern);
  return std::visit([](const auto& value) { return Str(value); }, value_);
}

std::string Format(std::string_view pattern, std::initializer_list<FormatValue> values) {
  std::string out;
  for (std::size_t i = 0; i < pattern.size(); ++i) {
    char c = pattern[i];
    if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
      out += c;
      ++i;
      continue;
    }
    auto close = c == '{' ? pattern.find('}', i) : pattern.npos;
    if (close != pattern.npos) {
      std::string_view placeholder = pattern.substr(i + 1, close - i - 1);
      auto colon = std::min(placeholder.find(':'), placeholder.size());
      auto index = ParseInt(placeholder.substr(0, colon));
      if (index && *index >= 0 && static_cast<std::size_t>(*index) < values.size()) {
        out += values.begin()[*index].ToText(
            colon < placeholder.size() ? placeholder.substr(colon + 1) : std::string_view());
        i = close;
        continue;
      }
    }
    out += c;
  }
  return out;
}
