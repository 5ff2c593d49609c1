#pragma once
// The tasks of the level in progress, on a slip that hangs from a card:
//
//   AchievementLevelUIHandler::Instance()->ShowFlyout(card, FlyoutPoint::Profile);
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SelfGeneratingSingleton.h"

class AchievementLevelIcon;
class Label;
class Sprite;

enum class FlyoutPoint { Lobby, Profile, Banner };  // the last is a window of its own

class AchievementFlyout : public Component {
 public:
  static void Describe(ClassTable<AchievementFlyout>& t);
  void SetupContent(FlyoutPoint point);  // once it stands at its card
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Close() { SetActive(false); }

  Ref<Label> captionLabel, progressLabel, levelNumberLabel, levelNameLabel;
  Ref<AchievementLevelIcon> icon;
  Ref<Sprite> background;
  Ref<Object> content, plates, pointer, closeButton;
};

// Opens the flyout, one at a time, and tells the displays by kAchievementsUpdate when the level may
// have changed.
class AchievementLevelUIHandler : public SelfGeneratingSingleton<AchievementLevelUIHandler> {
 public:
  static void Describe(ClassTable<AchievementLevelUIHandler>& t);
  void ShowFlyout(Object* parent, FlyoutPoint point);  // without a parent, through the queue
  void OnCreated() override;

 private:
  void UpdateSoon() { CallLater("PostUpdate", 1); }
  void PostUpdate();

  Ref<AchievementFlyout> flyout_;
};

inline constexpr Notice<> kAchievementsUpdate{"OnUpdate"};
