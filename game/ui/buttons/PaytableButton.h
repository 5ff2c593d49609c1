#pragma once
// Opens the machine's help. New players read on it how many lines play; later a sale takes that
// place.
#include <optional>

#include "game/app/bus/Notice.h"
#include "game/app/time/FrameSkipper.h"

class Button;
class Label;

class PaytableButton : public FrameSkipper {
 public:
  static void Describe(ClassTable<PaytableButton>& t);

  Ref<Label> linesLabel;
  Ref<Object> linesObject, salesButton;
  Ref<Button> paytableButton;

  void OnCreated() override { UpdateLogic(); }
  void OnStart() override;
  void UpdateLogic() override;
  void OnClick();

 private:
  std::optional<bool> bigThenOneLevel;  // none before the first look
};

inline constexpr Notice<NotificationData> kUpdateBackButtonColor{"UpdateBackButtonColor"};
