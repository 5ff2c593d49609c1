// Buttons on the way to coins: the store, a video, and the close button of a sale.
#include "game/ads/AdsNonBuyerScore.h"
#include "game/ads/ApplovinMaxPlugin.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/scenes/TMRWrapper.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "runtime/scene/Describe.h"

// Which store opens is left to specialMode, set in the scene and handed on unchanged.
class OpenStore : public Component {
 public:
  static void Describe(ClassTable<OpenStore>& t) {
    t.Field("specialMode", &OpenStore::specialMode).Call("Execute", &OpenStore::Execute);
  }
  std::string specialMode;

  void Execute() {
    // Comes first, so that auto play doesn't go on behind the store.
    SceneSlots::CancelAutoSpin();
    WindowSlots::ShowCreditsStore(specialMode);
    TrackerManager::track(Events::BUY_BUTTON);
  }
};
REGISTER_COMPONENT(OpenStore, Component)

class WatchVideoButton : public Component {
 public:
  static void Describe(ClassTable<WatchVideoButton>& t) {
    t.Call("OnClick", &WatchVideoButton::OnClick);
  }

  // Its popup goes whether a video is ready or not.
  void OnClick() {
    // There may be no ads plugin; the tap then only puts the popup away.
    if (ApplovinMaxPlugin* ads = ApplovinMaxPlugin::Instance()) {
      ads->ShowVideo(MaxVideoAdTag::Rewarded_Ad_Machine_Popup_Button);
    }
    // The same name that ConnectionlessPopupButton uses to open this popup, taken there from its
    // enum member; the two must stay alike.
    ConnectionlessPopupManager::PutAway("WatchVideosPopupStandalone");
  }
};
REGISTER_COMPONENT(WatchVideoButton, Component)

class CloseSalesPopupListener : public Component {
 public:
  static void Describe(ClassTable<CloseSalesPopupListener>& t) {
    t.Call("OnClick", &CloseSalesPopupListener::OnClick);
  }
  // Only reports that the sale was closed; the window itself is not closed here.
  void OnClick() { AdsNonBuyerScore::Call(NonBuyerAction::Close_Sale); }
};
REGISTER_COMPONENT(CloseSalesPopupListener, Component)
