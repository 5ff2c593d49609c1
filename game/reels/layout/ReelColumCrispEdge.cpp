#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// Makes the grounds of a reel as large as its machine wants them.
class ReelColumCrispEdge : public Component {
 public:
  static void Describe(ClassTable<ReelColumCrispEdge>& t) {
    t.Field("reelBG", &ReelColumCrispEdge::reelBG).Field("parent", &ReelColumCrispEdge::parent);
    t.Call("SetDimensions", &ReelColumCrispEdge::SetDimensions);
  }
  void OnStart() override { SetDimensions(); }

 private:
  void SetDimensions() {
    const MachineLook& look = MachineLook::Current();
    if (parent) parent->SetScale(1);
    for (Sprite* ground : reelBG) {
      ground->Owner()->SetScale({look.reelColumnBGWidth, look.reelColumnBGHeight, 1});
    }
  }

  std::vector<Ref<Sprite>> reelBG;  // sized by their scale
  Ref<Object> parent;
};
REGISTER_COMPONENT(ReelColumCrispEdge, Component)
