// Four popups about connecting a social network. There is no such login here, so nothing opens
// them, and their buttons to connect, invite and collect have nothing to do.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/store/StoreController.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

// Promises half of the cheapest package.
class SocialLoginBonus : public Component {
 public:
  static void Describe(ClassTable<SocialLoginBonus>& t) {
    t.Field("creditsAmountLabel", &SocialLoginBonus::creditsAmountLabel);
  }

  void OnEnabled() override {
    auto cheapest = StoreController::GetPackageList_NearestToPrice(Consumable::credits, 0, 1, true);
    if (cheapest.empty()) return;
    creditsAmountLabel->SetText("+" + FormatNumber(cheapest.front()->Credits() / 2, "##,##0"));
  }

 private:
  Ref<Label> creditsAmountLabel;
};
REGISTER_COMPONENT(SocialLoginBonus, Component)

class FacebookLoginReceiptPopup : public SocialLoginBonus {};
REGISTER_COMPONENT(FacebookLoginReceiptPopup, SocialLoginBonus)

class FacebookLoginPopup : public SocialLoginBonus {
 public:
  static void Describe(ClassTable<FacebookLoginPopup>& t) {
    t.Call("Close", &FacebookLoginPopup::Close);
  }
  void Close() { SetActive(false); }
};
REGISTER_COMPONENT(FacebookLoginPopup, SocialLoginBonus)

class FacebookInvitePopup : public Component {
 public:
  static void Describe(ClassTable<FacebookInvitePopup>& t) {
    t.Call("Dequeue", &FacebookInvitePopup::Dequeue);
  }
  void Dequeue() { SetActive(false); }
};
REGISTER_COMPONENT(FacebookInvitePopup, Component)

// Asks for the login before a photo is taken from there, and goes as soon as the network reports.
class FacebookPhotoPopup : public Component {
 public:
  static void Describe(ClassTable<FacebookPhotoPopup>& t) {
    t.Call(FacebookPlugin::OnFacebookPluginUpdate, &FacebookPhotoPopup::OnFacebookPluginUpdate);
  }
  bool connectedToFB = false;

  void OnCreated() override {
    NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
  }
  void OnEnabled() override { connectedToFB = false; }

 private:
  void OnFacebookPluginUpdate() {
    connectedToFB = true;
    SetActive(false);
  }
};
REGISTER_COMPONENT(FacebookPhotoPopup, Component)
