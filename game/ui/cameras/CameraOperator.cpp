#include "game/ui/cameras/CameraOperator.h"

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/CompanyDevices.h"
#include "game/ui/cameras/CameraManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Camera.h"

REGISTER_COMPONENT(CameraOperator, Component)

void CameraOperator::Describe(ClassTable<CameraOperator>& t) {
  t.Field("openDelay", &CameraOperator::openDelay).Field("closeDelay", &CameraOperator::closeDelay);
  t.Field("ignoreOnEnable", &CameraOperator::ignoreOnEnable);
  t.Call("TurnOn", &CameraOperator::TurnOn).Call("TurnOff", &CameraOperator::TurnOff);
  t.Call("TurnOffImmediate", &CameraOperator::TurnOffImmediate);
}

static CameraManager* ManagerFor(const char* operation) {
  CameraManager* manager = CameraManager::Instance();
  if (!manager) {
    Log::Error(Str("CameraManager is missing from ", Scenes::ActiveName(),
                   ". Please check if it exists and/or add one. :3 [", operation, "()]"));
  }
  return manager;
}

static void NoteForStaff(const char* event, const Object* window) {
  if (!CompanyDevices::CompanyDevice()) return;
  CameraManager::DebugCamEventsString += Str(event, Time::Frame(), " ", window->Path(), "\n");
}

void CameraOperator::OnEnabled() {
  if (!ignoreOnEnable) TurnOn();
}

void CameraOperator::OnDisabled() {
  if (auto* manager = SceneSingleton<CameraManager>::Instance()) manager->OnWindowGone(Owner());
}

void CameraOperator::TurnOn() {
  NoteForStaff("[ccccff]+ ON:[-] ", Owner());
  CameraManager* manager = ManagerFor("TurnOn");
  if (!manager) return;
  camera = CameraManager::GetCameraInTransform(Owner());
  manager->DisableCamerasExcept(camera, openDelay, Owner());
}

bool CameraOperator::TurnOff() {
  NoteForStaff("[ffd75f]- OFF:[-] ", Owner());
  CameraManager* manager = ManagerFor("TurnOff");
  return manager && manager->EnableCamerasExcept(camera, closeDelay, Owner());
}

void CameraOperator::TurnOffImmediate() {
  CameraManager* manager = ManagerFor("TurnOffImmediate");
  if (manager) manager->EnableCamerasExcept(camera, 0, Owner());
}
