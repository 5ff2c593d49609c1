/*
 * Fills a panel with the stored findings of one sampler row, and passes the wishes to clear or run
 * it on to the row and the grid.
 */
#include "game/debug/sampler/DebugMachineSamplerViewDetails.h"

#include "game/debug/console/TextPane.h"
#include "game/debug/sampler/DebugMachineSamplerGrid.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(DebugMachineSamplerViewDetails, Component)
void DebugMachineSamplerViewDetails::Describe(ClassTable<DebugMachineSamplerViewDetails>& t) {
  using D = DebugMachineSamplerViewDetails;
  t.Field("machineType", &D::machineType_).Field("factoryMode", &D::factoryMode_);
  t.Field("build", &D::build_).Field("mode", &D::mode_).Field("date", &D::date_);
  t.Field("results", &D::results_).Field("run", &D::run_).Field("grid", &D::grid_);
  t.Call("ClearResults", &D::ClearResults).Call("RunSampler", &D::RunSampler);
  t.Call("Close", &D::Close);
}

// Remembers the row for the panel's buttons and for Refresh(), then copies its entry into the
// labels; later changes to the entry show only after another call.
void DebugMachineSamplerViewDetails::ShowView(DebugMachineSamplerButton* row) {
  currentSamplerButton = row;
  const DebugMachineSamplerData& data = row->Data();
  SetActive(true);
  machineType_->SetText(EnumName(data.machineType));
  factoryMode_->SetActive(data.IsFactory());
  factoryMode_->SetText(EnumName(data.factoryMode));
  results_->SetText(data.samplingResults);
  date_->SetText(data.lastSampleDate);
  mode_->SetText(data.rngMode);
  build_->SetText(data.buildInfo);
  // Matches DebugMachineSamplerGrid::RunSampler(), which ignores a row that isn't ticked.
  run_->SetUsable(row->IsChecked());
}

void DebugMachineSamplerViewDetails::ClearResults() {
  currentSamplerButton->Clear();
  // The panel is still open, so the grid's refresh also comes back to ShowView() and empties the
  // texts here.
  grid_->Refresh();
}

void DebugMachineSamplerViewDetails::RunSampler() {
  // Closing only hides the panel; currentSamplerButton is kept, so the next line can still use it.
  Close();
  grid_->RunSampler(currentSamplerButton);
}
