#pragma once
// Shows money, keys, eggs or power-ups as this variant draws them, in one of six sizes:
//   <Sprite size="200 200"/>
//   <VariableGameBasedSprite spriteSuffixNumber="4" makePixelPerfect="false"/>
#include <string>

#include "core/ClassTableFwd.h"
#include "core/Enum.h"
#include "game/app/data/Reward.h"
#include "runtime/draw/Picture.h"
#include "runtime/scene/Component.h"

NAMED_ENUM(VariableSpriteType, credits, keys, eggs, powerups, flat, face)

class VariableGameBasedSprite : public Component {
 public:
  static void Describe(ClassTable<VariableGameBasedSprite>& t);
  VariableSpriteType iconType = VariableSpriteType::credits;
  int spriteSuffixNumber = 1;
  bool setSpriteOnEnable = true, makePixelPerfect = true, useCurrencyAtlas = true;

  void ChangeSprite(VariableSpriteType type, int suffixNumber);
  void ChangeSprite(Consumable kind, int suffixNumber) {
    ChangeSprite(ConvertConsumableToSpriteType(kind), suffixNumber);
  }
  static VariableSpriteType ConvertConsumableToSpriteType(Consumable kind);
  std::string selectIcon() const;
  static Picture GetTexture(VariableSpriteType type, int scale);  // for a TextureView
  static std::string FlatCurrencyNameFromSuffix(const std::string& suffix);

  void OnStart() override;
  void OnEnabled() override;

 private:
  bool firstEnable = true;
};
