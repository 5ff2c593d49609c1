#pragma once
// The club's chat, or its log. The newest line stands at the bottom, where the view stays unless
// the player has scrolled back.
#include <string>

#include "game/ui/lists/UIListViewController.h"

class AvatarSlotCanvas;
class Badge;
class Button;
class Label;
class ScrollView;
class Sprite;
class TextInput;

class LeaguesUIChatView : public UIListViewController {
 public:
  static void Describe(ClassTable<LeaguesUIChatView>& t);
  Ref<TextInput> textInput;
  Ref<Button> chatButton;
  Ref<Object> chatObjects, logObjects;  // what is seen with one of the two alone
  Ref<Object> nothingYet;
  Ref<ScrollView> view;                  // onto the lines
  Colour color_tag{1, 0.969f, 0.6f, 1};  // of the names

  void ToggleChatsLogs();
  void SendChatMessage();
  void SetTextBlock();

  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnChatTextEntered();
  void GoToTheEnd();
  void SetupGridItem(int i) override;

  bool showingChat = true, follows_ = true;
};

// One line of it: "name: message" of the chat, "head|rest" of the log. Without the separator the
// line stands for itself.
class LeaguesUIChatLine : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIChatLine>& t);
  Ref<AvatarSlotCanvas> face;
  Ref<Label> text;
  Ref<Sprite> bubble;  // around the text; the player's own stand at the right

  void ShowMessage(const PlainText& line, const std::string& nameColour);
  void ShowNews(const PlainText& line, const std::string& headColour);

 private:
  void PlaceText(bool isMine);
};

// A badge with the number of messages that the player hasn't seen.
class LeaguesUIChatNotif : public Component {
 public:
  static void Describe(ClassTable<LeaguesUIChatNotif>& t);
  static int CountUnread();  // also for the lobby's button
  Ref<Badge> chatsNotifObject;

  void OnCreated() override;
  void OnEnabled() override { UpdateChatNotif(); }

 private:
  void UpdateChatNotif();
};
