#pragma once
// Makes and keeps the handlers that drive a machine's larger effects: wilds that grow, reels that
// melt, a race track. A machine's reel handler asks for its own while the reels are set up:
//
//   void Init() override {
//     wilds_ = ReelsEffectsManager::Instance()->Setup<ExpandingWildHandler>();
//   }
//
// That loads the effect that the handler names as its `kEffect`; the handler finds the instances in
// its OnStart. One that needs parts or values has a template, reelfx/handlers/CLASS.
#include <map>
#include <string>
#include <string_view>

#include "game/app/singletons/SelfGeneratingSingleton.h"

class ReelsEffectsManager : public SelfGeneratingSingleton<ReelsEffectsManager> {
 public:
  template <class T>
  T* Setup() {
    return dynamic_cast<T*>(SetupEffects(Singletons::TypeName(typeid(T)), T::kEffect));
  }
  template <class T>
  T* Handler() const {  // none until it is set up
    auto found = handlers_.find(Singletons::TypeName(typeid(T)));
    return found == handlers_.end() ? nullptr : dynamic_cast<T*>(found->second.Get());
  }

 private:
  Component* SetupEffects(const std::string& handlerClass, const std::string& loadname);

  std::map<std::string, Ref<Component>> handlers_;
};
