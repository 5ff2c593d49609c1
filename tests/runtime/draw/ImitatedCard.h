#pragma once
// A graphics card for tests: the processor plays it, without a display.
#include <SDL.h>

#include <cstdlib>

namespace ImitatedCard {
// For the windows that open from now on. Stays open until the test's process ends, as its library
// would leave memory behind.
inline void Open() {
  setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_GL_LoadLibrary(nullptr);
}
}  // namespace ImitatedCard
