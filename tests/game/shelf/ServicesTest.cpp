/*
 * Checks two services inside the running app: a registry that keeps one instance for a type name,
 * and a requester that sends its calls one after another. The requests go to a local server, and
 * the paths are noted in the order in which their answers come.
 */
#include "game/shelf/services/ApiRequester.h"
#include "game/shelf/services/InstantiatorManager.h"
#include "runtime/widgets/TapArea.h"
#include "tests/game/app/AppTest.h"
#include "tests/game/net/AskServer.h"

using ShelfServices = AppTest;

TEST_F(ShelfServices, TheRegistryTellsWhoWaitedAndRefusesASecond) {
  Object* waiting = Object::Make("Waiting");
  int told = 0;
  auto count = [&](Component*) { ++told; };
  // With false nothing is made: the answer is null, and the callback waits until an instance
  // registers.
  EXPECT_EQ(InstantiatorManager::GetInstanceOfType("TapArea", false, waiting, count), nullptr);
  TapArea* first = Object::Make("First")->Add<TapArea>();
  InstantiatorManager::RegisterInstance("TapArea", first);
  EXPECT_EQ(told, 1);
  Ref<Object> second = Object::Make("Second");
  InstantiatorManager::RegisterInstance("TapArea", second->Add<TapArea>());
  Frame::Step();
  EXPECT_FALSE(second);
  EXPECT_EQ(InstantiatorManager::GetInstanceOfType("TapArea", true), first);
  first->Owner()->DestroyNow();
  Component* made = InstantiatorManager::GetInstanceOfType("TapArea", true);
  EXPECT_EQ(made->Name(), "TapArea(InstantiatorManager Createad)");
}

TEST_F(ShelfServices, PlainRequestsGoInOrderAndAFailureStopsNone) {
  LocalServer server;
  auto* requester = Object::Make("Requester")->Add<ApiRequester>();
  requester->serverUrl = server.url;
  std::vector<std::string> answered;
  requester->onRequestResponse.Add(
      requester, [&](const std::string& path, const Json&) { answered.push_back(path); });
  requester->doGet("/api/gdpr");
  // This one fails and brings no response, so two answers are awaited and not three.
  requester->doPost("/nowhere", {{"a", "b c"}});
  requester->doGet("/api/health");
  PlayUntil([&] { return answered.size() == 2; }, 3000);
  EXPECT_EQ(answered, (std::vector<std::string>{"/api/gdpr", "/api/health"}));
}
