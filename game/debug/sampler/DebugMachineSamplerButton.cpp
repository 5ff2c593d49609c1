/*
 * Shows one entry of the sampler as a row and follows it through a run. Setup has to come first,
 * since the other methods use the data and the grid that it stores. Refresh copies the data into
 * the labels, so a change to the data shows only after another Refresh.
 */
#include "game/debug/sampler/DebugMachineSamplerButton.h"

#include "core/Text.h"
#include "game/debug/sampler/DebugMachineSamplerGrid.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ProgressBar.h"

REGISTER_COMPONENT(DebugMachineSamplerButton, Component)
void DebugMachineSamplerButton::Describe(ClassTable<DebugMachineSamplerButton>& t) {
  using B = DebugMachineSamplerButton;
  t.Field("machineName", &B::machineName_).Field("rtp", &B::rtp_).Field("samples", &B::samples_);
  t.Field("date", &B::date_).Field("progress", &B::progress_).Field("checkBox", &B::checkBox_);
  t.Field("viewInfo", &B::viewInfo_);
  t.Call("OnClickViewInfo", &B::OnClickViewInfo);
}

void DebugMachineSamplerButton::Setup(DebugMachineSamplerData* data,
                                      DebugMachineSamplerGrid* grid) {
  grid_ = grid;
  // The laid-out colour is saved before Refresh first replaces it, as RTPColour returns it for a
  // result near the expected one.
  rtpColour_ = rtp_->colour;
  progress_->SetActive(false);
  Refresh(data);
}

void DebugMachineSamplerButton::Refresh(DebugMachineSamplerData* data) {
  if (data) data_ = data;
  machineName_->SetText(data_->machineName() + (data_->IsFactory() ? " (blazing factory)" : ""));
  samples_->SetText(data_->numberOfSamples);
  date_->SetText(data_->lastSampleDate);
  rtp_->SetText(data_->rtpResult);
  rtp_->colour = data_->RTPColour(rtpColour_);
  viewInfo_->SetActive(data_->hasResults() && !isSampling);
}

bool DebugMachineSamplerButton::Matches(std::string_view lowerCase) const {
  // The search covers the text as shown, so "factory" also finds rows by their suffix.
  return Contains(ToLower(machineName_->Text()), lowerCase);
}

bool DebugMachineSamplerButton::IsChecked() const { return checkBox_->IsChecked(); }
void DebugMachineSamplerButton::Select(bool checked) { checkBox_->SetChecked(checked); }

void DebugMachineSamplerButton::Clear() {
  data_->Clear();
  progress_->SetActive(false);
  Refresh();
}

void DebugMachineSamplerButton::ShowSampling(bool sampling) {
  isSampling = sampling;
  progress_->SetActive(sampling);
  // Refresh writes the stored number of samples, so the number for this run has to be set after
  // it. When the run ends, Refresh brings the stored one back.
  Refresh();
  if (!sampling) return;
  progress_->Jump(0);
  samples_->SetText(grid_->SamplesToRun());
}

void DebugMachineSamplerButton::ShowProgress(float progress) { progress_->SetValue(progress); }

void DebugMachineSamplerButton::OnClickViewInfo() {
  // The button is hidden only while this row is sampled; the second test also covers a run that is
  // on another row.
  if (data_->hasResults() && !grid_->IsSampling()) grid_->MachineSelected(this);
}
