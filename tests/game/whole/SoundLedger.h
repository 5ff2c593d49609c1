#pragma once
// Listens to a game that plays, and books what a player would miss:
//
//   SoundLedger sounds;
//   game.Spin();
//   EXPECT_EQ(sounds.Faults(), "");
#include <set>
#include <string>
#include <string_view>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/sound/Sound.h"

class SoundLedger {
 public:
  SoundLedger() {
    Sound::LogAll(true);
    listener_ = Log::Listen([this](LogLevel, std::string_view text) { Hear(text); });
  }
  ~SoundLedger() {
    Log::Unlisten(listener_);
    Sound::LogAll(false);
  }
  SoundLedger(const SoundLedger&) = delete;

  // Sounds that were left out, and those that were stopped before their end. One that only goes
  // with something, as suspense does with a reel, fades out with it.
  std::string Faults() const { return Join({faults_.begin(), faults_.end()}, "\n"); }

 private:
  void Hear(std::string_view text) {
    if (!text.starts_with("The sound ")) return;
    if (Contains(text, "cut off") || Contains(text, "left out")) faults_.emplace(text);
  }

  std::set<std::string> faults_;
  int listener_;
};
