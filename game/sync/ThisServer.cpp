#include "game/sync/ThisServer.h"

#include <utility>

#include "core/Json.h"
#include "core/Text.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "game/sync/OlderSave.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"

static constexpr const char* kLastServer = "last_server";
static constexpr const char* kIdsElsewhere = "ids_elsewhere";  // by server

// The player's own server moves with his data folder, in which it listens.
static std::string ServerName() {
  return Replace(JsonApiRequester::Instance().ServerURL(), Device::DataFolder(), "~");
}

std::string ThisServer::Key(std::string_view name) { return Str(name, "_", Player::Instance().id); }

void ThisServer::TakeUpId() {
  OlderSave::NameServers();
  const std::string server = ServerName();
  const std::string last = Preferences::GetText(kLastServer, server);
  Preferences::Set(kLastServer, server);
  if (last == server) return;
  Player& player = Player::Instance();
  Json ids = Json::Parse(Preferences::GetText(kIdsElsewhere));
  ids.Set(last, std::exchange(player.id, ids[server].AsText(" ")));
  Preferences::Set(kIdsElsewhere, ids.Write());
  player.Save();
}
