#include "game/leagues/screens/home/LeaguesUIChatView.h"

#include "core/Text.h"
#include "game/app/bus/LeaguesNotices.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/leagues/LeaguesManager.h"
#include "game/sync/ThisServer.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/text/SpeechBubble.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Badge.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/Sprite.h"
#include "runtime/widgets/TableLayout.h"
#include "runtime/widgets/TextInput.h"

static constexpr Notice<> kClubChatSeen{"OnClubChatSeen"};

REGISTER_COMPONENT(LeaguesUIChatView, UIListViewController)
REGISTER_COMPONENT(LeaguesUIChatLine, Component)
REGISTER_COMPONENT(LeaguesUIChatNotif, Component)

static std::string LastSeenKey() { return ThisServer::Key("leagues_last_message_seen"); }

static GuildRef MyClub() {
  return LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
}

void LeaguesUIChatView::Describe(ClassTable<LeaguesUIChatView>& t) {
  using V = LeaguesUIChatView;
  t.Field("textInput", &V::textInput).Field("chatButton", &V::chatButton);
  t.Field("chatObjects", &V::chatObjects).Field("logObjects", &V::logObjects);
  t.Field("view", &V::view).Field("nothingYet", &V::nothingYet).Field("color_tag", &V::color_tag);
  t.Call("ToggleChatsLogs", &V::ToggleChatsLogs).Call("SendChatMessage", &V::SendChatMessage);
  t.Call("OnChatTextEntered", &V::OnChatTextEntered);
  t.Call(kMyGuildChatUpdate, &V::SetTextBlock).Call(kMyGuildLogsUpdate, &V::SetTextBlock);
}

void LeaguesUIChatView::OnCreated() {
  NotificationCenter::AddObserver(this, kMyGuildChatUpdate);
  NotificationCenter::AddObserver(this, kMyGuildLogsUpdate);
  OnToggleLoadingUI = [](bool) {};  // lines come quickly enough
  gridRootTransform->Get<Layout>()->onArranged.Add(this, [this] {
    view->Measure();
    if (follows_) GoToTheEnd();
  });
}

void LeaguesUIChatView::OnEnabled() {
  OnChatTextEntered();
  if (!MyClub()) return;
  LeaguesManager::DAO()->GetGuildChat();
  LeaguesManager::DAO()->GetGuildLog();
  GoToTheEnd();
  SetTextBlock();
}

void LeaguesUIChatView::GoToTheEnd() { view->Jump(view->Range()); }

void LeaguesUIChatView::ToggleChatsLogs() {
  showingChat = !showingChat;
  GoToTheEnd();
  SetTextBlock();
}

// Existing rows change all at once, as every line moves up when one is added.
void LeaguesUIChatView::SetTextBlock() {
  const GuildRef club = MyClub();
  if (!club || !IsActive()) return;
  chatObjects->SetActive(showingChat);
  logObjects->SetActive(!showingChat);
  if (!club->chat.empty()) Preferences::Set(LastSeenKey(), club->chat.back().Raw());
  NotificationCenter::PostNotification(this, kClubChatSeen);

  follows_ = view->Target() > view->Range() - 40;
  curr_total = static_cast<int>((showingChat ? club->chat : club->log).size());
  nothingYet->SetActive(curr_total == 0);
  StopBuilding();
  for (int i = 0; i < std::ssize(memberGridItems); ++i) SetupGridItem(i);
  if (curr_total > std::ssize(memberGridItems)) UpdateMembersGrid();
  gridRootTransform->Get<Layout>()->Arrange();
}

void LeaguesUIChatView::SetupGridItem(int i) {
  const GuildRef club = MyClub();
  auto* row = memberGridItems[i] ? memberGridItems[i]->Get<LeaguesUIChatLine>() : nullptr;
  if (!club || !row) return;
  const Conversation& lines = showingChat ? club->chat : club->log;
  row->SetActive(i < std::ssize(lines));
  if (!row->Owner()->IsOn()) return;
  const std::string colour = MetricSystem::ColorToHex(color_tag);
  if (showingChat) {
    row->ShowMessage(lines[i], colour);
  } else {
    row->ShowNews(lines[i], colour);
  }
}

// --- writing

void LeaguesUIChatView::OnChatTextEntered() {
  chatButton->SetUsable(!Trim(textInput->Text()).empty());
}

void LeaguesUIChatView::SendChatMessage() {
  const std::string message = textInput->Text();
  if (Trim(message).empty()) return;
  textInput->SetText("");
  OnChatTextEntered();
  GoToTheEnd();
  Ref<LeaguesUIChatView> self = this;
  LeaguesManager::DAO()->SendChatMessage(message, [self, message](bool sent) {
    if (sent || !self || !self->textInput->Text().empty()) return;
    self->textInput->SetText(message);  // to try again
    self->OnChatTextEntered();
  });
}

// --- a line

void LeaguesUIChatLine::Describe(ClassTable<LeaguesUIChatLine>& t) {
  using L = LeaguesUIChatLine;
  t.Field("face", &L::face).Field("text", &L::text).Field("bubble", &L::bubble);
}

// In two parts, the first in a colour.
static std::string ColourHead(const PlainText& line, char separator, std::string_view kept,
                              const std::string& colour) {
  const std::string& words = line.Raw();
  const std::size_t end = words.find(separator);
  if (end == std::string::npos) return line.AsMarkup();
  return Format("<color=#{0}>{1}{2}</color>{3}",
                {colour, PlainText(words.substr(0, end)), kept, PlainText(words.substr(end + 1))});
}

void LeaguesUIChatLine::ShowMessage(const PlainText& line, const std::string& nameColour) {
  const PlainText name(line.Raw().substr(0, line.Raw().find(':')));
  const bool isMine = name == LeaguesManager::DAO()->MyProfile()->name;
  const std::vector<GuildMemberRef> members = MyClub()->GetMembers();
  auto sender = std::ranges::find(members, name, [](const auto& member) { return member->name; });
  face->SetActive(!isMine);
  face->Setup(sender == members.end()
                  ? AvatarLook()
                  : AvatarLook{(*sender)->avatarId, (*sender)->FacebookId, (*sender)->UseFacebook});
  text->SetText(ColourHead(line, ':', ":", nameColour));
  PlaceText(isMine);
}

void LeaguesUIChatLine::ShowNews(const PlainText& line, const std::string& headColour) {
  face->SetActive(false);
  text->SetText(ColourHead(line, '|', "", headColour));
  PlaceText(false);
  const float width = Get<Widget>()->size.x;  // on a plate, as nobody says it
  bubble->SetPicture("leagues/row-normal");
  bubble->size.x = width;
  bubble->Owner()->SetPosition(Vec2{0, 0});
  text->Owner()->SetPosition(Vec2{40 - width / 2, 0});
}

void LeaguesUIChatLine::PlaceText(bool isMine) {
  constexpr float kBesideFace = 114, kWidest = 1240;
  const float half = Get<Widget>()->size.x / 2;
  SpeechBubble::Place(bubble, text, isMine ? half : kBesideFace - half, isMine, kWidest);
}

// --- the badge

void LeaguesUIChatNotif::Describe(ClassTable<LeaguesUIChatNotif>& t) {
  using N = LeaguesUIChatNotif;
  t.Field("chatsNotifObject", &N::chatsNotifObject);
  t.Call(kLeaguesDataUpdate, &N::UpdateChatNotif).Call(kMyGuildChatUpdate, &N::UpdateChatNotif);
  t.Call(kClubChatSeen, &N::UpdateChatNotif);
}

void LeaguesUIChatNotif::OnCreated() {
  NotificationCenter::AddObserver(this, {kLeaguesDataUpdate, kMyGuildChatUpdate, kClubChatSeen});
}

// Lines have no ids, and people repeat themselves: the latest that reads like the one seen last
// counts as that one.
int LeaguesUIChatNotif::CountUnread() {
  const GuildRef club = MyClub();
  if (!club) return 0;
  const auto seen =
      std::find(club->chat.rbegin(), club->chat.rend(), Preferences::GetText(LastSeenKey()));
  return static_cast<int>(seen - club->chat.rbegin());
}

void LeaguesUIChatNotif::UpdateChatNotif() {
  const int unread = CountUnread();
  chatsNotifObject->SetActive(unread > 0);
  chatsNotifObject->SetCount(unread);
}
