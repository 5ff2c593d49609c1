#pragma once
// The base of a manager that is placed in a scene and of which there is one: a second one destroys
// its object. There is no instance before the first is created.
//
//   class MusicPlayer : public SceneSingleton<MusicPlayer> { ... };
//   if (MusicPlayer* player = MusicPlayer::Instance()) player->Stop();
//
// IfThere fills a slot with an operation or a field of the one in the scene. While there is none,
// the slot answers with an empty value:
//
//   SceneSlots::StopMusic = MusicPlayer::IfThere<&MusicPlayer::Stop>();
#include <functional>

#include "runtime/scene/Component.h"

void WarnOfSecondSingleton(const Component* second, const Component* first);

template <class T>
class SceneSingleton : public Component {
 public:
  static T* Instance() { return instance_; }

  template <auto member>
  struct IfThere {
    template <class R, class... Args>
    using Function = R (*)(Args...);
    template <class R, class... Args>
    constexpr operator Function<R, Args...>() const {
      return [](Args... args) -> R {
        T* it = Instance();
        return it ? R(std::invoke(member, it, args...)) : R();
      };
    }
  };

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
