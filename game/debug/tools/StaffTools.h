#pragma once
// Sheets that the staff lay over the game: what analytics has heard, how each machine pays, and a
// picture of the screen. Each is made on first use.
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/draw/Picture.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;
class TextPane;
class Tracker;

// templates/debug/tools/NAME.xml, above the game and below the console.
Object* ShowStaffTool(const char* name);

// How often each event was sent, back-end by back-end.
class AuditTracker : public Component {
 public:
  static void Describe(ClassTable<AuditTracker>& t);
  void CloseWindow() { SetActive(false); }
  void OnFrame() override;

 private:
  struct List {
    Tracker* tracker;
    Ref<TextPane> events;
  };
  void MakeLists(const std::vector<Tracker*>& trackers);
  static std::string LogEvents(const Tracker& tracker);

  Ref<Object> lists;
  std::vector<List> shown_;
};

// What each machine has taken and paid on this device (MachineStatistics).
class DebugStats : public Component {
 public:
  static void Describe(ClassTable<DebugStats>& t);
  static std::string Table();
  void CloseWindow() { SetActive(false); }
  void OnFrame() override;

 private:
  Ref<TextPane> rows;
};

// Shows a picture of the screen, and how long it took.
class CaptureScreen : public Component {
 public:
  static void Describe(ClassTable<CaptureScreen>& t);
  void Capture() { captureNow = true; }  // at the end of the next frame
  void CaptureSoon();                    // three seconds later
  void DisableSelf();
  void OnFrame() override;

 private:
  Routine CountDown();
  Routine Take();
  void ShowScreenShot(double milliseconds);

  bool captureNow = false;
  Ref<Object> panel, countdown;
  Ref<Sprite> preview;
  Ref<Label> timer, countdownLabel;
  Picture texture_;
};
