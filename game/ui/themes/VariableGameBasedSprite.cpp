/*
 * Chooses a picture from the kind of currency and a size number, and puts it on the widget of the
 * same object. ChangeSprite does the work: it stores the kind and the limited size, then goes
 * through GetTexture for a TextureView or, failing that, through selectIcon for a Sprite. OnStart
 * and later enablings repeat it with the stored values.
 */
#include "game/ui/themes/VariableGameBasedSprite.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/config/GameCurrencyTheme.h"
#include "runtime/draw/Atlas.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/TextureView.h"

REGISTER_COMPONENT(VariableGameBasedSprite, Component)
void VariableGameBasedSprite::Describe(ClassTable<VariableGameBasedSprite>& t) {
  using Self = VariableGameBasedSprite;
  t.Field("iconType", &Self::iconType).Field("spriteSuffixNumber", &Self::spriteSuffixNumber);
  t.Field("setSpriteOnEnable", &Self::setSpriteOnEnable);
  t.Field("makePixelPerfect", &Self::makePixelPerfect);
  t.Field("useCurrencyAtlas", &Self::useCurrencyAtlas);
}

void VariableGameBasedSprite::OnStart() {
  ChangeSprite(iconType, spriteSuffixNumber);
  firstEnable = false;
}

// Until OnStart has run, enabling does nothing here, so the first picture isn't set twice.
void VariableGameBasedSprite::OnEnabled() {
  if (!firstEnable && setSpriteOnEnable) ChangeSprite(iconType, spriteSuffixNumber);
}

void VariableGameBasedSprite::ChangeSprite(VariableSpriteType type, int suffixNumber) {
  constexpr int kLargest = 6;
  bool eggs = type == VariableSpriteType::eggs;
  iconType = type;
  // Sizes above 6 become 6, so 9 shows the largest picture, and eggs are always 1. There is no
  // lower limit: 0 makes selectIcon return the bare name of the kind.
  spriteSuffixNumber = eggs ? 1 : std::min(suffixNumber, kLargest);
  if (auto* texture = Get<TextureView>()) {
    Picture picture = GetTexture(iconType, spriteSuffixNumber);
    if (picture) texture->Show(picture);
    if (picture && makePixelPerfect) texture->FitPicture();
  } else if (auto* icon = Get<Sprite>()) {
    // A sprite that already has a picture stays in its atlas; only an empty one takes the atlas of
    // the currency theme.
    std::string atlas =
        icon->Picture().empty() ? GameCurrencyTheme::Current().atlas : icon->AtlasName();
    icon->SetPicture(atlas + "/" + selectIcon());
    // The size of a picture that stands in for another can't be known to the template.
    const Atlas* art = Atlas::Find(atlas);
    bool standsIn = art && art->Shown() != art;
    if (standsIn && (makePixelPerfect || (eggs && useCurrencyAtlas))) icon->FitPicture();
  }
}

VariableSpriteType VariableGameBasedSprite::ConvertConsumableToSpriteType(Consumable kind) {
  if (kind == Consumable::powerups) return VariableSpriteType::powerups;
  if (kind == Consumable::keys) return VariableSpriteType::keys;
  return kind == Consumable::eggs ? VariableSpriteType::eggs : VariableSpriteType::credits;
}

std::string VariableGameBasedSprite::selectIcon() const {
  int n = spriteSuffixNumber;
  if (n == 0) return EnumName(iconType);
  std::string suffix = GameCurrencyTheme::GetCurrencySpriteSuffix();
  switch (iconType) {
    case VariableSpriteType::credits:
      return useCurrencyAtlas ? Str("credits_", n) : Str("sprite_store_credits_", n, suffix);
    case VariableSpriteType::keys:
      // Keys have only two pictures: sizes 1 to 4 share the first, 5 and 6 the other.
      return Str("sprite_store_keys_", n < 5 ? 1 : 6);
    case VariableSpriteType::eggs:
      return "sprite_store_eggs_1";
    case VariableSpriteType::powerups:
      return "sprite_store_powerups_1";
    case VariableSpriteType::flat:
      return useCurrencyAtlas ? "stackable"
                              : Str("Sprite", FlatCurrencyNameFromSuffix(suffix), "LayingFlat");
    default:
      return "sprite_face_credits" + suffix;
  }
}

// An empty suffix leads to "Sprite_creditLayingFlat" and "_gold" to "Sprite_coinLayingFlat";
// others go in unchanged.
std::string VariableGameBasedSprite::FlatCurrencyNameFromSuffix(const std::string& suffix) {
  return suffix.empty() ? "_credit" : suffix == "_gold" ? "_coin" : suffix;
}

// An empty name gives an empty picture, on which ChangeSprite leaves the texture as it was.
Picture VariableGameBasedSprite::GetTexture(VariableSpriteType type, int scale) {
  if (type == VariableSpriteType::face) return Picture::Plain();
  std::string name = type == VariableSpriteType::credits
                         ? GameCurrencyTheme::Current().GetCurrencyTexture(scale)
                         : "currencies/" + EnumName(type);
  return name.empty() ? Picture() : Picture::Find(name);
}
