#include "game/ui/windows/OutOfCreditsMessage.h"

#include "game/app/Localization.h"
#include "game/ui/windows/GenericPopup.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(OutOfCreditsMessage, Component)

void OutOfCreditsMessage::Describe(ClassTable<OutOfCreditsMessage>& t) {
  t.Field("timeToDisableSelf", &OutOfCreditsMessage::timeToDisableSelf);
  t.Call("DisableSelf", &OutOfCreditsMessage::DisableSelf);
}

void OutOfCreditsMessage::Setup(const std::string& messageKey) {
  messageKey_ = messageKey.empty() ? "out_of_credits" : messageKey;
}

void OutOfCreditsMessage::OnEnabled() {
  Get<GenericPopup>()->Show(
      Localization::Localize("out_of_credits_title", "OUT OF #currency_u"),
      Localization::Localize(messageKey_,
                             "You need more #currency_l for this bet.\nTry a lower one!"),
      {{Localization::Localize("ok", "OK")}});
  CallLater("DisableSelf", timeToDisableSelf);
}

void OutOfCreditsMessage::OnDisabled() {
  CancelCalls();
  Setup("");
}
