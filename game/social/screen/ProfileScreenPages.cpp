#include "game/social/screen/ProfileScreenPages.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/app/data/Localization.h"
#include "game/leagues/screens/frame/LeaguesUITabManager.h"
#include "game/player/VipHandler.h"
#include "game/social/Censor.h"
#include "game/social/gifts/VipGiftViews.h"
#include "game/social/graph/SocialManager.h"
#include "game/social/people/PlayerStanding.h"
#include "game/social/people/UIOnlinePlayersPopup.h"
#include "game/social/screen/UIPlayerProfileHandler.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "game/ui/text/MetricSystem.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/vip/VIPBarDisplay.h"
#include "game/vip/VipTierDisplays.h"
#include "runtime/scene/Describe.h"
#include "runtime/widgets/Button.h"
#include "runtime/widgets/Label.h"
#include "runtime/widgets/ListView.h"
#include "runtime/widgets/ScrollView.h"
#include "runtime/widgets/TextInput.h"

REGISTER_COMPONENT(ProfileScreenPages, Component)
REGISTER_COMPONENT(ProfileScreenRow, Component)

void ProfileScreenPages::Describe(ClassTable<ProfileScreenPages>& t) {
  using P = ProfileScreenPages;
  t.Field("tabManager", &P::tabManager).Field("figuresPage", &P::figuresPage);
  t.Field("listPage", &P::listPage).Field("wallPage", &P::wallPage);
  t.Field("peoplePage", &P::peoplePage);
  t.Field("posts", &P::posts).Field("people", &P::people);
  t.Field("nobody", &P::nobody).Field("nobodyText", &P::nobodyText);
  t.Field("meetButton", &P::meetButton).Call("MeetPlayers", &P::MeetPlayers);
  t.Field("postInput", &P::postInput).Field("postButton", &P::postButton);
  t.Field("levelText", &P::levelText);
  t.Field("bestBalanceText", &P::bestBalanceText).Field("biggestWinText", &P::biggestWinText);
  t.Field("monthlyText", &P::monthlyText).Field("lifetimeText", &P::lifetimeText);
  t.Field("clubText", &P::clubText).Field("vipBar", &P::vipBar);
  t.Field("vipGift", &P::vipGift);
  t.Field("othersVip", &P::othersVip).Field("othersTier", &P::othersTier);
  t.Call(UIPlayerProfileHandler::OnPlayerProfileUpdate, &P::Redraw);
  t.Call(kWallPostResponse, &P::OnWallPostResponse).Call("Post", &P::Post);
}

void ProfileScreenPages::OnCreated() {
  NotificationCenter::AddObserver(this, UIPlayerProfileHandler::OnPlayerProfileUpdate);
  NotificationCenter::AddObserver(this, kWallPostResponse);
  postInput->hint = Localization::Localize("inbox_write");
  tabManager->OnTabEnabled.Add(this, [this](int tab) {
    UIPlayerProfileHandler::Instance()->OnTabSelected(tab);
    for (ListView* list : {posts.Get(), people.Get()}) list->Get<ScrollView>()->Jump(0);
    Redraw();
  });
}

void ProfileScreenPages::OnDisabled() {
  if (SocialManager* social = SocialManager::IfMade()) social->stats().SaveLocalStats();
}

void ProfileScreenPages::Open(ProfileTab tab) {
  profile_.reset();
  postInput->SetText("");
  tabManager->EnableTab(static_cast<int>(tab));
}

void ProfileScreenPages::Redraw() {
  const auto* screen = UIPlayerProfileHandler::Instance();
  profile_ = screen ? screen->currentProfile : nullptr;
  const auto tab = static_cast<ProfileTab>(std::max(tabManager->ChosenTab(), 0));
  figuresPage->SetActive(tab == ProfileTab::Profile);
  listPage->SetActive(tab != ProfileTab::Profile);
  wallPage->SetActive(tab == ProfileTab::WallPost);
  peoplePage->SetActive(tab != ProfileTab::WallPost);
  if (!profile_) {
    for (ListView* list : {posts.Get(), people.Get()}) list->Show(0, {});
    return;
  }
  tab == ProfileTab::Profile ? ShowFigures() : ShowList(tab);
}

void ProfileScreenPages::ShowFigures() {
  auto write = [](Label* label, const Decimal& figure) {
    label->SetText(MetricSystem::Abbreviate(figure, 3, true, true, 1000, true));
  };
  const int vip = VipHandler::GetActualVIPLevel(profile_->vipPoints);
  othersVip->SetText(VipLevelEasyFontDisplay::Text(vip));
  othersTier->UpdateSprite(VipTiers::GetTierNameFromVipLevel(vip));
  othersTier->Owner()->SetActive(!profile_->me);
  vipBar->Owner()->SetActive(profile_->me);
  vipBar->InstantRefresh();
  levelText->SetText(Str(profile_->level));
  write(bestBalanceText, profile_->bestBalance);
  write(biggestWinText, profile_->biggestWin);
  write(monthlyText, profile_->monthlyDonationReceivedByPlayer);
  write(lifetimeText, profile_->lifetimeDonationReceivedByPlayer);
  clubText->SetText(profile_->ClubName.empty() ? PlainText("-") : profile_->ClubName);
  // The latest that a purchase sent to friends; the one before follows when it is put away.
  const std::vector<VipFriendGift> sent = VipGifts::VipGiftsHistory();
  vipGift->SetActive(profile_->me && !sent.empty());
  if (vipGift->Owner()->IsOn()) vipGift->SetGift(sent.back());
}

// --- the lists

static PlayerMembers MembersOfTab(const PlayerProfile& profile, ProfileTab tab) {
  switch (tab) {
    case ProfileTab::WallPost:
      return {profile.wallPosts.begin(), profile.wallPosts.end()};
    case ProfileTab::Donors: {
      auto donors = profile.lifetimeDonors;  // the most generous first
      std::ranges::stable_sort(donors, std::greater(), [](const auto& d) { return d->donation; });
      return {donors.begin(), donors.end()};
    }
    case ProfileTab::Friends:
      return profile.friends();
    case ProfileTab::Followers:
      return profile.followers();
    case ProfileTab::Following:
      return profile.following();
    case ProfileTab::Profile:
      break;
  }
  return {};
}

void ProfileScreenPages::ShowList(ProfileTab tab) {
  listed_ = MembersOfTab(*profile_, tab);
  nobodyText->SetText(Localization::Localize("profile_none_" + EnumName(tab)));
  nobody->SetActive(listed_.empty());
  meetButton->SetActive(profile_->me && tab != ProfileTab::WallPost);
  ListView* list = tab == ProfileTab::WallPost ? posts.Get() : people.Get();
  list->Show(static_cast<int>(listed_.size()), [this](Object* row, int index) {
    if (profile_) row->Get<ProfileScreenRow>()->Show(listed_[index], *profile_);
  });
  if (profile_->me) MarkAsSeen(tab);
}

void ProfileScreenPages::MeetPlayers() {
  UIPlayerProfileHandler::Instance()->ClosePlayerProfile();
  CanvasWindowManager::Instance()->ShowCanvasMonolith<UIOnlinePlayersPopup>(128);
}

// They keep their mark until the next answer.
void ProfileScreenPages::MarkAsSeen(ProfileTab tab) {
  ProfileStats& stats = SocialManager::Instance()->stats();
  if (tab == ProfileTab::WallPost) {
    for (const auto& post : profile_->wallPosts) {
      stats.MarkAsSeen(PlayerMemberType::WALLPOSTS, Str(post->timestamp));
    }
  }
  const auto type = tab == ProfileTab::Friends     ? PlayerMemberType::FRIENDS
                    : tab == ProfileTab::Followers ? PlayerMemberType::FOLLOWERS
                                                   : PlayerMemberType::NONE;
  if (type == PlayerMemberType::NONE) return;
  for (const auto& member : listed_) stats.MarkAsSeen(type, member->MemberId());
}

// --- writing on the wall

void ProfileScreenPages::Post() {
  const std::string message = Censor::CensorText(std::string(Trim(postInput->Text())));
  if (!profile_ || message.empty()) return;
  postButton->SetUsable(false);
  const std::string wall = profile_->MemberId();
  UIPlayerProfileHandler::TrackWallPost(wall, "Profile");
  SocialManager::Instance()->WallPost(wall, message);
}

// Also of a post that was deleted. What wasn't taken stays in the line, to try again.
void ProfileScreenPages::OnWallPostResponse(const Notification& notice) {
  const bool wasPost = notice.data.Get<SocialRequest>("request").action == SocialAction::UPDATE;
  postButton->SetUsable(true);
  if (wasPost && notice.data.Get<bool>("success")) postInput->SetText("");
  UIPlayerProfileHandler::Instance()->Reload();
}

// --- a row

void ProfileScreenRow::Describe(ClassTable<ProfileScreenRow>& t) {
  using R = ProfileScreenRow;
  t.Field("avatarSlot", &R::avatarSlot).Field("nameText", &R::nameText);
  t.Field("wordsText", &R::wordsText).Field("valueText", &R::valueText);
  t.Field("collectVipGift", &R::collectVipGift).Field("standing", &R::standing);
  t.Field("newMark", &R::newMark).Field("deleteButton", &R::deleteButton);
  t.Call("OpenProfile", &R::OpenProfile).Call("DeletePost", &R::DeletePost);
}

void ProfileScreenRow::Show(const std::shared_ptr<PlayerMember>& member,
                            const PlayerProfile& shownBy) {
  member_ = member;
  wall_ = shownBy.MemberId();
  avatarSlot->Setup(member->Look());
  nameText->SetText(member->name);
  newMark->SetActive(shownBy.me && member->isNew && !member->me);
  if (const auto* post = dynamic_cast<const WallPost*>(member.get())) {
    deleteButton->SetActive(shownBy.me || member->me);
    wordsText->SetText(post->message);
    valueText->SetText(SystemClock::ToLocal(post->Posted()).ToText("MMM d, HH:mm"));
    return;
  }
  const auto* donor = dynamic_cast<const Donor*>(member.get());
  standing->Show(*member, donor ? Format(Localization::Localize("people_donated"),
                                         {FormatNumber(donor->donation, "#,##0")})
                                : "");
  collectVipGift->SetPlayer(shownBy.me && !donor ? member : nullptr);
  standing->vipTier->SetActive(!collectVipGift->Owner()->IsOn());  // the gift takes its place
  collectVipGift->VipPointsClaimedCallback = [] { UIPlayerProfileHandler::Instance()->Reload(); };
}

void ProfileScreenRow::OpenProfile() { UIPlayerProfileHandler::ShowPlayerProfile(*member_); }

void ProfileScreenRow::DeletePost() {
  if (const auto* post = dynamic_cast<const WallPost*>(member_.get())) {
    SocialManager::Instance()->DeleteWallPost(wall_, post->timestamp);
    UIPlayerProfileHandler::Instance()->Reload();  // without it, at once
  }
}
