#include "tests/game/whole/Pictures.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <pugixml.hpp>
#include <set>

#include "core/Slot.h"
#include "core/Text.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "runtime/Resources.h"
#include "runtime/draw/Screen.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/SceneView.h"
#include "runtime/widgets/Widget.h"

namespace {

namespace fs = std::filesystem;

// Tests are quick to close what they opened, so a sight is taken early and again once it has
// settled. Each picture replaces the one before, and "NAME.early.png" says that none came later.
constexpr int kEarlyFrames = 20, kSettledFrames = 55;

const char* const album = std::getenv("SKARNHOLT_PICTURES");
const fs::file_time_type runBegan = fs::file_time_type::clock::now();

fs::path PictureFile(const std::string& name) {
  return fs::path(album) / (Replace(name, "/", "_") + ".png");
}

// By any test of this run: they are processes of their own.
bool IsTaken(const std::string& name) {
  std::error_code missing;
  return fs::last_write_time(PictureFile(name), missing) >= runBegan;
}

// What is stored switched off comes up some time: windows, celebrations, toasts. It is known again
// by its name and one of its components, "Results FreeSpinResults".
std::set<std::string> MarksOfWhatComesUp() {
  std::set<std::string> marks;
  for (const std::string& path : Template::List("")) {
    pugi::xml_document document;
    document.load_file(Resources::FindFile(Str("templates/", path, ".xml"))->c_str());
    pugi::xml_node root = document.document_element();
    if (root.attribute("active").as_bool(true)) continue;
    for (pugi::xml_node part : root.children()) {
      if (part.name() == std::string_view("Sprite")) continue;  // buttons of that name have it too
      marks.insert(Str(root.attribute("name").value(), " ", part.name()));
    }
  }
  return marks;
}

void FindWindows(const Object* object, std::vector<std::string>& found) {
  static const std::set<std::string> marks = MarksOfWhatComesUp();
  if (!object->IsActive()) return;
  bool isWindow = std::ranges::any_of(object->Components(), [&](const auto& component) {
    std::string type = component->ClassName();
    return type == "QueuedWindow" || type == "CanvasMonolithWindow" ||
           type == "MainSceneLoaderWindow" || marks.contains(Str(object->Name(), " ", type));
  });
  if (isWindow && object->GetBelow<Widget>()) return found.push_back(object->Name());
  for (const Object* child : object->Children()) FindWindows(child, found);
}

std::vector<std::string> Sights() {
  auto* curtain = Scenes::Find<TransitionUI>();
  if (curtain && curtain->IsActivated()) return {"Curtain"};
  std::string screen = Scenes::Loaded().empty() ? "" : Scenes::Loaded().back()->Name();
  if (screen == "Generic_MainMenu") screen = "Lobby";
  if (screen == "Generic_Game") screen = LevelManager::currentLevelName();

  std::vector<std::string> sights;
  for (const Scene* scene : Scenes::Loaded()) {
    for (const Object* root : scene->Roots()) FindWindows(root, sights);
  }
  if (screen.empty()) return sights;
  for (std::string& window : sights) window = Str(screen, "-", window);
  // A screen is best seen bare, but some are never without something that came up.
  sights.push_back(sights.empty() ? screen : screen + ".early");
  return sights;
}

void LookAround() {
  static std::map<std::string, int> framesSeen;
  std::map<std::string, int> before = std::exchange(framesSeen, {});
  if (Time::Frame() == 1) before.clear();
  for (const std::string& sight : Sights()) {
    int frames = framesSeen[sight] = before[sight] + 1;
    if (frames != kEarlyFrames && frames != kSettledFrames) continue;
    std::string name = Replace(sight, ".early", ""), early = name + ".early";
    if (IsTaken(name)) continue;
    if (frames == kSettledFrames && sight == name) {
      TakePicture(name);
    } else if (!IsTaken(early)) {
      TakePicture(early);
    }
    std::error_code missing;
    if (IsTaken(name)) fs::remove(PictureFile(early), missing);
  }
}

}  // namespace

FILL_SLOTS {
  if (album) Frame::At(Frame::Phase::Draw, LookAround);
}

void TakePicture(const std::string& name) {
  if (!album) return;
  Screen screen(static_cast<int>(SceneView::Size().x), static_cast<int>(SceneView::Size().y));
  screen.SetStill(true);
  screen.Begin();
  SceneView::Draw(screen);
  screen.End();
  fs::create_directories(album);
  fs::path draft = PictureFile(Str(name, ".", getpid()));  // another test may be at the same sight
  if (screen.SavePng(draft)) fs::rename(draft, PictureFile(name));
}
