#pragma once
// While a full-screen window is open, nothing behind it need be drawn: the other cameras go off,
// and come back when it closes. Windows ask through their CameraOperator.
#include <string>
#include <vector>

#include "game/app/singletons/SceneSingleton.h"

class Camera;

class CameraManager : public SceneSingleton<CameraManager> {
 public:
  static CameraManager* Instance();  // makes the persistent root when needed
  static Camera* MainCamera();       // a scene that has none gets one
  static Camera* GetCameraInTransform(const Object* root);
  static inline std::string DebugCamEventsString;  // kept on the staff's devices

  // Of the window that was opened last.
  Camera* CurrentlyActiveCamera() const;
  Object* CurrentlyActiveGameobject() const;

  // Shows the window; after the delay it alone is drawn.
  void DisableCamerasExcept(Camera* camera, float delay, Object* window);
  // Brings the others back; after the delay the window goes. False while another switch is under
  // way.
  bool EnableCamerasExcept(Camera* camera, float delay, Object* window);
  void OnWindowGone(const Object* window);  // it has closed without asking

 private:
  using Cameras = std::vector<Ref<Camera>>;
  struct Open {
    Ref<Object> window;
    Ref<Camera> camera;
    Cameras activeCameras;  // when it opened
    RoutineHandle opening;
  };
  static Cameras GetAllActiveCameras();
  std::vector<Open>::iterator Find(const Object* window);
  Routine YieldOperate(Ref<Object> window, float delay);
  Routine YieldOperateReverse(Ref<Object> window, float delay);
  void GiveCamerasBack(std::vector<Open>::iterator closing);
  bool isRunning() const;

  std::vector<Open> open_;  // the latest last
  RoutineHandle closing_;
  Ref<Object> closingWindow_;
};
