#include "game/net/NetworkCheck.h"

#include "game/net/JsonApiRequester.h"

void App::CheckNetWorkImmediatly(const Living* owner, std::function<void(bool)> callback) {
  JsonApiRequester::Instance().DoReachability(
      [owner = Ref<const Living>(owner), callback](bool reachable) {
        if (owner) callback(reachable);
      });
}
