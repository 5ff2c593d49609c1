#pragma once
// Brings the answers of the network to the game's own thread: looks after every exchange each 0.15
// seconds until it has ended, and then calls back once.
#include <functional>
#include <memory>

#include "game/app/singletons/SelfGeneratingSingleton.h"
#include "game/net/HttpExchange.h"

class NetworkThreadingHandler : public SelfGeneratingSingleton<NetworkThreadingHandler> {
 public:
  // With `dropWithScene` nobody is called once another scene is active.
  using Callback = std::function<void(const HttpExchange::Answer& answer)>;
  static void Watch(std::shared_ptr<HttpExchange> exchange, bool dropWithScene, Callback callback);

  void OnCreated() override { Owner()->KeepAcrossLoads(); }

 private:
  static Routine Drive(std::shared_ptr<HttpExchange> exchange, bool dropWithScene,
                       Callback callback);
};
