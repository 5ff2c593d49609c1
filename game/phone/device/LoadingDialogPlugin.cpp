/*
 * Passes calls on to the one LoadingDialog, and does nothing where an action needs the dialog and
 * there is none. Callers may thus hide or remove it at any time, even repeatedly.
 */
#include "game/phone/device/LoadingDialogPlugin.h"

#include "core/Text.h"
#include "platform/plugins/LoadingDialog.h"

// Takes a pointer to a member, so that one null check serves the three parts.
static void HidePart(Ref<Object> LoadingDialog::* part) {
  if (LoadingDialog* dialog = LoadingDialog::Instance()) (dialog->*part)->SetActive(false);
}

void LoadingDialogPlugin::ShowOnlyLoadAnim() {
  if (LoadingDialog* dialog = LoadingDialog::Instance()) dialog->ShowOnlyLoadAnim();
}

void LoadingDialogPlugin::HideTapItemView() { HidePart(&LoadingDialog::tapItemView); }
void LoadingDialogPlugin::HideHelpView() { HidePart(&LoadingDialog::helpView); }
void LoadingDialogPlugin::HideImageView() { HidePart(&LoadingDialog::imageView); }

void LoadingDialogPlugin::HideView() {
  if (LoadingDialog* dialog = LoadingDialog::Instance()) dialog->SetActive(false);
}

void LoadingDialogPlugin::RemoveView() {
  // Destroys the owning object, not just the component; HideView() merely deactivates and can be
  // undone.
  if (LoadingDialog* dialog = LoadingDialog::Instance()) dialog->Owner()->Destroy();
}

std::string LoadingDialogPlugin::getTaps() { return Str(LoadingDialog::Taps()); }
bool LoadingDialogPlugin::isLocked() { return LoadingDialog::IsLocked(); }
