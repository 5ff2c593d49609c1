// Asks for consent where the player's country wants that, once a start and before the lobby's
// welcome. It lasts from scene to scene until it has handed over.
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/phone/outside/GDPRHelper.h"
#include "game/player/Player.h"
#include "game/services/phone/DeeplinkDelegate.h"
#include "game/start/LoginManager.h"
#include "game/sync/ServerHandler.h"
#include "game/ui/windows/SettingsWindow.h"
#include "game/ui/windows/WindowStack.h"
#include "runtime/scene/Describe.h"

class GdprPopup : public Component {
 public:
  static void Describe(ClassTable<GdprPopup>& t) {
    t.Field("consentPanel", &GdprPopup::consentPanel);
    t.Call(kLobbyLoadingComplete, &GdprPopup::Ask);
    t.Call("GDPRListerner", &GdprPopup::GDPRListerner);
    t.Call("TimeoutResponse", &GdprPopup::HideAndContinue);
    t.Call("OnGdprContinueClicked", &GdprPopup::OnGdprContinueClicked);
    t.Call("ShowTOS", &GdprPopup::ShowTOS).Call("ShowPP", &GdprPopup::ShowPP);
  }

  Ref<Object> consentPanel;

  void OnCreated() override { NotificationCenter::AddObserver(this, kLobbyLoadingComplete); }

 private:
  void Ask() {
    NotificationCenter::RemoveObserver(this, kLobbyLoadingComplete);
    CallLater("TimeoutResponse", 6);
    GDPRHelper::AddRequestListener(this, [this](bool mustAsk) { GDPRListerner(mustAsk); });
  }

  void GDPRListerner(bool mustAsk) {
    CancelCalls();
    mustAsk ? WindowStack::Open(consentPanel, WindowStack::Through::Nothing) : HideAndContinue();
  }

  void OnGdprContinueClicked() {
    Player::Instance().properties.gdprConsent = true;
    Player::Instance().SaveState(true);
    HideAndContinue();
    LoginManager::TryShowLogin();  // without a question it hasn't waited
  }

  void HideAndContinue() {
    GDPRHelper::RemoveRequestListener(this);
    consentPanel->SetActive(false);
    SetActive(false);
    ServerHandler::RequestDataFlush();
    NotificationCenter::PostNotification(this, kGDPRConsent);
  }

  void ShowTOS() { SettingsWindow::OpenWebsite(AppConfigs::Get().gameConfig.termsOfServiceUrl); }
  void ShowPP() { SettingsWindow::OpenWebsite(SettingsWindow::PrivacyPolicy()); }
};
REGISTER_COMPONENT(GdprPopup, Component)
