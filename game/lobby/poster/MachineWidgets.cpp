/*
 * Picks the atlas picture for a machine's poster, tints it by the machine's state, and puts the
 * name in letters where there is no logo. MachineSprite::onUpdate chooses the picture and ends in
 * softUpdate, which sets only the colour, so a soft refresh can run the tint alone. MachineTexture
 * takes the same path with its own PictureOf, then sees to its title.
 */
#include "game/lobby/poster/MachineWidgets.h"

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/lobby/catalogue/LevelAtlasLoader.h"
#include "game/lobby/catalogue/LevelDefinition.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

// --- MachineSprite

REGISTER_COMPONENT(MachineSprite, MachineDisplay)
void MachineSprite::Describe(ClassTable<MachineSprite>& t) {
  t.Field("spriteName", &MachineSprite::spriteName)
      .Field("LOCKED_TINT", &MachineSprite::LOCKED_TINT);
}

std::string MachineSprite::PictureOf(const LevelDefinition& level) const {
  return level.Picture(spriteName);
}

void MachineSprite::onUpdate(MachineButtonState state) {
  const LevelDefinition* level = Level();
  Sprite* sprite = Get<Sprite>();
  if (!level || !sprite) return;
  std::string name = PictureOf(*level);
  sprite->SetEnabled(LevelAtlasLoader::HasPicture(name));
  if (sprite->IsOn() && sprite->Picture() != name) sprite->SetPicture(name);
  softUpdate(state);
}

void MachineSprite::softUpdate(MachineButtonState state) {
  // A running download darkens the picture whatever the state is, so the root's flag counts as
  // well.
  bool locked = state == MachineButtonState::lockedLevel ||
                state == MachineButtonState::lockedVipLevel ||
                state == MachineButtonState::adventureLocked || machineRoot()->downloading;
  if (Sprite* sprite = Get<Sprite>()) sprite->colour = locked ? LOCKED_TINT : Colour();
}

// --- MachineTexture

REGISTER_COMPONENT(MachineTexture, MachineSprite)
void MachineTexture::Describe(ClassTable<MachineTexture>& t) {
  t.Field("title", &MachineTexture::title);
}

std::string MachineTexture::PictureOf(const LevelDefinition& level) const { return level.gameLogo; }

void MachineTexture::onUpdate(MachineButtonState state) {
  MachineSprite::onUpdate(state);
  const LevelDefinition* level = Level();
  // The base may have stopped early for want of a sprite; the title is filled in all the same.
  if (!title || !level) return;
  title->SetActive(!LevelAtlasLoader::HasPicture(level->gameLogo));
  if (title->Owner()->IsOn())
    title->SetText(ToUpper(Localization::Localize(level->levelName, level->Title())));
}
