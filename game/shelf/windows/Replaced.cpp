// Windows whose place others have taken.
#include "game/bonuses/gifts/BenefitsWindow.h"
#include "game/reels/celebrations/WinEffectMega.h"
#include "runtime/scene/Describe.h"

// BenefitsWindow for canvas screens; a tap beside it closes it too.
class BenefitsWindowCanvas : public BenefitsWindow {
 public:
  static void Describe(ClassTable<BenefitsWindowCanvas>& t) {
    t.Call("OnOutsideClicked", &BenefitsWindowCanvas::OnOutsideClicked);
  }
  void OnOutsideClicked() { SetActive(false); }
};
REGISTER_COMPONENT(BenefitsWindowCanvas, BenefitsWindow)

// Where the player stands in the VIP levels, as VIPTierStatusScreen shows it. All of it is its
// template.
class VipStatusWindow : public Component {};
REGISTER_COMPONENT(VipStatusWindow, Component)

// Like NoConnectionPopup, which also offers another try. All of it is its template.
class NoInternetConnectionMessage : public Component {};
REGISTER_COMPONENT(NoInternetConnectionMessage, Component)

// Holds the queue of popups while an advert comes up. Adverts hold the spins instead (AdsSlots.h).
class DisplayAdWindow : public Component {
 public:
  void OnEnabled() override { Start(Leave()); }

 private:
  Routine Leave() {
    co_await Seconds(0.5f);
    SetActive(false);
  }
};
REGISTER_COMPONENT(DisplayAdWindow, Component)

// Big wins without a fanfare, for scenes that bring celebrations of their own.
class BigWinEffect1 : public WinEffectMegaInstantiator {};
class BigWinEffect3 : public WinEffectMegaInstantiator {};
REGISTER_COMPONENT(BigWinEffect1, WinEffectMegaInstantiator)
REGISTER_COMPONENT(BigWinEffect3, WinEffectMegaInstantiator)
