#pragma once
// When the banner shows: in a machine, unless a window has asked it to leave. Screens make room
// with UIReactToBanner, or hear kBannerChanged {"state"}. It also counts the spins after which
// a player is offered to buy the adverts off.
#include <functional>

#include "core/ClassTableFwd.h"
#include "game/ads/ApplovinMaxPlugin.h"
#include "game/app/bus/Notice.h"

class AdsUIController : public SceneSingleton<AdsUIController> {
 public:
  static void Describe(ClassTable<AdsUIController>& t);
  void InitSceneSingleton() override;
  void OnFrame() override;

  static bool AdsAllowed() { return AdsManager::AdsAllowed(); }
  static bool VideoAdsAllowed() { return AdsManager::Instance()->VideoEnabled(); }
  static bool AdsControlEnabled() { return AdsManager::Instance()->AdsControlEnabled(); }
  static bool ShowIncentivizedVideo(MaxVideoAdTag tag);

  // --- the banner
  bool BannerShowing() const { return isBannerShowing; }
  void SubscribeToBannerChanged(const Living* owner, std::function<void(bool)> listener) {
    OnBannerChanged.Add(owner, std::move(listener));
  }
  void UnsubscribeToBannerChanged(const Living* owner) { OnBannerChanged.Remove(owner); }
  void HideBanner();
  void ResumeBanner();           // two seconds later
  void AdControlVideoWatched();  // the banner leaves if a time without adverts has begun

  // --- the offer
  bool CanShowNoAdsOnSpins() const;
  int SpinsCount() const { return spinsCount; }
  static DateTime NoAdsLastSeen();

 private:
  void OnSceneLoaded();
  void ShowBanner();
  void RemoveBanner();
  void SetBannerState(bool showing);
  void OnSpinEnded();
  void CountSpins(int count);
  void ShowNoAdsPopup();

  Signal<bool> OnBannerChanged;
  bool isBannerShowing = false;
  int spinsCount = 0;
};

inline constexpr Notice<bool> kBannerChanged{"OnBannerChanged", "state"};
