#pragma once
// The customer-support service that the game installs: it knows who is writing, and opens one of
// its screens. The screens are drawn by the game, on a higher floor.
#include <string>

#include "core/Json.h"
#include "core/Slot.h"

struct SupportDesk {
  enum class Screen { Conversation, Questions };
  struct Visit {
    Screen screen = Screen::Questions;
    std::string section;  // of the questions; empty for all
    Json config;          // "tags", "customMetadata", "conversationPrefillText"
  };

  std::string appId, domain;
  Json config, user;
  std::string deviceToken;  // where answers would be pushed to
  int unreadCount = 0;

  static inline constinit Slot<void(const Visit&)> Open;
  static inline constinit Slot<void()> RequestUnreadCount;
};
