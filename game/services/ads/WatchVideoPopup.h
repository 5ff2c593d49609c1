#pragma once
// A reward for a video: the offer, and the three ways in which it may end, as views of one window.
// WatchVideoPopup is the one for coins.
#include "core/ClassTableFwd.h"
#include "game/ads/BonusVideoController.h"
#include "game/ui/windows/CanvasWindowManager.h"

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

class VideoOfferWindow : public Component {
 public:
  static void Describe(ClassTable<VideoOfferWindow>& t);
  // Makes a window the one that offers videos of a kind, and says how they went.
  template <class Window>
  static void Answer(VideoAdType type) {
    static constexpr auto show = [] {
      return CanvasWindowManager::Instance()->ShowCanvasMonolith<Window>(128);
    };
    VideoSlots::Route& route = VideoSlots::Of(type);
    route.Offer = [](bool rewatch) { show()->SetRewatch(rewatch); };
    if (type != VideoAdType::freePowerPlay) {  // which starts by itself
      route.Completed = [] { show()->OpenBonusCollect(); };
    }
    route.Interrupted = [] { show()->OpenVideoIncomplete(); };
    route.NotAvailable = [] { show()->OpenVideoNotAvailable(); };
    route.IsOffered = [] {
      CanvasWindowManager* windows = CanvasWindowManager::Instance();
      return windows->IsQueued(windows->GetWindow<Window>()->Owner());
    };
  }

  Ref<Object> mainGroup, bonusVideoCollect, bonusVideoIncomplete, bonusVideoNotAvailable;
  Ref<Button> WatchVideoButton;

  virtual void SetRewatch(bool rewatch);
  void OnClickWatchVideo();
  virtual void OpenBonusCollect() { ShowView(bonusVideoCollect); }
  void OpenVideoIncomplete() { ShowView(bonusVideoIncomplete); }
  void OpenVideoNotAvailable() { ShowView(bonusVideoNotAvailable); }
  void FinishVideoLoop();  // when the player closes it

  void OnEnabled() override;
  void OnDisabled() override;

 protected:
  virtual void Fill() {}  // with what the video gives
  virtual void PlayVideo() {}
  virtual void OfferAgain() {}  // after the word that there is no connection

 private:
  void ShowView(Object* view);
  Routine HideBannerSoon();
  Ref<Object> view_;  // none: the offer
};

class WatchVideoPopup : public VideoOfferWindow {
 public:
  static void Describe(ClassTable<WatchVideoPopup>& t);
  Ref<Label> rewardText;
  void OpenBonusCollect() override;

 private:
  void Fill() override;
  void PlayVideo() override;
  void OfferAgain() override;
};
