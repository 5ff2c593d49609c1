#include "game/sync/ThisServer.h"

#include <utility>

#include "core/Json.h"
#include "core/Text.h"
#include "game/net/JsonApiRequester.h"
#include "game/player/Player.h"
#include "runtime/Preferences.h"

static constexpr const char* kLastServer = "player_server";
static constexpr const char* kIdsElsewhere = "player_ids";  // by server

std::string ThisServer::Key(std::string_view name) { return Str(name, "_", Player::Instance().id); }

void ThisServer::TakeUpId() {
  const std::string& server = JsonApiRequester::Instance().ServerURL();
  const std::string last = Preferences::GetText(kLastServer, server);
  Preferences::Set(kLastServer, server);
  if (last == server) return;
  Player& player = Player::Instance();
  Json ids = Json::Parse(Preferences::GetText(kIdsElsewhere));
  ids.Set(last, std::exchange(player.id, ids[server].AsText(" ")));
  Preferences::Set(kIdsElsewhere, ids.Write());
  player.Save();
}
