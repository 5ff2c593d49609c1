#pragma once
// Whether anybody sees a Wayland window. Its desktop never tells, but it asks for the next picture
// as soon as it has shown the last. A hidden window isn't asked, or once a second at most.
struct SDL_Window;
struct wl_proxy;

class Onlooker {
 public:
  ~Onlooker() { Forget(); }
  void Await(SDL_Window* window);  // right before a picture goes there; nothing on other systems
  void Forget();                   // before the window closes
  void PassTime(double seconds);   // since the last look at what the system tells
  bool IsThere() const;
  // The desktop asked again after a pause; the next frame shows whether the window is visible.
  bool MayBeBack() const { return !waits_ && !wasQuick_; }

  // What Await does on Wayland, for tests to do by hand.
  void StartWaiting();
  void Hear();

 private:
  static void HearFrom(void* self, wl_proxy* request, unsigned time);

  bool waits_ = false, wasQuick_ = true;
  double waited_ = 0;
  wl_proxy* request_ = nullptr;
};
