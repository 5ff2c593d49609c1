#pragma once
// One of the five chests in the challenge's windows, with its goal or its prize.
#include <vector>

#include "core/Decimal.h"
#include "runtime/math/Geometry.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class LarkholmChallengeGridItem : public Component {
 public:
  static void Describe(ClassTable<LarkholmChallengeGridItem>& t);

  enum class Completion { NotCompleted, InProgress, Completed };

  void SetIndex(int index);
  void SetAmount(const Decimal& amount);
  void SetMultiplier(int multiplier);
  void SetUI(Completion state);

 private:
  void DarkenObjects(bool darken);

  Ref<Label> indexLabel, amountLabel;
  Ref<Label> multiplierLabel;  // on a tag of its own; may be left out
  std::vector<Ref<Object>> objectsShownOnComplete, objectsNotShownOnComplete;
  std::vector<Ref<Sprite>> spritesToDarken, spritesAlphaNotComplete;
  std::vector<Ref<Label>> labelsAlphaNotComplete;
  Colour darkenColor, savedAmountLabelColor;
  bool darkenIndexLabel = false, darkenInProgress = false;
};
