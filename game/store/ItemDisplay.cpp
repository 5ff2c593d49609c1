/*
 * Puts an amount and its picture on the widgets bound in the scene. SetSprite hands the icons the
 * consumable and scale, and turns the same pair into a texture name for ForceTexture.
 */
#include "game/store/ItemDisplay.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/config/GameCurrencyTheme.h"
#include "game/ui/themes/VariableGameBasedSprite.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(ItemDisplay, Component)
void ItemDisplay::Describe(ClassTable<ItemDisplay>& t) {
  t.Field("itemValue", &ItemDisplay::itemValue).Field("itemSprites", &ItemDisplay::itemSprites);
  t.Field("textures", &ItemDisplay::textures);
}

std::string ItemDisplay::GetTextureName(Consumable consumable, int packageScale) {
  // Other consumables have one picture, whatever the package's scale.
  if (consumable != Consumable::credits) return EnumName(consumable);
  // Credits have pictures 1 to 6 for each suffix, so a scale of 0 gives "_1" and 9 gives "_6".
  return Str("credits", GameCurrencyTheme::GetCurrencySpriteSuffix(), "_",
             std::clamp(packageScale, 1, 6));
}

void ItemDisplay::SetValue(const Decimal& amount) {
  // The label is optional.
  if (itemValue) itemValue->SetText(FormatNumber(amount, "#,##0"));
}

void ItemDisplay::SetSprite(Consumable consumable, int packageScale) {
  for (const auto& icon : itemSprites) icon->ChangeSprite(consumable, packageScale);
  ForceTexture(GetTextureName(consumable, packageScale));
}

void ItemDisplay::ForceTexture(const std::string& textureName) {
  const std::string path = "currencies/" + textureName;
  // A missing picture is logged and the textures keep the one they had.
  if (!Picture::Find(path)) return Log::Error("could not find: " + path);
  for (const auto& texture : textures) texture->SetPicture(path);
}

void ItemDisplay::ShowTextures(bool shown) {
  for (const auto& texture : textures) texture->SetActive(shown);
}
