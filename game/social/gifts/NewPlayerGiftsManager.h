#pragma once
// Every few days the player may welcome three new players with a gift, and is given as much
// themselves. The manager stands beside the social manager: it keeps the time, asks the server for
// the three, and pays.
#include "core/DateTime.h"
#include "game/app/bus/Notice.h"
#include "game/player/UnpaidPrize.h"
#include "game/social/graph/PlayerMember.h"
#include "runtime/scene/Component.h"

struct Notification;

class NewPlayerGiftsManager : public Component {
 public:
  static void Describe(ClassTable<NewPlayerGiftsManager>& t);
  static constexpr std::size_t MinNumberOfNewPlayers = 3;
  static constexpr UnpaidPrize kReward{"NewPlayerGiftsManager"};  // while the offer shows
  static constexpr Notice<> OnEnableNewPlayerGifts{"OnEnableNewPlayerGifts"};
  static constexpr Notice<> OnNewPlayerGiftsButtonClicked{"ResetRewardTimer"};
  static constexpr Notice<PlayerMembers> OnConfirmDonations{"DonateToMembers", "selectedMembers"};

  const PlayerMembers& PlayersToGift() const { return playersToGift; }
  void SetPlayersToGift(PlayerMembers players);
  DateTime LastGiftedTime();  // UTC: when the offer was last opened
  void SetLastGiftedTime(DateTime time);
  static double TotalSecondsToGift();
  bool TimerToRequestPeopleFinished();
  bool CanMemberGift();
  static Decimal RewardsWhenSelecting(std::size_t players);

  void OnCreated() override;

 private:
  void NotifyIfGiftingEnabled();
  void ResetRewardTimer();
  void OnProfileResponse(const Notification& notice);
  void DonateToMembers(const Notification& notice);

  PlayerMembers playersToGift;
};
