#pragma once
// What a person wrote: a name, a motto, a message. In a label, and in a sentence for one, it shows
// letter by letter, even if it looks like markup; a record keeps it as it is.
//
//   PlainText name;                              // whatever a server or another player may fill
//   label->SetText(member->name);
//   label->SetText(Format("<color=#fff799>{0}:</color> {1}", {member->name, line}));
//   Json::MakeMap({{"name", member->name}});
//
// It is no std::string, so nobody joins it to markup by accident. What needs the letters themselves
// (a search, a field to edit them in) asks for Raw().
#include <string>
#include <string_view>

class FormatValue;
class Json;

class PlainText {
 public:
  PlainText() = default;
  explicit PlainText(std::string letters);

  const std::string& Raw() const { return raw_; }
  const std::string& AsMarkup() const { return markup_; }  // a label's text that shows the letters
  operator FormatValue() const;                            // the same
  operator Json() const;                                   // the letters

  bool empty() const { return raw_.empty(); }
  bool operator==(const PlainText& other) const { return raw_ == other.raw_; }
  bool operator==(std::string_view letters) const { return raw_ == letters; }

 private:
  std::string raw_, markup_;
};
