// What makes the shared scene one machine's: its background, and the parts that its entry lists.
#include <cmath>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/reels/states/SpinListener.h"
#include "game/reels/view/MachineLook.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Pin.h"
#include "runtime/widgets/TextureView.h"

// The moment at which the background is first shown: in OnCreated, in OnStart, through a CallLater
// of 0 begun in OnStart, or when the kReelsBuilt notice comes. The last also takes its level from
// MachineLook::Current() instead of LevelManager::CurrentLevel().
NAMED_ENUM(WhenToApply, OnAwake, OnStart, After1stFrame, OnReelsBuilt)

// Shows the picture "background" of the machine, and in free spins its "background_Feature", where
// it has one.
class SetTextureBasedOnLevel : public SpinListener {
 public:
  static void Describe(ClassTable<SetTextureBasedOnLevel>& t) {
    using Self = SetTextureBasedOnLevel;
    t.Field("whenToApply", &Self::whenToApply).Field("applyCustomOffset", &Self::applyCustomOffset);
    t.Field("textureUVOffset", &Self::textureUVOffset);
    t.Field("textureUVScale", &Self::textureUVScale);
    // OnStart hands "Apply" to CallLater as text, so the name has to stay the same in both places.
    t.Call("Apply", &Self::Apply).Call(kReelsBuilt, &Self::OnReelsBuilt);
    t.Call("LoadTexxture", &Self::LoadTexxture).Call("ApplyMajorBG", &Self::ApplyMajorBG);
  }
  WhenToApply whenToApply = WhenToApply::OnAwake;
  bool applyCustomOffset = false;  // for a TextureView
  Vec2 textureUVOffset, textureUVScale{1, 1};

  void OnCreated() override {
    SpinListener::OnCreated();
    if (whenToApply == WhenToApply::OnAwake) Apply();
    if (whenToApply == WhenToApply::OnReelsBuilt) {
      NotificationCenter::AddObserver(this, kReelsBuilt);
    }
  }
  void OnStart() override {
    if (whenToApply == WhenToApply::OnStart) Apply();
    if (whenToApply == WhenToApply::After1stFrame) CallLater("Apply", 0);
  }

  void OnDestroyed() override {
    bg_texture.Discard();  // frees only what was read from a bundle
    bg_textureFreeGame.Discard();
  }

  void Apply() { Show(LevelManager::CurrentLevel()); }
  void LoadTexxture(bool isMajor) {
    // level_ is set by Show alone, so a call by name before that loads nothing.
    if (!level_) return;
    (isMajor ? bg_texture : bg_textureFreeGame) = LevelAtlasLoader::LoadTextureFromBundle(
        level_->levelName, isMajor ? "background" : "background_Feature", level_->downloadOnly);
  }
  // Without a picture of the wanted kind it returns early and what is on screen stays. A machine
  // that has no "background_Feature" thus keeps its main background.
  void ApplyMajorBG(bool isMajor) {
    Picture picture = isMajor ? bg_texture : bg_textureFreeGame;
    auto* uiTexture = Get<Sprite>();
    if (!picture || !uiTexture) return;
    if (picture.Name().empty())
      uiTexture->Show(picture);  // a bundle's photograph
    else
      uiTexture->SetPicture(Str(picture.Name()));
    if (auto* view = Get<TextureView>(); view && applyCustomOffset) {
      // Offset first, then size: an offset of (0.25, 0) with a scale of (0.5, 1) gives the part
      // {0.25, 0, 0.5, 1}.
      view->part = {textureUVOffset.x, textureUVOffset.y, textureUVScale.x, textureUVScale.y};
    }
  }

  // Chooses the background for the spin to come, not for the one that ended. Without a feature
  // picture there is nothing to switch between.
  void OnSpinEnded() override {
    if (!bg_textureFreeGame) return;
    const MachineFront& machine = PlayedMachine();
    SpinType ended = machine.spinType, next = machine.NextToken();
    // Reads its own former value, so a chain of respins remembers where it began. FREESPIN then
    // RESPIN sets it, further respins keep it and the feature picture stays; the first next spin
    // of another type clears it. Respins that follow an ordinary spin leave it false and show the
    // main background.
    collectInFree = next == SpinType::RESPIN && (collectInFree || ended == SpinType::FREESPIN);
    ApplyMajorBG(next != SpinType::FREESPIN && !collectInFree);
  }

 private:
  void OnReelsBuilt() { Show(&MachineLook::Current()); }
  void Show(const LevelDefinition* level) {
    if (!level || level->levelName.empty()) return;
    // Has to come before both loads, which read level_. Only the pointer is kept, so the
    // definition must live as long as LoadTexxture may be called.
    level_ = level;
    LoadTexxture(true);
    LoadTexxture(false);
    // Only the main picture is reported as missing, since a machine may do without the feature
    // one. ApplyMajorBG then finds no picture and changes nothing.
    if (!bg_texture) {
      Log::Error(Str("Did not load ", level->levelName, "'s background texture (",
                     level->Picture("background"), ")"));
    }
    ApplyMajorBG(true);
  }

  const LevelDefinition* level_ = nullptr;
  Picture bg_texture, bg_textureFreeGame;
  bool collectInFree = false;  // respins that free spins have led to
};
REGISTER_COMPONENT(SetTextureBasedOnLevel, SpinListener)

class ScaleBackgroundBasedOnLevelDefinition : public Component {
 public:
  void OnStart() override {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    if (!level) return;
    const MachineLook look = MachineLook::Of(*level);
    Vec3 scale = look.customBackgroundScale, place = look.customBackgroundPosition;
    // Only an enlargement counts: (1.2, 1) is applied, while (0.8, 0.8) leaves the owner's scale
    // as it is.
    if (scale.x > 1 || scale.y > 1) Owner()->SetScale(scale);
    // A place within 0.01 of zero on both axes counts as not given: (0.005, 0) stops here, (0, 5)
    // moves the owner. The scale above is applied either way.
    if (std::abs(place.x) <= 0.01f && std::abs(place.y) <= 0.01f) return;
    Owner()->SetPosition(place);
    if (auto* pin = Get<Pin>()) pin->offset = place.XY();  // or it would put it back
  }
};
REGISTER_COMPONENT(ScaleBackgroundBasedOnLevelDefinition, Component)

NAMED_ENUM(MachineUILayer, Game_UI, Background)

class LoadUIFromLevelDefinition : public Component {
 public:
  static void Describe(ClassTable<LoadUIFromLevelDefinition>& t) {
    using Self = LoadUIFromLevelDefinition;
    t.Field("layer", &Self::layer).Call("LoadSpecificMachineUI", &Self::LoadSpecificMachineUI);
    t.Field("disableUIReactToBannerOnLoad", &Self::disableUIReactToBannerOnLoad);
  }
  MachineUILayer layer = MachineUILayer::Game_UI;
  bool disableUIReactToBannerOnLoad = false;

  void OnStart() override { LoadSpecificMachineUI(); }
  void LoadSpecificMachineUI() {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    if (!level) return;
    // Kept in a local because the loop below runs over a list inside it.
    const MachineLook look = MachineLook::Of(*level);
    for (const std::string& path : layer == MachineUILayer::Game_UI
                                       ? look.AdditionalMachineUI
                                       : look.AdditionalMachineUI_Background) {
      Object* part = Template::MakeLoose(path);
      // A path that yields no object is passed over and the other parts still load.
      if (!part) continue;
      part->SetLayer(Owner()->Layer(), true);
      // The mode is changed while the part is still loose, before it joins the owner.
      if (disableUIReactToBannerOnLoad) DisableUIReactToBanner(part);
      part->SetParent(Owner());
    }
  }

 private:
  // By name: the banner's screens stand on a higher floor.
  static void DisableUIReactToBanner(Object* part) {
    for (const auto& component : part->Components()) {
      if (component->ClassName() != "UIReactToBanner") continue;
      // The field is reached through the class table, by its name and with its value as text. A
      // renamed "currentMode" would not break the build; the component would just be left as it
      // was.
      const FieldInfo* mode = component->Class()->FindField("currentMode");
      if (mode) mode->set(component.get(), std::string("None"));
    }
  }
};
REGISTER_COMPONENT(LoadUIFromLevelDefinition, Component)
