#include "game/social/inbox/UIProfileConversationPopup.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/player/PlayerNotices.h"
#include "game/social/inbox/AwardDisplay.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/effects/CoinsEffectsManager.h"
#include "game/ui/frames/WindowFrame.h"
#include "game/ui/text/SpeechBubble.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Time.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/Panel.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(UIProfileMessageItem, Component)
REGISTER_COMPONENT(UIProfileConversationPopup, UIListViewController)

// --- a message

void UIProfileMessageItem::Describe(ClassTable<UIProfileMessageItem>& t) {
  using Self = UIProfileMessageItem;
  t.Field("room", &Self::room).Field("avatarSlot", &Self::avatarSlot);
  t.Field("messageText", &Self::messageText).Field("bubble", &Self::bubble);
  t.Field("award", &Self::award);
}

void UIProfileMessageItem::SetupUI(const Message* message, const ProfileRef& writer, bool isMine) {
  SetActive(message && writer);
  if (!message || !writer) return;
  constexpr float kFace = 116, kBeside = 12, kWidest = 800;
  const float side = isMine ? 1 : -1, edge = side * room->size.x / 2;
  avatarSlot->Setup(writer->Look());
  messageText->SetActive(!message->IsGift);
  bubble->SetActive(!message->IsGift);
  award->SetActive(message->IsGift);

  float height;
  const float from = edge - side * (kFace + kBeside);  // the bubble's end at the face
  if (message->IsGift) {
    award->SetupAward(*message, writer->IsAdmin, isMine);
    const Vec2 card = award->Get<Sprite>()->Size();
    award->Owner()->SetPosition(Vec2{from - side * card.x / 2, 0});
    height = card.y;
  } else {
    messageText->SetText(message->MessageText);
    height = SpeechBubble::Place(bubble, messageText, from, isMine, kWidest).y;
  }
  room->size.y = std::max(height, kFace);
  avatarSlot->Owner()->SetPosition(Vec2{edge - side * kFace / 2, (room->size.y - kFace) / 2});
}

// --- the window

void UIProfileConversationPopup::Describe(ClassTable<UIProfileConversationPopup>& t) {
  using Self = UIProfileConversationPopup;
  t.Field("title", &Self::title).Field("chatButton", &Self::chatButton);
  t.Field("textInput", &Self::textInput).Field("view", &Self::view);
  t.Field("gridCanvasGroup", &Self::gridCanvasGroup).Field("loadingScreen", &Self::loadingScreen);
  t.Field("collectCoinsPos", &Self::collectCoinsPos).Field("nothing", &Self::nothing);
  t.Call("OnChatTextEntered", &Self::OnChatTextEntered);
  t.Call("OnSendChatMessage", &Self::OnSendChatMessage);
  t.Call("ShowProfileAgain", &Self::ShowProfileAgain);
  t.Call(ProfileServerController::CONVERSATION_UPDATE_NOTIFICATION, &Self::OnConversation);
  t.Call(ProfileServerController::FAILURE_NOTIFICATION, &Self::OnRequestFailed);
  t.Call(AwardDisplay::OnAwardCollected, &Self::OnAwardCollected);
}

void UIProfileConversationPopup::Open(const ProfileRef& partner, bool fromOwnInbox, int priority) {
  auto* windows = CanvasWindowManager::Instance();
  auto* popup = windows->GetWindow<UIProfileConversationPopup>();
  if (!popup || !partner) return;
  popup->SetupUI(partner, fromOwnInbox);
  windows->ShowCanvasMonolith<UIProfileConversationPopup>(priority);
}

void UIProfileConversationPopup::OnCreated() {
  NotificationCenter::AddObserver(
      this, {ProfileServerController::CONVERSATION_UPDATE_NOTIFICATION,
             ProfileServerController::FAILURE_NOTIFICATION, AwardDisplay::OnAwardCollected});
  textInput->most = MessageCharLimit;
  textInput->hint = Localization::Localize("inbox_write");
  OnToggleLoadingUI = [this](bool on) { loadingScreen->SetActive(on && awaitingResponse); };
  OnFinishedUIUpdate = OnFinishedUISetup = [this](bool) { DoneLoading(); };
}

void UIProfileConversationPopup::SetupUI(const ProfileRef& partner, bool fromOwnInbox) {
  currentProfile = partner;
  profileWasOnSelf = fromOwnInbox;
  message_data_list.clear();
}

void UIProfileConversationPopup::OnEnabled() {
  auto* profiles = ProfilesManager::PROFILES();
  if (!currentProfile || !profiles) return SetActive(false);
  gridCanvasGroup->SetAlpha(0);
  title->SetText(
      Format("{0} {1}", {Localization::Localize("conversation_with_upper"), currentProfile->Name}));
  textInput->SetText("");
  OnChatTextEntered();
  RequestConversationNow(true);
  UpdateUI();
}

void UIProfileConversationPopup::RequestConversationNow(bool firstTime) {
  nextSlowRefresh = Time::RealNow() + LeaguesManager::SlowRefreshRequestInterval;
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  const int partner = currentProfile->ServerId;
  awaitingResponse = firstTime && profiles->KnownConversation(partner).empty();
  loadingScreen->SetActive(awaitingResponse);
  profiles->GetConversation(partner);
}

void UIProfileConversationPopup::OnFrame() {
  if (Time::RealNow() > nextSlowRefresh) RequestConversationNow(false);
}

void UIProfileConversationPopup::OnConversation() {
  if (!IsActive()) return;
  awaitingResponse = false;
  UpdateUI();
}

// Whoever writes to somebody new may do so at once.
void UIProfileConversationPopup::OnRequestFailed() {
  awaitingResponse = false;
  if (IsActive()) DoneLoading();
}

void UIProfileConversationPopup::UpdateUI() {
  const std::size_t before = message_data_list.size();
  message_data_list = ProfilesManager::PROFILES()->KnownConversation(currentProfile->ServerId);
  scrollsToEnd_ |= message_data_list.size() != before;
  curr_total = static_cast<int>(message_data_list.size());
  StopBuilding();
  UpdateMembersGrid();
}

void UIProfileConversationPopup::SetupGridItem(int i) {
  auto* row = memberGridItems[i]->Get<UIProfileMessageItem>();
  auto* profiles = ProfilesManager::PROFILES();
  if (i >= std::ssize(message_data_list) || !profiles) return row->SetupUI(nullptr, nullptr, false);
  const Message& message = message_data_list[i];
  const bool isMine = message.SenderId != currentProfile->ServerId;
  row->SetupUI(&message, isMine ? profiles->MyProfile() : currentProfile, isMine);
}

void UIProfileConversationPopup::DoneLoading() {
  nothing->SetActive(!awaitingResponse && message_data_list.empty());
  if (awaitingResponse) return;
  loadingScreen->SetActive(false);
  if (std::exchange(scrollsToEnd_, false)) {
    gridCanvasGroup->Alpha() < 1 ? view->Jump(view->Range()) : view->ScrollTo(view->Range());
  }
  gridCanvasGroup->SetAlpha(1);
}

// --- writing

void UIProfileConversationPopup::OnChatTextEntered() {
  chatButton->SetUsable(!Trim(textInput->Text()).empty());
}

void UIProfileConversationPopup::OnSendChatMessage() {
  const std::string text = textInput->Text();
  if (Trim(text).empty()) return;
  textInput->SetText("");
  OnChatTextEntered();
  const int partner = currentProfile->ServerId;
  ProfilesManager::PROFILES()->SendPrivateMessage(
      partner, text, [self = Ref<UIProfileConversationPopup>(this), partner, text] {
        if (self) self->OfferAgain(partner, text);
      });
}

// What wasn't taken comes back into the line, unless the player writes on.
void UIProfileConversationPopup::OfferAgain(int partner, const std::string& text) {
  if (!IsActive() || currentProfile->ServerId != partner || !textInput->Text().empty()) return;
  textInput->SetText(text);
  OnChatTextEntered();
}

// --- gifts

void UIProfileConversationPopup::OnAwardCollected(const Notification& notice) {
  auto* card = dynamic_cast<AwardDisplay*>(notice.sender);
  if (!card || !IsActive()) return;
  if (notice.data.Find("thanks")) thankYouMessage = notice.data.Get<std::string>("thanks");
  CoinsEffectsManager::Instance()->PlayEffect(card->coinSprite, collectCoinsPos, true, 2, this,
                                              [this] { SayThanks(); });
  NotificationCenter::PostNotification(this, kUpdatePlayerStats);
}

void UIProfileConversationPopup::SayThanks() {
  const std::string thanks = std::exchange(thankYouMessage, "");
  auto* profiles = ProfilesManager::PROFILES();
  if (!thanks.empty() && currentProfile && profiles) {
    profiles->SendPrivateMessage(currentProfile->ServerId, thanks);
  }
}

// --- the end

void UIProfileConversationPopup::OnDisabled() {
  UIListViewController::OnDisabled();
  loadingScreen->SetActive(false);
  if (auto* coins = CoinsEffectsManager::Instance()) coins->HideBank();
}

void UIProfileConversationPopup::ShowProfileAgain() {
  if (!PlayerProfileWindow::CanShowProfileWindow()) return;
  auto* windows = CanvasWindowManager::Instance();
  auto* window = windows->GetWindow<PlayerProfileWindow>();
  if (!window) return;
  window->RestoreProfileAndTab(
      profileWasOnSelf ? nullptr : currentProfile,
      profileWasOnSelf ? PlayerProfileWindow::TAB_INBOX : PlayerProfileWindow::TAB_PROFILE);
  windows->ShowCanvasMonolith<PlayerProfileWindow>(128);
}
