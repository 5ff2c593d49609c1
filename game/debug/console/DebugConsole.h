#pragma once
// The staff's console: a drawer above everything else, beside which the game plays on. Its tabs
// show the pages that features register (game/staff/StaffPage.h), the log, and facts about the
// build. A category that is pinned stays on the screen while the drawer is shut.
#include <memory>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/singletons/SceneSingleton.h"

class Button;
class Label;
class ScrollView;
class StaffPage;
class StaffRows;
class TextPane;
struct StaffOption;

NAMED_ENUM(ConsoleTab, Options, Log, System)

class DebugConsole : public SceneSingleton<DebugConsole> {
 public:
  static void Describe(ClassTable<DebugConsole>& t);

  bool IsPanelVisible() const { return drawer_->IsOn(); }
  void ShowPanel() { SetPanelVisible(true); }
  void HidePanel() { SetPanelVisible(false); }
  void TogglePanel() { SetPanelVisible(!IsPanelVisible()); }
  void ShowTab(ConsoleTab tab);

  void ShowPage(std::string_view name);  // whether or not it is available here
  void Back();

  void PinAllOptions(const std::string& category);  // of the page that is shown
  void ClearPinnedOptions();
  bool HasPinnedOptions() const { return !pinned_.empty(); }

  void AddSystemInfo(const std::string& category, const std::string& name,
                     const std::string& value);

  void InitSceneSingleton() override;
  void OnFrame() override;
  void OnDestroyed() override;

 private:
  struct LogLines;

  void SetPanelVisible(bool visible);
  void Follow(const StaffOption& link);
  void PinAndHide(const std::string& category);
  void FitPinnedArea();
  void ShowLog();

  Ref<Object> drawer_, pinnedArea_, buttons_;
  std::vector<Ref<Object>> tabButtons_, tabPages_;  // in the order of ConsoleTab
  Ref<Label> title_;
  Ref<Button> back_;
  Ref<ScrollView> view_;
  Ref<StaffRows> rows_, pinnedRows_;
  Ref<TextPane> log_, system_;

  const StaffPage* page_ = nullptr;
  std::vector<const StaffOption*> pinned_;
  std::string systemInfo_, lastCategory_;
  std::shared_ptr<LogLines> logLines_;
  int logListener_ = -1;
};
