// Sprites that show a symbol of whichever machine is played.
//   <Sprite/><GetAtlasByName spriteName="wi"/>
#include <string>

#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/reels/symbolfx/SymbolFX.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

namespace {

// A symbol of the machine by its name.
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

// Behind a symbol's effect. A machine may draw other symbols for its free spins, as "f05".
class GetSymbolFXBGBySpriteName : public GetAtlasByName {
 public:
  GetSymbolFXBGBySpriteName() { depth = 0; }

 protected:
  std::string Symbol() const override {
    const MachineFront* machine = SlotsEngine::Instance()->machine();
    const bool isFree = machine && machine->spinType == SpinType::FREESPIN;
    const std::string other = "f" + spriteName;
    return isFree && LevelAtlasLoader::HasPicture(MachineLook::Picture(other)) ? other : spriteName;
  }
};

// Gives a symbol that stands outside the reels the size that it has on them.
class ReelSymbolManualSizeFix : public Component {
 public:
  static void Describe(ClassTable<ReelSymbolManualSizeFix>& t) {
    t.Field("sprite", &ReelSymbolManualSizeFix::sprite)
        .Field("includeSymbolScale", &ReelSymbolManualSizeFix::includeSymbolScale);
  }
  Ref<Sprite> sprite;  // its own, unless told otherwise
  bool includeSymbolScale = true;

  void OnStart() override {
    if (!sprite) sprite = Get<Sprite>();
    if (!sprite) return;
    sprite->Owner()->SetScale(1);
    sprite->FitPicture();
    if (!includeSymbolScale || !GameLevelLoadLogic::InGame()) return;
    sprite->Owner()->SetScale(sprite->Owner()->Scale() * MachineLook::Current().symbolScale);
  }
};

// A picture that all machines of the played type share: it lies in the folder of that type.
class LoadMachineTypeAtlasSprite : public Component {
 public:
  static void Describe(ClassTable<LoadMachineTypeAtlasSprite>& t) {
    t.Field("atlasName", &LoadMachineTypeAtlasSprite::atlasName)
        .Field("spriteName", &LoadMachineTypeAtlasSprite::spriteName);
  }
  std::string atlasName;  // a folder below it; none: its own atlas
  std::string spriteName;

  void OnStart() override {
    auto* sprite = Get<Sprite>();
    if (!sprite) return;
    std::string atlas = MachineFolder(EnumName(MachineLook::Current().machineType));
    if (!atlasName.empty()) atlas += "/" + atlasName;
    sprite->SetPicture(atlas + "/" + spriteName);
  }
};

}  // namespace

REGISTER_COMPONENT(LoadMachineTypeAtlasSprite, Component)
REGISTER_COMPONENT(ReelSymbolManualSizeFix, Component)
REGISTER_COMPONENT(GetAtlasByName, Component)
REGISTER_COMPONENT(GetSymbolFXBGBySpriteName, GetAtlasByName)

// Lets the view on its object show a symbol's scene, from the frame in which `update` is set.
class AssignRenderToTexture : public Component {
 public:
  static void Describe(ClassTable<AssignRenderToTexture>& t) {
    t.Field("symbolToCapture", &AssignRenderToTexture::symbolToCapture);
    t.Field("update", &AssignRenderToTexture::update);
    t.Call("UpdateImage", &AssignRenderToTexture::UpdateImage);
  }

  void OnFrame() override {
    if (std::exchange(update, false)) UpdateImage();
  }

 private:
  void UpdateImage() {
    if (symbolToCapture.size() < 2) return;
    auto* scene = SymbolFXRenderManager::Instance()->GetSymbolFXRenderToTexture(symbolToCapture);
    if (scene) Get<SharedSceneView>()->scene = scene;
  }

  std::string symbolToCapture = "wi";
  bool update = false;
};
REGISTER_COMPONENT(AssignRenderToTexture, Component)

// A lock on the symbol of its object, for machines that lock cells without a win box.
class ReelSymbolLockEffect : public Component {
 public:
  static void Describe(ClassTable<ReelSymbolLockEffect>& t) {
    using Lock = ReelSymbolLockEffect;
    t.Field("lockEffectTemplate", &Lock::lockEffectTemplate);
    t.Field("lockEffectRoot", &Lock::lockEffectRoot);
    t.Call("ShowLocked", &Lock::ShowLocked).Call("SynchronizeEffect", &Lock::SynchronizeEffect);
  }

  void ShowLocked(bool state) { lockEffectInstance->SetActive(state); }
  void SynchronizeEffect() { lockEffectInstance->SendToAllBelow("SynchronizeUVs"); }
  void OnCreated() override {
    lockEffectInstance =
        Template::Make(lockEffectTemplate, lockEffectRoot ? lockEffectRoot.Get() : Owner());
  }

 private:
  std::string lockEffectTemplate = "reels/SymbolLock";
  Ref<Object> lockEffectRoot, lockEffectInstance;
};
REGISTER_COMPONENT(ReelSymbolLockEffect, Component)
