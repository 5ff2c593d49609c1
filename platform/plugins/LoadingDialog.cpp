/*
 * Counts taps on the loading screen and lets each counted one throw up a short-lived spark. The
 * count is static, so it can still be read once the dialog is gone.
 */
#include "platform/plugins/LoadingDialog.h"

#include "core/Text.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(LoadingDialog, Component)
void LoadingDialog::Describe(ClassTable<LoadingDialog>& t) {
  t.Field("imageView", &LoadingDialog::imageView).Field("helpView", &LoadingDialog::helpView);
  t.Field("tapItemView", &LoadingDialog::tapItemView).Field("count", &LoadingDialog::count);
  t.Field("spark", &LoadingDialog::spark, "template").Call("Tap", &LoadingDialog::Tap);
}

void LoadingDialog::OnCreated() {
  instance_ = this;
  // Each new dialog starts from zero, which also lifts the lock.
  taps_ = 0;
}

void LoadingDialog::ShowOnlyLoadAnim() {
  imageView->SetActive(false);
  helpView->SetActive(false);
}

void LoadingDialog::Tap() {
  // The hundredth tap still shows "+100"; later ones do nothing.
  if (IsLocked() || !tapItemView->IsActive()) return;
  count->SetText(Str("+", ++taps_));
  count->SetActive(false);  // so that it leaps anew
  count->SetActive(true);
  if (Object* made = Template::Make(spark, tapItemView)) made->Destroy(1.5f);
}
