/*
 * Measures frame rate and heap use for on-screen labels, takes screenshots, and has a routine that
 * tries out timed waits. The two meters share one rule: without a label they switch themselves
 * off, unless they were told to do without one. Their figures are kept in members, so other code
 * can read them whether or not they are shown.
 */
#include "game/debug/tools/Diagnostics.h"

#include <malloc.h>

#include <set>

#include "core/DateTime.h"
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/GameClock.h"
#include "game/phone/device/DeviceIdPlugin.h"
#include "platform/Device.h"
#include "runtime/app/Loop.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Sprite.h"

// Disables the meter rather than letting it look for a label in vain.
static void RestWithoutLabel(Component* meter) {
  if (meter->Get<Label>()) return;
  Log::Info(meter->ClassName() + " needs a label");
  meter->SetEnabled(false);
}

// --- FramesPerSecondLabel

REGISTER_COMPONENT(FramesPerSecondLabel, Component)
void FramesPerSecondLabel::Describe(ClassTable<FramesPerSecondLabel>& t) {
  t.Field("updateInterval", &FramesPerSecondLabel::updateInterval);
  t.Field("disregardLabel", &FramesPerSecondLabel::disregardLabel);
  t.Field("minusFramesDebug", &FramesPerSecondLabel::minusFramesDebug);
}

void FramesPerSecondLabel::OnStart() {
  timeleft = updateInterval;
  if (!disregardLabel) RestWithoutLabel(this);
}

void FramesPerSecondLabel::OnFrame() {
  // Adds up each frame's own rate, so fps is the mean of the rates and not frames divided by time:
  // frames of 0.01 and 0.03 seconds at a scale of 1 give (100 + 33.3) / 2 = 66.7.
  accum += Time::Scale() / Loop::SecondsOfPicture();
  ++frames;
  // The frame is counted before this check, so the division below never meets zero frames.
  if ((timeleft -= Time::Delta()) > 0) return;
  fps = accum / static_cast<float>(frames) - minusFramesDebug;
  accum = 0, frames = 0, timeleft = updateInterval;
  Label* label = disregardLabel ? nullptr : Get<Label>();
  if (!label) return;
  label->SetText(Format("{0:0.00} FPS", {fps}));
  label->colour = fps < 10   ? Colour{1, 0, 0}
                  : fps < 30 ? Colour{1, 235 / 255.f, 4 / 255.f}
                             : Colour{0, 1, 0};
}

// --- MemoryUseLabel

REGISTER_COMPONENT(MemoryUseLabel, FrameSkipper)
void MemoryUseLabel::Describe(ClassTable<MemoryUseLabel>& t) {
  t.Field("framesToSkipper", &MemoryUseLabel::framesToSkipper);
  t.Field("disregardLabel", &MemoryUseLabel::disregardLabel);
}

void MemoryUseLabel::OnStart() {
  framesToSkip = framesToSkipper;
  // A meter without a label doesn't ask for the device's memory, and sysMem keeps its question
  // marks.
  if (disregardLabel) return;
  RestWithoutLabel(this);
  sysMem = DeviceProperties::MaxMemory();
}

std::int64_t MemoryUseLabel::HeapBytes() {
  struct mallinfo2 heap = mallinfo2();
  // Large blocks that malloc maps on their own are counted in hblkhd and not in uordblks, so both
  // are needed.
  return static_cast<std::int64_t>(heap.uordblks + heap.hblkhd);
}

void MemoryUseLabel::UpdateLogic() {
  totalMemory = HeapBytes();
  Label* label = disregardLabel ? nullptr : Get<Label>();
  if (label) label->SetText(Format("{0:#,##0} / {1} MB", {TotalMemory(), sysMem}));
}

// Answers a count of names, not bytes. A picture shared by ten sprites counts once, and inactive
// sprites are included.
int MemoryUseLabel::GetTextureMemoryTheHardWay() {
  std::set<std::string> pictures;
  for (Sprite* sprite : Scenes::FindAll<Sprite>(Inactive::Include)) {
    if (!sprite->Picture().empty()) pictures.insert(sprite->Picture());
  }
  return static_cast<int>(pictures.size());
}

// --- the rest

Pixels ScreenShot::Take(int superSize) {
  // Anything below 1 counts as 1. A view of 800 by 600 at 2 is drawn anew at 1600 by 1200, not
  // stretched.
  Vec2 size = SceneView::Size() * static_cast<float>(std::max(superSize, 1));
  Screen screen(static_cast<int>(size.x), static_cast<int>(size.y));
  screen.SetStill(true);
  screen.Begin();
  SceneView::Draw(screen);
  screen.End();
  return screen.Capture();
}

std::string ScreenShot::Save(int superSize) {
  // The name is exact to the second, so two pictures within one second get the same file name.
  std::string name = Str("Screenshot--", AppConfigs::Get().appConfig.gamePathName, "-",
                         GameClock::Now().ToText("yyyy-MM-dd_hh-mm-ss-tt"), ".png");
  std::string file = Str(Device::DataFolder(), "/", name);
  // The comma logs the error and then returns the empty string.
  if (!Take(superSize).SavePng(file)) return Log::Error("Can't write " + file), "";
  Log::Warning("Captured screenshot " + name);
  return file;
}

// Takes about five seconds in all, logging 0 to 9.
Routine StaticTestRoutineRunner::myTestRoutine() {
  for (int i = 0; i < 10; ++i) {
    co_await Seconds(0.5f);
    Log::Info(Str("static : ", i));
  }
}
