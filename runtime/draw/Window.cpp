#include "runtime/draw/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <set>
#include <string_view>
#include <utility>

#include "core/Text.h"
#include "runtime/draw/CardPainter.h"
#include "runtime/draw/FrameCanvas.h"
#include "runtime/draw/Onlooker.h"
#include "runtime/draw/SoftPainter.h"

struct Window::Device {
  SDL_Window* window = nullptr;
  SDL_Renderer* renderer = nullptr;  // none: painted by the processor
  std::unique_ptr<CardPainter> painter;
  bool isStale = true;  // what the window shows isn't the last frame
  Onlooker onlooker;
  std::uint32_t lastLook = SDL_GetTicks();
  SDL_Rect typedInto{};
  WindowPlace place;
  std::set<SDL_FingerID> fingers;  // that touch now
  SDL_FingerID firstFinger = 0;

  // The first is the one that touched while no other did; some systems number each touch anew.
  bool IsFirstFinger(const SDL_Event& event) {
    const SDL_FingerID finger = event.tfinger.fingerId;
    fingers.erase(finger);
    if (event.type == SDL_FINGERDOWN && fingers.empty()) firstFinger = finger;
    if (event.type != SDL_FINGERUP) fingers.insert(finger);
    return finger == firstFinger;
  }

  void PaintByCard(const DrawList& list, bool whole) {
    if (!painter->Paint(list, whole)) return;
    onlooker.Await(window);
    SDL_RenderPresent(renderer);
  }

  ~Device() {
    onlooker.Forget();
    painter.reset();
    if (renderer) SDL_DestroyRenderer(renderer);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
};

namespace {

// To ask an imitated card for its name takes a third of a second, and there is nothing to ask where
// the system shows none at all.
bool MayHaveCard() {
  std::error_code error;
  return std::ranges::any_of(
      std::initializer_list<const char*>{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"},
      [&](const char* device) { return std::filesystem::exists(device, error); });
}

// Some machines imitate a graphics card by the processor; our own painter is quicker at that.
bool IsImitation() {
  using GetString = const unsigned char* (*)(unsigned);
  auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  constexpr unsigned kRenderer = 0x1f01;
  const unsigned char* text = getString ? getString(kRenderer) : nullptr;
  if (!text) return false;
  std::string_view name = reinterpret_cast<const char*>(text);
  for (std::string_view soft : {"llvmpipe", "softpipe", "swrast", "Software"}) {
    if (name.find(soft) != name.npos) return true;
  }
  return false;
}

Rect ToRect(const SDL_Rect& r) {
  return {static_cast<float>(r.x), static_cast<float>(r.y), static_cast<float>(r.w),
          static_cast<float>(r.h)};
}

std::vector<Rect> Screens() {
  std::vector<Rect> screens;
  for (int i = 0; i < SDL_GetNumVideoDisplays(); ++i) {
    SDL_Rect usable;  // beside the desktop's bars
    if (SDL_GetDisplayUsableBounds(i, &usable) == 0) screens.push_back(ToRect(usable));
  }
  return screens;
}

// Shortcuts lie where the Latin letters do, whatever alphabet is written.
std::string KeyName(const SDL_Keysym& key) {
  const bool isForeignLetter = key.sym > 127 && !(key.sym & SDLK_SCANCODE_MASK);
  return isForeignLetter ? SDL_GetScancodeName(key.scancode) : SDL_GetKeyName(key.sym);
}

}  // namespace

std::unique_ptr<Window> Window::Open(const Options& options, std::string* error) {
  SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
  auto fail = [&](std::string_view what) {
    if (error) *error = Str("The game needs a display: ", what, " (", SDL_GetError(), ")");
    return nullptr;
  };
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return fail("none was found");
  auto device = std::make_unique<Device>();
  // Without a display SDL may open one that nobody sees, which is for those that ask for it.
  std::string_view driver = SDL_GetCurrentVideoDriver();
  if ((driver == "offscreen" || driver == "dummy") && !SDL_GetHint(SDL_HINT_VIDEODRIVER)) {
    SDL_SetError("no screen is connected");
    return fail("none was found");
  }
  device->place = options.place;
  Rect& area = device->place.area;
  if (area == Rect()) area = WindowPlace::FirstArea(Screens());
  device->place.KeepInside(Screens());
  auto open = [&] {
    std::uint32_t flags = SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI;
    if (options.place.state == WindowState::FullScreen) flags |= SDL_WINDOW_FULLSCREEN_DESKTOP;
    if (options.place.state == WindowState::Maximised) flags |= SDL_WINDOW_MAXIMIZED;
    device->window =
        SDL_CreateWindow(options.title.c_str(), static_cast<int>(area.x), static_cast<int>(area.y),
                         static_cast<int>(area.width), static_cast<int>(area.height), flags);
    return device->window != nullptr;
  };
  if (!open()) return fail("no window could be opened");
  const char* hint = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
  const std::string_view asked = hint ? hint : "";
  auto findCard = [&] {
    device->renderer = SDL_CreateRenderer(device->window, -1,
                                          SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    return device->renderer != nullptr;
  };
  if (asked.empty() ? MayHaveCard() : asked != "software") {
    if (findCard() && asked.empty() && IsImitation()) {
      SDL_DestroyRenderer(device->renderer);
      SDL_DestroyWindow(device->window);
      device->renderer = nullptr, device->window = nullptr;
      if (!open()) return fail("no window could be opened");
    }
  }
  if (!device->renderer) {
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    // Wayland shows nothing but what a card paints, and be it an imitated one.
    if (!SDL_GetWindowSurface(device->window) && !findCard()) {
      return fail("the window can't be drawn on");
    }
  }
  if (device->renderer) device->painter = std::make_unique<CardPainter>(device->renderer);
  SDL_SetWindowMinimumSize(device->window, options.leastWidth, options.leastHeight);
  SDL_StopTextInput();
  return std::unique_ptr<Window>(new Window(std::move(device)));
}

Window::Window(std::unique_ptr<Device> device) : Screen(1, 1), device_(std::move(device)) {
  Measure();
  NotePlace();
}
Window::~Window() = default;

void Window::Measure() {
  int width = 0, height = 0;
  if (device_->renderer) {
    SDL_GetRendererOutputSize(device_->renderer, &width, &height);
  } else {
    SDL_GetWindowSize(device_->window, &width, &height);
  }
  if (width > 0 && height > 0) Resize(width, height);
}

Vec2 Window::Density() const {
  int width = 1, height = 1;
  SDL_GetWindowSize(device_->window, &width, &height);
  return {Size().x / static_cast<float>(width), Size().y / static_cast<float>(height)};
}

void Window::NotePlace() {
  const std::uint32_t flags = SDL_GetWindowFlags(device_->window);
  if (flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return;
  WindowPlace& place = device_->place;
  place.state = flags & SDL_WINDOW_FULLSCREEN_DESKTOP ? WindowState::FullScreen
                : flags & SDL_WINDOW_MAXIMIZED        ? WindowState::Maximised
                                                      : WindowState::Plain;
  if (place.state != WindowState::Plain) return;
  SDL_Rect area{};
  int top = 0, left = 0;  // of its frame, which is what SDL_CreateWindow places
  SDL_GetWindowPosition(device_->window, &area.x, &area.y);
  SDL_GetWindowSize(device_->window, &area.w, &area.h);
  SDL_GetWindowBordersSize(device_->window, &top, &left, nullptr, nullptr);
  area.x -= left, area.y -= top;
  place.area = ToRect(area);
}

std::vector<InputEvent> Window::TakeEvents() {
  std::vector<InputEvent> events;
  const Vec2 density = Density();
  auto add = [&](InputEvent::Kind kind) -> InputEvent& {
    InputEvent& event = events.emplace_back();
    event.kind = kind;
    return event;
  };
  using Kind = InputEvent::Kind;
  int heldBeside = SDL_GetModState();
  bool moved = false;
  const std::uint32_t now = SDL_GetTicks();
  device_->onlooker.PassTime((now - std::exchange(device_->lastLook, now)) / 1000.0);
  SDL_Event e;
  while (SDL_PollEvent(&e)) {
    switch (e.type) {
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (e.button.button != SDL_BUTTON_LEFT) break;
        add(e.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp).position =
            Vec2{static_cast<float>(e.button.x), static_cast<float>(e.button.y)} * density;
        // A drag that leaves the window still ends here.
        SDL_CaptureMouse(e.type == SDL_MOUSEBUTTONDOWN ? SDL_TRUE : SDL_FALSE);
        break;
      case SDL_MOUSEMOTION:
        add(Kind::PointerMove).position =
            Vec2{static_cast<float>(e.motion.x), static_cast<float>(e.motion.y)} * density;
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERUP:
      case SDL_FINGERMOTION:
        if (!device_->IsFirstFinger(e)) break;
        add(e.type == SDL_FINGERDOWN ? Kind::PointerDown
            : e.type == SDL_FINGERUP ? Kind::PointerUp
                                     : Kind::PointerMove)
            .position = Vec2{e.tfinger.x, e.tfinger.y} * Size();
        break;
      case SDL_MOUSEWHEEL: {
        InputEvent& event = add(Kind::Wheel);
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        event.position = Vec2{static_cast<float>(x), static_cast<float>(y)} * density;
        event.wheel = {e.wheel.preciseX, e.wheel.preciseY};
        break;
      }
      case SDL_KEYDOWN:
      case SDL_KEYUP: {
        InputEvent& event = add(e.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp);
        event.key = KeyName(e.key.keysym);
        event.repeated = e.key.repeat != 0;
        // As they were at this stroke: a quick one may be over by now.
        heldBeside = e.key.keysym.mod;
        event.shift = heldBeside & KMOD_SHIFT;
        event.control = heldBeside & KMOD_CTRL;
        event.alt = heldBeside & KMOD_ALT;
        break;
      }
      case SDL_TEXTINPUT:
        // Some systems make a letter of a shortcut, too.
        if (!(heldBeside & KMOD_CTRL)) add(Kind::Text).key = e.text.text;
        break;
      case SDL_TEXTEDITING:
        add(Kind::Composing).key = e.edit.text;
        break;
      case SDL_TEXTEDITING_EXT:  // longer ones
        add(Kind::Composing).key = e.editExt.text;
        SDL_free(e.editExt.text);
        break;
      case SDL_QUIT:
        add(Kind::Quit);
        break;
      case SDL_WINDOWEVENT:
        switch (e.window.event) {
          case SDL_WINDOWEVENT_SIZE_CHANGED:
            Measure();
            add(Kind::Resized).position = Size();
            break;
          case SDL_WINDOWEVENT_FOCUS_GAINED:
            add(Kind::Focused);
            break;
          case SDL_WINDOWEVENT_FOCUS_LOST:
            add(Kind::Unfocused);
            break;
          default:
            break;
        }
        moved = true;
        break;
      case SDL_RENDER_DEVICE_RESET:
        if (device_->painter) device_->painter->Forget();
        device_->isStale = true;
        break;
      default:
        break;
    }
  }
  if (moved) NotePlace(), device_->isStale = true;
  const Onlooker& onlooker = device_->onlooker;
  if (onlooker.MayBeBack() || (moved && !onlooker.IsThere())) {
    device_->PaintByCard(Frame().List(), true);
  }
  return events;
}

void Window::End() {
  if (device_->renderer) {
    device_->PaintByCard(Frame().List(), std::exchange(device_->isStale, false));
  } else {
    SDL_Surface* surface = SDL_GetWindowSurface(device_->window);
    const DrawList& list = Frame().List();
    // A window that was just resized gets its next frame.
    if (surface && surface->w == list.width && surface->h == list.height &&
        SDL_BYTESPERPIXEL(surface->format->format) == 4) {
      std::vector<SDL_Rect> changed;
      for (const PixelRect& part :
           Painter().Paint(list, static_cast<std::uint32_t*>(surface->pixels), surface->pitch / 4,
                           std::exchange(device_->isStale, false))) {
        changed.push_back({part.left, part.top, part.right - part.left, part.bottom - part.top});
      }
      if (!changed.empty()) {
        SDL_UpdateWindowSurfaceRects(device_->window, changed.data(),
                                     static_cast<int>(changed.size()));
      }
    }
  }
  FinishFrame();
}

Pixels Window::Capture() {
  Pixels pixels(static_cast<int>(Size().x), static_cast<int>(Size().y));
  if (device_->renderer) {
    device_->painter->Paint(Frame().List(), true);
    SDL_RenderReadPixels(device_->renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.data.data(),
                         pixels.width * 4);
  } else {
    const DrawList& list = Frame().List();
    if (list.width == pixels.width && list.height == pixels.height) {
      Painter().Paint(list, pixels.data.data(), pixels.width, true);
      device_->isStale = true;
    }
  }
  for (std::uint32_t& pixel : pixels.data) pixel |= 0xff000000;
  return pixels;
}

void Window::Raise() {
  const bool isMinimised = SDL_GetWindowFlags(device_->window) & SDL_WINDOW_MINIMIZED;
  if (isMinimised) SDL_RestoreWindow(device_->window);  // which shrinks a maximised one, too
  SDL_RaiseWindow(device_->window);
}

void Window::SetTitle(const std::string& title) {
  SDL_SetWindowTitle(device_->window, title.c_str());
}

void Window::SetIcon(const Pixels& pixels) {
  std::vector<std::uint8_t> rgba = pixels.ToRgba();
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      rgba.data(), pixels.width, pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32);
  if (surface) SDL_SetWindowIcon(device_->window, surface);
  SDL_FreeSurface(surface);
}

const WindowPlace& Window::Place() const { return device_->place; }

void Window::SetFullScreen(bool fullScreen) {
  SDL_SetWindowFullscreen(device_->window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  device_->isStale = true;  // the next frame may come before the system tells of it
  Measure();
}

bool Window::IsFullScreen() const {
  return SDL_GetWindowFlags(device_->window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
}

bool Window::IsSeen() const {
  const std::uint32_t flags = SDL_GetWindowFlags(device_->window);
  return !(flags & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) && device_->onlooker.IsThere();
}

// An X11 window on another workspace of a Wayland desktop looks to all like one that is seen.
bool Window::MayHideUnnoticed() const {
  return std::getenv("WAYLAND_DISPLAY") && std::string_view(SDL_GetCurrentVideoDriver()) == "x11";
}

void Window::SetTyping(const std::optional<Rect>& place) {
  if (place) {
    const Vec2 density = Density();
    const SDL_Rect area{static_cast<int>(place->x / density.x),
                        static_cast<int>(place->y / density.y), 1,
                        std::max(1, static_cast<int>(place->height / density.y))};
    if (!SDL_RectEquals(&area, &device_->typedInto)) SDL_SetTextInputRect(&area);
    device_->typedInto = area;
  }
  if (place.has_value() == (SDL_IsTextInputActive() == SDL_TRUE)) return;
  if (place) {
    SDL_StartTextInput();
  } else {
    SDL_StopTextInput();
  }
}
