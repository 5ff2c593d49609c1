#pragma once
// Small tools for developers and testers.
#include <cstdint>
#include <string>

#include "game/app/time/FrameSkipper.h"
#include "runtime/draw/Pixels.h"
#include "runtime/input/Clipboard.h"

// The pictures drawn in a second, times the time scale: green from 30 on, red below 10.
class FramesPerSecondLabel : public Component {
 public:
  static void Describe(ClassTable<FramesPerSecondLabel>& t);
  float updateInterval = 0.5f;
  bool disregardLabel = false;  // only measures
  float minusFramesDebug = 0;

  float FPS() const { return fps; }
  void OnStart() override;
  void OnFrame() override;

 private:
  float fps = 999, accum = 0, timeleft = 0;
  int frames = 0;
};

class MemoryUseLabel : public FrameSkipper {
 public:
  static void Describe(ClassTable<MemoryUseLabel>& t);
  int framesToSkipper = 30;
  bool disregardLabel = false;

  float TotalMemory() const { return static_cast<float>(totalMemory) / 1e6f; }  // of the heap
  static std::int64_t HeapBytes();
  static int GetTextureMemoryTheHardWay();  // how many pictures the scenes' sprites name
  void OnStart() override;
  void UpdateLogic() override;

 private:
  std::int64_t totalMemory = 0;
  std::string sysMem = "???";
};

namespace ScreenShot {
Pixels Take(int superSize = 1);  // what shows now, at a multiple of the window's size
// The same into the data folder. Answers the file; "" when it failed.
std::string Save(int superSize = 1);
}  // namespace ScreenShot

struct ClipboardHelper {
  static std::string clipBoard() { return Clipboard::Read(); }
  static void clipBoard(const std::string& text) { Clipboard::Write(text); }
};

struct StaticTestRoutineRunner {
  static Routine myTestRoutine();  // counts to ten in the log
};
