/*
 * Execute queues a task with its two answers, and a single routine, Work, takes them from the
 * front until none is left. Work is started only when it isn't running, so tasks keep their order.
 */
#include "game/app/time/GameThreadingHandler.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(GameThreadingHandler, Component)

void GameThreadingHandler::Execute(std::function<void()> task, std::function<void()> successEvent,
                                   std::function<void(std::exception_ptr)> failedEvent) {
  GameThreadingHandler* handler = Instance();
  if (!task || !handler) return;
  handler->pendingTasks_.push_back(
      {std::move(task), std::move(successEvent), std::move(failedEvent)});
  if (!handler->working_.IsRunning()) handler->working_ = handler->Start(handler->Work());
}

Routine GameThreadingHandler::Work() {
  while (!pendingTasks_.empty()) {
    co_await NextFrame();
    // Taken off the queue before it runs, so a task may itself call Execute.
    GameTask next = std::move(pendingTasks_.front());
    pendingTasks_.pop_front();
    co_await NextFrame();
    std::exception_ptr failure;
    try {
      next.task();
    } catch (...) {
      failure = std::current_exception();
      LogHandlerError("a queued task");
    }
    try {
      // Caught apart from the task, so an answer that throws isn't taken for a failed task and
      // doesn't end the routine.
      if (failure && next.failedEvent) next.failedEvent(failure);
      if (!failure && next.successEvent) next.successEvent();
    } catch (...) {
      LogHandlerError("the answer to a queued task");
    }
  }
}
