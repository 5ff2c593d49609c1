#pragma once
// A package of art and texts by a name: a folder with a manifest.json that lists its files. They
// come from the content server; assets/bundles may hold some that the game brings along.
#include <optional>
#include <string>

#include "runtime/draw/Picture.h"

class ContentBundle {
 public:
  static std::optional<ContentBundle> Open(const std::string& folder);  // none unless complete

  Picture GetPicture(const std::string& name) const;  // "icon" of icon.png or icon.jpg
  std::optional<std::string> GetText(const std::string& name) const;  // with its ending
  const std::string& Folder() const { return folder_; }

 private:
  std::string folder_;
};
