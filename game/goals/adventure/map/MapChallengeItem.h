#pragma once
// The button of one challenge on the map, or the sign where the journey ends.
#include <functional>
#include <optional>

#include "game/goals/adventure/AdventureChallengeSet.h"
#include "runtime/scene/Component.h"

class Label;
class Sprite;

class MapChallengeItem : public Component {
 public:
  static void Describe(ClassTable<MapChallengeItem>& t);

  // The looks. The first three children of each show it completed, current and locked.
  Ref<Object> taskItem, rewardItem, bossItem, machineItem;
  Ref<Object> toBeContinuedItem, levelBannerStuff, levelBannerDarkenedOverlay;
  Ref<Label> challengeLabel, darkenedChallengeLabel;
  Ref<Sprite> machineTexture;
  std::function<void(int challengeId)> onClickChallenge;

  void LoadChallenge(const AdventureChallengeDefinition* definition);  // none: the closing sign
  void UpdateStatus();
  void OnClickItem();
  int challengeId() const { return challenge ? challenge->challengeID : 0; }

 private:
  std::optional<AdventureChallengeDefinition> challenge;
};
