#pragma once
// The base of a manager that is always there: found in the loaded scenes, or made on first use on
// an object of its own. None only while the game quits. Services that outlive scenes call
// Owner()->KeepAcrossLoads() in OnCreated.
#include "game/app/singletons/Singletons.h"
#include "runtime/scene/Frame.h"

template <class T>
class SelfGeneratingSingleton : public Component {
 public:
  static T* Instance() {
    if (instance_ || Frame::IsQuitting()) return instance_;
    instance_ = Singletons::FindInScenes<T>();
    if (!instance_) {
      Object* home = Object::Make(Singletons::TypeName(typeid(T)) + "_(self-generated)");
      instance_ = home->Add<T>();
    }
    return instance_;
  }
  static T* IfMade() { return instance_; }  // for callers that only take something back

 private:
  static inline Ref<T> instance_;
};
