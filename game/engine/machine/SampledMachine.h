#pragma once
// What staff and the sampler ask of a machine, beside what everybody sees of it. Each machine has
// it:
//
//   SampledMachine::Of(PlayedMachine()).samplingResults
#include <iosfwd>
#include <memory>
#include <string>
#include <string_view>

#include "game/engine/machine/MachineFront.h"
#include "game/engine/machine/SampleStats.h"

class SampledMachine {
 public:
  static SampledMachine& Of(MachineFront& machine) {
    return dynamic_cast<SampledMachine&>(machine);
  }

  bool sampleWithFTUX = false;
  bool sampleWithNegRNG = false;
  SampleStats sample;
  std::string samplingResults = "No sample run yet";
  std::string samplingResultRTP;
  // Takes a line for each paid spin: what was within reach at each reel and what was won, in bets.
  std::shared_ptr<std::ostream> samplingFile;

  virtual void ResetSampling() { sample.Reset(); }
  virtual void PrintSampling() = 0;   // and closes the file
  virtual void OpenSamplingFile() {}  // before a run, for machines that want one
  void WriteSamplingFile(std::string_view line);
  void CloseSamplingFile();

  virtual std::string Debug_GetNearMissFreeSpinStatus() const = 0;

 protected:
  ~SampledMachine() = default;

  bool samplingFileHasHeader_ = false;
};
