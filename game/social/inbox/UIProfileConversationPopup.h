#pragma once
// The messages between the player and one partner, and a line to answer. It asks for news while it
// is open, and goes back to the profile window when the player closes it.
//
//   UIProfileConversationPopup::Open(partner, fromOwnInbox, 128);
#include <string>

#include "game/social/profiles/ProfileServerController.h"
#include "game/ui/lists/UIListViewController.h"

class AvatarSlotCanvas;
class AwardDisplay;
class Button;
class Label;
class ScrollView;
class Sprite;
class TextInput;
struct Notification;

// A message in its bubble, or a gift on its card: the player's at the right, the partner's at the
// left.
class UIProfileMessageItem : public Component {
 public:
  static void Describe(ClassTable<UIProfileMessageItem>& t);
  Ref<Sprite> room;  // of the whole row
  Ref<AvatarSlotCanvas> avatarSlot;
  Ref<Label> messageText;
  Ref<Sprite> bubble;
  Ref<AwardDisplay> award;

  void SetupUI(const Message* message, const ProfileRef& writer, bool isMine);
};

class UIProfileConversationPopup : public UIListViewController {
 public:
  static void Describe(ClassTable<UIProfileConversationPopup>& t);
  static constexpr int MessageCharLimit = 150;
  static void Open(const ProfileRef& partner, bool fromOwnInbox, int priority);

  Ref<Label> title;
  Ref<Button> chatButton;
  Ref<TextInput> textInput;
  Ref<ScrollView> view;
  Ref<Panel> gridCanvasGroup;
  Ref<Object> loadingScreen, nothing;
  Ref<Object> collectCoinsPos;  // where collected coins fly

  void SetupUI(const ProfileRef& partner, bool fromOwnInbox);
  void RequestConversationNow(bool firstTime);
  void ResetRefreshTime() { nextSlowRefresh = 0; }
  void UpdateUI();
  void OnChatTextEntered();
  void OnSendChatMessage();

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;

 protected:
  void SetupGridItem(int i) override;

 private:
  void OnConversation();
  void OnRequestFailed();
  void OnAwardCollected(const Notification& notice);
  void OfferAgain(int partner, const std::string& text);
  void SayThanks();
  void DoneLoading();
  void ShowProfileAgain();

  ProfileServerController::Messages message_data_list;
  ProfileRef currentProfile;
  bool profileWasOnSelf = true, awaitingResponse = false, scrollsToEnd_ = false;
  double nextSlowRefresh = 0;
  std::string thankYouMessage;
};
