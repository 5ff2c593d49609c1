#pragma once
// An achievement level as it is seen: a playing card, from the two of diamonds to the ace of
// spades.
//
//   <Object name="Rank" base="achievements/Card">
//     <AchievementLevelDisplay icon="#Rank" fromLocal="true"/>
//   </Object>
#include <optional>
#include <string>

#include "runtime/scene/Component.h"

class Label;
class Sprite;

class AchievementLevelIcon : public Component {
 public:
  static void Describe(ClassTable<AchievementLevelIcon>& t);
  void SetLevel(int level);
  void OnEnabled() override { SetLevel(level_); }

 private:
  Ref<Label> rankLabel;
  Ref<Sprite> suitSprite;
  int level_ = 0;
};

// The card with its level's name: the player's own, another's, or a fixed one without a name.
class AchievementLevelDisplay : public Component {
 public:
  static void Describe(ClassTable<AchievementLevelDisplay>& t);
  bool fromLocal = false;
  bool inLobby = false;  // a tap shows the tasks
  std::optional<int> levelOfProfile;

  void UpdateProfile(int fixedIndex = -1);
  void Refresh(const std::string& name, int index);

  void OnCreated() override;
  void OnStart() override;

 private:
  void OnUpdate() { UpdateProfile(); }
  void OnClick();

  Ref<Label> levelNameLabel;
  Ref<AchievementLevelIcon> icon;
  int fixedLevelIndex = -1, shownIndex_ = -1;
  Ref<Object> promotion;  // switched on anew when the card gets better
};
