#include "runtime/app/Loop.h"

#include <SDL.h>

#include <chrono>
#include <cstdio>
#include <future>
#include <thread>
#include <utility>

#include "runtime/Preferences.h"
#include "runtime/app/AppLife.h"
#include "runtime/app/Farewell.h"
#include "runtime/app/Pace.h"
#include "runtime/draw/ArtSource.h"
#include "runtime/draw/Window.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/TextInput.h"

namespace {

// Run owns it. When the display goes away, its library calls exit(), and closing a window then
// would never end.
Window* window = nullptr;
bool quit = false;
bool drawing = false;  // in this step
bool focused = true;
const TextInput* typedInto = nullptr;
int longRuns = 0;  // that want the full pace
float secondsOfPicture = Time::kStep;

const bool joined = (Frame::At(Frame::Phase::Draw,
                               [] {
                                 if (window && drawing) SceneView::Draw(*window);
                               }),
                     true);

void Hear(const InputEvent& event) {
  using Kind = InputEvent::Kind;
  switch (event.kind) {
    case Kind::PointerDown:
      Pointer::Down(event.position);
      break;
    case Kind::PointerMove:
      Pointer::Move(event.position);
      break;
    case Kind::PointerUp:
      Pointer::Up(event.position);
      break;
    case Kind::Wheel:
      Pointer::Scroll(event.position, event.wheel);
      break;
    case Kind::KeyDown:
      if (event.key == "F11" || (event.alt && event.key == "Return")) {
        if (!event.repeated) Loop::SetFullScreen(!Loop::IsFullScreen());
      } else {
        Keys::Press({event.key, event.repeated, event.shift, event.control, event.alt});
      }
      break;
    case Kind::KeyUp:
      Keys::Release(event.key);
      break;
    case Kind::Text:
      Keys::Type(event.key);
      break;
    case Kind::Composing:
      Keys::Compose(event.key);
      break;
    case Kind::Resized:
      SceneView::SetSize(event.position);
      break;
    case Kind::Focused:
    case Kind::Unfocused:
      focused = event.kind == Kind::Focused;
      Frame::Focus(focused);
      AppLife::SetPaused(AppLife::Reason::Unfocused, event.kind == Kind::Unfocused);
      break;
    case Kind::Quit:
      quit = true;
      break;
  }
}

// Where nothing tells whether a window is seen, the player counts as gone after so long elsewhere.
constexpr std::chrono::minutes kLongElsewhere(10);

// The window opens as the player left it.
constexpr char kArea[] = "window_area", kState[] = "window_state";

WindowPlace StoredPlace() {
  return {TextForm<Rect>::Read(Preferences::GetText(kArea)).value_or(Rect()),
          ParseEnum<WindowState>(Preferences::GetText(kState)).value_or(WindowState::Plain)};
}

void Store(const WindowPlace& place) {
  Preferences::Set(kArea, TextForm<Rect>::Write(place.area));
  Preferences::Set(kState, EnumName(place.state));
}

}  // namespace

void Loop::Quit() { quit = true; }
float Loop::SecondsOfPicture() { return secondsOfPicture; }
Loop::FullPace::FullPace() { ++longRuns; }
Loop::FullPace::~FullPace() { --longRuns; }
void Loop::ComeToFront() {
  if (window) window->Raise();
}

bool Loop::IsFullScreen() { return window && window->IsFullScreen(); }
void Loop::SetFullScreen(bool fullScreen) {
  if (window) window->SetFullScreen(fullScreen);
}

void Loop::OpenWebsite(const std::string& url) {
  if (url.starts_with("https://") || url.starts_with("http://")) SDL_OpenURL(url.c_str());
}

int Loop::Run(const std::string& title) {
  std::string error;
  auto icon = std::async(std::launch::async, [source = ArtSource::Read("ui", "app-icon")] {
    std::string ignored;
    return source.Draw(128, 128, &ignored);
  });
  const std::unique_ptr<Window> opened =
      Window::Open({.title = title, .place = StoredPlace()}, &error);
  window = opened.get();
  if (!window) {
    std::fprintf(stderr, "%s\n", error.c_str());
    return 1;
  }
  quit = false;
  Farewell::Prepare();
  Sound::Open();
  window->SetIcon(icon.get());
  SceneView::SetSize(window->Size());

  using Clock = std::chrono::steady_clock;
  auto last = Clock::now(), lastPicture = last, lastFocus = last;
  Pace pace;
  bool seen = true, rests = false;
  while (!quit && !Farewell::IsAsked()) {
    for (const InputEvent& event : window->TakeEvents()) Hear(event);
    if (window->IsSeen() != seen) {
      seen = !seen;
      AppLife::SetPaused(AppLife::Reason::Hidden, !seen);
      Sound::Pause(!seen);
    }
    if (focused || !window->MayHideUnnoticed()) lastFocus = Clock::now();
    AppLife::SetPaused(AppLife::Reason::Left, Clock::now() - lastFocus > kLongElsewhere);
    if (!seen && longRuns == 0) {  // time creeps, just enough to hear the server and to save
      drawing = false;
      Frame::Step();
      std::this_thread::sleep_for(std::chrono::milliseconds(100));
      last = Clock::now();
      continue;
    }
    auto now = Clock::now();
    int steps = pace.Take(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    if (steps == 0) {
      std::this_thread::sleep_for(std::chrono::duration<double>(pace.SecondsToNext()));
      continue;
    }
    // Only the last of the steps that are due is drawn, and half of them beside another window.
    rests = !focused && !rests;
    const bool draws = seen && !rests;
    if (draws) {
      secondsOfPicture =
          std::chrono::duration<float>(now - std::exchange(lastPicture, now)).count();
      SceneView::SetSize(window->Size());  // full screen begins before the system tells of it
      window->Begin();
    }
    for (int step = 1; step <= steps; ++step) {
      drawing = draws && step == steps;
      Frame::Step();
      if (seen) Sound::Step(Time::kStep);
    }
    if (draws) window->End();
    // An input method would catch the game's keys. What it composes is for one field alone.
    TextInput* field = TextInput::Focused();
    const bool stays = field && field == std::exchange(typedInto, field);
    window->SetTyping(stays ? std::optional(field->CaretInWindow()) : std::nullopt);
  }
  Store(window->Place());
  Frame::Quit();
  Frame::Reset();
  Sound::Close();
  window = nullptr;
  return 0;
}
