// Show a machine's logo on the sprite beside them.
#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameNames.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/ui/themes/GameColorTheme.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// What the two below share: when they look, and for which machine.
class MachineLogo : public Component {
 public:
  static void Describe(ClassTable<MachineLogo>& t) {
    t.Field("setToCurrentMachineOnAwake", &MachineLogo::setToCurrentMachineOnAwake);
    t.Field("setToCurrentMachineOnEnable", &MachineLogo::setToCurrentMachineOnEnable);
    // The method is virtual, so a call through this entry reaches the version of the subclass.
    t.Call("SetLogoToMachine", &MachineLogo::SetLogoToMachine);
    t.Call("EnableSprite", &MachineLogo::EnableSprite);
  }
  bool setToCurrentMachineOnAwake = false, setToCurrentMachineOnEnable = false;

  virtual void SetLogoToMachine(const std::string& name) = 0;
  void EnableSprite(bool on) {
    if (auto* sprite = Get<Sprite>()) sprite->SetEnabled(on);
  }

  void OnCreated() override {
    // Asks for the bare name, whereas OnEnabled adds Suffix(): for a level "knight" the title
    // logo's suffix makes that "knight_title".
    if (setToCurrentMachineOnAwake) ShowCurrent("");
  }
  void OnEnabled() override {
    // Has to come before the lookup, since SetLogoToMachine may turn the sprite off when its logo
    // is missing; the other way round, that sprite would show again.
    EnableSprite(true);
    if (setToCurrentMachineOnEnable) ShowCurrent(Suffix());
  }

 private:
  virtual std::string Suffix() const { return {}; }
  void ShowCurrent(const std::string& suffix) {
    std::string name = LevelManager::currentLevelName();
    // With no current level the sprite keeps the picture it has.
    if (!name.empty()) SetLogoToMachine(name + suffix);
  }
};
REGISTER_COMPONENT(MachineLogo, Component)

// From an atlas of logos: the sprite's own, or the colour theme's. Without one, from the machine's
// art.
class SetUISpriteToMachineLogo : public MachineLogo {
 public:
  static void Describe(ClassTable<SetUISpriteToMachineLogo>& t) {
    t.Field("isTitle", &SetUISpriteToMachineLogo::isTitle);
    t.Field("titlePath", &SetUISpriteToMachineLogo::titlePath);
  }
  bool isTitle = false;  // one edition alone has such logos
  std::string titlePath = "_title";

  void OnCreated() override {
    // A title logo in another edition removes its whole object and returns before the base can
    // look for a logo.
    if (isTitle && !CanopexGames::IsPlaying(CanopexGames::GameNames::Ambercoft)) {
      SetActive(false);
      return Owner()->Destroy();
    }
    // A picture already on the sprite decides the atlas, ahead of the theme. If neither gives one,
    // atlas_ stays empty and SetLogoToMachine turns to the machine's folder.
    auto* sprite = Get<Sprite>();
    if (sprite && !sprite->Picture().empty())
      atlas_ = sprite->AtlasName();
    else if (const GameColorTheme* theme = GameColorTheme::currentGameColorTheme())
      atlas_ = theme->gameLogos;
    // Comes last because it may call SetLogoToMachine at once, which reads atlas_ and replaces the
    // picture that the atlas was taken from.
    MachineLogo::OnCreated();
  }
  void SetLogoToMachine(const std::string& name) override {
    auto* sprite = Get<Sprite>();
    if (!sprite) return;
    // With atlas_ "logos" and the name "knight" this is "logos/knight"; with an empty atlas_ it is
    // the picture "logo" in the folder of that name.
    std::string logo = atlas_.empty() ? MachineFolder(name) + "/logo" : Str(atlas_, "/", name);
    // Finding a logo doesn't turn a hidden sprite on again here; that is left to EnableSprite,
    // which runs at each enabling.
    if (!LevelAtlasLoader::HasPicture(logo)) sprite->SetEnabled(false);
    sprite->SetPicture(logo);
  }

 private:
  std::string Suffix() const override { return isTitle ? titlePath : ""; }
  std::string atlas_;
};
REGISTER_COMPONENT(SetUISpriteToMachineLogo, MachineLogo)

// The one that the catalogue names.
class SetUITextureToMachineLogo : public MachineLogo {
 public:
  void SetLogoToMachine(const std::string& name) override { loadTexture(name, Get<Sprite>()); }

 private:
  void loadTexture(const std::string& name, Sprite* texture) {
    if (!texture) return Log::Error(name + " tex is null man");
    const LevelDefinition* level = LevelManager::Instance()->GetLevelDefinition(name);
    // A name that the catalogue doesn't know leaves the sprite as it was.
    if (!level) return;
    if (LevelAtlasLoader::HasPicture(level->gameLogo)) return texture->SetPicture(level->gameLogo);
    Log::Warning("No Game Logo for " + level->levelName);
    // The component goes off together with its sprite. Enabling it again runs OnEnabled, which
    // turns the sprite on and, if so set, repeats the lookup.
    SetEnabled(false);
    texture->SetEnabled(false);
  }
};
REGISTER_COMPONENT(SetUITextureToMachineLogo, MachineLogo)
