#pragma once
// A column of facts over the game, a named line each, that keeps itself up to date. Classes derived
// from it show other things. They stand in debug/Layer, and the page "Debug HUDs" shows one of
// them.
//
//   UpdateInfo("Balance", "12", true);      "Balance : 12"; the line is added when it is missing
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Label;

class DebugInfoPanel : public Component {
 public:
  static void Describe(ClassTable<DebugInfoPanel>& t);

  Ref<Label> label;        // the pattern of a line
  float tickInterval = 1;  // seconds

  void AddInfo(const std::string& name, const std::string& text, bool showName);  // once
  void UpdateInfo(const std::string& name, const std::string& text, bool showName = true);
  void RemoveInfo(const std::string& name);
  virtual void Clear();

  void OnCreated() override;
  void OnFrame() override;

 protected:
  virtual void Refresh();

 private:
  Object* Line(const std::string& name) const;
  float accumulatedTime = 0;
};
