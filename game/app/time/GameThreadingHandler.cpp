#include "game/app/time/GameThreadingHandler.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(GameThreadingHandler, Component)

void GameThreadingHandler::Execute(std::function<void()> task, std::function<void()> successEvent,
                                   std::function<void()> failedEvent) {
  GameThreadingHandler* handler = Instance();
  if (!task || !handler) return;
  handler->pendingTasks_.push_back(
      {std::move(task), std::move(successEvent), std::move(failedEvent)});
  if (!handler->working_.IsRunning()) handler->working_ = handler->Start(handler->Work());
}

Routine GameThreadingHandler::Work() {
  while (!pendingTasks_.empty()) {
    co_await NextFrame();
    GameTask next = std::move(pendingTasks_.front());
    pendingTasks_.pop_front();
    co_await NextFrame();
    bool done = false;
    try {
      next.task();
      done = true;
    } catch (...) {
      LogHandlerError("a queued task");
    }
    const std::function<void()>& told = done ? next.successEvent : next.failedEvent;
    try {
      if (told) told();
    } catch (...) {
      LogHandlerError("the answer to a queued task");
    }
  }
}
