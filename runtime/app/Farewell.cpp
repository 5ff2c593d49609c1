#include "runtime/app/Farewell.h"

#include <dlfcn.h>

#include <csignal>

#include "runtime/Preferences.h"
#include "runtime/scene/Frame.h"

namespace {

volatile std::sig_atomic_t hungUp = false;

// X's library ends the program when this returns, so nothing is left for later.
int LeaveWithoutDisplay(void* /*display*/) {
  Frame::Quit();
  Preferences::Close();
  return 0;
}

}  // namespace

void Farewell::Prepare() {
  hungUp = false;
  // Started with nohup, the game is to stay.
  if (std::signal(SIGHUP, [](int) { hungUp = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);

  // We have no headers of X.
  using SetHandler = void* (*)(decltype(&LeaveWithoutDisplay));
  void* x11 = dlopen("libX11.so.6", RTLD_LAZY);
  void* setHandler = x11 ? dlsym(x11, "XSetIOErrorHandler") : nullptr;
  if (setHandler) reinterpret_cast<SetHandler>(setHandler)(LeaveWithoutDisplay);
}

bool Farewell::IsAsked() { return hungUp; }
