#pragma once
// Keeps the player's account on the game server in step with this device. A flush sends the
// player's record; the answer brings the server's view of it, awards, notices, remote settings and
// the server's time. Without a server all of that simply doesn't come.
//
// Posts kServerResponded (data: "response") or kServerFailed, and kServerImportResponded
// or kServerImportFailed after an import.
#include <string>

#include "core/ClassTableFwd.h"
#include "core/DateTime.h"
#include "core/Slot.h"
#include "game/app/bus/Notice.h"
#include "game/app/data/JsonDictionary.h"
#include "game/app/singletons/DefaultHandler.h"

class ServerHandler : public DefaultHandler<ServerHandler> {
 public:
  static void Describe(ClassTable<ServerHandler>& t);
  void OnCreated() override;

  struct FlushOptions {
    bool immediate = false;  // sends at once; nobody waits for the answer
    bool reset = false;      // replaces the server's record
  };
  // One at a time: a request meanwhile is left out, as the next one sends everything. One that
  // finds the server out of reach is made up for when it is back.
  static void RequestDataFlush();
  static void RequestDataFlush(FlushOptions options);
  // Progress from another device, by the codes that it shows.
  void importProgress(const std::string& supportId, const std::string& linkCode);
  void SendBlob();  // the whole record, for the support team

  static DateTime serverTime();  // UTC; the device's until the server has answered
  static inline bool isUsingActuralServerTime = true;  // a switch of the staff's clock page

 private:
  void Flush(FlushOptions options);
  void OnInternetConnectivityChange();
  void OnRequestResponse(const JsonDictionary& response, bool sentSocialId);
  void OnImportProgressResponse(const JsonDictionary& response);
  void UpdatedFromServer(const JsonDictionary& response, bool forceUpdate);

  bool inRequest_ = false;
  bool flushOwed_ = false;
};

struct SyncSlots {
  static inline constinit Slot<void()> SendMyProfile;  // goes with every flush
};

inline constexpr Notice<JsonDictionary> kServerResponded{"OnServerResponded", "response"};
inline constexpr Notice<> kServerFailed{"OnServerFailed"};
inline constexpr Notice<JsonDictionary> kServerImportResponded{"OnServerImportResponded",
                                                               "response"};
inline constexpr Notice<> kServerImportFailed{"OnServerImportFailed"};
