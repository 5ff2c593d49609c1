#pragma once
// The base of popups that others reach by Class::Instance(), which loads them when needed.
#include "game/ui/windows/ConnectionlessPopupManager.h"

template <class T>
class ConnectionlessPopupSingleton : public Component {
 public:
  static T* Instance() {
    if (!instance_) instance_ = ConnectionlessPopupManager::GetWindow<T>();
    return instance_;
  }
  static bool Exists() { return instance_; }  // loads nothing

 private:
  static inline Ref<T> instance_;
};
