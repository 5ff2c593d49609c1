#pragma once
// Plays a score into memory. One renderer serves one thread; the same score always gives the same
// sound.
#include <functional>
#include <memory>
#include <string>

#include "runtime/sound/Samples.h"
#include "runtime/sound/Score.h"

class ScoreRenderer {
 public:
  ScoreRenderer();
  ~ScoreRenderer();

  // Asked between two notes: it may wait, or end the work early. The result is then empty.
  using GoesOn = std::function<bool()>;
  Samples Render(const Score& score, const GoesOn& goesOn = [] { return true; });
  // What was wrong with the last one: parts of which no note was heard.
  const std::string& Complaint() const { return complaint_; }

  // Changes whenever a score would sound different: with this code or the sound font.
  static const std::string& Version();

 private:
  struct SoundFont;
  void PlayPart(const Score::Part& part, Mix& mix, const GoesOn& goesOn);
  std::unique_ptr<SoundFont> font_;  // loaded when first needed
  std::string complaint_;
};
