// The advert at the start, if there is to be one.
#include "core/ClassTable.h"
#include "game/app/AppComponent.h"
#include "game/app/ServiceSlots.h"

namespace {

class AdsComponent : public AppComponent {
 public:
  void initializeOnMainThread() override { ServiceSlots::ShowInterstitialOnAppStart(); }
  bool CoversTheGame() const override { return ServiceSlots::ShowingVideoOrInterstitial(); }
};
REGISTER_CLASS(AdsComponent, AppComponent)

}  // namespace
