#pragma once
// The player and the purchases, started as the game starts them, but without its scenes.
#include <memory>

#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"
#include "tests/game/purchases/Till.h"

class Counter : public Stage {
 public:
  static constexpr const char* kNoServer = "http://127.0.0.1:1";

  explicit Counter(const std::string& save = "", const std::string& server = kNoServer) {
    JsonApiRequester::Instance() = JsonApiRequester(server);
    if (server == kNoServer) JsonApiRequester::Instance().SetReachable(false);
    Preferences::Open(save);
    Player::Initialize();
    purchases_.reset(static_cast<AppComponent*>(ClassInfo::Find("PurchasesComponent")->make()));
    purchases_->initializeOnMainThread();
  }

  // Whatever windows the last purchase has left.
  template <class Purchase>
  bool Buy(const Purchase& purchase) {
    WaitUntil([] { return InAppPurchasesManager::Instance()->Initialized(); });
    return Till::Buy(*this, purchase);
  }

 private:
  std::unique_ptr<AppComponent> purchases_;
};
