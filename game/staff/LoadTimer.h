#pragma once
// Measures loads by the wall clock, and keeps a line for each: "Lobby -> Game, 41.0230ms". The game
// reaches it through LoadTimerSlots, on staff devices alone.
#include <chrono>
#include <map>
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class LoadTimer : public SelfGeneratingSingleton<LoadTimer> {
 public:
  static void Describe(ClassTable<LoadTimer>&) {}

  void StartTimer(const std::string& name, bool stopOnLevelLoaded);  // one that is running goes on
  void StopTimer(const std::string& name);
  const std::string& GetLoadTimeInfo() const { return loadTimes; }

  void OnCreated() override;
  void OnFrame() override;

 private:
  struct LoadTimerData {
    std::chrono::steady_clock::time_point startTime;
    bool stopOnLevelLoaded;
  };

  std::map<std::string, LoadTimerData> timers;
  std::string loadTimes;
  bool levelWasLoaded = false;
};
