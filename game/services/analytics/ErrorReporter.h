#pragma once
// Watches the log for errors, at most five different ones a process. Any marks the install as
// having had one; from the staff's devices each also goes to the game server, with the calls that
// led to it and the state of the game.
#include <memory>
#include <string>
#include <vector>

#include "core/Json.h"
#include "game/app/singletons/SceneSingleton.h"

class ErrorReporter : public SceneSingleton<ErrorReporter> {
 public:
  static void Describe(ClassTable<ErrorReporter>& t);

  static inline std::string LastError, LastStackTrace;
  bool enableMockErrors = false;  // makes one up every few seconds

  void InitSceneSingleton() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFrame() override;
  void OnAppPause(bool) override { hasResumed_ = true; }
  void OnAppQuit() override { HandleLogged(); }

 private:
  struct Error {
    std::string message, stack;
  };
  struct Inbox;  // errors come from any thread, and in the middle of anything

  void HandleLogged();
  void HandleLog(const Error& error);
  bool OldError(const Error& error) const;
  Json Entry() const;
  Json Report() const;

  std::shared_ptr<Inbox> inbox_;
  int listener_ = 0;
  std::vector<Error> handled_;
  Json errorLog_ = Json::MakeList();  // since the last report that was answered
  Ref<Object> lastHit_;
  double sceneLoadedAt_ = 0;
  int currentFrame_ = 0;
  bool hasResumed_ = false;
};
