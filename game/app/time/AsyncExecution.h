#pragma once
// Work for later: after a delay, or spread over frames. A change of scene drops all of it.
#include <algorithm>
#include <functional>
#include <vector>

#include "game/app/singletons/SelfGeneratingSingleton.h"

class AsyncExecution : public SelfGeneratingSingleton<AsyncExecution> {
 public:
  // After `when` seconds of game time, at the earliest in the next frame. Dropped without a word
  // when the owner is gone by then; one that belongs to nobody runs all the same.
  static void Async(const Living* owner, std::function<void()> callback, float when);
  static void Async(std::function<void()> callback, float when);
  static void HaltActions();

  // Applies the action to every item, about `batchSize` a frame:
  //   co_await AsyncExecution::MultiAsync(machines, [this](const std::string& m) { Add(m); }, 3);
  template <class T>
  static Routine MultiAsync(std::vector<T> collection, std::function<void(T)> collectionAction,
                            int batchSize) {
    std::size_t batch = static_cast<std::size_t>(std::max(batchSize, 1));
    std::size_t frames = std::max<std::size_t>(collection.size() / batch, 1);
    for (std::size_t i = 0; i < collection.size(); ++i) {
      AfterFrames(static_cast<int>(i / batch % frames),
                  [collectionAction, item = collection[i]] { collectionAction(item); });
    }
    for (std::size_t i = 0; i <= frames; ++i) co_await NextFrame();
  }

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  static void AfterFrames(int frames, std::function<void()> action);
};
