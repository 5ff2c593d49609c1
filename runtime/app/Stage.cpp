#include "runtime/app/Stage.h"

#include <utility>

#include "core/ClassTable.h"
#include "core/Log.h"
#include "runtime/Preferences.h"
#include "runtime/draw/Screen.h"
#include "runtime/input/Keys.h"
#include "runtime/input/Pointer.h"
#include "runtime/scene/Frame.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"
#include "runtime/scene/Time.h"
#include "runtime/sound/Sound.h"
#include "runtime/widgets/SceneView.h"

Stage::Stage(int width, int height) {
  Frame::Reset();
  Preferences::Open("");
  Resize(width, height);
  Log::Quiet(true);
  listener_ = Log::Listen([this](LogLevel level, std::string_view text) {
    if (level != LogLevel::Info) complaints_.append(text).append("\n");
  });
}

Stage::~Stage() {
  Frame::Reset();
  Preferences::Close();
  Log::Unlisten(listener_);
  Log::Quiet(false);
}

Object* Stage::Make(std::string_view templatePath) { return Template::Make(templatePath); }

void Stage::OpenScene(std::string_view name) {
  Scenes::Load(std::string(name));
  Step();
}

void Stage::Resize(int width, int height) {
  screen_ = std::make_unique<Screen>(width, height);
  SceneView::SetSize(screen_->Size());
}

void Stage::Step(int frames) {
  for (; frames > 0; --frames) {
    Frame::Step();
    Sound::Step(Time::kStep);
  }
}

bool Stage::WaitUntil(const std::function<bool()>& condition, float seconds) {
  for (int frame = 0; frame < seconds * 60; ++frame) {
    if (condition()) return true;
    Step();
  }
  return condition();
}

Object* Stage::Find(std::string_view name) const { return Scenes::FindNamed(name); }

bool Stage::Tap(std::string_view name) {
  constexpr int kPatience = 30;
  for (int frame = 0; frame < kPatience; ++frame) {
    if (Tap(Find(name))) return true;
    Step();
  }
  return false;
}

bool Stage::Tap(Object* object) {
  std::optional<Vec2> pixel = object ? SceneView::PlaceToTap(object) : std::nullopt;
  if (!pixel) return false;
  Pointer::Move(*pixel);
  Pointer::Down(*pixel);
  Step();
  Pointer::Up(*pixel);
  Step();
  return true;
}

void Stage::Drag(Vec2 fromWorld, Vec2 toWorld, int frames) {
  View view = screen_->WholeView();
  Pointer::Down(view.ToWindow(fromWorld));
  for (int i = 1; i <= frames; ++i) {
    Pointer::Move(view.ToWindow(Lerp(fromWorld, toWorld, static_cast<float>(i) / frames)));
    Step();
  }
  Pointer::Up(view.ToWindow(toWorld));
  Step();
}

void Stage::Press(std::string_view key) {
  Keys::Press(key);
  Step();
  Keys::Release(key);
  Step();
}

std::string Stage::Read(std::string_view name) const {
  Object* object = Find(name);
  for (Component* part : object ? object->GetAllBelow<Component>() : std::vector<Component*>()) {
    const FieldInfo* text = part->Class() ? part->Class()->FindField("text") : nullptr;
    if (text) return text->text(part);
  }
  return "";
}

bool Stage::Save(const std::string& png) {
  screen_->SetStill(true);
  screen_->Begin();
  SceneView::Draw(*screen_);
  screen_->End();
  return screen_->SavePng(png);
}

std::string Stage::Complaints() { return std::exchange(complaints_, {}); }
