#include "game/ui/windows/SettingsWindow.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/Localization.h"
#include "game/phone/outside/HelpshiftPlugin.h"
#include "game/phone/outside/SharePlugin.h"
#include "game/player/Player.h"
#include "game/player/SettingsManager.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/windows/QuitConfirmPopup.h"
#include "game/ui/windows/SoundStateManager.h"
#include "game/ui/windows/WindowSlots.h"
#include "platform/Device.h"
#include "runtime/app/Loop.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/CheckBox.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(SettingsWindow, Component)

void SettingsWindow::Describe(ClassTable<SettingsWindow>& t) {
  t.Field("soundBox", &SettingsWindow::soundBox).Field("musicBox", &SettingsWindow::musicBox);
  t.Field("fullScreenBox", &SettingsWindow::fullScreenBox);
  t.Field("supportIDLabel", &SettingsWindow::supportIDLabel);
  t.Field("versionLabel", &SettingsWindow::versionLabel);
  t.Field("copyButton", &SettingsWindow::copyButton);
  t.Field("privacyPolicyButton", &SettingsWindow::privacyPolicyButton);
  t.Field("confirmCopyDialog", &SettingsWindow::confirmCopyDialog);
  t.Field("CSBtn", &SettingsWindow::CSBtn);
  t.Field("manageSubsButton", &SettingsWindow::manageSubsButton);
  t.Call(SettingsManager::PurchaseMade, &SettingsWindow::UpdateContactButton);
  t.Call("Quit", &SettingsWindow::Quit);
}

void SettingsWindow::OnCreated() {
  soundBox->onChange.Add(this,
                         [this] { SoundStateManager::OnSoundOnOffPressed(soundBox->IsChecked()); });
  musicBox->onChange.Add(this,
                         [this] { SoundStateManager::OnMusicOnOffPressed(musicBox->IsChecked()); });
  fullScreenBox->onChange.Add(this, [this] { Loop::SetFullScreen(fullScreenBox->IsChecked()); });
  copyButton->onClick.Add(this, [this] { CopySupportId(); });
  privacyPolicyButton->onClick.Add(this, [this] { OpenPrivacyPolicy(); });
  CSBtn->onClick.Add(this, [] { HelpshiftPlugin::Instance()->ShowSupport(); });
  manageSubsButton->onClick.Add(this, [] { WindowSlots::OpenManageLink(); });
  NotificationCenter::AddObserver(this, SettingsManager::PurchaseMade);
}

std::string SettingsWindow::PrivacyPolicy() {
  std::string url = KnobsModel::GetPrivacyPolicyURL();
  return url.empty() ? AppConfigs::Get().gameConfig.privacyPolicyUrl : url;
}

static std::string SettingsLine(const char* key, const std::string& value) {
  return Str("[fff799]", ToUpper(Localization::Localize(key)), ":[-] ", value);
}

void SettingsWindow::OnEnabled() {
  soundBox->SetChecked(SoundStateManager::isSoundEnabled());
  musicBox->SetChecked(SoundStateManager::isMusicEnabled());
  fullScreenBox->SetChecked(Loop::IsFullScreen());
  supportIDLabel->SetText(SettingsLine("support_id", Player::Instance().support));
  versionLabel->SetText(SettingsLine("version_upper", Device::ClientVersion()));
  privacyPolicyButton->SetActive(!PrivacyPolicy().empty());
  confirmCopyDialog->SetActive(false);
  WindowSlots::UpdateMyProfileInfo();
  manageSubsButton->SetActive(WindowSlots::IsProMember());
  UpdateContactButton();
}

void SettingsWindow::UpdateContactButton() {
  CSBtn->SetActive(SettingsManager::CanShowContactUsBtn());
}

void SettingsWindow::Quit() {
  Close();
  QuitConfirmPopup::Show(true);
}

void SettingsWindow::CopySupportId() {
  SharePlugin::CopyToClipBoard(Player::Instance().support);
  confirmCopyDialog->SetActive(true);
}

void SettingsWindow::OpenPrivacyPolicy() { OpenWebsite(PrivacyPolicy()); }

void SettingsWindow::OpenWebsite(const std::string& url) { Loop::OpenWebsite(url); }
