// Asks for the social network's login, and goes as soon as that reports anything.
#include "game/app/bus/NotificationCenter.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "runtime/scene/Describe.h"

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
