#include "game/sync/ServerNotices.h"

#include "runtime/Preferences.h"

static constexpr const char* kKey = "missed_messages";

static Json Read() { return Json::Parse(Preferences::GetText(kKey, "[]")); }

static void Save(const Json& messages) {
  Preferences::Set(kKey, messages.Write());
  Preferences::Save();
}

void ServerNotices::Process(const Json& notices) {
  if (notices.Size() == 0) return;
  Json messages = Read();
  for (const Json& notice : notices.Items()) {
    if (notice.IsMap()) messages.Add(notice);
  }
  Save(messages);
}

std::optional<MessageParams> ServerNotices::First() {
  Json messages = Read();
  if (messages.Size() == 0) return std::nullopt;
  const Json& first = messages[0];
  return MessageParams{first["msg"].AsText(),
                       ParseEnum<PromptType>(first["ack"].AsText()).value_or(PromptType::OK),
                       first["loc"].AsBool()};
}

void ServerNotices::PopFirstMessage() {
  Json messages = Read();
  if (messages.Size() == 0) return;
  messages.EditItems().erase(messages.EditItems().begin());
  Save(messages);
}
