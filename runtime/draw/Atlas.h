#pragma once
// A folder of art: sprites by name. An atlas can stand in for another at run time; every picture
// that was taken from that one then shows what the stand-in has under the same name, if it has it.
#include <string>
#include <string_view>
#include <vector>

#include "runtime/draw/Picture.h"

class Atlas {
 public:
  // "ui", "machines/volcano". None when there is no such art.
  static Atlas* Find(std::string_view name);

  const std::string& Name() const { return name_; }
  bool Has(std::string_view sprite) const;
  Picture Get(std::string_view sprite) const;  // none when missing, logged once
  std::vector<std::string> Names() const;      // without the variants that rules make

  void StandIn(const Atlas* other);  // none: shows its own again
  const Atlas* Shown() const;        // itself, or what stands in for it

 private:
  friend class Art;
  explicit Atlas(std::string name) : name_(std::move(name)) {}
  std::string name_;
  const Atlas* standIn_ = nullptr;
};
