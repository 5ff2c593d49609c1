#pragma once
// The base of a manager that is placed in a scene and of which there is one: a second one destroys
// its object. There is no instance before the first is created.
//
//   class MusicPlayer : public SceneSingleton<MusicPlayer> { ... };
//   if (MusicPlayer* player = MusicPlayer::Instance()) player->Stop();
#include "runtime/scene/Component.h"

void WarnOfSecondSingleton(const Component* second, const Component* first);

template <class T>
class SceneSingleton : public Component {
 public:
  static T* Instance() { return instance_; }

  // Set-up belongs here: it runs only for the one that stays.
  virtual void InitSceneSingleton() {}

  void OnCreated() override {
    if (instance_ && instance_.Get() != this) {
      WarnOfSecondSingleton(this, instance_);
      Owner()->Destroy();
      return;
    }
    instance_ = static_cast<T*>(this);
    InitSceneSingleton();
  }

 private:
  static inline Ref<T> instance_;
};
