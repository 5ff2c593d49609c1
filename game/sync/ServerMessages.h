#pragma once
// Messages of the server, kept until the player has closed them.
#include <optional>
#include <string>

#include "core/Enum.h"
#include "core/Json.h"

NAMED_ENUM(PromptType, OK, CLOSE, OK_CLOSE)  // the buttons of the window

struct MessageParams {
  std::string Message;
  PromptType Prompt = PromptType::OK;
  bool Localize = false;  // Message is the key of a text
};

class ServerMessages {
 public:
  static void Process(const Json& notices);  // of an answer
  static std::optional<MessageParams> First();
  static void PopFirstMessage();  // once it has been closed
};
