/*
 * Runs the staff's console: a drawer with tabs, the current page of options inside it, and a strip
 * of pinned options that is seen while the drawer is shut. ShowPage sets the current page, from
 * which Back and pinning then work. Pins are pointers to the pages' own options and outlast a
 * change of page until they are cleared. The row lists report links, pins and new heights through
 * the listeners set at initialisation, while log lines collect in a locked buffer that is drawn
 * from OnFrame.
 */
#include "game/debug/console/DebugConsole.h"

#include <algorithm>
#include <deque>
#include <mutex>

#include "core/Log.h"
#include "core/Text.h"
#include "game/debug/console/DebugDisplays.h"
#include "game/debug/console/StaffRows.h"
#include "game/debug/console/TextPane.h"
#include "game/debug/reels/ReelOverlays.h"
#include "game/staff/StaffPage.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(DebugConsole, Component)
void DebugConsole::Describe(ClassTable<DebugConsole>& t) {
  using C = DebugConsole;
  t.Field("drawer", &C::drawer_).Field("pinnedArea", &C::pinnedArea_);
  t.Field("buttons", &C::buttons_);
  t.Field("tabButtons", &C::tabButtons_).Field("tabPages", &C::tabPages_);
  t.Field("title", &C::title_).Field("back", &C::back_).Field("view", &C::view_);
  t.Field("rows", &C::rows_).Field("pinnedRows", &C::pinnedRows_);
  t.Field("log", &C::log_).Field("system", &C::system_);
  t.Call("TogglePanel", &C::TogglePanel).Call("HidePanel", &C::HidePanel);
  t.Call("ShowTab", &C::ShowTab).Call("Back", &C::Back);
}

FILL_SLOTS {
  StaffSlots::HidePanel = DebugConsole::IfThere<&DebugConsole::HidePanel>();
  StaffSlots::TakeBackKey = [] {
    // One press undoes one thing: an open panel is hidden first, and the overlay is stopped by the
    // next press. False means that there was nothing to undo.
    DebugConsole* console = DebugConsole::Instance();
    if (!console) return false;
    if (console->IsPanelVisible()) {
      console->HidePanel();
      return true;
    }
    auto* fixedStops = FindReelOverlay<ReelFXTypeDebugFixedLine>();  // the machine's bars are away
    if (!fixedStops || !fixedStops->isPlaying()) return false;
    fixedStops->Stop();
    return true;
  };
}

// Any thread may log.
struct DebugConsole::LogLines {
  static constexpr std::size_t kMost = 200, kLongest = 400;

  void Add(LogLevel level, std::string_view text) {
    // Indexed by the level, so the order must match LogLevel and a new level needs a colour here.
    constexpr const char* kColours[] = {"[C5D0E6]", "[FFD166]", "[FF7B88]"};
    std::lock_guard lock(mutex);
    // The text is cut before the tags go round it, so a long line can't lose its closing tag and
    // colour the lines after it.
    lines.push_back(Str(kColours[static_cast<int>(level)], text.substr(0, kLongest), "[-]"));
    if (lines.size() > kMost) lines.pop_front();
    changed = true;
  }

  std::mutex mutex;
  std::deque<std::string> lines;
  // Starts as true so that the first drawing happens even with no lines, and shows the text for an
  // empty log.
  bool changed = true;
};

void DebugConsole::InitSceneSingleton() {
  logLines_ = std::make_shared<LogLines>();
  // The listener holds its own share of the lines and not the console, so a call from another
  // thread during destruction still has a live buffer to write to.
  logListener_ = Log::Listen(
      [lines = logLines_](LogLevel level, std::string_view text) { lines->Add(level, text); });
  for (StaffRows* rows : {rows_.Get(), pinnedRows_.Get()}) {
    rows->onLink.Add(this, [this](const StaffOption& link) { Follow(link); });
  }
  rows_->onArranged.Add(this, [this] { view_->SetLength(rows_->Height()); });
  pinnedRows_->onArranged.Add(this, [this] { FitPinnedArea(); });
  rows_->onPin.Add(this, [this](const std::string& category) { PinAndHide(category); });
  // In the pinned strip the same signal means the opposite: the whole category is taken off.
  pinnedRows_->onPin.Add(this, [this](const std::string& category) {
    std::erase_if(pinned_, [&](auto* option) { return option->category == category; });
    pinnedRows_->Show(pinned_);
  });
}

void DebugConsole::OnDestroyed() {
  if (logLines_) Log::Unlisten(logListener_);
}

void DebugConsole::OnFrame() {
  if (log_->IsActive()) ShowLog();
}

void DebugConsole::SetPanelVisible(bool visible) {
  drawer_->SetActive(visible);
  buttons_->SetActive(!visible);
  pinnedArea_->SetActive(!visible && HasPinnedOptions());
  // The main page is loaded on the first opening if nothing else was shown before; later openings
  // keep the page that was left.
  if (visible && !page_) ShowPage(StaffPage::kMain);
}

void DebugConsole::ShowTab(ConsoleTab tab) {
  // Pages and buttons are matched by index, so both lists must be as long as each other and follow
  // the order of ConsoleTab.
  for (std::size_t i = 0; i < tabPages_.size(); ++i) {
    bool isShown = i == static_cast<std::size_t>(tab);
    tabPages_[i]->SetActive(isShown);
    tabButtons_[i]->Get<Sprite>()->SetSprite(isShown ? "chosen" : "cell");
  }
  if (tab == ConsoleTab::System) system_->SetText(systemInfo_);
}

// --- pages

void DebugConsole::ShowPage(std::string_view name) {
  // Looked up before anything changes, so an unknown name leaves the current page as it is.
  const StaffPage* page = StaffPage::Find(name);
  if (!page) return Log::Warning(Str("No staff page is called ", name));
  page_ = page;
  title_->SetText(page->Title());
  back_->SetActive(!page->Parent().empty());
  back_->SetText(page->Parent() == StaffPage::kMain ? "← Back To Main" : "<Back");

  std::vector<const StaffOption*> options;
  // These addresses are handed to the rows and kept by the pins, so a page's options must stay
  // where they are in memory.
  for (const StaffOption& option : page->Options()) options.push_back(&option);
  rows_->Show(options);
  view_->Jump(0);
  ShowTab(ConsoleTab::Options);
}

void DebugConsole::Follow(const StaffOption& link) {
  const StaffPage* page = StaffPage::Find(link.page);
  // An unknown page also goes this way, so that ShowPage logs the warning. An unavailable page
  // without a refusal text does nothing.
  if (!page || page->IsAvailable()) {
    ShowPage(link.page);
    ShowPanel();  // the link may be a pinned one
  } else if (!page->Refusal().empty()) {
    DebugMessageDisplay::DisplayMessage(page->Refusal(), 3);
  }
}

void DebugConsole::Back() {
  if (!page_ || page_->Parent().empty()) return;
  ClearPinnedOptions();
  ShowPage(page_->Parent());
}

// --- pins

void DebugConsole::PinAllOptions(const std::string& category) {
  if (!page_) return;
  for (const StaffOption& option : page_->Options()) {
    // Compares addresses, so pinning a category twice adds no duplicates.
    if (option.category == category && !std::ranges::count(pinned_, &option)) {
      pinned_.push_back(&option);
    }
  }
  pinnedRows_->Show(pinned_);
}

void DebugConsole::PinAndHide(const std::string& category) {
  PinAllOptions(category);
  HidePanel();
}

void DebugConsole::ClearPinnedOptions() {
  pinned_.clear();
  pinnedRows_->Show(pinned_);
}

void DebugConsole::FitPinnedArea() {
  constexpr float kMargin = 14, kScale = 0.62f, kRoom = 800;
  Vec2 size{pinnedRows_->width + 2 * kMargin, pinnedRows_->Height() + kMargin};
  pinnedArea_->Get<Sprite>()->size = size;
  // The scale stays at 0.62 up to a height of about 1290. Beyond that it shrinks to fit: 1600
  // gives 800 / 1600 = 0.5.
  pinnedArea_->SetScale(std::min(kScale, kRoom / size.y));
  pinnedArea_->SetActive(!IsPanelVisible() && HasPinnedOptions());
}

// --- the other tabs

void DebugConsole::ShowLog() {
  std::string text;
  {
    std::lock_guard lock(logLines_->mutex);
    // Cleared under the same lock that guards the reading, so a line added later sets it again and
    // is drawn next time. The label is filled after the lock is released, since anything logged
    // during that would need the same mutex.
    if (!std::exchange(logLines_->changed, false)) return;
    for (const std::string& line : logLines_->lines) text += line + "\n";
  }
  // Asked before the text is replaced, because new text moves the end. A reader who has scrolled
  // up is not pulled down.
  bool follows = log_->IsAtEnd();
  log_->SetText(text.empty() ? "Nothing has been logged."
                             : TMRHUDWindow::ClipStringForTextDisplay(text));
  if (follows) log_->ShowEnd();
}

void DebugConsole::AddSystemInfo(const std::string& category, const std::string& name,
                                 const std::string& value) {
  // Compared with the last category alone, so going back to an earlier one prints its heading
  // again.
  if (std::exchange(lastCategory_, category) != category) {
    systemInfo_ += Str(systemInfo_.empty() ? "" : "\n", "[5FE3C0]", ToUpper(category), "[-]\n");
  }
  systemInfo_ += Str("[8C9AB8]", name, "[-]  ", value, "\n");
}
