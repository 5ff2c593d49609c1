#pragma once
// A graphics card for tests, imitated by the processor. It needs no display.
#include <SDL.h>

#include <cstdlib>

namespace ImitatedCard {
// For the windows that open from now on. It is never closed, as its library would leak memory then.
inline void Open() {
  setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
  SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_GL_LoadLibrary(nullptr);
}
}  // namespace ImitatedCard
