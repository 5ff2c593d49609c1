#pragma once
// The game's bus: anybody posts a message by name, and every observer's object handles it by an
// operation of that name, in the order in which the observers joined, before the post returns.
//
//   t.Call("OnLevelUp", &TopBar::OnLevelUp);                    in Describe
//   NotificationCenter::AddObserver(this, "OnLevelUp");         in OnCreated or OnEnabled
//   NotificationCenter::PostNotification(this, "OnLevelUp", {{"level", 12}});
//
// The operation takes the notice, or nothing. It runs once, however many observers its object has.
// Observers that are destroyed leave by themselves; those on inactive objects hear nothing.
#include <string_view>

#include "game/app/bus/Notification.h"

class NotificationCenter {
 public:
  static void AddObserver(Component* observer, std::string_view name);  // once, however often asked
  static void RemoveObserver(Component* observer, std::string_view name);

  static void PostNotification(Component* sender, std::string_view name,
                               NotificationData data = {});
  static void PostNotification(const Notification& notification);
};
