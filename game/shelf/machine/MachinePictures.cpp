// Pictures that depend on the machine that is played.
#include "core/Log.h"
#include "core/Text.h"
#include "game/engine/machine/MachineFolder.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Sprite.h"

// Names the moment at which CurrentMachineLogo looks at the current level. With OnEnabled it looks
// again at each enabling, so it can follow a change of machine.
NAMED_ENUM(LogoTime, OnCreated = 0, OnStart = 1, OnEnabled = 2)

// Its figure with its name before it, from its own art; else the picture that its entry names.
class CurrentMachineLogo : public Component {
 public:
  static void Describe(ClassTable<CurrentMachineLogo>& t) {
    using Logo = CurrentMachineLogo;
    t.Field("machineTexture", &Logo::machineTexture).Field("machineSprite", &Logo::machineSprite);
    t.Field("machineTitleSprite", &Logo::machineTitleSprite).Field("doWhen", &Logo::doWhen);
    t.Call("SetGame", &Logo::SetGame);
  }
  void OnCreated() override { At(LogoTime::OnCreated); }
  void OnStart() override { At(LogoTime::OnStart); }
  void OnEnabled() override { At(LogoTime::OnEnabled); }

 private:
  void At(LogoTime time) {
    if (time == doWhen) SetGame();
  }

  // Fills the sprites from the machine's atlas and falls back to the catalogue's picture when
  // there is no figure. All three sprites must be assigned, as each is used without a check.
  void SetGame() {
    const LevelDefinition* level = LevelManager::CurrentLevel();
    const Atlas* art = level ? Atlas::Find(MachineFolder(level->levelName)) : nullptr;
    // Without an atlas, or without that picture in it, the sprite is switched off, so nothing of
    // an earlier machine stays visible. The result tells the caller whether to fall back.
    auto show = [art](Sprite& sprite, const char* name) {
      bool isThere = art && art->Has(name);
      sprite.SetActive(isThere);
      if (isThere) sprite.SetPicture(Str(art->Name(), "/", name));
      return isThere;
    };
    bool hasFigure = show(*machineSprite, "hero");
    show(*machineTitleSprite, "logo");
    // The title is kept one step above the figure, whatever depth the figure was given.
    machineTitleSprite->depth = machineSprite->depth + 1;
    machineTitleSprite->FitPicture();

    // The figure alone decides this; a missing title doesn't bring in the fallback. With no level
    // the fallback is switched on too, but keeps the picture it has.
    machineTexture->SetActive(!hasFigure);
    if (hasFigure || !level) return;
    if (level->gameLogo.empty()) return Log::Error("No Game Logo defined in " + level->levelName);
    machineTexture->SetPicture(level->gameLogo);
    machineTexture->FitPicture();
  }

  Ref<Sprite> machineTexture, machineSprite, machineTitleSprite;
  LogoTime doWhen = LogoTime::OnCreated;
};
REGISTER_COMPONENT(CurrentMachineLogo, Component)

// <ChangeSpriteByLevelName spriteNameOverrides="Knight shield, Stacked fan"/>; the last match
// counts.
class ChangeSpriteByLevelName : public Component {
 public:
  static void Describe(ClassTable<ChangeSpriteByLevelName>& t) {
    t.Field("spriteNameOverrides", &ChangeSpriteByLevelName::spriteNameOverrides);
  }

  void OnCreated() override {
    for (std::string_view entry : spriteNameOverrides) {
      // Only the first blank divides an entry, so a sprite's name may contain blanks but a level's
      // can't: "Knight big shield" gives "big shield" to the level "Knight". Without a blank, find
      // returns npos and npos + 1 wraps to 0, so the whole entry serves as both names.
      std::size_t blank = entry.find(' ');
      if (EqualsIgnoreCase(entry.substr(0, blank), LevelManager::currentLevelName())) {
        Get<Sprite>()->SetSprite(std::string(entry.substr(blank + 1)));
      }
    }
  }

 private:
  std::vector<std::string> spriteNameOverrides;
};
REGISTER_COMPONENT(ChangeSpriteByLevelName, Component)

// For what came in a content bundle: just after its start, all its sprites look their pictures up
// anew in the running game.
class FixShader : public Component {
 public:
  void OnStart() override { Start(Rebind()); }

 private:
  Routine Rebind() {
    // The lookups wait for the frame after the start.
    co_await NextFrame();
    // Inactive objects are included, or those switched on later would keep their old pictures.
    for (Sprite* sprite : Owner()->GetAllBelow<Sprite>(Inactive::Include)) {
      if (sprite->SpriteName().empty()) continue;
      // A picture that isn't found leaves the sprite with what it had.
      if (::Picture found = ::Picture::Find(sprite->Picture())) sprite->Show(found);
    }
  }
};
REGISTER_COMPONENT(FixShader, Component)
