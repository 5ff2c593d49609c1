#pragma once
// A movement that an artist wrote: values of objects at certain times, and calls on the way. The
// files lie below assets/clips:
//
//   <Clip length="1.5" loop="true" ease="SineInOut">      all optional
//     <Object name="Panel/Glow" scale="0: 0.5; 0.3: 1.2 BackOut; 1: 1" alpha="0: 0; 0.2: 1"/>
//     <Object Label.text="0: Ready; 1: Go!"/>              without a name: the player's own object
//     <Call at="0.5" call="#Star.SendStar(3)"/>
//   </Clip>
//
// An attribute is a place ("at", "turn", "scale"), "active", or any described field of the object's
// components. A key is "time: value", and may end with the ease that leads to it.
#include <string>
#include <string_view>
#include <vector>

#include "runtime/motion/Ease.h"

struct Clip {
  struct Key {
    float time = 0;
    std::string value;
    Ease ease = Ease::SineInOut;
  };
  struct Track {
    std::string object, field;
    std::vector<Key> keys;
  };
  struct Call {
    float time = 0;
    std::string call;
  };

  std::string name;
  float length = 0;
  bool loop = false;
  std::vector<Track> tracks;
  std::vector<Call> calls;  // in the order of their times

  // Kept for good. None when missing or damaged, logged once.
  static const Clip* Find(std::string_view name);
  static Clip Read(std::string_view xml, std::string name);  // complains of what it can't read
};
