#pragma once
// Asks for the player's e-mail address, which then goes to the server with the player's record.
#include <string>
#include <string_view>

#include "core/ClassTableFwd.h"
#include "runtime/scene/Component.h"

class Button;
class TextInput;

class EmailCollectionPopUp : public Component {
 public:
  static void Describe(ClassTable<EmailCollectionPopUp>& t);
  static bool isValidEmail(std::string_view text);

  Ref<Button> updateEmailButton;
  Ref<TextInput> emailInputLabel;
  Ref<Object> errorMessageLabel;

  void OnEmailLabelInput(const std::string& text);
  void OnClickUpdateMail();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  std::string userEmail;
};
