#pragma once
// Shows an amount of something with its picture, which for credits grows with the package.
//   <ItemDisplay itemValue="#Amount" textures="#Picture"/>
#include <string>
#include <vector>

#include "core/ClassTableFwd.h"
#include "core/Decimal.h"
#include "game/app/data/Reward.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;
class VariableGameBasedSprite;

class ItemDisplay : public Component {
 public:
  static void Describe(ClassTable<ItemDisplay>& t);
  static std::string GetTextureName(Consumable consumable, int packageScale);  // in "currencies"

  Ref<Label> itemValue;
  std::vector<Ref<VariableGameBasedSprite>> itemSprites;  // small icons
  std::vector<Ref<Sprite>> textures;

  void SetValue(const Decimal& amount);
  void SetSprite(Consumable consumable, int packageScale);
  void ForceTexture(const std::string& textureName);
  void ShowTextures(bool shown);
};
