#pragma once
// A timed feature that the server has switched on: its type names the feature that runs it, and
// `eventDataJson` means what that feature says.
#include <memory>
#include <optional>
#include <string>

#include "core/DateTime.h"
#include "core/Enum.h"
#include "core/Json.h"
#include "game/net/ContentBundle.h"

NAMED_ENUM(GameEventPhase, None, Advertised, Running, Ended, Remove)

class GameEventV2 {
 public:
  using Phase = GameEventPhase;
  virtual ~GameEventV2() = default;

  // From the server's description, whose times count in seconds from `serverTime`. False, and
  // nothing changes, when it can't be read.
  bool init(const Json& desc, DateTime serverTime);
  void update(const Json& desc, DateTime serverTime);  // only what the description carries

  Json serialize() const;
  bool deserialize(const Json& stored);  // false when it is damaged

  Phase getPhase() const;  // by the game's clock
  virtual std::string ToString() const { return "[GameEventV2]" + serialize().WritePretty(); }

  int id = 0;
  std::string type, name;
  std::string machineName;
  std::string eventDataJson;
  bool masterEnable = true;

  int serverTimestamp = 0;                  // tells one run of the event from the next
  DateTime lastTimestamp;                   // the server's time of the last description
  DateTime timeStart, timeEnd, timeExpire;  // UTC; once expired it leaves the list
  Phase currentPhase = Phase::None;         // as the manager saw it last

  std::string dlcJson;  // {"path", "name"} of its content bundle, or empty
  bool isDownloaded = false;
  std::optional<ContentBundle> downloadedBundle;
};

// Features may keep theirs after it has left the list.
using GameEventRef = std::shared_ptr<GameEventV2>;
