// Sprites that show a symbol of whichever machine is played.
//   <Sprite/><GetAtlasByName spriteName="wi"/>
#include <string>

#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

namespace {

class GetAtlasByName : public Component {
 public:
  static void Describe(ClassTable<GetAtlasByName>& t) {
    t.Field("spriteName", &GetAtlasByName::spriteName).Field("depth", &GetAtlasByName::depth);
  }
  std::string spriteName;
  int depth = 10;

  void OnStart() override { OnEnabled(); }  // the name may have come since
  void OnEnabled() override {
    auto* sprite = Get<Sprite>();
    if (!sprite || spriteName.empty()) return;
    sprite->SetPicture(MachineLook::Picture(Symbol()));
    sprite->depth = depth;
  }

 protected:
  virtual std::string Symbol() const { return spriteName; }
};

// Behind a symbol's effect. One machine has other symbols in its free spins.
class GetSymbolFXBGBySpriteName : public GetAtlasByName {
 public:
  GetSymbolFXBGBySpriteName() { depth = 0; }

 protected:
  std::string Symbol() const override {
    const SlotMachine* machine = SlotsEngine::Instance()->machine();
    bool isOther = machine && machine->type == MachineType::Mossaloon &&
                   machine->spinType == SpinType::FREESPIN;
    return isOther ? "f" + spriteName : spriteName;
  }
};

}  // namespace

REGISTER_COMPONENT(GetAtlasByName, Component)
REGISTER_COMPONENT(GetSymbolFXBGBySpriteName, GetAtlasByName)
