#pragma once
// Small things that show a VIP tier or level anywhere in the game. templates/vip/Tier has them
// ready: the tier's stone and name, with the next one beside it while the status boost runs.
#include "game/app/bus/Notification.h"
#include "game/app/time/FrameSkipper.h"
#include "game/player/VipTiers.h"

class Label;
class Sprite;

// The tier's name in its own style (assets/styles/vip.json), on the label beside it.
class VipTiersTextLabel : public Component {
 public:
  static void Describe(ClassTable<VipTiersTextLabel>& t);
  void UpdateText(TierName tierName);

  bool AutoUpdateForPlayer = false;  // with the boost

  void OnCreated() override;
  void OnEnabled() override;
};

// The tier's lettering on the sprite beside it, its stone on `crest`. Either may be missing.
class VipTiersSprite : public Component {
 public:
  static void Describe(ClassTable<VipTiersSprite>& t);
  void UpdateSprite(TierName tierName);

  Ref<Sprite> crest;
  bool AutoUpdateForPlayer = false, ignoreStatusBoost = true;

  void OnCreated() override;
  void OnEnabled() override;
};

// One fixed tier, and the level at which it begins.
class VipTiersPlate : public Component {
 public:
  static void Describe(ClassTable<VipTiersPlate>& t);
  void UpdateVIPPlate();

  Ref<Label> VIPLevelLabel;
  Ref<VipTiersTextLabel> VIPTiersLabel;
  TierName tierName = TierName::quartz;

  void OnEnabled() override { UpdateVIPPlate(); }
};

// "VIP 12", on the label beside it.
class VipLevelEasyFontDisplay : public Component {
 public:
  static void Describe(ClassTable<VipLevelEasyFontDisplay>& t);
  static std::string Text(int level);
  void Refresh();

  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
};

// The tier, or the boosted pair of tiers; it follows what the store previews.
class VipTierStatusDisplayControl : public Component {
 public:
  static void Describe(ClassTable<VipTierStatusDisplayControl>& t);
  void DetermineAndUpdate(int vipLevel);  // below 0: the player's
  void UpdateVipPreviewFromSelection(const Notification& notice);

  Ref<Object> NormalStatusEnableObject, BoostedStatusEnableObject;  // without the first: the pair
  Ref<VipTiersSprite> NormalStatusTierSprite, BoostedStatusNormalTierSprite,
      BoostedStatusBoostedTierSprite;

  void OnCreated() override;
  void OnEnabled() override { DetermineAndUpdate(-1); }
};

// The lobby's way to the tier screen. It stays in sight while points come and boosts end.
class VipLobbyButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<VipLobbyButton>& t);
  void UpdateLogic() override;

  Ref<VipTiersSprite> tier;
  Ref<VipLevelEasyFontDisplay> level;
};

// What a level gives, in words.
struct VipBenefitTexts {
  explicit VipBenefitTexts(int level);  // -1: the player's, with the boost
  std::string coinPurchases, storePurchases, loginBonus, vipPoints, cashBack;
};

// Passes over a label that a template leaves out.
void WriteVipLabel(Label* label, const std::string& text);
