#pragma once
// The enabled components of one class, taken a step on in one phase of every frame. For this
// folder's .cpp files: keep one static list beside the class, and Join it in OnEnabled.
#include <utility>
#include <vector>

#include "runtime/scene/Frame.h"
#include "runtime/scene/Running.h"

template <class T>
class Advancing {
 public:
  explicit Advancing(Frame::Phase phase) {
    Frame::At(phase, [this] { Run(); });
  }

  void Join(T* component) {
    if (!std::exchange(component->joined_, true)) all_.push_back(component);
  }

 private:
  void Run() {
    // Those that join meanwhile move from the next frame on.
    for (std::size_t i = 0, count = all_.size(); i < count; ++i) {
      T* component = all_[i];
      if (!component || !component->IsEnabled()) continue;
      Guarded(component, "Advance", [component] { component->Advance(); });
    }
    std::erase_if(all_, [](const Ref<T>& component) {
      if (component && component->IsEnabled()) return false;
      if (component) component->joined_ = false;
      return true;
    });
  }

  std::vector<Ref<T>> all_;
};
