/*
 * Shows a message for a while and takes it away again. ShowMessage starts the routine Show, which
 * waits, fades the parts in, waits again and calls HideMessage; the end of that fade leads to
 * DisableLabel, which switches the object off or destroys it. `showing_` holds the one routine
 * that runs, so a new message replaces the one before. What fades is the panel if there is one,
 * else the label and the sprite.
 */
#include "game/ui/text/WinMessage.h"

#include <algorithm>
#include <utility>

#include "core/Log.h"
#include "core/Text.h"
#include "runtime/motion/Particles.h"
#include "runtime/motion/Tween.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Layout.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(WinMessage, Component)

static constexpr float kRetry = 0.2f;

void WinMessage::Describe(ClassTable<WinMessage>& t) {
  t.Field("panel", &WinMessage::panel).Field("messageLabel", &WinMessage::messageLabel);
  t.Field("messageSprite", &WinMessage::messageSprite);
  t.Field("spriteMargin", &WinMessage::spriteMargin);
  t.Field("startParticle", &WinMessage::startParticle);
  t.Field("fadeInSpeed", &WinMessage::fadeInSpeed).Field("fadeOutSpeed", &WinMessage::fadeOutSpeed);
  t.Field("messageShowDelay", &WinMessage::messageShowDelay);
  t.Field("messageShowTime", &WinMessage::messageShowTime);
  t.Field("destroyWhenFinished", &WinMessage::destroyWhenFinished);
  t.Call("ShowMessage", &WinMessage::ShowMessage).Call("HideMessage", &WinMessage::HideMessage);
  t.Field("usePanelForFading", &WinMessage::usePanelForFading);
  t.Call("DisableLabel", &WinMessage::DisableLabel)
      .Call("StartParticle", &WinMessage::StartParticle);
  t.Call("checkMessageQueued", &WinMessage::checkMessageQueued);
}

void WinMessage::OnCreated() {
  if (!panel && usePanelForFading) panel = Owner()->GetAbove<Panel>();
  if (!panel && usePanelForFading) Log::Error(Str("No panel found for ", Name()));
  // Each message starts from this place, even if something has moved the object since.
  originalPos = Owner()->Position();
  ShowParts(false);
}

std::vector<Component*> WinMessage::WhatFades() const {
  if (panel) return {panel};
  std::vector<Component*> parts{messageLabel, messageSprite};
  // Either part may be absent, and callers use the rest without checking for null.
  std::erase(parts, nullptr);
  return parts;
}

void WinMessage::ShowParts(bool show) {
  // A message that follows another fades on from where that stands, without a blink.
  if (panel && !show) panel->SetAlpha(0);
  for (Widget* part : std::initializer_list<Widget*>{messageLabel, messageSprite}) {
    if (!part) continue;
    if (!panel && !show) part->SetAlpha(0);
    part->SetEnabled(show);
  }
}

void WinMessage::StartParticle() {
  if (startParticle) startParticle->Play();
}

void WinMessage::ShowMessage(const std::string& msg) {
  messageQueued.clear();
  SetActive(true);
  SetEnabled(true);
  // Still not enabled after both calls above: the message is kept and tried again every `kRetry`
  // seconds. Only the latest one is kept.
  if (!IsEnabled()) {
    messageQueued = msg;
    return CallLater("checkMessageQueued", kRetry);
  }
  Owner()->SetPosition(originalPos);
  StartParticle();
  // The end of the one before would cut this one off.
  Stop(showing_);
  for (Component* part : WhatFades()) Tween::Kill(part);
  showing_ = Start(Show(msg));
}

void WinMessage::checkMessageQueued() {
  // The text is moved out first, because ShowMessage clears `messageQueued` while it still reads
  // its argument.
  if (!messageQueued.empty()) ShowMessage(std::exchange(messageQueued, {}));
}

// Takes its own copy of the text, as it runs on after the caller's string may be gone.
Routine WinMessage::Show(std::string msg) {
  co_await Seconds(messageShowDelay);
  ShowParts(true);
  if (messageLabel) messageLabel->SetText(msg);
  if (messageLabel && messageSprite && spriteMargin > 0) {
    const float text = messageLabel->NaturalSize().x, most = messageLabel->size.x;
    // The label's width, if it has one, limits the text: 180 of text in a label of 150 with a
    // margin of 10 gives 170.
    messageSprite->size.x = (most > 0 ? std::min(text, most) : text) + 2 * spriteMargin;
  }
  for (Component* part : WhatFades()) Tween::Alpha(part, 1, fadeInSpeed);
  // Counted from the start of the fade in, not from its end.
  co_await Seconds(messageShowTime);
  HideMessage();
}

void WinMessage::HideMessage() {
  Tween last;
  for (Component* part : WhatFades()) {
    Tween::Kill(part);
    last = Tween::Alpha(part, 0, fadeOutSpeed);
  }
  // With nothing to fade there is no tween whose end could call DisableLabel.
  if (!last.IsRunning()) return DisableLabel();
  last.OnComplete(this, [this] { DisableLabel(); });
}

void WinMessage::DisableLabel() {
  ShowParts(false);
  SetActive(false);
  if (!destroyWhenFinished) return;
  Object* parent = Owner()->Parent();
  // Asked for before the object is destroyed, so that the parent closes the gap.
  if (Layout* parentTable = parent ? parent->Get<Layout>() : nullptr) parentTable->ArrangeSoon();
  Owner()->Destroy();
}
