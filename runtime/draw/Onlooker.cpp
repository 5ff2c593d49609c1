#include "runtime/draw/Onlooker.h"

#include <SDL.h>
#include <dlfcn.h>

#include <algorithm>
#include <utility>

// We have no headers of Wayland, and SDL's own for its windows want those of X.
#define SDL_PROTOTYPES_ONLY
#include <SDL_syswm.h>

struct SDL_SysWMinfo {
  SDL_version version;
  int system;
  void *display, *surface;  // of Wayland; other systems keep other things here
  char others[64];
};

namespace {

constexpr double kPatience = 0.75, kMostAtOnce = 0.25;  // seconds
constexpr int kWaylandSystem = 6;

struct WaylandLibrary {
  void* file = dlopen("libwayland-client.so.0", RTLD_LAZY);
  template <class Function>
  Function* Find(const char* name) const {
    return file ? reinterpret_cast<Function*>(dlsym(file, name)) : nullptr;
  }
  const void* callback = Find<const void>("wl_callback_interface");
  wl_proxy* (*request)(wl_proxy* of, unsigned what, const void* answer, ...) =
      Find<wl_proxy*(wl_proxy*, unsigned, const void*, ...)>("wl_proxy_marshal_constructor");
  int (*listen)(wl_proxy* to, const void* how,
                void* data) = Find<int(wl_proxy*, const void*, void*)>("wl_proxy_add_listener");
  void (*forget)(wl_proxy*) = Find<void(wl_proxy*)>("wl_proxy_destroy");
};

const WaylandLibrary& Wayland() {
  static const WaylandLibrary library;
  return library;
}

// None on other systems.
wl_proxy* SurfaceOf(SDL_Window* window) {
  SDL_SysWMinfo info{};
  SDL_VERSION(&info.version);
  const bool isKnown = SDL_GetWindowWMInfo(window, &info) && info.system == kWaylandSystem;
  return isKnown && Wayland().forget ? static_cast<wl_proxy*>(info.surface) : nullptr;
}

}  // namespace

void Onlooker::Forget() {
  if (request_) Wayland().forget(std::exchange(request_, nullptr));
}

void Onlooker::Await(SDL_Window* window) {
  wl_proxy* surface = request_ ? nullptr : SurfaceOf(window);
  if (!surface) return;
  constexpr unsigned kFrame = 3;  // wl_surface.frame
  request_ = Wayland().request(surface, kFrame, Wayland().callback, nullptr);
  static constexpr auto kHear = &Onlooker::HearFrom;
  Wayland().listen(request_, &kHear, this);
  StartWaiting();
}

void Onlooker::HearFrom(void* self, wl_proxy* /*request*/, unsigned /*time*/) {
  static_cast<Onlooker*>(self)->Forget();
  static_cast<Onlooker*>(self)->Hear();
}

void Onlooker::StartWaiting() {
  waits_ = true;
  waited_ = 0;
}

void Onlooker::Hear() {
  wasQuick_ = waited_ < kPatience;
  waits_ = false;
  waited_ = 0;
}

// While the game was busy, the desktop may have asked long ago.
void Onlooker::PassTime(double seconds) {
  if (waits_) waited_ += std::min(seconds, kMostAtOnce);
}

bool Onlooker::IsThere() const { return wasQuick_ && waited_ < kPatience; }
