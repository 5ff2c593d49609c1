#pragma once
// Prizes between friends on the social network. The server names one friend who may be sent a prize
// now, and those who have sent one; the sender gets the same once a post about it has gone out.
// Prizes that have arrived are kept on the device until they are collected.
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/Decimal.h"
#include "core/Json.h"
#include "core/Slot.h"
#include "game/app/bus/FD.h"
#include "game/app/bus/Notice.h"
#include "game/app/singletons/SceneSingleton.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "runtime/widgets/PlainText.h"

class JsonDictionary;

// A profile as the server wrote it.
struct PrizeFriend {
  PlainText Name() const { return PlainText(profile["name"].AsText()); }
  std::string FacebookId() const { return profile["fbid"].AsText(); }
  AvatarLook Look() const { return {profile["avatar"].AsInt(), FacebookId(), true}; }

  Json profile;
};

struct FriendshipSlots {
  static inline constinit Slot<std::string()> MyProfileName;
};

class FriendshipPrizeManager : public SceneSingleton<FriendshipPrizeManager>, public IFeature {
 public:
  static void Describe(ClassTable<FriendshipPrizeManager>& t);

  static constexpr const char* kPendingKey = "frndshp_prz_pndng_gifts";

  bool IsAvailable() const override;
  static Decimal FriendshipPrizeValue();
  static std::string GetTooltipExplanation();
  bool CanGrantPrize() const { return eligibleFriend.has_value(); }
  bool HasPrizeToCollect() const { return !friendsSentToYou.empty(); }
  std::optional<PrizeFriend> GetFriendToShow() const;  // one who has sent a prize comes first

  void SetupAndShowWindow(bool skipChecks);
  void SendFriendshipPrize(const PrizeFriend& to);  // ends in OnSendResponse or OnSendError
  bool CollectFriendshipPrize();                    // pays the first; false when none waits
  void TrySyncFriendshipPrize();

  std::function<void(bool posted)> OnSendResponse;
  std::function<void(const std::string& errors)> OnSendError;

  void InitSceneSingleton() override;
  void OnStart() override;
  void OnFrame() override;
  void OnAppPause(bool paused) override { showResumedPrize |= !paused; }

 private:
  void CheckFriends();
  bool HasPrizeOf(const PrizeFriend& sender) const;
  void AddSender(const Json& profile);
  void CacheFriendGifts() const;
  void TakeNews(const Json& answer);
  void OnSendAnswer(const PrizeFriend& to, const JsonDictionary& answer);
  void OnFeedResponse(bool success);
  void AnnounceNews();

  std::vector<PrizeFriend> friendsSentToYou;  // one for each, as they came
  std::optional<PrizeFriend> eligibleFriend;
  float timeSinceSlowSyncAttempt = 0, refreshInterval = 300;
  bool showResumedPrize = true, isSyncing = false;
};

inline constexpr Notice<> kFriendshipPrizeSync{"OnFriendshipPrizeSync"};
