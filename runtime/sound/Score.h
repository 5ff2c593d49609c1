#pragma once
// A sound or a piece of music, written as a small text:
//
//   # A present opens.
//   tempo 120
//   key C major
//   reverb 0.3
//   chords Cmaj7 Am7
//   part harp volume 0.8 from C4 strum 0.03
//     1:1/2 3 5 8   chord:2!90 |
//   part sparkle C6:2
//
// A line that begins with a space continues the one above; "#" and a space open a comment.
//
// Settings, before the first part:
//   tempo 120              beats a minute
//   beats 4                beats of a bar
//   swing 0.6              where the second half of a beat begins; 0.5 is straight
//   key C major, A minor   the scale that fills the steps between the tones of a chord
//   chords Cmaj7 Am7:2 G7  the harmony, a bar each unless told otherwise, over and over. After the
//                          root: m 7 maj7 m7 6 m6 9 maj9 m9 add9 sus2 sus4 7sus4 dim m7b5 aug
//   phrase riff C4 E4      notes to use by name in any part; riff^5 is 5 semitones higher
//   reverb 0.3 2           how much, and the seconds until it has died away
//   tail 1.5               seconds that may ring after the last note (0.5)
//   level -3               louder or softer than other sounds, in decibels; all are equally loud
//   loop                   repeats without a gap; what rings on at the end sounds at the start
//   fanfare                the music makes room for it, and no full group refuses it
//
// A part plays one instrument: a name or number (0 to 127) of General MIDI with "-" for spaces,
// drums (also jazz-, brush-, room-, electronic- or orchestra-drums), or one of our own:
//   blip     a soft round tone             tick      a short dry click
//   thud     a heavy thing lands           coin      a coin touches another
//   sparkle  small bells at random         sweep     air that swells and goes
//   riser    tension that grows, then stops
// Its settings stand before its notes:
//   volume 0.8   (1: all instruments are equally loud in their loudest moment)
//   pan -1..1   reverb 0..1   lowpass 4000   loudness 75 (of its notes, 1 to 100)
//   from C3      the lowest root of a chord's tones
//   strum 0.03   seconds between the notes of a chord
//   hold 0.9     how much of its length a note is held
//
// A piece can have an encore: the same music, faster and fuller, as for free spins. After the
// parts:
//   encore 140             its tempo; the parts below play in the encore only
//
// Notes, one after the other:
//   C4 F#5 Bb3   by name; C4 is the middle C         1 3 5 8   steps above the chord's root
//   chord        its tones, close by; a ninth chord leaves its root to the bass
//   C4+E4+G4     together
//   kick snare rim clap tom low-tom high-tom hat foot-hat open-hat crash ride ride-bell splash
//   tambourine shaker cowbell triangle conga low-conga bongo low-bongo claves wood-block guiro
//   -            a rest                              C4~C5     glides
//   C4:1/2       its beats, also for the notes after it (1)
//   C4!90        its loudness
//   ( C4 E4 )3   three times                         |         a bar ends here, or it is an error
// What a group or a phrase says of lengths ends with it.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class Score {
 public:
  enum class Source { SoundFont, Drums, Own };
  enum Own { Blip, Tick, Thud, Coin, Sparkle, Sweep, Riser };

  struct Note {
    float start = 0, length = 0;   // seconds
    float pitch = 60, glide = 60;  // MIDI keys; the second is where it ends
    float loudness = 0.75f;
  };
  struct Part {
    Source source = Source::SoundFont;
    int instrument = 0;
    float volume = 1, pan = 0, reverb = 1, lowpass = 0;
    std::vector<Note> notes;
  };

  enum class Form { Piece, Encore };

  // None for a bad text; `error` then names the line.
  static std::optional<Score> Read(std::string_view text, std::string* error = nullptr,
                                   Form form = Form::Piece);

  std::vector<Part> parts;
  float reverb = 0, reverbSeconds = 1.2f;
  float tail = 0.5f;
  float level = 0;
  bool loop = false;
  bool fanfare = false;
  bool hasEncore = false;
  float seconds = 0;  // with the tail; for a loop, one round

  bool IsMusic() const { return seconds > 20; }  // takes seconds to play into memory
};
