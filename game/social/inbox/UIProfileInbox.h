#pragma once
// The inbox tab of the profile window: a row for each partner with the latest message between them,
// the newest first. The window gives it the two buttons that lead to messages, and tells whom it
// shows:
//
//   <Object name="Inbox" base="social/Inbox">
//     <UIProfileInbox profileWindow="#Window" inboxButton_myself="#InboxTab"
//                     inboxButton_others="#Messages"/></Object>
//   inbox->SetProfile(profile, isMe, requestsData);
#include <functional>
#include <string>
#include <vector>

#include "game/leagues/model/Guild.h"
#include "game/social/profiles/ProfileServerController.h"

class AvatarSlotCanvas;
class Button;
class Label;
class ListView;
class PlayerProfileWindow;
class Sprite;

class UIProfileConversationItem : public Component {
 public:
  static void Describe(ClassTable<UIProfileConversationItem>& t);
  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> nameText, affiliationText, messageText;
  Ref<Object> newMessageBanner;
  Ref<Sprite> gift;       // what came with it
  Ref<Object> giftWaits;  // to be collected

  void SetupUI(const Message* preview, const ProfileRef& partner, const GuildMemberRef& member,
               std::function<void(int partner)> clicked, bool isNew);
  static std::string GetAffiliation(const Profile& partner, const GuildMemberRef& member);
  void OnClickConversation();

 private:
  ProfileRef otherPlayerProfile;
  std::function<void(int)> clicked_;
};

class UIProfileInbox : public Component {
 public:
  static void Describe(ClassTable<UIProfileInbox>& t);
  Ref<PlayerProfileWindow> profileWindow;
  Ref<Button> inboxButton_myself, inboxButton_others;  // the one that fits the profile shows
  Ref<ListView> rows;
  Ref<Object> loadingScreen, nothing;
  Ref<Object> few;  // below the last letter, while there is room

  void SetProfile(const ProfileRef& profile, bool isMe, bool requestsData);
  void UpdateData();
  void UpdateDataWithoutGettingHeadlines();
  void ManageInboxButtons();
  static std::string FormatMessageSize(const std::string& text);
  void OnOtherInboxClicked();
  void OnConversationClicked(int partner);
  void MeetPlayers();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnHeadlines();
  void OnRequestFailed();
  void PickPartners();
  void SetupGridItem(Object* row, int index);
  void Open(const ProfileRef& partner, bool fromOwnInbox, int priority);
  void ShowLoading(bool on);

  std::vector<int> dataKeys;  // the partners listed, in order
  ProfileRef currentProfile;
  bool isMe_ = false;
};
