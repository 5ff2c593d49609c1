// Shifts the clock that all timed features read, and slows or speeds the game.
#include "core/Text.h"
#include "game/app/time/DateTimeCheat.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/staff/StaffPage.h"
#include "game/sync/ServerHandler.h"
#include "runtime/scene/Time.h"

// Moves the simulated clock by days, hours, minutes or seconds and sets the speed of the game. The
// day buttons go through ShiftDays, which moves the clock first and then informs the staff slots
// and, if there is one, the lobby. The smaller steps and the reset call DateTimeCheat directly,
// without informing those two.
static void ShiftDays(int days) {
  DateTimeCheat::AddDays(days, true);
  StaffSlots::DaysShifted();
  if (auto* lobby = MachineStateManager_03::Instance()) lobby->OnCheckMachineButtonStates();
}

static const StaffOptions dateTimeOptions("DebugOptions_DateTime", [](StaffPage& page) {
  page.Title("Date / Time").ListedUnder("QA Hacks", 11, "Date & Time");
  page.Category("Server Time");
  page.Toggle("Use Actual Server Time:", &ServerHandler::isUsingActuralServerTime);

  page.Category("Date Day");
  page.Value("Simulated",
             [] { return DateTimeCheat::GetSimulatedDateTime().ToText("yyyy-MM-dd HH:mm:ss"); });
  for (int days : {21, 14, 1, -21, -14, -1}) {
    // A negative number brings its own sign, so just the plus is added.
    page.Button(Str(days > 0 ? "+" : "", days), [days] { ShiftDays(days); });
  }
  page.Button("Reset Date", [] { DateTimeCheat::ResetDate(); }).Sort(99);

  // The page is captured by reference because steps is done before this function returns, whereas
  // the button callbacks run later and so copy their seconds.
  auto steps = [&page](const char* category, const char* label, int seconds) {
    page.Category(category);
    page.Button(Str("+", label), [seconds] { DateTimeCheat::AddSeconds(seconds, true); });
    page.Button(Str("-", label), [seconds] { DateTimeCheat::AddSeconds(-seconds, true); });
  };
  steps("Date Hour", "1 hour", 3600);
  steps("Date Min", "10 min", 600);
  steps("Date Sec", "15 sec", 15);

  page.Category("TimeScale");
  page.Value("Current", [] { return Str(Time::Scale()); });
  const std::pair<const char*, float> scales[] = {{".25", 0.25f}, {".5", 0.5f},  {".75", 0.75f},
                                                  {"1", 1.f},     {"1.5", 1.5f}, {"2", 2.f}};
  for (const auto& [label, scale] : scales)
    page.Button(label, [to = scale] { Time::SetScale(to); });
});
