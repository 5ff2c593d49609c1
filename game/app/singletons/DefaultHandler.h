#pragma once
// The base of the game's handlers (purchases, sales, the user sync ...): like a self-generating
// singleton, with a hook for those that were made on demand.
#include "game/app/singletons/Singletons.h"
#include "runtime/scene/Frame.h"

template <class T>
class DefaultHandler : public Component {
 public:
  static T* Instance() {
    if (instance_ || Frame::IsQuitting()) return instance_;
    instance_ = Singletons::FindInScenes<T>();
    if (!instance_) {
      std::string name = Singletons::TypeName(typeid(T));
      instance_ = Object::Make("[HANDLER] " + name + " (self-generated)")->Add<T>();
      if (instance_) instance_->AwakeLogic();
    }
    return instance_;
  }

  virtual void AwakeLogic() {}  // only for a handler that no scene holds

 private:
  static inline Ref<T> instance_;
};
