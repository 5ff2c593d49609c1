#include "game/ui/text/WinMessage.h"

#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WinMessage, Component)

static constexpr float kRetry = 0.2f;

void WinMessage::Describe(ClassTable<WinMessage>& t) {
  t.Field("panel", &WinMessage::panel).Field("messageLabel", &WinMessage::messageLabel);
  t.Field("messageSprite", &WinMessage::messageSprite);
  t.Field("startParticle", &WinMessage::startParticle);
  t.Field("fadeInSpeed", &WinMessage::fadeInSpeed).Field("fadeOutSpeed", &WinMessage::fadeOutSpeed);
  t.Field("messageShowDelay", &WinMessage::messageShowDelay);
  t.Field("messageShowTime", &WinMessage::messageShowTime);
  t.Field("destroyWhenFinished", &WinMessage::destroyWhenFinished);
  t.Call("ShowMessage", &WinMessage::ShowMessage).Call("HideMessage", &WinMessage::HideMessage);
  t.Call("checkMessageQueued", &WinMessage::checkMessageQueued);
}

void WinMessage::OnCreated() {
  if (!panel) panel = Owner()->GetAbove<Panel>();
  if (!panel) Log::Error(Str("No panel found for ", Name()));
  ShowParts(false);
}

void WinMessage::ShowParts(bool show) {
  if (panel) panel->SetAlpha(0);
  if (messageLabel) messageLabel->SetEnabled(show);
  if (messageSprite) messageSprite->SetEnabled(show);
}

void WinMessage::ShowMessage(const std::string& msg) {
  messageQueued.clear();
  SetActive(true);
  SetEnabled(true);
  if (!IsEnabled()) {
    messageQueued = msg;
    return CallLater("checkMessageQueued", kRetry);
  }
  if (startParticle) startParticle->Play();
  Stop(showing_);  // the last one asked for is shown
  showing_ = Start(Show(msg));
}

void WinMessage::checkMessageQueued() {
  if (!messageQueued.empty()) ShowMessage(std::exchange(messageQueued, {}));
}

Routine WinMessage::Show(std::string msg) {
  co_await Seconds(messageShowDelay);
  Tween::Kill(panel);
  ShowParts(true);
  if (messageLabel) messageLabel->SetText(msg);
  if (panel) Tween::Alpha(panel, 1, fadeInSpeed);
  co_await Seconds(messageShowTime);
  HideMessage();
}

void WinMessage::HideMessage() {
  if (!panel) return DisableLabel();
  Tween::Alpha(panel, 0, fadeOutSpeed).OnComplete(this, [this] { DisableLabel(); });
}

void WinMessage::DisableLabel() {
  ShowParts(false);
  if (destroyWhenFinished)
    Owner()->Destroy();
  else
    SetActive(false);
}
