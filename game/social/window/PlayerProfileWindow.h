#pragma once
// The window of one player: card, inbox and friends. Queue it, then tell whom it shows; told
// nobody, it shows the player:
//
//   if (!PlayerProfileWindow::CanShowProfileWindow()) return;
//   auto* windows = CanvasWindowManager::Instance();
//   if (auto* window = windows->ShowCanvasMonolith<PlayerProfileWindow>(128)) {
//     window->SetupWithProfile(profile, false);
//   }
#include <string>

#include "game/leagues/model/Guild.h"
#include "game/social/profiles/Profile.h"
#include "runtime/scene/Component.h"

class PlayerProfileWindow : public Component {
 public:
  static void Describe(ClassTable<PlayerProfileWindow>& t);
  static constexpr int TAB_PROFILE = 0, TAB_INBOX = 1;
  static bool CanShowProfileWindow();

  bool returnToSender = false;  // closing it opens the window that it came from:
  std::string sender;           // "online" or "guildInfoPopup"

  void Setup(const GuildMemberRef& member);
  void SetupWithProfile(const ProfileRef& profile, bool recentResponse);
  void RestoreProfileAndTab(const ProfileRef& profile, int tab);
};
