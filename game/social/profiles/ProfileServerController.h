#pragma once
// The profiles service: the player's public profile, those of others, who is online, and the inbox
// with its gifts. Reach it by ProfilesManager::PROFILES().
//
// A question answers at once with what is known, so a screen can show that, and calls back or posts
// when news has come. A question that fails (no server, no player id yet, a refusal, a bad answer)
// changes nothing, calls nobody back and posts FAILURE_NOTIFICATION, perhaps inside the call: a
// screen that waits must observe that too. Callbacks may outlive a screen, so let them hold a Ref.
//
// To edit the profile, change MyProfile() and call SendMyProfile(); the answer is saved to the
// player.
#include <functional>
#include <vector>

#include "core/Slot.h"
#include "game/app/bus/SocialNotices.h"
#include "game/social/profiles/Message.h"
#include "game/social/profiles/Profile.h"

struct InboxSlots {
  // While it says no, gifts are granted as they arrive, without their card.
  static inline constinit Slot<bool()> CanShowProfileWindow;
};

class ProfileServerController : public Component {
 public:
  static void Describe(ClassTable<ProfileServerController>& t);
  static constexpr Notice<> PROFILE_UPDATE_NOTIFICATION = kMyProfileUpdateRecieved;
  static constexpr Notice<> CONVERSATION_UPDATE_NOTIFICATION{"OnConversationUpdateRecieved"};
  static constexpr Notice<> HEADLINES_UPDATE_NOTIFICATION{"OnHeadlinesUpdateRecieved"};
  static constexpr Notice<> FAILURE_NOTIFICATION{"OnProfilesRequestFailed"};
  static inline int InboxSizeLimit = 25;

  // --- profiles
  const ProfileRef& MyProfile();
  void SendMyProfile();
  void GetMyProfile();
  ProfileRef GetProfile(int memberId, std::function<void(ProfileRef)> callback = {});
  ProfileRef KnownProfile(int memberId) const { return knownProfiles.Find(memberId); }
  std::vector<ProfileRef> GetAllKnownProfiles() const;
  void AddToKnownProfiles(const ProfileRef& profile);
  void GetOnlinePlayers(std::function<void()> callback = {},
                        const std::vector<std::string>& friendIds = {});
  std::vector<ProfileRef> GetOnlinePlayersList(const std::string& name) const;  // all, vip, friends

  // --- the inbox, by the partner's id. A conversation counts as read once it has been fetched.
  using Messages = std::vector<Message>;
  using Previews = std::map<int, Message>;
  using ReadTimes = std::map<int, DateTime>;  // UTC
  const Previews& GetHeadlines(std::function<void(const Previews&)> callback = {});
  const Previews& KnownHeadlines() const { return myConversationPreviews; }
  Messages GetConversation(int memberId);
  Messages KnownConversation(int memberId) const;
  void SendPrivateMessage(int memberId, const std::string& text,  // at most 500 letters
                          std::function<void()> refused = {});    // or not heard
  const ReadTimes& GetConversationReadTimes() const { return _conversation_read_times; }
  void SetConversationReadTimes(ReadTimes times);
  bool MessageIsUnread(const Message& message);
  bool NewMessageFromSender(int memberId);
  int GetUnreadConversationCount();  // with the gifts that wait

  // --- gifts. Each is granted once, however often it is collected or the server lists it.
  const Messages& AwardList() const { return _awardsList; }  // that wait for their button
  void SetAwardList(Messages awards);
  bool AwardListContainsAward(const Message& award) const;
  void AddUncollectedAwards(const Messages& awards);
  bool CollectAward(Message award);  // false: it can't take effect yet, and waits on
  void CollectAllAwards(Messages awards);
  void ProcessMessageNoInbox(Message& message);

  // --- answers that have passed the filter
  void OnMyProfileUpdate(const Json& answer);
  bool ProcessHeadlines(const Json& answer);
  void ProcessConversation(const Json& answer);
  virtual bool PreProcessFilter(const std::string& path, const Json& answer);

  void OnCreated() override;

 private:
  void DoRequest(const std::string& verb, const std::string& path, const Json& parameters,
                 std::function<void(const Json& answer)> callback,
                 std::function<void()> settled = {});  // in any case
  void Fail(const std::string& why = {});
  static std::string OwnPath(const char* end = "");
  void LoadMyProfile();
  void RefreshMyProfile();
  void SaveMyProfile();
  ProfileRef TakeProfile(const Json& data);
  void OnFacebookPluginUpdate();

  // ProfileInbox.cpp
  void LoadInbox();
  void TakeHeadline(const Json& headline);
  void LeaveInbox();                            // the device has another player now
  bool TakeAward(Message& award, int partner);  // whether the conversation shows it
  bool IsAfterReading(const Message& message, int partner) const;
  bool WasGranted(const Message& award) const;
  void ReportGift(const Message& award);

  ProfileRef myProfile;
  bool isSending = false, hasNews = false;  // that the profile under way lacks
  Profiles knownProfiles;
  std::map<std::string, std::vector<ProfileRef>> onlinePlayers;
  Previews myConversationPreviews;
  std::map<int, Messages> myConversations;
  ReadTimes _conversation_read_times;
  Messages _awardsList;
  Json::List grantedGifts;  // their keys, the oldest first
};
