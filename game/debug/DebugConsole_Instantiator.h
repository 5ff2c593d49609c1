#pragma once
// Sets the staff's tools up on a staff device, and leaves nothing behind on any other. It also runs
// what must go on while the console is shut.
//
//   F1  the console        F2  the list of all machines        F3  the reel cheats, pinned
#include <cstdint>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SceneSingleton.h"
#include "runtime/scene/Routine.h"

class DebugConsole_Instantiator : public SceneSingleton<DebugConsole_Instantiator> {
 public:
  static void Describe(ClassTable<DebugConsole_Instantiator>& t);

  Object* PauseButton() const { return pauseButton; }
  static std::string GetGitlog();

  // On the machine that is played, at its bet.
  void StartRunSamples(int samplesToRun);
  void StartRunVolitility(int spinsPerSample, int samplesToRun);
  void StartBloatTheMemory();  // two megabytes a second, up to a gigabyte
  void StartExitApp(int waitSeconds);

  void OnStart() override;
  void OnFrame() override;

 private:
  void AddSystemInfo();
  void SetScrollButtonsActive(bool active);
  void OnCarouselReady();
  void OnSceneLoaded();
  void ScrollLobby(int pages);
  Routine RunSamples(int samplesToRun);
  Routine RunVolatility(int spinsPerSample, int samplesToRun);
  Routine BloatTheMemory();
  Routine ExitApp(int waitSeconds);

  Ref<Object> pauseButton, scrollLeftButton, scrollRightButton;
  bool isCarouselReady = false;
  std::vector<std::vector<std::uint32_t>> wastedMemory;
};

struct DebugConsoleShortcuts {
  static void AddDebug();  // the instantiator, unless there is one
  static void ShowDebugPanel();
  static void ToggleAllReelCheats();

  enum class PinnedCheats { None, BestOfReelCheats, AllReelCheats };
  static inline PinnedCheats pinnedCheats = PinnedCheats::None;
};
