#pragma once
// Sound, music, full screen, and what support wants to know.
#include <string>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;
class CheckBox;
class Label;

class SettingsWindow : public Component {
 public:
  static void Describe(ClassTable<SettingsWindow>& t);

  Ref<CheckBox> soundBox, musicBox, fullScreenBox;
  Ref<Label> supportIDLabel, versionLabel;
  Ref<Button> copyButton, privacyPolicyButton;
  Ref<Button> CSBtn, manageSubsButton;  // to write to support; for those who subscribe
  Ref<Object> confirmCopyDialog;        // shown after copying

  void OnCreated() override;
  void OnEnabled() override;

  void Close() { SetActive(false); }
  void Quit();  // asks first
  void UpdateContactButton();
  void CopySupportId();
  static std::string PrivacyPolicy();  // its address
  void OpenPrivacyPolicy();
  static void OpenWebsite(const std::string& url);
};
