#include "game/net/NetworkThreadingHandler.h"

#include "core/Log.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"

REGISTER_COMPONENT(NetworkThreadingHandler, Component)

void NetworkThreadingHandler::Watch(std::shared_ptr<HttpExchange> exchange, int timeout,
                                    bool dropWithScene, Callback callback) {
  if (NetworkThreadingHandler* here = Instance()) {
    here->Start(Drive(std::move(exchange), timeout, dropWithScene, std::move(callback)));
  }
}

Routine NetworkThreadingHandler::Drive(std::shared_ptr<HttpExchange> exchange, int timeout,
                                       bool dropWithScene, Callback callback) {
  std::string scene = Scenes::ActiveName();
  double end = Time::RealNow() + timeout;
  do {
    co_await RealSeconds(0.15f);
    if (dropWithScene && Scenes::ActiveName() != scene) co_return;
  } while (!exchange->IsCompleted() && Time::RealNow() < end);
  if (!exchange->IsCompleted()) Log::Error("timed out, killing it!");
  callback(exchange->IsCompleted() ? &exchange->GetAnswer() : nullptr);
}
