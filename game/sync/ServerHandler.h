#pragma once
// Keeps the player's account on the game server in step with this device. A flush sends the
// player's record; the answer brings the server's view of it, awards, notices, remote settings and
// the server's time. Without a server all of that simply doesn't come.
//
// Posts "OnServerResponded" (data: "response") or "OnServerFailed", and "OnServerImportResponded"
// or "OnServerImportFailed" after an import.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "game/app/data/JsonDictionary.h"
#include "game/app/singletons/DefaultHandler.h"

class ServerHandler : public DefaultHandler<ServerHandler> {
 public:
  void OnCreated() override;

  // One at a time; a request meanwhile, or while the server can't be reached, is left out, as the
  // next one sends everything. `reset` replaces the server's record.
  static void RequestDataFlush(bool reset = false);
  // Progress from another device, by the codes that it shows.
  void importProgress(const std::string& supportId, const std::string& linkCode);
  void SendBlob();  // the whole record, for the support team

  static DateTime serverTime();  // UTC; the device's until the server has answered

 private:
  void Flush(bool reset);
  void OnRequestResponse(const JsonDictionary& response, bool sentSocialId);
  void OnImportProgressResponse(const JsonDictionary& response);
  void UpdatedFromServer(const JsonDictionary& response, bool forceUpdate);

  bool inRequest_ = false;
};
