/*
 * Holds what sampling a machine returned, rates it against the expected return, and stores it in
 * the preferences as JSON. The text fields go through one table, so clearing, writing and reading
 * cover the same ones. Save and Load use the same saveKey().
 */
#include "game/debug/sampler/DebugMachineSamplerData.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "runtime/Preferences.h"

namespace {

struct Stored {
  const char* key;
  std::string DebugMachineSamplerData::* text;
};
// The keys are part of the stored format: a renamed one no longer finds the values saved before.
constexpr Stored kTexts[] = {{"rtp_result", &DebugMachineSamplerData::rtpResult},
                             {"sampling_results", &DebugMachineSamplerData::samplingResults},
                             {"number_of_samples", &DebugMachineSamplerData::numberOfSamples},
                             {"last_sample_date", &DebugMachineSamplerData::lastSampleDate},
                             {"build_info", &DebugMachineSamplerData::buildInfo},
                             {"appVersion", &DebugMachineSamplerData::appVersion}};

}  // namespace

bool DebugMachineSamplerData::IsFactory() const { return HasModes(machineType); }

std::string DebugMachineSamplerData::machineName() const {
  return IsFactory() ? EnumName(factoryMode) : EnumName(machineType);
}

Colour DebugMachineSamplerData::RTPColour(const Colour& asExpected) const {
  std::string_view digits = rtpResult;
  if (digits.ends_with('%')) digits.remove_suffix(1);
  // "95.2%" becomes 0.952, and text that is no number counts as 0.
  const Decimal rtp = Decimal::ParseOr(digits, 0) / 100;
  const Decimal e = expectedRTP, d = expectedRTPDeviation;
  // The widest limits are tested first, since the first match wins. With 0.95 expected and a
  // deviation of 0.01, 0.975 is above 0.97 but not 0.98 and gets the middle red. The fixed limits
  // apply whatever is expected.
  if (rtp > e + d * 3 || rtp > 0.995_d) return {1, 0.4f, 0.4f, 1};
  if (rtp > e + d * 2 || rtp > 0.99_d) return {1, 0.6f, 0.6f, 1};
  if (rtp > e + d || rtp > 0.987_d) return {1, 0.8f, 0.8f, 1};
  if (rtp < e - d * 3) return {0.33f, 0.4f, 0.8f, 1};
  if (rtp < e - d * 2) return {0.5f, 0.6f, 0.8f, 1};
  if (rtp < e - d) return {0.66f, 0.8f, 1, 1};
  return asExpected;
}

void DebugMachineSamplerData::Clear() {
  // The expected values stay, and the stored record is unchanged until Save.
  for (const Stored& field : kTexts) (this->*field.text).clear();
}

Json DebugMachineSamplerData::Encode() const {
  // Decode doesn't read these two back, so loading never changes which machine the entry is for.
  Json record = Json::MakeMap({{"machineType", machineName()}, {"rngMode", rngMode}});
  for (const Stored& field : kTexts) record.Set(field.key, this->*field.text);
  record.Set("exp_rtp", expectedRTP.ToText());
  record.Set("exp_rtp_dev", expectedRTPDeviation.ToText());
  return record;
}

void DebugMachineSamplerData::Decode(const Json& record) {
  for (const Stored& field : kTexts) {
    // A key that the record lacks leaves its field as it is; the two decimals below fall back on
    // their present values likewise.
    if (const Json* value = record.Find(field.key)) this->*field.text = value->AsText();
  }
  expectedRTP = record["exp_rtp"].AsDecimal(expectedRTP);
  expectedRTPDeviation = record["exp_rtp_dev"].AsDecimal(expectedRTPDeviation);
}

void DebugMachineSamplerData::Save() const {
  Preferences::Set(saveKey(), Encode().Write());
  Preferences::Save();
}

void DebugMachineSamplerData::Load() {
  // With nothing saved, the entry keeps its values.
  if (!Preferences::Has(saveKey())) return;
  std::string error;
  Decode(Json::Parse(Preferences::GetText(saveKey()), &error));
  if (!error.empty()) Log::Warning(Str(saveKey(), " is damaged: ", error));
}
