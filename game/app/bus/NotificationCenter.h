#pragma once
// The game's bus: anybody posts a notice, and every observer's object handles it by an operation of
// its name, in the order in which the observers joined, before the post returns.
//
//   t.Call(kReelStopping, &Lamp::OnReelStopping);                 in Describe
//   NotificationCenter::AddObserver(this, kReelStopping);         in OnCreated or OnEnabled
//   NotificationCenter::PostNotification(this, kReelStopping, 3);
//
// The operation takes the Notification, or nothing. It runs once, however many observers its object
// has. Observers that are destroyed leave by themselves; those on inactive objects hear nothing.
#include <initializer_list>
#include <optional>
#include <type_traits>

#include "game/app/bus/Notification.h"

class NotificationCenter {
 public:
  static void AddObserver(Component* observer, NoticeName notice);  // once, however often asked
  static void AddObserver(Component* observer, std::initializer_list<NoticeName> notices);
  static void RemoveObserver(Component* observer, NoticeName notice);

  static void PostNotification(Component* sender, Notice<> notice);
  static void PostNotification(Component* sender, Notice<NotificationData> notice,
                               NotificationData data);
  template <class Value>
  static void PostNotification(Component* sender, Notice<Value> notice,
                               const std::type_identity_t<Value>& value) {
    PostNotification({sender, std::string(notice), {{notice.key, value}}});
  }
  // This time it carries nothing.
  template <class Value>
  static void PostNotification(Component* sender, Notice<Value> notice, std::nullopt_t) {
    PostNotification({sender, std::string(notice), {}});
  }
  // For names that are data: a template's, or a stored task's.
  static void PostNotification(const Notification& notification);
};
