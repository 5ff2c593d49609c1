/*
 * Lists the player's conversations, one row for each partner with the latest message, and leads
 * into the conversation popup. Data comes from the headlines that the profile controller already
 * knows: UpdateData asks for fresh ones, and the notice that follows rebuilds the list from that
 * store. PickPartners turns the store into the ordered dataKeys, and the list view then fills each
 * row by its index into them. A row knows nothing of the tab; it reports a click through the
 * callback given to it. Both ways into a conversation end in Open, which puts the profile window
 * away first.
 */
#include "game/social/inbox/UIProfileInbox.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/data/Localization.h"
#include "game/leagues/LeaguesManager.h"
#include "game/phone/outside/FacebookPlugin.h"
#include "game/social/inbox/AwardDisplay.h"
#include "game/social/inbox/UIProfileConversationPopup.h"
#include "game/social/people/UIOnlinePlayersPopup.h"
#include "game/social/profiles/ProfilesManager.h"
#include "game/social/window/PlayerProfileWindow.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(UIProfileConversationItem, Component)
REGISTER_COMPONENT(UIProfileInbox, Component)

static constexpr int MESSAGES_SIZE = 24;  // of the mark behind a button's text

// --- a row

void UIProfileConversationItem::Describe(ClassTable<UIProfileConversationItem>& t) {
  using Self = UIProfileConversationItem;
  // The names given here are what the scene markup and the notices use to reach the members, so a
  // renamed member must keep its string or the markup must change too.
  t.Field("avatarSlot", &Self::avatarSlot).Field("nameText", &Self::nameText);
  t.Field("affiliationText", &Self::affiliationText).Field("messageText", &Self::messageText);
  t.Field("newMessageBanner", &Self::newMessageBanner).Field("gift", &Self::gift);
  t.Field("giftWaits", &Self::giftWaits);
  t.Call("OnClickConversation", &Self::OnClickConversation);
}

// Fills the row from scratch each time, since the list may give it another partner. Without a
// message or a known profile the row hides and keeps its old contents.
void UIProfileConversationItem::SetupUI(const Message* preview, const ProfileRef& partner,
                                        const GuildMemberRef& member,
                                        std::function<void(int)> clicked, bool isNew) {
  SetActive(preview && partner);
  if (!preview || !partner) return;
  otherPlayerProfile = partner;
  clicked_ = std::move(clicked);
  avatarSlot->Setup(partner->Look());
  nameText->SetText(partner->Name);
  affiliationText->SetText(GetAffiliation(*partner, member));
  // There are only two sides to a conversation, so whatever the partner did not send is the
  // player's own.
  const bool isMine = preview->SenderId != partner->ServerId;
  // Line breaks become spaces before the gift's title is put on a line of its own. A gift with the
  // text "Hi\nthere" thus shows its title and, below it, "Hi there"; one without text shows the
  // title alone.
  std::string words = Replace(preview->MessageText.AsMarkup(), "\n", " ");
  if (preview->IsGift) {
    const std::string title = AwardDisplay::ConstructAwardTitle(preview->AwardType);
    words = words.empty() ? title : Str(title, "\n", words);
  }
  messageText->SetText(isMine ? Str(Localization::Localize("tournament_you"), ": ", words) : words);
  newMessageBanner->SetActive(isNew);
  gift->SetActive(preview->IsGift);
  if (preview->IsGift) gift->SetPicture(AwardDisplay::PictureOf(preview->AwardType));
  giftWaits->SetActive(preview->HoldsGift());
}

// The first match wins: an admin, then a friend from Facebook, then a member of the player's own
// club. Anybody else gets an empty text.
std::string UIProfileConversationItem::GetAffiliation(const Profile& partner,
                                                      const GuildMemberRef& member) {
  if (partner.IsAdmin) {
    return Str("<color=#FFB70BFF>", Localization::Localize("tmr_contact_upper"), "</color>");
  }
  const std::vector<std::string> friends = FacebookPlugin::userFriendsIds();
  // Without the test for an empty id, a partner who has no Facebook account would count as a
  // friend if the list held an empty id.
  if (!partner.FacebookId.empty() && std::ranges::count(friends, partner.FacebookId)) {
    return Localization::Localize("friend_upper");
  }
  const GuildRef club =
      member && LeaguesManager::DAO() ? LeaguesManager::DAO()->MyGuild() : nullptr;
  // The member record may belong to another club, so its club must be the player's own. The test
  // of club comes first and also covers a null member, for which club stays null.
  if (!club || member->GuildServerId != club->Id()) return "";
  // A master who is also an officer shows as LEADER, because that flag is tested first.
  return Format("{0} {1}", {club->Name, member->GuildMaster ? "LEADER"
                                        : member->Officer   ? "CO-LEADER"
                                                            : "MEMBER"});
}

void UIProfileConversationItem::OnClickConversation() {
  if (clicked_ && otherPlayerProfile) clicked_(otherPlayerProfile->ServerId);
}

// --- the tab

void UIProfileInbox::Describe(ClassTable<UIProfileInbox>& t) {
  using Self = UIProfileInbox;
  t.Field("profileWindow", &Self::profileWindow).Field("rows", &Self::rows);
  t.Field("inboxButton_myself", &Self::inboxButton_myself);
  t.Field("inboxButton_others", &Self::inboxButton_others);
  t.Field("loadingScreen", &Self::loadingScreen).Field("nothing", &Self::nothing);
  t.Field("few", &Self::few).Call("MeetPlayers", &Self::MeetPlayers);
  // These two notices need both a handler here and an observer in OnCreated.
  t.Call(ProfileServerController::HEADLINES_UPDATE_NOTIFICATION, &Self::OnHeadlines);
  t.Call(ProfileServerController::FAILURE_NOTIFICATION, &Self::OnRequestFailed);
  t.Call("OnOtherInboxClicked", &Self::OnOtherInboxClicked);
}

void UIProfileInbox::OnCreated() {
  NotificationCenter::AddObserver(this, ProfileServerController::HEADLINES_UPDATE_NOTIFICATION);
  NotificationCenter::AddObserver(this, ProfileServerController::FAILURE_NOTIFICATION);
}

void UIProfileInbox::OnEnabled() {
  // The tab can be enabled before the window has called SetProfile, and then there is nothing to
  // show yet. Later it redraws from the known headlines without a request.
  if (currentProfile) UpdateDataWithoutGettingHeadlines();
}

void UIProfileInbox::SetProfile(const ProfileRef& profile, bool isMe, bool requestsData) {
  currentProfile = profile;
  isMe_ = isMe;
  requestsData ? UpdateData() : UpdateDataWithoutGettingHeadlines();
}

// The answer comes as the notice that every poll posts, so the open inbox stays up to date.
void UIProfileInbox::UpdateData() {
  // The buttons are brought up to date at once, without waiting for the answer.
  ManageInboxButtons();
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  // The loading screen appears only if no partner is listed yet; otherwise the old rows stay in
  // view until the answer replaces them.
  ShowLoading(dataKeys.empty());
  profiles->GetHeadlines();
}

void UIProfileInbox::OnHeadlines() {
  if (currentProfile) UpdateDataWithoutGettingHeadlines();
}

// The rows stay as they were. If there are none, ShowLoading brings up the object for an empty
// inbox.
void UIProfileInbox::OnRequestFailed() { ShowLoading(false); }

void UIProfileInbox::UpdateDataWithoutGettingHeadlines() {
  // This must come first: the row count, the row indices and the checks in ShowLoading all read
  // dataKeys.
  PickPartners();
  if (rows) {
    rows->Show(static_cast<int>(dataKeys.size()),
               [this](Object* row, int index) { SetupGridItem(row, index); });
  }
  ShowLoading(false);
  ManageInboxButtons();
}

// Gifts that can still be had are listed besides the limit, and those that are over not at all.
void UIProfileInbox::PickPartners() {
  dataKeys.clear();
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  // The headlines are copied into a vector because they are keyed by partner, while the list goes
  // by time. Messages with equal timestamps keep the order of the store.
  std::vector<std::pair<int, Message>> newest(profiles->KnownHeadlines().begin(),
                                              profiles->KnownHeadlines().end());
  std::ranges::stable_sort(newest, std::greater(),
                           [](const auto& entry) { return entry.second.Timestamp; });
  int counted = 0;
  for (const auto& [partner, preview] : newest) {
    const bool waits = preview.HoldsGift();
    if (!waits && preview.IsGift && preview.Expired) continue;
    // A waiting gift passes before counted is touched, so it takes no place from the others. With
    // a limit of 2 and the entries letter, waiting gift, letter, letter, the first three are
    // listed and the last is left out.
    if (waits || counted++ < ProfileServerController::InboxSizeLimit) dataKeys.push_back(partner);
  }
}

void UIProfileInbox::SetupGridItem(Object* row, int index) {
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  // Only the partner's id is kept between picking and drawing; the message is looked up again, and
  // a partner whose headline is gone leaves the row untouched.
  const int partner = dataKeys[index];
  const auto preview = profiles->KnownHeadlines().find(partner);
  if (preview == profiles->KnownHeadlines().end()) return;
  const auto* leagues = LeaguesManager::DAO();
  row->Get<UIProfileConversationItem>()->SetupUI(
      &preview->second, profiles->KnownProfile(partner),
      leagues ? leagues->GetGuildMember(partner) : nullptr,
      [this](int id) { OnConversationClicked(id); }, profiles->MessageIsUnread(preview->second));
}

void UIProfileInbox::ShowLoading(bool on) {
  if (loadingScreen) loadingScreen->SetActive(on);
  // An empty list while loading is not yet an empty inbox, so the two objects never show together.
  if (nothing) nothing->SetActive(!on && dataKeys.empty());
  if (few) few->SetActive(dataKeys.size() == 1 || dataKeys.size() == 2);
}

void UIProfileInbox::ManageInboxButtons() {
  auto* profiles = ProfilesManager::PROFILES();
  if (!profiles) return;
  // The own button counts conversations, as in "Inbox (3)", and drops the brackets at zero. The
  // other tells only whether this one partner has written something new. Before SetProfile both
  // stay hidden, as isMe_ is false and there is no profile.
  if (inboxButton_myself) {
    const int unread = profiles->GetUnreadConversationCount();
    const std::string name = Localization::Localize("inbox");
    inboxButton_myself->SetText(unread > 0 ? Str(name, " (", unread, ")") : name);
    inboxButton_myself->SetActive(isMe_);
  }
  if (inboxButton_others) {
    std::string text = Localization::Localize("messages");
    if (currentProfile && profiles->NewMessageFromSender(currentProfile->ServerId)) {
      text += " " + FormatMessageSize(Localization::Localize("new_upper"));
    }
    inboxButton_others->SetText(text);
    inboxButton_others->SetActive(currentProfile && !isMe_);
  }
}

std::string UIProfileInbox::FormatMessageSize(const std::string& text) {
  return Str("<size=", MESSAGES_SIZE, ">(", text, ")</size>");
}

void UIProfileInbox::OnConversationClicked(int partner) {
  auto* profiles = ProfilesManager::PROFILES();
  // The profile may not be known, in which case Open returns and the inbox stays as it is.
  if (profiles) Open(profiles->KnownProfile(partner), true, 128);
}

void UIProfileInbox::OnOtherInboxClicked() { Open(currentProfile, false, 1); }

void UIProfileInbox::MeetPlayers() {
  if (profileWindow) profileWindow->Hide();
  CanvasWindowManager::Instance()->ShowCanvasMonolith<UIOnlinePlayersPopup>(128);
}

void UIProfileInbox::Open(const ProfileRef& partner, bool fromOwnInbox, int priority) {
  if (!partner) return;
  if (profileWindow) {
    // The flag is cleared before the window goes inactive, so whatever runs on its closing already
    // finds it false.
    profileWindow->returnToSender = false;
    profileWindow->SetActive(false);
  }
  UIProfileConversationPopup::Open(partner, fromOwnInbox, priority);
}
