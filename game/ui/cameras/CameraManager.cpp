#include "game/ui/cameras/CameraManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/ui/windows/Monolith.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Camera.h"

REGISTER_COMPONENT(CameraManager, Component)

static void SwitchCamera(Camera* camera, bool on) {
  camera->SetEnabled(on);
  const ClassInfo* dragging = ClassInfo::Find("DragRigidbody");
  if (Component* drag = dragging ? camera->Owner()->Get(dragging) : nullptr) drag->SetEnabled(on);
}

CameraManager* CameraManager::Instance() {
  return Monolith::Instance() ? SceneSingleton::Instance() : nullptr;
}

Camera* CameraManager::MainCamera() {
  Object* tagged = Scenes::FindTag("MainCamera");
  if (tagged && tagged->Get<Camera>()) return tagged->Get<Camera>();
  for (Camera* camera : Scenes::FindAll<Camera>()) {
    if (!camera->fromHereUp && camera->layers.empty()) return camera;
  }
  Object* made = Object::Make("Main Camera");
  made->SetTag("MainCamera");
  return made->Add<Camera>();
}

Camera* CameraManager::GetCameraInTransform(const Object* root) {
  return root->GetBelow<Camera>(Inactive::Include);
}

Camera* CameraManager::CurrentlyActiveCamera() const {
  return open_.empty() ? nullptr : open_.back().camera.Get();
}

Object* CameraManager::CurrentlyActiveGameobject() const {
  return open_.empty() ? nullptr : open_.back().window.Get();
}

CameraManager::Cameras CameraManager::GetAllActiveCameras() {
  MainCamera();  // the plain view of a scene without cameras couldn't be switched off
  Cameras cameras;
  for (Camera* camera : Scenes::FindAll<Camera>()) {
    bool isStaffs =
        CompanyDevices::CompanyDevice() && camera->Owner()->Layer() == Layer("Kit_Debug");
    if (camera->IsEnabled() && !isStaffs) cameras.push_back(camera);
  }
  return cameras;
}

std::vector<CameraManager::Open>::iterator CameraManager::Find(const Object* window) {
  return std::ranges::find(open_, window, [](const Open& open) { return open.window.Get(); });
}

bool CameraManager::isRunning() const {
  return closing_.IsRunning() ||
         std::ranges::any_of(open_, [](const Open& open) { return open.opening.IsRunning(); });
}

// --- opening

void CameraManager::DisableCamerasExcept(Camera* camera, float delay, Object* window) {
  Ref<Object> living = window;
  WindowStack::Open(window, WindowStack::Through::Camera);
  if (!living || !window->IsActive()) return;  // it found nothing to show
  if (camera) SwitchCamera(camera, true);      // it may have closed below another, which put it out
  if (Find(window) == open_.end()) open_.push_back({window, camera, GetAllActiveCameras(), {}});
  if (window == closingWindow_) Stop(closing_);
  Stop(Find(window)->opening);
  Find(window)->opening = Start(YieldOperate(window, delay));
}

Routine CameraManager::YieldOperate(Ref<Object> window, float delay) {
  co_await Seconds(delay);
  auto open = Find(window);
  // Without a camera of its own the window would go dark with the rest.
  if (open == open_.end() || !open->camera) co_return;
  for (Camera* camera : open->activeCameras) {
    if (camera && camera != open->camera) SwitchCamera(camera, false);
  }
}

// --- closing

bool CameraManager::EnableCamerasExcept(Camera* camera, float delay, Object* window) {
  if (isRunning()) return false;
  auto open = Find(window);
  if (open == open_.end()) {
    Log::Error(Str("CameraManager.YieldOperateReverse(", camera ? camera->Name() : "noCam", ", ",
                   delay, ", ", window ? window->Name() : "noGo",
                   ") :: No active cameras were found previously...quitting out"));
    return true;
  }
  GiveCamerasBack(open);
  closingWindow_ = window;
  closing_ = Start(YieldOperateReverse(window, delay));
  return true;
}

Routine CameraManager::YieldOperateReverse(Ref<Object> window, float delay) {
  if (delay > 0) co_await Seconds(delay);
  if (window) window->SetActive(false);
  OnWindowGone(window);
}

// What a later window covers as well stays off until that one closes.
void CameraManager::GiveCamerasBack(std::vector<Open>::iterator closing) {
  Stop(closing->opening);
  auto above = closing + 1;
  for (Camera* camera : closing->activeCameras) {
    if (!camera) continue;
    if (above == open_.end())
      SwitchCamera(camera, true);
    else
      above->activeCameras.push_back(camera);
  }
}

void CameraManager::OnWindowGone(const Object* window) {
  auto open = Find(window);
  if (open == open_.end()) return;
  GiveCamerasBack(open);
  open_.erase(open);
}
