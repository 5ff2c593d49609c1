#pragma once
// Keeps the game's pictures at the sizes in which they show. Each is drawn from its SVG text once,
// on all cores where there is time, and kept in a cache folder for the next start. In a large
// window nobody waits for its many pixels: a picture is drawn as for a small one first and shown
// stretched, until a worker has the sharp one.
#include <chrono>
#include <string>
#include <vector>

#include "runtime/draw/Atlas.h"
#include "runtime/draw/Image.h"
#include "runtime/draw/Picture.h"

class Art {
 public:
  // Draws many at once on all cores and waits: pictures "ui/panel", whole atlases "ui", or a
  // variant of each of their pictures "symbols/* BLUR". Before the first frame it does nothing: a
  // game that nobody watches, as in most tests, needs no pictures.
  static void Prepare(const std::vector<std::string>& names);
  // The same beside the game; Waiting() tells how many still have nothing to show.
  static void PrepareLater(const std::vector<std::string>& names);
  static int Waiting();
  static int Drawing();  // with those that become sharper
  // A picture that isn't ready when it is first shown holds up the frame, but all of them together
  // for no longer than this; then they appear as soon as they are.
  static void WaitAtMost(std::chrono::milliseconds time);
  // While this is set, no frame waits.
  static void ShowLate(bool late);
  // The same for those that the next few frames are the first to show: a window's, as it fades in.
  static void ShowLateBriefly();

  // For the screen. Pixels for each unit of the reference screen, and the window's pixels, which
  // backgrounds cover; when the window changes its size, pictures are drawn anew in the background
  // and shown stretched until then.
  static void BeginFrame(float scale, Vec2 window = {});
  static float Scale();
  struct Shown {
    const Image* image = nullptr;
    float scale = 1;           // its pixels for each unit
    Rect content{0, 0, 1, 1};  // the part of it that layouts see, without shadows around it
  };
  // How long a frame waits for a picture: a little, until any size is ready, or until the exact one
  // is.
  enum class Patience { Little, ForAny, ForExact };
  // `scale` is what it will be drawn at.
  static Shown Show(Picture picture, float scale, Patience patience = Patience::Little);
  static void EndFrame();

 private:
  friend class Picture;
  friend class Atlas;
  struct Entry;
  struct Store;
  static Store& All();
  static Entry* Get(Picture picture);       // as it was asked for
  static Entry* Resolved(Picture picture);  // through stand-ins
  static Picture Find(const Atlas& atlas, std::string_view sprite);
};
