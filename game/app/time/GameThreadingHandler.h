#pragma once
// Runs queued work one piece at a time, at most every other frame, outside the call that asked.
#include <deque>
#include <exception>
#include <functional>

#include "game/app/singletons/SelfGeneratingSingleton.h"

struct GameTask {
  std::function<void()> task;
  std::function<void()> successEvent;
  std::function<void(std::exception_ptr)> failedEvent;
};

class GameThreadingHandler : public SelfGeneratingSingleton<GameThreadingHandler> {
 public:
  // A task that fails is logged and doesn't hold up the next.
  static void Execute(std::function<void()> task, std::function<void()> successEvent = {},
                      std::function<void(std::exception_ptr)> failedEvent = {});

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  Routine Work();

  std::deque<GameTask> pendingTasks_;
  RoutineHandle working_;
};
