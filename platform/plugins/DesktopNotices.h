#pragma once
// Notices on the player's desktop, where it has a service for them. A tap on one, or waving it
// away, leaves its extra data in the LinkInbox.
#include <string>

#include "core/Slot.h"

struct DesktopNotice {
  std::string title, message;
  std::string extraData;  // JSON
  std::string image;      // a file or an icon's name
  bool urgent = false;
};

struct DesktopNotices {
  static void Connect();  // until then, as in a test, nothing reaches the desktop
  static Slot<void(const DesktopNotice&)> Show;
};
