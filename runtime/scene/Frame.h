#pragma once
// One step of the game, in a fixed order: input, started, frame hooks, routines and delayed calls,
// tweens, clips, late hooks, drawing, waits for the end of the frame, scene loads, destruction, one
// write of the preferences. The window calls it 60 times a second, a test as often as it likes.
#include <functional>

class Component;

class Frame {
 public:
  // Where the runtime's own services join in.
  enum class Phase { Input, Tweens, Clips, Late, Draw, Save };
  static void At(Phase phase, std::function<void()> work);

  static void Step();
  static void Step(int frames) {
    while (frames-- > 0) Step();
  }

  // The app as a whole; reaches every component that is enabled.
  static void Pause(bool paused);
  static void Focus(bool focused);
  static void Quit();
  static bool IsQuitting();

  // Ends every scene, routine and call and starts the clock anew: between two tests.
  static void Reset();

 private:
  friend class Component;
  friend class Object;
  static void Join(Component* component);
  static void Leave(Component* component);
};
