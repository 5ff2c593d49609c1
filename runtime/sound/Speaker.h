#pragma once
// The sound card: keeps finished sounds and plays many of them at once.
#include <memory>
#include <optional>
#include <vector>

#include "runtime/sound/Samples.h"

class Speaker {
 public:
  enum class Output { Card, Memory };
  struct Tone {
    float volume = 1, pitch = 1, pan = 0;
  };

  // None where there is no sound card. In memory nothing sounds until Record asks for it.
  static std::unique_ptr<Speaker> Open(Output output = Output::Card);
  ~Speaker();

  // Sounds are numbers; 0 is none. Safe on any thread.
  unsigned Keep(const Samples& samples);
  bool Drop(unsigned sound);  // false while it still plays

  // Voices too; 0 when all are busy.
  unsigned Start(unsigned sound, const Tone& tone, bool loop);
  void Change(unsigned voice, const Tone& tone);
  void Pause(unsigned voice, bool paused);
  void Seek(unsigned voice, float seconds);
  std::optional<float> Position(unsigned voice) const;  // seconds; none when it has played out
  void Stop(unsigned voice);                            // at once, but without a click
  void LetEnd(unsigned voice);  // plays its last moments; the number is no longer yours

  void SetVolume(float volume);
  void Suspend(bool suspended);  // everything stands still
  void Step();                   // once a frame: frees the voices that ended
  bool IsLost() const;           // the sound server or the card has gone, for good

  Samples Record(int frames);

 private:
  struct Ending {
    unsigned voice;
    int steps;  // until it is cut, or -1: when it has played out
  };
  struct Card;  // the library's own names
  explicit Speaker(std::unique_ptr<Card> card);

  std::unique_ptr<Card> card_;
  std::vector<Ending> endings_;
};
