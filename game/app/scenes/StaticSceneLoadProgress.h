#pragma once
// What a scene must have done before the loader's curtain rises: its components join, and say when
// they are complete.
#include "runtime/scene/Component.h"

class SceneInitComponent {
 public:
  virtual bool IsComplete() const = 0;

 protected:
  ~SceneInitComponent() = default;
};

class StaticSceneLoadProgress {
 public:
  template <class T>
  static void AddInitComponent(T* component) {
    Add(component, component);
  }
  static void ClearInitComponents();
  static float GetProgress();  // 0 to 1; nobody to wait for, or gone, counts as done

 private:
  static void Add(const Living* owner, const SceneInitComponent* component);
};
