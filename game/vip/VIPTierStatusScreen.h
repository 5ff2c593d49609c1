#pragma once
// A card for each VIP tier, side by side, with the player's in the middle. A canvas window:
//
//   auto* screen = CanvasWindowManager::Instance()->ShowCanvasMonolith<VIPTierStatusScreen>(128);
//   screen->OpenVIPInfoPopup(VIPInfoPopup::VIP_TIERS_TABLE_PAGE);
#include <optional>
#include <string>
#include <vector>

#include "game/app/time/FrameSkipper.h"
#include "game/player/VipTiers.h"
#include "game/vip/VIPInfoPopup.h"

class Button;
class Label;
class Layout;
class ProgressBar;
class Sprite;
class VipTiersTextLabel;

class VIPTierStatusItem : public Component {
 public:
  static void Describe(ClassTable<VIPTierStatusItem>& t);

  // True for the card that belongs in the middle.
  bool SetupUI(TierName tier, int playerVipRank, float progress, bool boosted);
  void SetVIPBenefitsUI(TierName tier, int vipLevel);
  void SetProgressBar(float progress, bool playerCurrTier);
  void ToggleScale(bool big);
  void TweenScale(bool big, float duration);
  void SetSortingOrder(bool inFront);

  bool updateWhenActivated = false;  // for a card that stands alone
  TierName tierToSet = TierName::quartz;
  Ref<Sprite> card, crest;
  Ref<Object> currStatusGroup, boostedStatusGroup;
  Ref<Label> vipRankText, coinPurchasesText, loginBonusText, vipPointsText, cashBackText;
  Ref<VipTiersTextLabel> tierText;
  Ref<ProgressBar> progressBar;
  Vec2 vipRankWithBar, tierWithBar, vipRankWithoutBar, tierWithoutBar;
  Vec3 scaleNormal{1.35f, 1.35f, 1}, scaleBig{1.48f, 1.48f, 1};

  void OnEnabled() override;

 private:
  static constexpr int FRONT_SORTING_ORDER = 3, DEFAULT_SORTING_ORDER = 1;
};

class VIPTierStatusScreen : public FrameSkipper {
 public:
  static void Describe(ClassTable<VIPTierStatusScreen>& t);

  void RefreshUI();
  void OpenVIPInfoPopup(int pageNum);  // also while the screen waits for its turn
  TierName TierShown() const { return VipTiers::GetTierName(currTierShown); }

  Ref<Layout> statusTierGridGroup;
  std::string statusItemTemplate;
  Ref<Object> leftButton, rightButton, statusBoostTimerGroup;
  Ref<Button> statusBoostButton;
  Ref<Label> statusBoostTimerText, statusBoostBoostedText;
  Ref<VIPInfoPopup> vipInfoPopup;
  float tweenDuration = 0.15f;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  void UpdateLogic() override { UpdateStatusBoostButtonText(); }

 private:
  void MakeCards();
  void Turn(int by);
  void ShowArrows();
  float CentredX() const;
  void UpdateStatusBoostButtonText();

  void OnLeftButtonClicked() { Turn(-1); }
  void OnRightButtonClicked() { Turn(1); }
  void OnInfoButtonClicked() { OpenVIPInfoPopup(0); }
  void OnStatusBoostButtonClicked();

  std::vector<Ref<VIPTierStatusItem>> statusGridItems;
  int currTierShown = 0;
  std::optional<int> pageToOpen_;
};
