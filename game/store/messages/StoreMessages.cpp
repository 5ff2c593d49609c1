/*
 * Holds messages in order of arrival and shows one each time the popup is enabled. Setup only adds
 * to the queue; OnEnabled takes the oldest, so each message needs an enabling of its own.
 */
#include "game/store/messages/StoreMessages.h"

#include "game/app/data/Localization.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(GeneralStoreMessagePopup, Component)
void GeneralStoreMessagePopup::Describe(ClassTable<GeneralStoreMessagePopup>& t) {
  using C = GeneralStoreMessagePopup;
  t.Field("messageLabel", &C::messageLabel);
  t.Field("buttonOk", &C::buttonOk).Field("buttonClose", &C::buttonClose);
  t.Call("OnDropped", &C::OnDropped);
}

void GeneralStoreMessagePopup::Setup(const std::string& message, PromptType prompt,
                                     bool messageIsLocalizationKey) {
  // A key is translated here, so the queue holds only finished text.
  waiting_.emplace_back(messageIsLocalizationKey ? Localization::Localize(message) : message,
                        prompt);
}

void GeneralStoreMessagePopup::OnEnabled() {
  if (waiting_.empty()) return;
  // Copied, not referenced, because pop_front destroys the element.
  const auto [message, prompt] = waiting_.front();
  waiting_.pop_front();
  messageLabel->SetText(message);
  // A prompt that is neither OK nor CLOSE gets both buttons.
  buttonOk->SetActive(prompt != PromptType::CLOSE);
  buttonClose->SetActive(prompt != PromptType::OK);
}

// All of it is its template.
class StorePurchaseFailedMessage : public Component {};
REGISTER_COMPONENT(StorePurchaseFailedMessage, Component)
