#include "game/sync/ServerMessages.h"

#include "core/Log.h"
#include "runtime/Preferences.h"

static constexpr const char* kMissedKey = "missed_messages";
static constexpr std::size_t kLongestNotice = 4000;

static Json ReadMissed() { return Json::Parse(Preferences::GetText(kMissedKey, "[]")); }

static void Save(const Json& messages) {
  Preferences::Set(kMissedKey, messages.Write());
  Preferences::Save();
}

void ServerMessages::Process(const Json& notices) {
  if (notices.Size() == 0) return;
  Json messages = ReadMissed();
  for (const Json& notice : notices.Items()) {
    if (notice.IsMap() && notice.Write().size() <= kLongestNotice)
      messages.Add(notice);
    else
      Log::Warning("A notice that can't be shown: " + notice.Write().substr(0, 200));
  }
  Save(messages);
}

std::optional<MessageParams> ServerMessages::First() {
  Json messages = ReadMissed();
  if (messages.Size() == 0) return std::nullopt;
  const Json& first = messages[0];
  return MessageParams{first["msg"].AsText(),
                       ParseEnum<PromptType>(first["ack"].AsText()).value_or(PromptType::OK),
                       first["loc"].AsBool()};
}

void ServerMessages::PopFirstMessage() {
  Json messages = ReadMissed();
  if (messages.Size() == 0) return;
  messages.EditItems().erase(messages.EditItems().begin());
  Save(messages);
}
