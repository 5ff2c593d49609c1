// Small helpers of the machine screen's templates.
#include <utility>

#include "core/Log.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/reels/effects/FlyToTarget.h"
#include "game/reels/effects/ReelFXType.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/scene/Template.h"

// Where win boxes lie in the space of the controls, their panel goes there, over the reels' middle.
class HighlightersPanel : public Component {
 public:
  void OnStart() override {
    bool staysWithReels =
        SymbolPositionManager::Instance()->GetWinboxCameraSpace() == CameraSpace::REELS;
    if (staysWithReels) return SetEnabled(false);
    topLeft = FindOne("ViewportTopLeft");
    bottomRight = topLeft ? FindOne("ViewportBottomRight") : nullptr;
    if (bottomRight) ReparentAfterTime();
  }

 private:
  static Object* FindOne(const std::string& tag) {
    std::vector<Object*> found = Scenes::FindAllTag(tag);
    if (found.size() != 1) Log::Info((found.empty() ? "Couldn't find " : "Found multiple ") + tag);
    return found.empty() ? nullptr : found.front();
  }
  void ReparentAfterTime() {
    GameControlUI* controls = GameControlUI::Instance();
    if (!controls) return;
    Vec3 middle = Lerp(topLeft->WorldPosition(), bottomRight->WorldPosition(), 0.5f);
    Object* parent = controls->Owner()->Parent();
    parent ? Owner()->SetParent(parent, true) : Owner()->MoveToRoot(true);
    Owner()->SetLayer(controls->Owner()->Layer(), true);
    Owner()->SetWorldPosition(Vec3(middle.XY(), 1.4f));
  }
  Ref<Object> topLeft, bottomRight;
};
REGISTER_COMPONENT(HighlightersPanel, Component)

// For trying out a flight: sends a template with a FlyToTarget along a path in the world.
class Spawner : public Component {
 public:
  static void Describe(ClassTable<Spawner>& t) {
    t.Field("flyer", &Spawner::flyer, "template").Field("parent", &Spawner::parent);
    t.Field("path", &Spawner::path).Field("spawnNow", &Spawner::spawnNow);
    t.Call("Spawn", &Spawner::Spawn);
  }
  std::string flyer;
  Ref<Object> parent;
  std::vector<Vec3> path;
  bool spawnNow = false;

  void Spawn() {
    Object* made = path.empty() ? nullptr : Template::Make(flyer, parent);
    if (!made) return;
    made->SetWorldPosition(path.front());
    made->GetOrAdd<FlyToTarget>()->Fly(path);
  }
  void OnFrame() override {
    if (std::exchange(spawnNow, false)) Spawn();
  }
};
REGISTER_COMPONENT(Spawner, Component)

// Wakes the effects below it once, so that they are ready before they are needed. The machine
// screen does so by itself (WinEffects::CacheWindows).
class PreloadEffects : public Component {
 public:
  void OnStart() override { Owner()->Destroy(); }
};
REGISTER_COMPONENT(PreloadEffects, Component)

// Copy this one to begin another effect for a reel.
class ReelFXType_TemplateRename : public ReelFXType {};
REGISTER_COMPONENT(ReelFXType_TemplateRename, ReelFXType)
