#pragma once
// The windows of SaveGameManager. No spin starts while one of the first two is open.
#include <string>

#include "core/ClassTableFwd.h"
#include "game/app/bus/Notice.h"
#include "runtime/scene/Component.h"

class Label;
class TextInput;

class SaveProgressPopUp : public Component {
 public:
  static void Describe(ClassTable<SaveProgressPopUp>& t);
  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

  void updateProgressInformation(bool isNew);  // the codes; they stay "new" until it closes
  void sendSaveProgressInfo();

  Ref<Label> linkCodeInfoLabel;

 private:
  void OnServerSync();  // may bring the first codes
  void Close() { SetActive(false); }

  bool isNew_ = false, hadAccount_ = true;
};

class RestoreProgressPopUp : public Component {
 public:
  static void Describe(ClassTable<RestoreProgressPopUp>& t);
  void OnEnabled() override;
  void OnDisabled() override;

  void OnInput();
  void sendRecoverRequest();

  Ref<Label> supportIdLabel, linkCodeLabel, errorMessage;
  Ref<TextInput> supportId, linkCode;

 private:
  void ShowError(const char* key);
};

class SuccessProgressPopup : public Component {
 public:
  static void Describe(ClassTable<SuccessProgressPopup>& t);
  void onClickOK();
};

inline constexpr Notice<> kServerSync{"OnServerSync"};
