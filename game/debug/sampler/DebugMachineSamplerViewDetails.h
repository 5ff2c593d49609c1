/*
 * Keeps hold of one sampler row and shows its entry, with buttons that act on that row through the
 * grid.
 */
#pragma once
// The whole report of one machine, over the sampler's list.
#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;
class DebugMachineSamplerButton;
class DebugMachineSamplerGrid;
class Label;
class TextPane;

class DebugMachineSamplerViewDetails : public Component {
 public:
  static void Describe(ClassTable<DebugMachineSamplerViewDetails>& t);

  void ShowView(DebugMachineSamplerButton* row);
  // Needs an earlier ShowView(), which sets the row; the grid calls it only while the panel is
  // active.
  void Refresh() { ShowView(currentSamplerButton); }

 private:
  void ClearResults();
  void RunSampler();  // closes it first
  void Close() { SetActive(false); }

  Ref<Label> machineType_, factoryMode_, build_, mode_, date_;
  Ref<TextPane> results_;
  Ref<Button> run_;
  Ref<DebugMachineSamplerGrid> grid_;
  // Unset until the first ShowView() and kept after Close().
  Ref<DebugMachineSamplerButton> currentSamplerButton;
};
