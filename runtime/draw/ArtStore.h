#pragma once
// Where Art, Picture and Atlas keep what they share: every picture that was asked for, with its
// drawings, and the workers that make them.
#include <condition_variable>
#include <deque>
#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "runtime/draw/Art.h"
#include "runtime/draw/ArtSource.h"

struct Art::Entry {
  struct Level {
    float scale;
    std::unique_ptr<Image> image;
    int lastFrame;
  };
  // A size that it was asked for, and how often in a row; frames that don't show it don't count.
  struct Want {
    float scale;
    int lastFrame, frames;
  };

  std::uint32_t id = 0;  // of the picture that it is now
  std::string name;
  const Atlas* atlas = nullptr;  // none: made from pixels
  std::string sprite;
  ArtSource source;
  std::vector<Level> levels;
  std::vector<Want> wants;
  int lastFrame = 0, frameBefore = 0;  // that showed it
  float drawing = 0;                   // the scale at which a worker is at it
  bool comesLate = false;              // frames go on without it until the worker is done
  const Atlas* shownAtlas = nullptr;
  Entry* shown = nullptr;  // in that atlas

  static bool IsSame(float scale, float other);
  Level* FindLevel(float scale);
  bool Reaches(float scale) const;  // has a level of that size or a larger one
};

struct Art::Store {
  struct Job {
    struct Size {
      float scale;
      std::string cacheName;
    };
    Entry* entry;
    Size wanted, enough;  // the latter will do, if the former isn't in the cache
    float scale = 0;      // of the pixels
    Pixels pixels;
    std::string error;
    bool tookLayers = false;  // to draw it takes several times its own memory
    void Draw();              // or takes it from the cache; on any thread
  };

  // A picture's id is its entry's place, and above that how often the place was used before: a copy
  // of a discarded picture never finds the next one there.
  static constexpr std::uint32_t kPlaces = 1 << 20;

  std::vector<std::unique_ptr<Entry>> entries;
  std::vector<std::uint32_t> free;                // the next ids of discarded pictures' places
  std::vector<std::unique_ptr<Image>> discarded;  // the last frame may show them
  std::map<std::string, Picture, std::less<>> names;
  std::map<std::string, std::unique_ptr<Atlas>, std::less<>> atlases;
  float scale = 1;
  Vec2 window;
  int frame = 0;
  bool isWatched = false;                          // a frame has begun
  std::chrono::duration<double> frameWaits{0.01};  // for pictures that aren't ready
  std::chrono::duration<double> patience{0};       // what is left of that in this frame
  bool late = false;
  int lateUntil = 0;  // a frame

  std::mutex lock;
  std::condition_variable_any work, finished;
  std::deque<Job> jobs;     // for pictures that have nothing to show, and in small windows all
  std::deque<Job> sharper;  // that replace what shows in a large window
  std::deque<Job> done;
  int running = 0;
  bool sharpening = false;  // one of them; the others are free for what has nothing to show
  bool tookLayers = false;  // one of the jobs, since the last time that all were done
  std::vector<std::jthread> workers;  // last, so that they end first

  Store();
  ~Store();
  float Usual(const Entry& entry) const;  // the scale at which it will most likely show
  // What is drawn first, as waiting for the usual one would take too long: in a large window, that
  // of a small one.
  float Quick(const Entry& entry) const;
  float Limit(const Entry& entry, float wanted) const;
  Job MakeJob(Entry& entry, float wanted, float enough) const;
  void Start(Entry& entry, float wanted);  // in the background
  // The same, once `steadyFrames` frames in a row have asked for this size.
  void AskFor(Entry& entry, float scale, int steadyFrames);
  void Hurry(const Entry& entry);  // before what will only be shown later
  bool Await(const Entry& entry);  // false when it takes longer than the frame can wait
  void Run(const std::stop_token& stop);
  // Unless a worker is at it: then it waits.
  Entry::Level* DrawNow(Entry& entry, float wanted, float enough);
  Entry::Level* Take(Job job);
  void TakeDone();
  void Forget();
  Picture Add(Entry entry);
};
