#include "game/app/bus/NotificationCenter.h"

#include <algorithm>
#include <map>
#include <vector>

#include "runtime/scene/Component.h"

namespace {
using Observers = std::vector<Ref<Component>>;
std::map<std::string, Observers, std::less<>> observersByName;
}  // namespace

void NotificationData::Set(std::string_view key, std::any value) {
  for (Entry& entry : entries_) {
    if (entry.first == key) {
      entry.second = std::move(value);
      return;
    }
  }
  entries_.emplace_back(key, std::move(value));
}

const std::any* NotificationData::Find(std::string_view key) const {
  for (const Entry& entry : entries_) {
    if (entry.first == key) return &entry.second;
  }
  return nullptr;
}

void NotificationCenter::AddObserver(Component* observer, NoticeName notice) {
  if (!observer || !*notice) return;
  Observers& observers = observersByName[std::string(notice)];
  if (std::find(observers.begin(), observers.end(), observer) == observers.end()) {
    observers.emplace_back(observer);
  }
}

void NotificationCenter::AddObserver(Component* observer,
                                     std::initializer_list<NoticeName> notices) {
  for (NoticeName notice : notices) AddObserver(observer, notice);
}

void NotificationCenter::RemoveObserver(Component* observer, NoticeName notice) {
  auto found = observersByName.find(std::string_view(notice));
  if (found == observersByName.end()) return;
  std::erase(found->second, observer);
  if (found->second.empty()) observersByName.erase(found);
}

void NotificationCenter::PostNotification(Component* sender, Notice<> notice) {
  PostNotification({sender, std::string(notice), {}});
}

void NotificationCenter::PostNotification(Component* sender, Notice<NotificationData> notice,
                                          NotificationData data) {
  PostNotification({sender, std::string(notice), std::move(data)});
}

void NotificationCenter::PostNotification(const Notification& notification) {
  auto found = observersByName.find(notification.name);
  if (found == observersByName.end()) return;
  std::erase(found->second, nullptr);  // those that are gone
  // Observers that join or leave meanwhile change only the next post.
  std::vector<Object*> told;
  for (const Ref<Component>& observer : Observers(found->second)) {
    if (!observer || std::ranges::find(told, observer->Owner()) != told.end()) continue;
    told.push_back(observer->Owner());
    observer->Owner()->Send(notification.name, &notification);
  }
}
