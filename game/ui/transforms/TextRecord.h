#pragma once
// A record that a template writes in one attribute, its parts in order between bars. What is left
// out keeps its default, and a list of records has semicolons:
//
//   struct Limit {
//     std::string language;
//     int width = 0;
//     auto Parts() { return std::tie(language, width); }
//   };
//   limits="de | 300; fr | 340"
#include <tuple>

#include "core/Convert.h"
#include "core/Text.h"

template <class T>
concept TextRecord = requires(T record) { record.Parts(); };

template <TextRecord T>
struct TextForm<T> {
  static std::optional<T> Read(std::string_view text) {
    std::vector<std::string_view> pieces = Split(text, '|');
    std::size_t next = 0;
    auto read = [&]<class Part>(Part& part) {
      std::string piece(next < pieces.size() ? Trim(pieces[next++]) : "");
      std::optional<Part> value = piece.empty() ? part : To<Part>(piece);
      if (value) part = *value;
      return value.has_value();
    };
    T record;
    bool fits = std::apply([&](auto&... parts) { return (read(parts) && ...); }, record.Parts());
    if (!fits || next < pieces.size()) return std::nullopt;
    return record;
  }
  static std::string Write(T record) {
    return std::apply([](auto&... parts) { return Join({WriteText(parts)...}, " | "); },
                      record.Parts());
  }
};
