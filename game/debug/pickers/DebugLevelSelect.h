#pragma once
// The staff's list of all machines, locked, unreleased and unlisted ones too; a tap plays one.
#include <set>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"
#include "runtime/scene/Routine.h"

class Label;
class Sprite;
class TextInput;
struct LevelDefinition;

// A window whose search field can ask for the keyboard.
class DebugSearchWindow : public Component {
 public:
  static void Describe(ClassTable<DebugSearchWindow>& t);

  Ref<TextInput> searchInput;

  void Close() { SetActive(false); }
  void FocusSearch() { focusSearchNow = true; }  // in the next frame

  void OnEnabled() override { FocusSearch(); }
  void OnFrame() override;

 private:
  bool focusSearchNow = false;
};

class HackMachinesWindow : public DebugSearchWindow {
 public:
  static void Describe(ClassTable<HackMachinesWindow>&) {}
  static void Open(bool doQueue);  // in place of the console; else before any other window
};

class DebugMachineSamplerWindow : public DebugSearchWindow {
 public:
  static void Describe(ClassTable<DebugMachineSamplerWindow>&) {}
  static void Open();  // from the lobby alone: a machine's screen would lose its machine
};

class DebugLevelSelectButton : public Component {
 public:
  static void Describe(ClassTable<DebugLevelSelectButton>& t);

  static inline std::string nextLevelToLoad;

  void Setup(LevelDefinition* definition, bool unavailable);
  bool Matches(std::string_view lowerCase) const;
  void OnClick();
  void ButtonClicked();  // loads the machine

  void OnEnabled() override;
  void OnFrame() override;

 private:
  bool NeedsDownload() const;
  void ShowMarks();
  void OnHover(bool hovered);
  void OnPress(bool pressed);

  Ref<Label> nameLabel_, reelSetLabel_, miniGameLabel_;
  Ref<Sprite> miniGameBackground_;
  Ref<Object> highlight_, lock_, needsDownload_, downloading_;
  LevelDefinition* levelDef = nullptr;
  std::string searchableString;
  Colour colour_;
  bool isDownloading = false;
};

class DebugLevelSelectGrid : public Component {
 public:
  static void Describe(ClassTable<DebugLevelSelectGrid>& t);

  void AddLevel(LevelDefinition* definition, bool unavailable);  // unless it is listed
  void FilterList(std::string_view search);
  void RefreshFromSearch();
  void OnCancelSearch();
  void LevelSelected();

  void OnEnabled() override;

 private:
  Routine Build();

  Ref<TextInput> searchInput;
  Ref<Object> cancelSearchButton, fullFadeScreenPanel;
  Ref<Label> debugNextLevelLabel;
  std::vector<Ref<DebugLevelSelectButton>> buttons;
  std::set<std::string> levelsAdded;
};
