#include "game/net/NetworkThreadingHandler.h"

#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(NetworkThreadingHandler, Component)

void NetworkThreadingHandler::Watch(std::shared_ptr<HttpExchange> exchange, bool dropWithScene,
                                    Callback callback) {
  if (NetworkThreadingHandler* here = Instance()) {
    here->Start(Drive(std::move(exchange), dropWithScene, std::move(callback)));
  }
}

Routine NetworkThreadingHandler::Drive(std::shared_ptr<HttpExchange> exchange, bool dropWithScene,
                                       Callback callback) {
  std::string scene = Scenes::ActiveName();
  do {
    co_await RealSeconds(0.15f);
    if (dropWithScene && Scenes::ActiveName() != scene) co_return;
  } while (!exchange->IsCompleted());
  callback(exchange->GetAnswer());
}
