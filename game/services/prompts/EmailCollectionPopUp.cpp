/*
 * Takes an address typed into a popup, checks its form and stores it in the player's record. The
 * input's change handler copies the text into userEmail, and the button's handler works from that
 * copy, not from the field. A malformed address only brings up the error label; a good one is
 * saved, and the popup closes.
 */
#include "game/services/prompts/EmailCollectionPopUp.h"

#include <algorithm>
#include <vector>

#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/challenges/ChallengeTracker.h"
#include "game/player/Player.h"
#include "game/sync/ServerHandler.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(EmailCollectionPopUp, Component)

void EmailCollectionPopUp::Describe(ClassTable<EmailCollectionPopUp>& t) {
  using Self = EmailCollectionPopUp;
  t.Field("updateEmailButton", &Self::updateEmailButton);
  t.Field("emailInputLabel", &Self::emailInputLabel);
  t.Field("errorMessageLabel", &Self::errorMessageLabel);
  t.Call("OnClickUpdateMail", &Self::OnClickUpdateMail);
}

// Letters, digits and these signs, at least one.
static bool IsWordOf(std::string_view word, std::string_view signs) {
  // The test for emptiness comes first because all_of is true of an empty word.
  return !word.empty() && std::ranges::all_of(word, [signs](char c) {
    return IsDigit(c) || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
           signs.find(c) != signs.npos;
  });
}

// The first @ parts name from domain, so a second one lands in a label and fails there. The domain
// needs two labels: mail.example passes, localhost doesn't.
bool EmailCollectionPopUp::isValidEmail(std::string_view text) {
  std::size_t at = text.find('@');
  if (at == 0 || at == text.npos) return false;
  auto isRun = [](std::string_view run) { return IsWordOf(run, "!#$%&'*+/=?^_`{|}~-"); };
  auto isLabel = [](std::string_view label) {
    return IsWordOf(label, "-") && label.front() != '-' && label.back() != '-';
  };
  std::vector<std::string_view> labels = Split(text.substr(at + 1), '.');
  return std::ranges::all_of(Split(text.substr(0, at), '.'), isRun) && labels.size() >= 2 &&
         std::ranges::all_of(labels, isLabel);
}

void EmailCollectionPopUp::OnCreated() {
  updateEmailButton->onClick.Clear();  // the frame's would close the window
  updateEmailButton->onClick.Add(this, [this] { OnClickUpdateMail(); });
  emailInputLabel->onChange.Add(this, [this] { OnEmailLabelInput(emailInputLabel->Text()); });
}

void EmailCollectionPopUp::OnEnabled() {
  emailInputLabel->hint = Localization::Localize("add_email_address");
  // The handler is called by hand as well, so the reset doesn't hang on SetText raising onChange.
  emailInputLabel->SetText("");
  OnEmailLabelInput("");
}

void EmailCollectionPopUp::OnEmailLabelInput(const std::string& text) {
  userEmail = text;
  errorMessageLabel->SetActive(false);
}

void EmailCollectionPopUp::OnClickUpdateMail() {
  if (!isValidEmail(userEmail)) return errorMessageLabel->SetActive(true);
  // The record must hold the address before the flush is requested below.
  Player::Instance().email = userEmail;
  Player::Instance().SaveState(true);
  SetActive(false);
  ChallengeTracker::EmailAdded();
  ServerHandler::RequestDataFlush();
}
