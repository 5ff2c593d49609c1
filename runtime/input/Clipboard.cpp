#include "runtime/input/Clipboard.h"

#include <SDL.h>

namespace {
std::string own;
bool HasDesktop() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }
}  // namespace

std::string Clipboard::Read() {
  if (!HasDesktop()) return own;
  char* text = SDL_GetClipboardText();
  std::string read = text ? text : "";
  SDL_free(text);
  return read;
}

void Clipboard::Write(const std::string& text) {
  own = text;
  if (HasDesktop()) SDL_SetClipboardText(text.c_str());
}
