/*
 * Plays short scores of known length and steps the sound system at 60 frames a second, so that
 * ends, fades and changes of piece can be expected at exact times. Callbacks write to heard_ and
 * the log is collected in log_. Without a speaker only time is checked; tests that open one in
 * memory also measure how loud both sides are. Scores and cache lie in a temporary folder, which
 * is removed after each test. FinishPreparing is called before measuring, so that the samples are
 * ready.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <chrono>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <thread>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/Cache.h"
#include "runtime/Resources.h"
#include "runtime/sound/Music.h"
#include "runtime/sound/Sound.h"
#include "runtime/sound/Speaker.h"

namespace fs = std::filesystem;

namespace {

// A game with a few sounds of known length, and a cache of its own.
class SoundTest : public testing::Test {
 protected:
  void SetUp() override {
    // At tempo 60 beats are seconds: "one" lasts 1 second, "hum" 2 and "music/long" 25. The text
    // of "bad" is faulty on purpose.
    Write("sounds/one.score", "tempo 60\ntail 0\npart blip C5:1");
    Write("sounds/hum.score", "tempo 60\nloop\npart blip C4:1 C4");
    Write("sounds/bad.score", "part harp\n  X");
    Write("sounds/joy.score", "tempo 60\nfanfare\npart blip G5:1");
    Write("music/long.score", "tempo 60\nloop\npart blip C4:25");
    Write("music/a.score", "tempo 60\nloop\npart blip C4:4");
    Write("music/b.score", "tempo 60\nloop\npart blip E4:4");
    // Kept to be put back in TearDown, as the root is shared by the whole program.
    root_ = Resources::Root();
    Resources::SetRoot(folder_ / "assets");
    Cache::SetFolder(folder_ / "cache");
    Log::Quiet(true);
    listener_ = Log::Listen([this](LogLevel, std::string_view text) { log_ += Str(text, '\n'); });
  }
  void TearDown() override {
    // Closed before the folder goes, since sounds may still be in the making there. The listener
    // writes to this fixture and must go too.
    Sound::Close();
    Log::Unlisten(listener_);
    Log::Quiet(false);
    Resources::SetRoot(root_);
    fs::remove_all(folder_);
  }
  void Write(const std::string& path, const std::string& text) {
    fs::path file = folder_ / "assets" / path;
    fs::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }
  // One that can be listened to.
  static Speaker& OpenSpeaker() {
    auto opened = Speaker::Open(Speaker::Output::Memory);
    EXPECT_TRUE(opened);
    // Taken before the move, after which the local pointer no longer leads to the speaker. It may
    // be used until Sound is closed or opened with another.
    Speaker& speaker = *opened;
    Sound::Open(std::move(opened));
    return speaker;
  }
  // Half a second, a second ... in frames, as the game does it.
  static void Run(float seconds) {
    // Rounded, since a product such as 0.7f * 60 can fall just below a whole number and would lose
    // a frame if cut off.
    for (int i = 0; i < std::lround(seconds * 60); ++i) Sound::Step(1.f / 60);
  }
  std::function<void()> Note(const std::string& text) {
    // The text is copied, because the callback runs long after the argument is gone.
    return [this, text] { heard_ += text; };
  }

  // The process id keeps test runs at the same time out of each other's files.
  fs::path folder_ = fs::temp_directory_path() / Str("skarnholt-sound-", getpid());
  std::string root_, log_, heard_;
  int listener_ = 0;
};

TEST_F(SoundTest, TakesItsTimeWithoutASoundCard) {
  // Ends after its delay and its own second, at 1.5. The quick one takes half a second at double
  // pitch, the loop never ends, and a stopped sound doesn't call onEnd.
  SoundHandle late = Sound::Play("one", {.delay = 0.5f, .onEnd = Note("late ")});
  Sound::Play("one", {.pitch = 2, .onEnd = Note("quick ")});
  SoundHandle stopped = Sound::Play("one", {.onEnd = Note("stopped ")});
  SoundHandle loop = Sound::Play("hum", {.loop = true, .onEnd = Note("loop ")});
  stopped.Stop();
  EXPECT_FALSE(stopped);
  Run(0.4f);
  EXPECT_EQ(heard_, "");
  Run(0.2f);
  EXPECT_EQ(heard_, "quick ");
  Run(0.8f);
  EXPECT_TRUE(late);
  Run(0.2f);
  EXPECT_EQ(heard_, "quick late ");
  Run(5);
  EXPECT_TRUE(loop);
}

TEST_F(SoundTest, MissingAndBadSoundsEndAtOnceAndAreLoggedOnce) {
  for (int i = 0; i < 3; ++i) {
    // It ends although it is meant to loop; otherwise its onEnd would never come.
    Sound::Play("none", {.loop = true, .onEnd = Note("a")});
    Sound::Play("bad", {.onEnd = Note("b")});
  }
  Run(0.1f);
  EXPECT_EQ(heard_, "ababab");
  EXPECT_EQ(log_, "No file sounds/none.score\nsounds/bad.score, line 2: no note is called \"X\"\n");
}

TEST_F(SoundTest, AGroupHoldsOnlySoManyVoices) {
  SoundHandle first = Sound::Play("one", {.group = "UI"});
  EXPECT_TRUE(Sound::Play("one", {.group = "UI"}));  // the same, as it is the same moment
  // Starts at 1 for the voice that already plays. The pauses keep the sounds apart, as those of
  // one moment count once.
  for (int others = 1; others < Sound::kVoicesOfGroup; ++others) {
    Run(0.1f);
    EXPECT_TRUE(Sound::Play("one", {.group = "UI"}));
  }
  Run(0.1f);
  EXPECT_FALSE(Sound::Play("one", {.group = "UI"}));
  EXPECT_EQ(log_, "The sound one is left out: too many of the group UI play\n");
  EXPECT_TRUE(Sound::Play("joy", {.group = "UI"}));  // a fanfare is never left out
  EXPECT_TRUE(Sound::Play("one", {.group = "respin"}));
  first.Stop();
  EXPECT_TRUE(Sound::Play("one", {.group = "UI"}));
}

// As when several piles of coins fall at once, each in place of the one before.
TEST_F(SoundTest, WhatFadesAsItBeganIsPlayedAnew) {
  SoundHandle first = Sound::Play("one");
  first.FadeOut(0.1f);
  // Begins in the same moment as the first, but must not be joined to it, or it would fade away
  // with it.
  SoundHandle second = Sound::Play("one");
  Run(0.5f);
  EXPECT_FALSE(first);
  EXPECT_TRUE(second);
}

TEST_F(SoundTest, AnEndMayPlayAndMayFail) {
  Sound::Play("one", {.onEnd = [] { throw std::runtime_error("broken"); }});
  // The sound before fails in its callback, which must not keep this one from ending. Two sounds
  // in a row take 2 seconds.
  Sound::Play("one", {.onEnd = [this] { Sound::Play("one", {.onEnd = Note("again")}); }});
  Run(2.1f);
  EXPECT_EQ(heard_, "again");
  EXPECT_EQ(log_, "At the end of a sound: broken\n");
}

TEST_F(SoundTest, FadesMoveEvenlyAndMayStop) {
  SoundHandle hum = Sound::Play("hum", {.loop = true});
  // From 1 to 0.5 in one second, so 0.75 halfway.
  hum.Fade(0.5f, 1);
  Run(0.5f);
  EXPECT_NEAR(hum.Volume(), 0.75f, 0.01f);
  Run(1);
  EXPECT_FLOAT_EQ(hum.Volume(), 0.5f);
  hum.FadeOut(0.5f);
  Run(0.4f);
  EXPECT_TRUE(hum);
  Run(0.2f);
  EXPECT_FALSE(hum);
}

TEST_F(SoundTest, MusicGoesThroughItsPlaylist) {
  Music::SetPlaylist("Lobby", {"music/a", "music/b"});
  EXPECT_FALSE(Music::PlayPlaylist("Nowhere"));
  EXPECT_TRUE(Music::PlayPlaylist("Lobby"));
  std::string pieces;
  for (int second = 0; second < 10; ++second) {
    // The last letter names the piece. Both last 4 seconds, and though their scores loop, the
    // playlist moves on after one pass.
    pieces += Music::Current().back();
    Run(1);
  }
  EXPECT_EQ(pieces, "aaaabbbbaa");
  Music::Pause(true);
  // Two seconds of this piece are left; if time counted, the next one would have begun.
  Run(10);
  EXPECT_EQ(Music::Current(), "music/a");
  Music::Stop();
  EXPECT_FALSE(Music::IsPlaying());
}

TEST_F(SoundTest, AFanfareEndsBeforeTheNextPieceBegins) {
  Music::Play("one", {.loop = false, .onEnd = Note("forgotten ")});
  // Waits for the second that the first one lasts, so it ends at 2. It also takes the place of the
  // first one's onEnd, which is never heard.
  Music::Play("one", {.loop = false, .onEnd = Note("next ")});
  Run(1.8f);
  EXPECT_EQ(heard_, "");
  Run(0.4f);
  EXPECT_EQ(heard_, "next ");
  Music::Play("one", {.loop = false});
  Music::Play("one", {.loop = false, .atOnce = true, .onEnd = Note("at once ")});
  Run(1.1f);
  EXPECT_EQ(heard_, "next at once ");
}

// What the sound card would get, as loudness left and right.
struct Heard {
  // Sums of absolute sample values. They grow with the time listened, so only stretches of equal
  // length can be compared.
  double left = 0, right = 0;
};
constexpr double kSilence = 20000;  // the mixer's dither
Heard Listen(Speaker& speaker, float seconds) {
  Heard heard;
  for (int frame = 0; frame < std::lround(seconds * 60); ++frame) {
    Sound::Step(1.f / 60);
    // Takes as many frames as one step lasts, which keeps the recording in time with the game
    // clock.
    Samples samples = speaker.Record(Samples::kRate / 60);
    for (std::size_t i = 0; i < samples.values.size(); i += 2) {
      heard.left += std::abs(samples.values[i]);
      heard.right += std::abs(samples.values[i + 1]);
    }
  }
  return heard;
}

TEST_F(SoundTest, TheSpeakerGetsWhatPlays) {
  Speaker& speaker = OpenSpeaker();
  Sound::Prepare({"one", "hum"});
  Sound::FinishPreparing();

  SoundHandle hum = Sound::Play("hum", {.loop = true});
  Heard centre = Listen(speaker, 2);
  EXPECT_GT(centre.left, 1e6);
  EXPECT_NEAR(centre.left / centre.right, 1, 0.05);
  hum.Stop();
  hum = Sound::Play("hum", {.pan = 1, .loop = true});
  // Leaves out the moment of the change, so that the end of the stopped hum isn't measured with
  // the new one.
  Listen(speaker, 0.1f);
  Heard right = Listen(speaker, 1.9f);
  EXPECT_GT(right.right, 5 * right.left);
  hum.Stop();
  hum = Sound::Play("hum", {.loop = true});
  Sound::SetVolume(SoundVolume::Effects, 0.5f);
  Listen(speaker, 0.1f);
  EXPECT_NEAR(Listen(speaker, 2).left / centre.left, 0.5, 0.05);
  hum.Stop();
  Listen(speaker, 0.1f);
  EXPECT_LT(Listen(speaker, 0.5f).left, kSilence);
}

TEST_F(SoundTest, MusicMakesRoom) {
  Speaker& speaker = OpenSpeaker();
  Sound::Prepare({"one", "hum", "music/a", "music/b"});
  Sound::FinishPreparing();

  Music::Play("hum");
  double alone = Listen(speaker, 2).left;
  // Silent itself, so that what is measured is the music alone, lowered to a quarter.
  SoundHandle loud = Sound::Play("one", {.volume = 0, .loop = true, .duckVolume = 0.25f});
  // Gives the music time to reach its new level before it is measured.
  Listen(speaker, 2);
  EXPECT_NEAR(Listen(speaker, 2).left / alone, 0.25, 0.03);
  loud.Stop();
  Listen(speaker, 2);
  EXPECT_NEAR(Listen(speaker, 2).left / alone, 1, 0.03);
  Music::Play("music/long");  // has to be made
  // The new piece wasn't prepared, and still there must be no silence at the start.
  EXPECT_GT(Listen(speaker, 0.1f).left, kSilence);

  Music::SetCrossFade(1);
  Music::SetPlaylist("Lobby", {"music/a", "music/b"});
  Music::PlayPlaylist("Lobby");
  // A piece of 4 seconds with a cross-fade of 1 gives way at 3: at 2.9 it is still the first, at
  // 3.1 the second.
  Listen(speaker, 2.9f);
  EXPECT_EQ(Music::Current(), "music/a");
  Listen(speaker, 0.2f);
  EXPECT_EQ(Music::Current(), "music/b");
}

TEST_F(SoundTest, WhatPlaysGoesOnInAnotherSpeaker) {
  // One note in 4 seconds, 16 seconds in all. A stretch of 4 seconds holds the sound of one note
  // wherever it starts, and the 8.6 seconds played below end before the piece does, even without a
  // loop.
  Write("music/bars.score", "tempo 60\nloop\npart blip C4:4 C4 C4 C4");
  Sound::SetVolume(SoundVolume::All, 0.5f);
  for (bool loops : {true, false}) {  // a playlist has pieces that don't
    Speaker& lost = OpenSpeaker();
    EXPECT_FALSE(lost.IsLost());
    Sound::Prepare({"music/bars"});
    Sound::FinishPreparing();
    SoundHandle piece = Sound::Play("music/bars", {.loop = loops, .music = true});
    const double before = Listen(lost, 4).left;

    // Ends the use of the first speaker; lost must not be touched from here on. The clock runs on
    // without one.
    Sound::Open(nullptr);  // a sound server that restarts
    Run(0.5f);
    Speaker& found = OpenSpeaker();
    // The piece that is playing has to be ready for the new speaker too.
    Sound::FinishPreparing();
    Listen(found, 0.1f);
    EXPECT_NEAR(Listen(found, 4).left / before, 1, 0.05) << loops;
    piece.Stop();
  }
}

TEST_F(SoundTest, MusicIsMadeAheadAndKeptSmall) {
  double first = 0;
  // The first round makes the piece, the second finds it in the cache and must sound as loud.
  // Closing at the end makes the second start afresh.
  for (bool isCached : {false, true}) {
    Speaker& speaker = OpenSpeaker();
    Sound::Prepare({"music/long"});
    Sound::FinishPreparing();
    EXPECT_TRUE(fs::exists(folder_ / "cache/music/music-long"));
    Music::Play("music/long");
    Sound::FinishPreparing();
    const double heard = Listen(speaker, 1).left;
    if (!isCached) first = heard;
    EXPECT_GT(heard, 1e5);
    EXPECT_NEAR(heard / first, 1, 0.05);
    // For 25 seconds of music this is less than 20,000 bytes a second.
    EXPECT_LT(fs::file_size(folder_ / "cache/music/music-long"), 500'000u);
    Sound::Close();
  }
}

TEST_F(SoundTest, AGameThatIsLeftMakesNoSound) {
  OpenSpeaker();
  const fs::path made = folder_ / "cache/sounds/one";
  Sound::Pause(true);
  Sound::Prepare({"one"});
  // Real time, unlike Run: sounds are made beside the game, and a paused one has to leave them
  // alone.
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  EXPECT_FALSE(fs::exists(made));
  Sound::Pause(false);
  Sound::FinishPreparing();
  EXPECT_TRUE(fs::exists(made));
}

TEST_F(SoundTest, ADamagedCacheIsMadeAnew) {
  // Opens a new speaker each time, so that the sound is fetched anew, and returns the loudness of
  // its one second.
  auto play = [] {
    Speaker& speaker = OpenSpeaker();
    Sound::Prepare({"one"});
    Sound::FinishPreparing();
    Sound::Play("one");
    return Listen(speaker, 1).left;
  };
  fs::path file = folder_ / "cache/sounds/one";
  double fresh = play();
  ASSERT_GT(fresh, 1e5);
  ASSERT_TRUE(fs::exists(file));
  // From the intact cache it sounds the same, give or take the dither.
  EXPECT_NEAR(play(), fresh, kSilence);
  std::string whole(fs::file_size(file), '\0');
  std::ifstream(file, std::ios::binary).read(whole.data(), static_cast<long>(whole.size()));
  std::string flipped = whole;
  // Changes a single bit and leaves the size as it was, so the size alone can't reveal the damage.
  flipped[whole.size() / 2] ^= 0x40;
  for (const std::string& damaged :
       {whole.substr(0, whole.size() / 2), flipped, std::string("x")}) {
    std::ofstream(file, std::ios::binary) << damaged;
    EXPECT_NEAR(play(), fresh, kSilence);
    // The file is whole again, so the damaged one was replaced and not just passed over.
    EXPECT_EQ(fs::file_size(file), whole.size());
  }
}

}  // namespace
