// Sets up the adverts, and asks for the one at the start, if there is to be one.
#include "core/ClassTable.h"
#include "game/ads/InterstitialAdsManager.h"
#include "game/app/AppComponent.h"
#include "runtime/scene/Template.h"

namespace {

class AdsComponent : public AppComponent {
 public:
  AdsComponent() { Template::Make("ads/Managers"); }
  void initializeOnMainThread() override {
    if (ApplovinMaxPlugin* ads = ApplovinMaxPlugin::Instance()) {
      ads->ShowInterstitial(InterstitialContext::OnAppStart, MaxInterstitialTag::None);
    }
  }
  bool CoversTheGame() const override { return InterstitialAdsManager::ShowingVideoOrInterstitial; }
};
REGISTER_CLASS(AdsComponent, AppComponent)

}  // namespace
