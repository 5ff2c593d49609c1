// On a button of the bars: shows free coins in place of the store, where the knobs of the ads say
// so. In a machine both go during free spins.
#include "core/Json.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SpinNotices.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

class FreeCoinButtonReplacer : public Component {
 public:
  static void Describe(ClassTable<FreeCoinButtonReplacer>& t) {
    using B = FreeCoinButtonReplacer;
    t.Field("isLobbyButton", &B::isLobbyButton);
    t.Field("storeOnlyGroup", &B::storeOnlyGroup).Field("freeCoinGroup", &B::freeCoinGroup);
    // The end of free spins reads the preference afresh, so a change made meanwhile shows at that
    // point.
    t.Call("RefreshUI", &B::RefreshUI).Call(kFreeSpinsEnd, &B::RefreshUI);
    t.Call(kFreeSpinsStart, &B::Hide);
  }

  bool isLobbyButton = true;
  Ref<Object> storeOnlyGroup, freeCoinGroup;

  void OnEnabled() override {
    RefreshUI();
    // Lobby buttons settle their look once each time they are enabled and don't follow the free
    // spins.
    if (isLobbyButton) return;
    for (Notice<> notice : kNotices) NotificationCenter::AddObserver(this, notice);
  }
  void OnDisabled() override {
    // Notices are not followed while the button is off; RefreshUI in OnEnabled catches up.
    for (Notice<> notice : kNotices) NotificationCenter::RemoveObserver(this, notice);
  }

 private:
  static constexpr Notice<> kNotices[] = {kFreeSpinsStart, kFreeSpinsEnd};

  void RefreshUI() {
    // With no stored preference this is an empty object, and the store is shown.
    const Json ads = Json::Parse(Preferences::GetText("ad_display", "{}"));
    const Json& videos = ads["video_ads"];
    // The settings need more than one top-level entry to count. With video_ads alone, an fb_l of
    // "True" still gives the store; with a second entry beside it, a lobby button shows free
    // coins, whatever the letter case. Machine buttons look at gsb_ver instead.
    const bool isFree =
        ads.Size() > 1 && (isLobbyButton ? ToLower(videos["fb_l"].AsText()) == "true"
                                         : videos["gsb_ver"].AsInt() == 2);
    // Exactly one of the two is asked to show; only Hide turns off both.
    Show(!isFree, isFree);
  }
  void Hide() { Show(false, false); }
  void Show(bool store, bool freeCoins) {
    if (storeOnlyGroup) storeOnlyGroup->SetActive(store);
    if (freeCoinGroup) freeCoinGroup->SetActive(freeCoins);
  }
};
REGISTER_COMPONENT(FreeCoinButtonReplacer, Component)
