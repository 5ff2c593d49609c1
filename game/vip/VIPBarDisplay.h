#pragma once
// The VIP level with its bar, in the store, on receipts and in profiles (templates/vip/Bar). Each
// Refresh runs from the level that it showed last to the one that the player has now.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Button;
class Label;
class SmoothUISlider;
class VipTiersSprite;

class VIPBarDisplay : public Component {
 public:
  static void Describe(ClassTable<VIPBarDisplay>& t);

  void Initialize();  // once: takes the player's level as the one to run from
  void Refresh();
  void InstantRefresh();  // without running through the levels between
  void SetVipLevel(int level);
  void ShowSlider(bool value);

  static int GetVIPLevel(bool ignoreLTOs);
  static float GetVIPProgress();
  std::string GetVIPProgressInfo() const;
  float GetDisplayedPercent() const;
  float GetSliderTimeTotal() const { return sliderTimeTotal; }  // of the last Refresh

  Ref<Label> vipLevel, vipLevelTextMesh, vipProgressLabel;  // "12", "VIP 12", the points
  Ref<VipTiersSprite> vipTierSprite, vipTierSpriteLastTier, vipTierSpriteBonusTier;
  Ref<Object> StatusBoostGroup, vipLevelUpGlow;
  Ref<SmoothUISlider> progressSlider;
  Ref<Button> helpButton;
  bool fromPlayerProfileHandler = false;  // it shows the profile that is open, not the player
  bool showLevelSpecificProgress = false, PostUpdateVIPStatsNotifications = false;
  bool refreshOnEnable = true;

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void RunUp(int levels);
  void InstantSetNoEffects();
  void PostUpdateVIPStats();
  void OnMaxUpReached();
  void OnProgressTweenComplete();

  float sliderTimeTotal = 0;
  int vipLevelPrevious = 0;  // where the next refresh begins
  int vipLevelValue = 0;     // on the label while the bar runs
  bool initialized = false;
};

inline constexpr Notice<> kShowNewVipLevelLabel{"ShowNewVipLevelLabel"};
