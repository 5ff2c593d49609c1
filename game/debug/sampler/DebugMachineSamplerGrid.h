#pragma once
// The staff's list of all machines that samples the ticked ones, one after the other, under one of
// three modes of outcome control. A device can be left alone with it for a night.
#include <array>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "game/debug/sampler/DebugMachineSamplerButton.h"
#include "game/debug/sampler/DebugMachineSamplerViewDetails.h"

class Button;
class TextInput;

class DebugMachineSamplerGrid : public Component {
 public:
  static void Describe(ClassTable<DebugMachineSamplerGrid>& t);

  // --- runs; there is one at a time
  void SampleAllMachines();  // or cancels the run under way
  void RunSampler(DebugMachineSamplerButton* row);
  void CancelSampling();  // what was played so far counts
  bool IsSampling() const { return isSamplingAll || sampledRow; }
  std::string SamplesToRun() const;  // "1,000,000 samples"

  void MachineSelected(DebugMachineSamplerButton* row) { details->ShowView(row); }
  void Refresh();

  void OnEnabled() override;
  void OnStart() override;
  void OnDisabled() override;

 private:
  // A mode, with an entry for each machine in the order of the rows.
  struct DataGroup {
    std::string name;
    std::vector<DebugMachineSamplerData> samplerData;
  };

  void ListMachines();
  Routine AddRows();
  void ClearAll();
  void SelectAllMachines();
  void SelectNextDataGroup() { SelectDataGroup(1); }
  void SelectPreviousDataGroup() { SelectDataGroup(2); }
  void SelectDataGroup(int steps);
  void IncreaseNumberOfSamples();
  void DecreaseNumberOfSamples();
  void ShowNumberOfSamples();
  void FilterList();
  void ShowState();  // while a run is under way it can be cancelled, and nothing else
  void QuitGame();

  Routine SampleTicked();
  Routine Sample(Ref<DebugMachineSamplerButton> row);
  void EndRow();
  void OnSampleComplete(DebugMachineSamplerButton& row, double started);
  bool doSendToServer() const;
  void Send(const DebugMachineSamplerData& data);
  const std::string& GetRNGMode() const { return dataGroups[currentDataGroup].name; }

  Ref<DebugMachineSamplerViewDetails> details;
  Ref<Label> sampleCountLabel, modeLabel;
  Ref<Object> sampleAll, cancel;  // one of the two shows
  Ref<CheckBox> selectAll, sendToServer, quitWhenDone;
  Ref<Button> close;
  Ref<TextInput> searchInput;

  std::array<DataGroup, 3> dataGroups{{{"Default", {}}, {"FTUX", {}}, {"NegativeRNG", {}}}};
  int currentDataGroup = 0;
  int numberOfSamples = 1000000;  // paid spins
  std::vector<Ref<DebugMachineSamplerButton>> buttons;
  Ref<DebugMachineSamplerButton> sampledRow;
  bool isSamplingAll = false, isCancelled = false;
};
