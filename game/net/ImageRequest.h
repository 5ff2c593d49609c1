#pragma once
// A picture from the web, kept on this computer: the next request for its file name needs no
// network.
#include <functional>
#include <string>

#include "core/Slot.h"
#include "runtime/draw/Picture.h"
#include "runtime/scene/Ref.h"

class ImageRequest {
 public:
  // The picture is none when it isn't decoded or can't be.
  using Callback = std::function<void(const std::string& fileName, Picture picture)>;
  struct Options {
    const Living* owner = nullptr;  // nobody is called once it is gone
    std::function<void()> onError = {};
    bool showErrors = true;  // tell the player that there is no connection
    bool destroy = false;    // forget it when another scene becomes active
    bool cached = true;      // decode it
    bool save = true;        // keep the file
  };

  // A kept file answers inside the call.
  static void Start(const std::string& url, const std::string& fileName, Callback onComplete,
                    const Options& options);
  static std::string PathOf(const std::string& fileName);
  static bool ImageInLocal(const std::string& fileName);
  static Picture LoadLocally(const std::string& fileName);  // none when missing or damaged
};

struct PopupSlots {
  static inline constinit Slot<void(const std::string& origin, const std::string& text)>
      NoConnection;
};
