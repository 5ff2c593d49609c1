// The ways to a social login, and what is left of older ones.
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/net/JsonApiRequester.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/player/Player.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

// Offers the login, and goes once there is nothing left to ask for.
class ConnectToFacebook : public Component {
 public:
  // Templates set the three fields by name. The update is listed under the same name that
  // OnCreated observes, so news from the plugin ends in Refresh.
  static void Describe(ClassTable<ConnectToFacebook>& t) {
    t.Field("checkFacebookPic", &ConnectToFacebook::checkFacebookPic);
    t.Field("facebookButton", &ConnectToFacebook::facebookButton);
    t.Field("forceUpdatePlayer", &ConnectToFacebook::forceUpdatePlayer);
    t.Call("OnClick", &ConnectToFacebook::OnClick);
    t.Call(FacebookPlugin::OnFacebookPluginUpdate, &ConnectToFacebook::Refresh);
  }
  bool checkFacebookPic = false, forceUpdatePlayer = false;
  Ref<Object> facebookButton;  // shown then, instead of this one's going

  static bool hasFBProfilePic() { return !Player::Instance().properties.offline_fb_id.empty(); }

  void OnCreated() override {
    NotificationCenter::AddObserver(this, FacebookPlugin::OnFacebookPluginUpdate);
  }
  void OnEnabled() override { Refresh(); }
  void OnAppPause(bool) override { Refresh(); }

  void OnClick() {
    // The connection is checked first. Without one the popup gets OnClick itself as its way to try
    // again, so the next attempt goes through all the cases anew.
    if (!JsonApiRequester::Instance().Reachable()) {
      NoConnectionPopup::ShowPopup("FacebookConnect",
                                   Format(Localization::Localize("this_requires_internet"),
                                          {Localization::Localize("facebook")}),
                                   NoConnectionPopup::Again(this, [this] { OnClick(); }));
    } else if (FacebookPlugin::TaskAvailable(kLogin)) {
      // Set before the login begins, so that a pause of the app brought on by the login already
      // finds this intent.
      TrackingComponent::CurrentIntent = AppPauseIntent::Facebook;
      FacebookPlugin::PerformTask(kLogin);
    } else if (FacebookPlugin::TaskComplete(kLogin) && WantsProfile()) {
      // Reached only with the login done and the profile still wanted. The flag is handed on as it
      // is.
      FacebookPlugin::RetrieveBasicInfo(forceUpdatePlayer);
    }
  }

 private:
  static constexpr auto kLogin = FacebookPlugin::FBTasks::TASK_LOGIN;

  // With forceUpdatePlayer this is true for good, so Refresh never retires such a button. With
  // checkFacebookPic alone it is true until offline_fb_id is filled. With neither, only the login
  // counts.
  bool WantsProfile() const {
    return forceUpdatePlayer || (checkFacebookPic && !hasFBProfilePic());
  }

  // Runs on enabling, on both pausing and resuming, and on each update of the plugin. It only ever
  // retires the button: nothing here sets it active again if the login becomes available later.
  void Refresh() {
    if (WantsProfile() || FacebookPlugin::TaskAvailable(kLogin)) return;
    if (facebookButton)
      facebookButton->SetActive(true);
    else
      SetActive(false);
  }
};
REGISTER_COMPONENT(ConnectToFacebook, Component)

// This edition has no such login.
class LoginWithAppleButton : public Component {};
REGISTER_COMPONENT(LoginWithAppleButton, Component)

// Forgets that the profile was changed.
class UpdateProfilePopup : public Component {
 public:
  // Done at creation, so the mark is already reset while the popup is still open.
  void OnCreated() override { Preferences::Set("changeProfile", std::string()); }
};
REGISTER_COMPONENT(UpdateProfilePopup, Component)
