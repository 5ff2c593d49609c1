#pragma once
// The window's life: what the player does goes in, sixty steps a second come out as pictures and
// sound, until the window is closed.
#include <string>

namespace Loop {
// Returns the program's exit code; without a display it says so in one line.
int Run(const std::string& title);
// Ends it after this frame, as closing the window does.
void Quit();
void ComeToFront();

// Behind a window that nobody sees time creeps, except while one of these lives: for long runs.
class FullPace {
 public:
  FullPace();
  ~FullPace();
  FullPace(const FullPace&) = delete;
};

// By the wall clock, from the picture before the last to the last; one step without a window.
float SecondsOfPicture();

bool IsFullScreen();
void SetFullScreen(bool fullScreen);
void OpenWebsite(const std::string& url);  // in the player's browser
}  // namespace Loop
