#include "game/events/GameEventV2.h"

#include "core/Text.h"
#include "game/app/time/GameClock.h"
#include "game/app/time/TMRDateTime.h"

namespace {

std::string TextOf(const Json& value) {
  return value.IsMap() || value.IsList() ? value.Write() : value.AsText();
}

// Name and path become folders, which must lie among the bundles.
bool NamesBundle(const std::string& dlcJson) {
  if (dlcJson.empty()) return true;
  const Json dlc = Json::Parse(dlcJson);
  for (const char* key : {"name", "path"}) {
    std::string folder = dlc[key].AsText();
    if (Contains(folder, "..") || folder.starts_with('/')) return false;
  }
  return dlc.IsMap();
}

bool IsDescription(const Json& desc) {
  constexpr std::size_t kLongest = 64 << 10;
  if (!desc.Has("id") || desc["type"].IsNone() || desc.Write().size() > kLongest) return false;
  for (const char* key : {"id", "timestamp", "start", "end", "expire"}) {
    if (desc.Has(key) && !ParseInt(desc[key].AsText())) return false;
  }
  if (desc.Has("enable") && !ParseBool(desc["enable"].AsText())) return false;
  return NamesBundle(TextOf(desc["dlc"]));
}

}  // namespace

bool GameEventV2::init(const Json& desc, DateTime serverTime) {
  if (!IsDescription(desc)) return false;
  id = desc["id"].AsInt();
  timeStart = GameClock::UtcNow();
  timeEnd = timeStart + TimeSpan::Days(7);
  update(desc, serverTime);
  if (!desc.Has("expire")) timeExpire = timeEnd;
  return true;
}

void GameEventV2::update(const Json& desc, DateTime serverTime) {
  lastTimestamp = serverTime;
  serverTimestamp = desc["timestamp"].AsInt(serverTimestamp);
  masterEnable = desc["enable"].AsBool(masterEnable);
  for (auto [key, time] :
       {std::pair("start", &timeStart), {"end", &timeEnd}, {"expire", &timeExpire}}) {
    if (desc.Has(key)) *time = serverTime + TimeSpan::Seconds(desc[key].AsInt());
  }
  for (auto [key, text] : {std::pair("type", &type),
                           {"name", &name},
                           {"dlc", &dlcJson},
                           {"data", &eventDataJson},
                           {"machine", &machineName}}) {
    if (!desc[key].IsNone()) *text = TextOf(desc[key]);
  }
}

Json GameEventV2::serialize() const {
  return Json::MakeMap({{"sts", serverTimestamp},
                        {"lt", TMRDateTime::Serialize(lastTimestamp)},
                        {"ts", TMRDateTime::Serialize(timeStart)},
                        {"te", TMRDateTime::Serialize(timeEnd)},
                        {"tx", TMRDateTime::Serialize(timeExpire)},
                        {"id", id},
                        {"n", name},
                        {"t", type},
                        {"me", Str(masterEnable)},
                        {"dlc", dlcJson},
                        {"dat", eventDataJson},
                        {"mn", machineName}});
}

bool GameEventV2::deserialize(const Json& stored) {
  bool isWhole = true;
  auto read = [&](const char* key, auto& field, auto parse) {
    auto value = parse(stored[key].AsText());
    if (value && stored.Has(key))
      field = *value;
    else
      isWhole = false;
  };
  auto asText = [](std::string text) { return std::optional(text); };
  read("sts", serverTimestamp, ParseInt);
  read("lt", lastTimestamp, DateTime::Parse);
  read("ts", timeStart, DateTime::Parse);
  read("te", timeEnd, DateTime::Parse);
  read("tx", timeExpire, DateTime::Parse);
  read("id", id, ParseInt);
  read("n", name, asText);
  read("t", type, asText);
  read("me", masterEnable, ParseBool);
  read("dlc", dlcJson, asText);
  read("dat", eventDataJson, asText);
  machineName = stored["mn"].AsText();
  return isWhole && NamesBundle(dlcJson);
}

GameEventV2::Phase GameEventV2::getPhase() const {
  DateTime now = GameClock::UtcNow();
  if (timeStart > now) return Phase::Advertised;
  if (timeEnd > now) return Phase::Running;
  if (timeEnd < now && timeExpire > now) return Phase::Ended;
  return timeExpire < now ? Phase::Remove : Phase::None;
}
