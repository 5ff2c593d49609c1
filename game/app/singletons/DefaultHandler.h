#pragma once
// The base of the game's handlers (purchases, sales, the user sync ...): like a self-generating
// singleton, with a hook for those that were made on demand and a way to reward the player.
#include "game/app/data/Reward.h"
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

  static void RewardPlayer(Consumable kind, const Decimal& amount, std::string_view source = {}) {
    ::RewardPlayer(kind, amount, source);
  }

 private:
  static inline Ref<T> instance_;
};
