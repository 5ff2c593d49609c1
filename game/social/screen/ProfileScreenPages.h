#pragma once
// The tabs of the profile screen: the figures, the wall, who has donated, and who follows whom.
#include <memory>
#include <string>
#include <vector>

#include "game/lobby/links/NavigationTracker.h"
#include "game/social/graph/PlayerProfile.h"

class Button;
class CollectVipGiftButtonWrapper;
class Label;
class LeaguesUITabManager;
class ListView;
class PlayerStanding;
class TextInput;
class VIPBarDisplay;
class VipGiftMode;
class VipTiersSprite;
struct Notification;

class ProfileScreenPages : public Component {
 public:
  static void Describe(ClassTable<ProfileScreenPages>& t);
  void Open(ProfileTab tab);

  void OnCreated() override;
  void OnDisabled() override;

 private:
  void Redraw();
  void ShowFigures();
  void ShowList(ProfileTab tab);
  void MarkAsSeen(ProfileTab tab);
  void MeetPlayers();
  void Post();
  void OnWallPostResponse(const Notification& notice);

  Ref<LeaguesUITabManager> tabManager;
  Ref<Object> figuresPage, listPage, wallPage, peoplePage;
  Ref<ListView> posts, people;
  Ref<Object> nobody;
  Ref<Label> nobodyText;
  Ref<Object> meetButton;  // for those who have nobody yet
  Ref<TextInput> postInput;
  Ref<Button> postButton;
  Ref<Label> levelText, bestBalanceText, biggestWinText, monthlyText, lifetimeText, clubText;
  Ref<VIPBarDisplay> vipBar;  // with the progress, which is one's own
  Ref<Label> othersVip;
  Ref<VipTiersSprite> othersTier;
  Ref<VipGiftMode> vipGift;

  std::shared_ptr<PlayerProfile> profile_;
  PlayerMembers listed_;
};

// A member in one of its lists: their post, or their card.
class ProfileScreenRow : public Component {
 public:
  static void Describe(ClassTable<ProfileScreenRow>& t);
  void Show(const std::shared_ptr<PlayerMember>& member, const PlayerProfile& shownBy);

 private:
  void OpenProfile();
  void DeletePost();

  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> nameText;
  Ref<Object> newMark;
  Ref<Label> wordsText, valueText;  // of a post: what it says, and when
  Ref<Object> deleteButton;
  Ref<PlayerStanding> standing;
  Ref<CollectVipGiftButtonWrapper> collectVipGift;  // what a friend has sent
  std::shared_ptr<PlayerMember> member_;
  std::string wall_;
};
