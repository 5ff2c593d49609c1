/*
 * Reads scores written as text and checks the notes, lengths and errors that come out, then
 * renders one to samples to examine its loop. Notes turns a score into a line of starts and
 * pitches, or into its error, so that good and faulty texts can be checked in the same way, by
 * comparing strings. The last test reads the scores among the resources.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/Text.h"
#include "runtime/Resources.h"
#include "runtime/sound/Mastering.h"
#include "runtime/sound/Score.h"
#include "runtime/sound/ScoreRenderer.h"

namespace {

// "start pitch" of each note of the first part.
std::string Notes(const std::string& text) {
  std::string error;
  auto score = Score::Read(text, &error);
  if (!score) return error;
  std::string out;
  for (const Score::Note& note : score->parts[0].notes) {
    // Rounded to hundredths, so that a start such as 1.6 prints without the noise of a float.
    out += Str(out.empty() ? "" : ", ", std::round(note.start * 100) / 100, ' ', note.pitch);
  }
  return out;
}

TEST(Score, NotesFallWhereTheyAreWritten) {
  // At tempo 60 a beat is a second. A length holds until another is given: after C4:1/2 the next
  // note and the rest take half a beat each, which puts Bb3 at 1.5. A repeat begins with the
  // length from before the bracket, so C4 at 3 lasts one beat despite D4:2. Swing 0.6 moves the
  // half beats from 0.5 to 0.6. Steps count from the root of the current chord: over G, 3 is 71
  // and 7 is 77. Chords start over at their end, so beat 4 is Am7 again and 8 gives 81.
  const std::pair<const char*, const char*> cases[] = {
      {"tempo 60\npart harp C4:1/2 F#4 - Bb3:2 C4+E4", "0 60, 0.5 66, 1.5 58, 3.5 60, 3.5 64"},
      {"tempo 60\npart harp ( C4 D4:2 )2 E4 - |", "0 60, 1 62, 3 60, 4 62, 6 64"},
      {"tempo 60\nphrase up C4:1/2 E4\npart harp up up^12", "0 60, 0.5 64, 1 72, 1.5 76"},
      {"tempo 60\nswing 0.6\npart harp C4:1/2 ( C4 )3", "0 60, 0.6 60, 1 60, 1.6 60"},
      {"tempo 60\nkey C major\nchords Am7:2 G:2\npart harp from C4 1 2 3 7 8",
       "0 69, 1 71, 2 71, 3 77, 4 81"},
      {"tempo 60\nchords F:1 Dm\npart harp from C4 ( chord )2",
       "0 60, 0 65, 0 69, 1 62, 1 65, 1 69"},
      {"part drums kick+hat", "0 36, 0 42"},
  };
  for (auto [text, notes] : cases) EXPECT_EQ(Notes(text), notes) << text;
}

TEST(Score, AnEncoreIsFasterAndFuller) {
  const char* text = "tempo 60\nloop\npart harp C4 D4\nencore 120\npart flute C5 D5 E5 F5";
  std::optional<Score> piece = Score::Read(text);
  // The same text in its other form: both parts play at tempo 120, so the second harp note starts
  // at 0.5. The four flute notes then set the length, again 2 seconds.
  std::optional<Score> encore = Score::Read(text, nullptr, Score::Form::Encore);
  ASSERT_TRUE(piece && encore);
  EXPECT_EQ(piece->parts.size(), 1u);
  EXPECT_FLOAT_EQ(piece->seconds, 2);
  EXPECT_EQ(encore->parts.size(), 2u);
  EXPECT_FLOAT_EQ(encore->seconds, 2);
  EXPECT_FLOAT_EQ(encore->parts[0].notes[1].start, 0.5f);
}

TEST(Score, AFaultNamesItsLine) {
  // Lines count from 1, even in an empty text. Three nested repeats of 1000 would make a thousand
  // million notes, so they have to be refused.
  const std::pair<const char*, const char*> cases[] = {
      {"tempo 60\npart vibrafone C4", "line 2: no instrument is called \"vibrafone\""},
      {"part harp\n  C4\n  H4", "line 3: no note is called \"H4\""},
      {"part harp\n  C4:4 | C4:5 | C4", "line 2: the bar has 5 beats, not 4"},
      {"part harp ( C4", "line 1: \"(\" is never closed"},
      {"part harp C4:0", "line 1: \"0\" is no length in beats"},
      {"part harp\n  1", "line 2: a step or \"chord\" needs a line \"chords\""},
      {"tempo fast\npart harp C4", "line 1: tempo must be a number from 20 to 400, not \"fast\""},
      {"tempo\npart harp C4", "line 1: tempo needs a number"},
      {"part harp ( ( ( C4 )1000 )1000 )1000", "line 1: the piece is too long"},
      {"part harp C4\nencore fast", "line 2: encore must be a number from 20 to 400, not \"fast\""},
      {"", "line 1: it has no part"},
  };
  for (auto [text, error] : cases) EXPECT_EQ(Notes(text), error) << text;
}

TEST(Score, LoopClosesWithoutAGapOrAClick) {
  auto score = Score::Read("tempo 120\nreverb 0.3\nloop\npart slow-strings C4+E4+G4:4 B3+D4+G4");
  ASSERT_TRUE(score);
  // Eight beats at tempo 120, as the second chord takes over the length of 4.
  ASSERT_FLOAT_EQ(score->seconds, 4);
  Samples samples = ScoreRenderer().Render(*score);
  ASSERT_EQ(samples.Frames(), 4u * Samples::kRate);
  // Values alternate between left and right, so frames are compared two values apart, on the left
  // side.
  int widest = 0;  // step between two frames anywhere
  for (std::size_t i = 2; i < samples.values.size(); i += 2) {
    widest = std::max(widest, std::abs(samples.values[i] - samples.values[i - 2]));
  }
  // From the last frame to the first, as the loop plays it; a click would be a wider step than the
  // music itself has.
  int seam = std::abs(samples.values[0] - samples.values[samples.values.size() - 2]);
  EXPECT_LE(seam, widest);
  double power = 0;  // what rings on from the end fills the start
  for (int i = 0; i < 2000; ++i) power += std::pow(samples.values[static_cast<std::size_t>(i)], 2);
  EXPECT_GT(std::sqrt(power / 2000), 300);
}

// Each score of the game can be read.
TEST(Score, AllOfTheGame) {
  int count = 0;
  for (std::string folder : {"sounds", "music"}) {
    for (const std::string& name : Resources::List(folder, ".score")) {
      std::string error;
      // A file that can't be read becomes an empty text, which gives an error as well.
      Score::Read(Resources::ReadText(Str(folder, '/', name, ".score")).value_or(""), &error);
      EXPECT_EQ(error, "") << name;
      ++count;
    }
  }
  // Without scores in the lists the loops would pass without checking anything.
  EXPECT_GT(count, 0);
}

}  // namespace
