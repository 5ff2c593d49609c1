#pragma once
// A machine in the sampler's list, with what it returned.
#include "core/ClassTableFwd.h"
#include "game/debug/sampler/DebugMachineSamplerData.h"
#include "runtime/scene/Component.h"

class CheckBox;
class DebugMachineSamplerGrid;
class Label;
class ProgressBar;

class DebugMachineSamplerButton : public Component {
 public:
  static void Describe(ClassTable<DebugMachineSamplerButton>& t);

  void Setup(DebugMachineSamplerData* data, DebugMachineSamplerGrid* grid);
  void Refresh(DebugMachineSamplerData* data = nullptr);  // shows another entry, if one is given
  DebugMachineSamplerData& Data() const { return *data_; }
  bool Matches(std::string_view lowerCase) const;

  bool IsChecked() const;  // ticked rows take part in runs
  void Select(bool checked);
  void Clear();

  // --- a run, which the grid leads
  void ShowSampling(bool sampling);
  void ShowProgress(float progress);
  bool isSampling = false;

 private:
  void OnClickViewInfo();

  Ref<Label> machineName_, rtp_, samples_, date_;
  Ref<ProgressBar> progress_;
  Ref<CheckBox> checkBox_;
  Ref<Object> viewInfo_;
  Ref<DebugMachineSamplerGrid> grid_;
  DebugMachineSamplerData* data_ = nullptr;  // the grid's, which keeps it as long as its rows
  Colour rtpColour_;                         // as laid out
};
