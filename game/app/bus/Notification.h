#pragma once
// What observers of the notification centre receive: who posted, the name, and a few named values.
//
//   void Lamp::OnReelStopping(const Notification& notice) { Light(notice.Get(kReelStopping)); }
#include <any>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/Convert.h"
#include "game/app/bus/Notice.h"

class Component;

class NotificationData {
 public:
  using Entry = std::pair<std::string, std::any>;

  NotificationData() = default;
  NotificationData(std::initializer_list<Entry> entries) : entries_(entries) {}

  void Set(std::string_view key, std::any value);
  const std::any* Find(std::string_view key) const;
  bool Has(std::string_view key) const { return Find(key) != nullptr; }
  const std::vector<Entry>& Entries() const { return entries_; }

  // A value of another kind is converted where that makes sense; else the fallback comes back.
  template <class T>
  T Get(std::string_view key, T fallback = {}) const {
    const std::any* value = Find(key);
    if (!value) return fallback;
    if (auto* same = std::any_cast<T>(value)) return *same;
    if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, Decimal> ||
                  std::is_same_v<T, std::string> || requires { sizeof(TextForm<T>); }) {
      if (std::optional<T> converted = To<T>(*value)) return *std::move(converted);
    }
    return fallback;
  }

 private:
  std::vector<Entry> entries_;
};

struct Notification {
  Component* sender = nullptr;
  std::string name;
  NotificationData data;

  bool Is(NoticeName notice) const { return name == std::string_view(notice); }
  // What it carries.
  template <class T>
  T Get(Notice<T> notice, T fallback = {}) const {
    return data.Get<T>(notice.key, std::move(fallback));
  }
};

template <>
struct TextForm<Notification> {  // never made from anything else
  static std::optional<Notification> From(const std::any&) { return std::nullopt; }
};
