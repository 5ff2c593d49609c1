/*
 * Announces buttons to the tracker by name, whichever comes first. Buttons created before Init
 * wait in a list that Init goes through; later ones are passed on at once.
 */
#include "game/shelf/controls/UIButtonLog.h"

#include "game/tracking/Tracker.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(UIButtonLog, Button)

void UIButtonLog::OnCreated() { UIButtonLogManager::Register(this); }

void UIButtonLogManager::Init(Tracker* tracker) {
  _tracker = tracker;
  for (UIButtonLog* button : _preRegistrationButtons) RegisterEvent(button);
}

void UIButtonLogManager::Register(UIButtonLog* button) {
  if (_tracker) return RegisterEvent(button);
  // Drops buttons that are gone, and this one too, so that it never waits twice.
  std::erase_if(_preRegistrationButtons,
                [button](const UIButtonLog* known) { return !known || known == button; });
  _preRegistrationButtons.emplace_back(button);
}

void UIButtonLogManager::RegisterEvent(const UIButtonLog* button) {
  if (_tracker && button) _tracker->AddEvent(EVENT_PREFIX + button->Name());
}
