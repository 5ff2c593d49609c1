#pragma once
// What a sample run of one machine found under one mode of outcome control. It is kept on the
// device, and the server may be told.
#include <string>

#include "core/Decimal.h"
#include "core/Json.h"
#include "game/engine/machine/FactoryMode.h"
#include "game/engine/machine/MachineTypeFwd.h"
#include "runtime/math/Geometry.h"

struct DebugMachineSamplerData {
  // --- the entry. Each game of the factory counts as a machine of its own.
  MachineType machineType{};
  FactoryMode factoryMode{};
  std::string rngMode;
  bool IsFactory() const;
  std::string machineName() const;
  std::string saveKey() const { return "Sample - " + machineName() + " - " + rngMode; }

  // --- its results; empty until it is sampled
  std::string rtpResult;  // "95.12%"
  std::string samplingResults;
  std::string numberOfSamples;  // "1,000,000 samples"
  std::string lastSampleDate, buildInfo, appVersion;
  Decimal expectedRTP = 0.95_d, expectedRTPDeviation = 0.015_d;
  bool hasResults() const { return !samplingResults.empty(); }
  Colour RTPColour(const Colour& asExpected) const;  // the redder the more it pays, else bluer

  void Clear();  // what is shown; the stored copy stays
  Json Encode() const;
  void Decode(const Json& record);  // what it lacks is kept
  void Save() const;
  void Load();
};
