/*
 * Holds the staff's tools that open over the game on the debug console's layer: a view of tracked
 * events, a table of winnings for each machine, and a screen capture with preview. The first two
 * rebuild their text every frame from live data and store no figures themselves. The capture runs
 * as a routine over several frames, since its own panels have to be gone before the picture is
 * drawn.
 */
#include "game/debug/tools/StaffTools.h"

#include <algorithm>
#include <chrono>

#include "core/Text.h"
#include "game/debug/console/DebugConsole.h"
#include "game/debug/console/TextPane.h"
#include "game/debug/tools/Diagnostics.h"
#include "game/engine/controller/MachineStatistics.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/tracking/PluginObserver.h"
#include "game/tracking/Tracker.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"

Object* ShowStaffTool(const char* name) {
  Object* layer = DebugConsole::Instance()->Owner();
  // A tool is made on first use and found again by name afterwards, so it keeps its state while
  // hidden.
  Object* tool = layer->Child(name);
  if (!tool) tool = Template::Make(Str("debug/tools/", name), layer);
  tool->SetActive(true);
  return tool;
}

// --- AuditTracker

REGISTER_COMPONENT(AuditTracker, Component)
void AuditTracker::Describe(ClassTable<AuditTracker>& t) {
  t.Field("lists", &AuditTracker::lists).Call("CloseWindow", &AuditTracker::CloseWindow);
}

void AuditTracker::OnFrame() {
  const std::vector<Tracker*>& trackers = TrackerManager::Trackers();
  // Compares the trackers by address and order, and makes the columns anew when one was added,
  // removed or moved. This has to come before the texts are written, so that no column reads a
  // tracker that is no longer listed.
  if (!std::ranges::equal(shown_, trackers, {}, &List::tracker)) MakeLists(trackers);
  for (const List& list : shown_) list.events->SetText(LogEvents(*list.tracker));
}

void AuditTracker::MakeLists(const std::vector<Tracker*>& trackers) {
  constexpr float kWidth = 1840, kGap = 24;
  // Goes through a copy of the children, so destroying them can't disturb the loop.
  for (Object* old : std::vector(lists->Children())) old->Destroy();
  shown_.clear();
  // Shares the width among the trackers. Four of them give a step of 1864 / 4 = 466, columns 442
  // wide and centres at -699, -233, 233 and 699. With no trackers the loop doesn't run and the
  // step isn't used.
  const float step = (kWidth + kGap) / static_cast<float>(trackers.size());
  for (Tracker* tracker : trackers) {
    Object* list = Template::Make("debug/tools/AuditList", lists);
    // The size of shown_ serves as the column's index, as each pass adds its entry at the end.
    list->SetPosition(
        Vec2{step * (static_cast<float>(shown_.size()) + 0.5f) - (kWidth + kGap) / 2, 0});
    const auto* plugin = dynamic_cast<const PluginObserver*>(tracker);
    list->FindBelow("Name")->Get<Label>()->SetText(plugin ? plugin->pluginName() : "Tracker");
    list->FindBelow("Name")->SetPosition(Vec2{(kGap - step) / 2, 430});
    Object* clear = list->FindBelow("Clear");
    clear->SetPosition(Vec2{(step - kGap) / 2 - 55, 430});
    clear->Get<Button>()->onClick.Add(this, [tracker] { tracker->ClearCounters(); });
    auto* events = list->FindBelow("Events")->Get<TextPane>();
    events->Get<ScrollView>()->size.x = step - kGap;
    shown_.push_back({tracker, events});
  }
}

std::string AuditTracker::LogEvents(const Tracker& tracker) {
  std::string text;
  for (const auto& [name, count] : tracker.EventCounter()) {
    const std::string line = Str(FormatNumber(count, "#,##0"), std::string(3, ' '), name);
    // Events that have been counted are coloured; those at zero stay plain.
    text += count > 0 ? Str("[7CFC6A]", line, "[-]\n") : line + "\n";
  }
  return text;
}

// --- DebugStats

REGISTER_COMPONENT(DebugStats, Component)
void DebugStats::Describe(ClassTable<DebugStats>& t) {
  t.Field("rows", &DebugStats::rows).Call("CloseWindow", &DebugStats::CloseWindow);
}

void DebugStats::OnFrame() { rows->SetText(Table()); }

namespace {

// One width for each heading in Table(). TableLine() reads it by the cell's index without a check,
// so a new column needs a width here too.
constexpr int kColumns[] = {24, 9, 21, 21, 13, 13, 20, 13};

std::string TableLine(const std::vector<std::string>& cells) {
  std::string line;
  for (std::size_t i = 0; i < cells.size(); ++i) {
    // Pads the first column on the right and the others on the left: "Spins" in a width of 9 gets
    // four spaces before it. A cell that is too long still gets one space and pushes the rest of
    // its line along.
    const std::string gap(std::max<int>(kColumns[i] - static_cast<int>(cells[i].size()), 1), ' ');
    line += i == 0 ? cells[i] + gap : gap + cells[i];
  }
  return line + "\n";
}

std::string Share(const Decimal& won, const Decimal& spent) {
  // A machine on which nothing was spent shows 0% instead of dividing by zero.
  const Decimal percent = spent.Sign() > 0 ? won / spent * 100 : 0;
  return FormatNumber(percent, "##0.#") + "%";
}

}  // namespace

std::string DebugStats::Table() {
  LevelManager* levels = LevelManager::Instance();
  if (!levels) return "No levelmanager found";
  std::string text = TableLine({"Level", "Spins", "Total Spent", "Total Won", "Spin Wins",
                                "Free Spins", "Mini game", "RTP Total"});
  for (const LevelDefinition* level : levels->VisibleLevels()) {
    const auto stats = MachineStatistics::Of(level->levelName);
    // All shares are taken of the same amount spent, so the three parts add up to the total, apart
    // from rounding: 700, 150 and 100 won on 1,000 spent show as 70%, 15%, 10% and 95%.
    const Decimal won = stats.won + stats.wonFreeSpins + stats.wonMiniGame;
    text += TableLine(
        {level->levelName, FormatNumber(stats.spins, "#,##0"), FormatNumber(stats.spent, "#,##0"),
         FormatNumber(won, "#,##0"), Share(stats.won, stats.spent),
         Share(stats.wonFreeSpins, stats.spent),
         Format("({0:#,##0}) {1}", {stats.miniGames, Share(stats.wonMiniGame, stats.spent)}),
         Share(won, stats.spent)});
  }
  return text;
}

// --- CaptureScreen

REGISTER_COMPONENT(CaptureScreen, Component)
void CaptureScreen::Describe(ClassTable<CaptureScreen>& t) {
  using C = CaptureScreen;
  t.Field("panel", &C::panel).Field("preview", &C::preview).Field("timer", &C::timer);
  t.Field("countdown", &C::countdown).Field("countdownLabel", &C::countdownLabel);
  t.Call("DisableSelf", &C::DisableSelf);
}

void CaptureScreen::DisableSelf() {
  panel->SetActive(false);
  countdown->SetActive(false);
}

void CaptureScreen::OnFrame() {
  // Clears the flag as it reads it, so one request starts one capture and not one every frame.
  if (std::exchange(captureNow, false)) Start(Take());
}

void CaptureScreen::CaptureSoon() {
  StopAll();  // pressed again, it counts anew
  Start(CountDown());
}

Routine CaptureScreen::CountDown() {
  panel->SetActive(false);
  countdown->SetActive(true);
  // Each text stays for a second, so the capture is asked for after three. The countdown itself is
  // hidden later, by Take().
  for (const char* left : {"3...", "2..", "1"}) {
    countdownLabel->SetText(left);
    co_await RealSeconds(1);
  }
  Capture();
}

Routine CaptureScreen::Take() {
  // Hides the preview and the countdown, then waits for the frame to end, so that neither gets
  // into the picture.
  DisableSelf();
  co_await EndOfFrame();
  // Starts after the wait, so the time shown covers drawing and making the picture but not the
  // rest of the frame.
  const auto began = std::chrono::steady_clock::now();
  Pixels pixels = ScreenShot::Take();
  // Lets go of the previous picture before its handle is overwritten.
  if (texture_) texture_.Discard();
  texture_ = Picture::FromPixels(std::move(pixels));
  const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - began;
  Sound::Play("ui/shutter");
  ShowScreenShot(took.count());
}

void CaptureScreen::ShowScreenShot(double milliseconds) {
  constexpr Vec2 kMost{1600, 900};
  const Vec2 pixels = texture_.Size();
  preview->Show(texture_);
  // Fits the preview into 1600 by 900 without distorting or enlarging it: 3200 by 1200 gives the
  // factors 0.5 and 0.75, and the smaller one makes it 1600 by 600.
  preview->size = pixels * std::min({1.f, kMost.x / pixels.x, kMost.y / pixels.y});
  timer->SetText(Format("({0:0.00} ms)", {milliseconds}));
  // Shown last, once the picture and its time are in place.
  panel->SetActive(true);
}
