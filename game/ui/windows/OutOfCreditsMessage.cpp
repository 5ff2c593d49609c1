#include "game/ui/windows/OutOfCreditsMessage.h"

#include "game/app/data/Localization.h"
#include "game/player/BonusCollect.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/wheels/BonusWheelSlots.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(OutOfCreditsMessage, Component)

void OutOfCreditsMessage::Describe(ClassTable<OutOfCreditsMessage>& t) {
  t.Field("timeToDisableSelf", &OutOfCreditsMessage::timeToDisableSelf);
  t.Call("DisableSelf", &OutOfCreditsMessage::DisableSelf);
}

void OutOfCreditsMessage::Setup(const std::string& messageKey) { messageKey_ = messageKey; }

void OutOfCreditsMessage::OnEnabled() {
  bool collects = BonusCollect::CanCollect() || BonusWheelSlots::HasSpin();
  std::string text = !messageKey_.empty() ? Localization::Localize(messageKey_)
                     : collects           ? Localization::Localize("out_of_credits_collect")
                                          : StoreGiftNews();
  if (text.empty()) text = Localization::Localize("out_of_credits");
  Get<WindowFrame>()->Show(Localization::Localize("out_of_credits_title"), text,
                           {{Localization::Localize("ok")}});
  if (!collects) CallLater("DisableSelf", timeToDisableSelf);
}

void OutOfCreditsMessage::OnDisabled() {
  CancelCalls();
  Setup("");
}
