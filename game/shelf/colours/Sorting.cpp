// What is drawn before or behind its neighbours.
#include "game/ui/colours/Materials.h"
#include "runtime/motion/Particles.h"
#include "runtime/scene/Describe.h"

// Particles in front of everything else.
class ParticleSortLayer : public Component {
 public:
  void OnStart() override {
    if (auto* particles = Get<Particles>()) Materials::Sort(particles, "foreground", 2);
  }
};
REGISTER_COMPONENT(ParticleSortLayer, Component)

// A place in the order of drawing.
class SetMeshRenderQueue : public Component {
 public:
  static void Describe(ClassTable<SetMeshRenderQueue>& t) {
    t.Field("renderQueue", &SetMeshRenderQueue::renderQueue);
    t.Field("useSharedMaterial", &SetMeshRenderQueue::useSharedMaterial);
    t.Call("ApplyChanges", &SetMeshRenderQueue::ApplyChanges);
  }
  static constexpr int kUsualQueue = 3000;  // that of depth 0
  int renderQueue = kUsualQueue - 1;
  bool useSharedMaterial = true;

  void ApplyChanges() {
    for (Widget* user : Materials::Users(Owner(), useSharedMaterial)) {
      user->depth = renderQueue - kUsualQueue;
    }
  }
  void OnStart() override { ApplyChanges(); }
};
REGISTER_COMPONENT(SetMeshRenderQueue, Component)
