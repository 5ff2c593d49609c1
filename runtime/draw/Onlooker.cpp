#include "runtime/draw/Onlooker.h"

#include <SDL.h>
#include <dlfcn.h>

#include <chrono>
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

constexpr double kPatience = 0.75;  // seconds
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

double Onlooker::Now() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

void Onlooker::Await(SDL_Window* window) {
  wl_proxy* surface = request_ ? nullptr : SurfaceOf(window);
  if (!surface) return;
  constexpr unsigned kFrame = 3;  // wl_surface.frame
  request_ = Wayland().request(surface, kFrame, Wayland().callback, nullptr);
  static constexpr auto kHear = &Onlooker::Hear;
  Wayland().listen(request_, &kHear, this);
  WaitFrom(Now());
}

void Onlooker::Hear(void* self, wl_proxy* request, unsigned /*time*/) {
  Wayland().forget(request);
  static_cast<Onlooker*>(self)->request_ = nullptr;
  static_cast<Onlooker*>(self)->HearAt(Now());
}

void Onlooker::WaitFrom(double now) {
  waits_ = true;
  since_ = now;
}

void Onlooker::HearAt(double now) {
  waits_ = false;
  wasQuick_ = now - since_ < kPatience;
}

bool Onlooker::IsThere(double now) const {
  return wasQuick_ && !(waits_ && now - since_ >= kPatience);
}
