#pragma once
// The game's face to the social network. No network is connected: nobody is logged in, nothing
// fills the lists of tasks, and the dialogs show nothing.
#include <functional>
#include <set>
#include <string>
#include <vector>

#include "game/app/bus/Notice.h"

class FacebookPlugin {
 public:
  enum class FBTasks { TASK_NONE, TASK_LOGIN, TASK_INVITE, TASK_LIKE, PUBLISH };
  enum class FBRequest {
    LOGIN,
    USER_INFO,
    GET_INVITABLE_FRIENDS,
    GET_FRIENDS,
    INVITE_FRIENDS,
    LIKES,
    PUBLISH
  };
  // "success" (bool) and "request" (FBRequest).
  static constexpr Notice<NotificationData> OnFacebookPluginUpdate{"OnFacebookPluginUpdate"};
  static constexpr const char* loginReadPermissions[] = {"email", "user_friends"};

  static bool IsLoggedIn() { return !standInId_.empty(); }
  static bool PluginInitialized() { return IsLoggedIn(); }
  static std::string userFbid();  // the one that the player's record remembers, or empty
  static std::vector<std::string> userFriendsIds() { return standInFriends_; }
  static std::string AppPageID();

  // --- a new token goes to the game server once
  static const std::string& UserAccessToken() { return userAccessToken_; }
  static void SetUserAccessToken(const std::string& token);
  static void SendAccessToken();
  static inline bool AccessTokenRefreshed = false;

  // --- what features may offer the player to do
  static void MakeTaskAvailable(FBTasks task);
  static void MakeTaskComplete(FBTasks task);
  static bool TaskAvailable(FBTasks task) { return AvailableTasks.contains(task); }
  static bool TaskComplete(FBTasks task) { return CompletedTasks.contains(task); }
  static void PerformFirstAvailableTask();
  static void PerformTask(FBTasks task);
  static void NotifyRequestCompleted(FBRequest request, bool success);
  static inline std::set<FBTasks> AvailableTasks, CompletedTasks;

  // --- what a connected network would do
  static void init(const std::string& /*objectName*/, const std::string& /*gameName*/) {}
  static void InitComplete() {}
  static void OnLoginActions() {}
  static void RetrieveBasicInfo(bool /*force*/) {}
  static void GetUserFriends() {}
  static void GetLikes(bool /*notify*/) {}
  static void GetGamePageLikes() {}
  static void GetLikesOnlyAndNotify() {}
  static void ShareDialog(bool /*ambassador*/) {}
  static void FeedDialog(const std::string& recipient, const std::string& link,
                         const std::function<void(bool posted)>& answer);
  static void MessageDialog() {}

  // --- a stand-in login for the staff and for tests, until the game ends
  static void LogInStandIn(const std::string& id, std::vector<std::string> friends);
  static void LogOutStandIn();
  static inline bool standInRefusesPosts = false;

 private:
  static inline std::string userAccessToken_, standInId_;
  static inline std::vector<std::string> standInFriends_;
};
