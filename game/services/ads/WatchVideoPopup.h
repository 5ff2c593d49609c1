#pragma once
// Coins for a video: the offer, and the three ways in which it may end, as views of one window.
#include "core/ClassTableFwd.h"
#include "game/ads/BonusVideoController.h"

class Button;
class Label;

// Pays once: at its button, or when it has to go before that.
class BonusVideoCollect : public Component {
 public:
  static void Describe(ClassTable<BonusVideoCollect>& t);
  Ref<Label> goldToEarnText;
  Ref<Button> collectButton;
  Ref<Object> coinsStartPos, collectCoinPos;

  void ShowWhatIsOwed();
  void Collect();
  void OnEnabled() override;
  void OnDisabled() override;
  void OnAppQuit() override { Pay(); }

 private:
  void Pay();
  Routine CountDown(Decimal reward);
};

class BonusVideoIncomplete : public Component {
 public:
  static void Describe(ClassTable<BonusVideoIncomplete>& t);
  VideoAdType adType = VideoAdType::adControl;
  void OnCLick();  // once more
};

class BonusVideoNotAvailable : public Component {
 public:
  static void Describe(ClassTable<BonusVideoNotAvailable>& t);
  Ref<Label> myLocMessage;
  void OnEnabled() override;
};

class WatchVideoPopup : public Component {
 public:
  static void Describe(ClassTable<WatchVideoPopup>& t);
  Ref<Object> mainGroup, bonusVideoCollect, bonusVideoIncomplete, bonusVideoNotAvailable;
  Ref<Button> WatchVideoButton;
  Ref<Label> rewardText;

  void SetRewatch(bool rewatch);
  void OnClickWatchVideo();
  void OpenBonusCollect();
  void OpenVideoIncomplete() { ShowView(bonusVideoIncomplete); }
  void OpenVideoNotAvailable() { ShowView(bonusVideoNotAvailable); }
  void FinishVideoLoop();  // when the player closes it

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void ShowView(Object* view);
  Routine HideBannerSoon();
  Ref<Object> view_;  // none: the offer
};
