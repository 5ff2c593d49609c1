#pragma once
// The base of a manager that is found in the loaded scenes, or made from the template that bears
// its name.
#include "game/app/singletons/Singletons.h"

Object* MakeSingletonFromTemplate(const std::string& name);  // none, and an error, when missing

template <class T>
class TemplateSingleton : public Component {
 public:
  static T* Instance() {
    if (!instance_) instance_ = Scenes::Find<T>();
    if (!instance_) {
      Object* made = MakeSingletonFromTemplate(Singletons::TypeName(typeid(T)));
      instance_ = made ? made->GetBelow<T>(Inactive::Include) : nullptr;
    }
    return instance_;
  }

 private:
  static inline Ref<T> instance_;
};
