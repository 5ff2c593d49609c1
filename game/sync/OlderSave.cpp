#include "game/sync/OlderSave.h"

#include <regex>
#include <string>

#include "core/Json.h"
#include "core/Text.h"
#include "game/player/Player.h"
#include "game/sync/ThisServer.h"
#include "platform/Device.h"
#include "runtime/Preferences.h"

void OlderSave::GiveToItsServer() {
  const std::string& id = Player::Instance().id;
  if (Trim(id).empty()) return;  // no server has told it yet
  auto move = [](const char* key, const std::string& start) {
    if (!Preferences::Has(key)) return;
    Preferences::Set(ThisServer::Key(key), start + Preferences::GetText(key));
    Preferences::Remove(key);
  };
  for (const char* key : {"donor_target_id", "guild_id", "is_master", "is_officer", "saw_pro_renew",
                          "league_season_unpaid", "leagues_last_message_seen", "convo_read_times",
                          "donor_target_vipLevel", "PROFILE_STATS_DATA"}) {
    move(key, "");
  }
  move("league_news_taken", id + "/");

  const Json serials = Json::Parse(Preferences::GetText("donation_serials"));
  if (serials.IsList()) {
    Preferences::Set("donation_serials", Json::MakeMap({{id, serials}}).Write());
  }
  Json payments = Json::Parse(Preferences::GetText("league_payments", "{}"));
  for (auto& [key, payment] : payments.EditEntries()) {
    if (!payment.Has("user")) payment.Set("user", id);
  }
  if (payments.Size() > 0) Preferences::Set("league_payments", payments.Write());
}

void OlderSave::NameServers() {
  if (!Preferences::Has("player_server")) return;
  auto name = [](const std::string& url) {
    const std::string here = Replace(url, Device::DataFolder(), "~");
    if (here != url) return here;
    // It has moved. A friend's folder has a number in its name, and lies in the data folder if he
    // is on another computer.
    static const std::regex ours("http://unix:(?!/tmp/skarnholt-[0-9]+:).*?(/[0-9]+-[^/]+)?:");
    std::smatch match;
    return std::regex_match(url, match, ours) ? Str("http://unix:~", match.str(1), ":") : url;
  };
  Preferences::Set("last_server", name(Preferences::GetText("player_server")));
  Json ids = Json::MakeMap();
  const Json stored = Json::Parse(Preferences::GetText("player_ids"));
  for (const auto& [server, id] : stored.Entries()) ids.Set(name(server), id);
  Preferences::Set("ids_elsewhere", ids.Write());
  Preferences::Remove("player_server");
  Preferences::Remove("player_ids");
}

void OlderSave::PayJackpots() {
  for (const char* key : {"claimed_jackpot", "claimed_pools"}) {
    const Decimal owed = Decimal::ParseOr(Preferences::GetText(key), 0);
    Preferences::Remove(key);
    if (owed.Sign() <= 0) continue;
    Player::Instance().SetCredits(Player::Instance().credits() + owed);
    Player::Instance().SoftSave();
  }
}
