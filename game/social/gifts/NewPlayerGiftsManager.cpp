#include "game/social/gifts/NewPlayerGiftsManager.h"

#include <limits>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SocialNotices.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/player/PlayerScore.h"
#include "game/purchases/PackagesManager.h"
#include "game/social/graph/SocialManager.h"
#include "game/staff/StaffPage.h"
#include "game/storage/DaysAndMoments.h"
#include "game/tracking/Events.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(NewPlayerGiftsManager, Component)

static constexpr StoredMoment kLastGifts("last_gifted_time");

void NewPlayerGiftsManager::Describe(ClassTable<NewPlayerGiftsManager>& t) {
  using Self = NewPlayerGiftsManager;
  t.Call(kProfileResponse, &Self::OnProfileResponse);
  t.Call(OnNewPlayerGiftsButtonClicked, &Self::ResetRewardTimer);
  t.Call(OnConfirmDonations, &Self::DonateToMembers);
}

void NewPlayerGiftsManager::OnCreated() {
  NotificationCenter::AddObserver(
      this, {kProfileResponse, OnNewPlayerGiftsButtonClicked, OnConfirmDonations});
}

// --- the time

// The first reading starts the clock, so that nobody is offered gifts on the first day.
DateTime NewPlayerGiftsManager::LastGiftedTime() {
  if (kLastGifts.Get() == DateTime()) ResetRewardTimer();
  return kLastGifts.Get();
}

void NewPlayerGiftsManager::SetLastGiftedTime(DateTime time) {
  kLastGifts.Set(time);
  NotifyIfGiftingEnabled();
}

void NewPlayerGiftsManager::ResetRewardTimer() { SetLastGiftedTime(GameClock::UtcNow()); }

double NewPlayerGiftsManager::TotalSecondsToGift() {
  const Json& config = Resources::ReadJson("social/new_player_gifts.json");
  if (!config.IsMap()) {
    Log::Error("Accessing TotalSecondsToGift before config initialized.");
    return std::numeric_limits<double>::max();
  }
  return config["daysToGift"].AsInt(4) * 86400.0 + config["hoursToGift"].AsInt() * 3600.0 +
         config["minutesToGift"].AsInt() * 60.0;
}

bool NewPlayerGiftsManager::TimerToRequestPeopleFinished() {
  return FD::IsAvailable("SocialManager") &&
         (GameClock::UtcNow() - LastGiftedTime()).TotalSeconds() >= TotalSecondsToGift();
}

// --- the offer

void NewPlayerGiftsManager::OnProfileResponse(const Notification& notice) {
  if (!notice.data.Get<bool>("success") || !TimerToRequestPeopleFinished()) return;
  SocialManager::Instance()->NewSocialRequest(SocialAction::GET, SocialObject::new_player_gifts,
                                              PlayerMember::kMe);
}

void NewPlayerGiftsManager::SetPlayersToGift(PlayerMembers players) {
  playersToGift = std::move(players);
  NotifyIfGiftingEnabled();
}

bool NewPlayerGiftsManager::CanMemberGift() {
  return playersToGift.size() == MinNumberOfNewPlayers && TimerToRequestPeopleFinished();
}

void NewPlayerGiftsManager::NotifyIfGiftingEnabled() {
  if (CanMemberGift()) NotificationCenter::PostNotification(this, OnEnableNewPlayerGifts);
}

// --- the gifts

Decimal NewPlayerGiftsManager::RewardsWhenSelecting(std::size_t players) {
  return PackagesManager::GetCreditsAmountByIndex(PackagesManager::CREDITS, 0) *
         Decimal(static_cast<int>(players)) / 20;
}

// Once for each offer, however often the button is tapped.
void NewPlayerGiftsManager::DonateToMembers(const Notification& notice) {
  const auto* selected = std::any_cast<PlayerMembers>(notice.data.Find("selectedMembers"));
  if (!selected || selected->empty() || playersToGift.empty()) return;
  const PlayerMembers members = *selected;
  playersToGift.clear();
  PlayerScore::AddCredits(kReward.Take(), 0.3f, false, true, Events::DO_NOT_TRACK);
  Player::Instance().Save();
  for (const auto& member : members) {
    SocialManager::Instance()->SendDonation(member->MemberId(), RewardsWhenSelecting(1),
                                            "new_gift");
  }
}

static const StaffOptions newPlayerGiftsOptions("DebugOptions_Player", [](StaffPage& page) {
  page.Category("New Player Gift");
  page.Value("Next Gift Time", [] {
    auto* gifts = SocialManager::Instance()->Get<NewPlayerGiftsManager>();
    if (!gifts) return std::string();
    const TimeSpan left = TimeSpan::Seconds(NewPlayerGiftsManager::TotalSecondsToGift()) -
                          (GameClock::UtcNow() - gifts->LastGiftedTime());
    return Str(left.Days(), "d ", left.Hours(), "h ", left.Minutes(), "m ", left.Seconds(), "s");
  });
});
