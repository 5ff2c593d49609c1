#pragma once
// Lets code wait for moments of a clip, which names them by number:
//   <Call at="0.5" call="PlayOnMiddle(0)"/>
//   callBack->SetOnMiddle(0, this, [this] { Count(); });
// A number beyond the template's count is passed over.
#include <functional>
#include <map>

#include "runtime/scene/Component.h"
#include "runtime/scene/Signal.h"

class AnimatorCallBack : public Component {
 public:
  static void Describe(ClassTable<AnimatorCallBack>& t);
  int OnstartCount = 0, OnMiddleCount = 0, OnCompleteCount = 0;

  using Callback = std::function<void()>;
  void SetOnStart(int index, const Living* owner, Callback callback);
  void SetOnMiddle(int index, const Living* owner, Callback callback);
  void SetOnCompletet(int index, const Living* owner, Callback callback);
  void PlayOnStart(int index) { onStart_[index].Emit(); }
  void PlayOnMiddle(int index) { onMiddle_[index].Emit(); }
  void PlayOnCompletet(int index) { onComplete_[index].Emit(); }

 private:
  std::map<int, Signal<>> onStart_, onMiddle_, onComplete_;
};
