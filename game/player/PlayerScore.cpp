/*
 * Changes the player's credits and experience and tells the rest of the game about it. Credits go
 * to Player at once, while displays follow by notification, sometimes after a delay. Collected
 * bonuses also fill a store of rested experience, which AddExp spends to enlarge later gains.
 * AddExp merely marks that a level may be complete; CheckForLevelUp does the step, and
 * addRewardsToPlayer pays its credits separately. The last methods reset progress and purchases.
 */
#include "game/player/PlayerScore.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/time/AsyncExecution.h"
#include "game/phone/SpecialsManager.h"
#include "game/player/AchievementsManager.h"
#include "game/player/CurrencyMode.h"
#include "game/player/Economy.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "runtime/scene/Describe.h"

namespace {

void TellBalance() {
  TrackerManager::superProperty(Events::CURRENT_CREDITS, Player::Instance().credits().ToText());
}

// Worked out anew on each call. CheckForLevelUp tracks this amount and addRewardsToPlayer pays it,
// so a special that starts or ends between the two makes them differ.
Decimal LevelCredits() {
  return Economy::levelCreditBonus() *
         (SpecialsManager::IsActive(SpecialsManager::double_levelup_reward) ? 2 : 1);
}

}  // namespace

REGISTER_COMPONENT(PlayerScore, Component)
void PlayerScore::Describe(ClassTable<PlayerScore>& t) {
  t.Call(kCollectBonus, &PlayerScore::OnCollectBonus)
      .Call(kCollectMegaBonus, &PlayerScore::OnCollectMegaBonus)
      .Call(kStoreClose, &PlayerScore::UpdateCreditsByEvent)
      .Call(kFirstCoinHasReachedDestination, &PlayerScore::UpdateCreditsByEvent);
}

void PlayerScore::InitSceneSingleton() {
  // The component outlives scene changes, so its subscriptions do too. A notice handled here needs
  // an entry in Describe as well as in this list.
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(
      this, {kCollectBonus, kCollectMegaBonus, kStoreClose, kFirstCoinHasReachedDestination});
}

// --- credits

void PlayerScore::AddCredits(const Decimal& amount, float updateDelay, bool tournamentMode,
                             bool postNotification, const std::string& sourceOfCredits) {
  // Tournament winnings go to the tournament score; the real balance, the displays and the
  // tracking are left alone.
  if (tournamentMode) {
    Game::tournamentPlayer().score += amount;
    return;
  }
  Player& player = Player::Instance();
  // Has to be read before the credits are added: it holds the balance from before the reward.
  displayCredits = player.credits();
  player.AddCredits(amount, sourceOfCredits);
  GoalSlots::CreditBalance(player.credits());
  // Captures the flag alone and not the component, so a delayed run does not depend on it. The
  // balance is reported even when no display notice is wanted, and as it stands at that later
  // moment.
  auto show = [postNotification] {
    if (postNotification) UpdateCreditsDisplays();
    TellBalance();
  };
  if (updateDelay > 0)
    AsyncExecution::Async(show, updateDelay);
  else
    show();
}

void PlayerScore::RemoveCredits(const Decimal& amount) {
  // Left untracked as a source of credits because the spending is tracked by its own event below.
  Player::Instance().AddCredits(-amount, Events::DO_NOT_TRACK);
  UpdateCreditsDisplays();
  TrackerManager::track(Events::CREDITS_VALUE, Json::MakeMap({{"Consumable Used", "Credits"},
                                                              {"Count", amount.ToText()}}));
  TellBalance();
}

void PlayerScore::SetCredits(const Decimal& amount) {
  Player::Instance().SetCredits(amount);
  UpdateCreditsDisplays();
}

void PlayerScore::UpdateCreditsDisplays() {
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerStats);
}

Decimal PlayerScore::addRewardsToPlayer() {
  Decimal amount = LevelCredits();
  Player::Instance().AddCredits(amount, Events::LEVELUP);
  UpdateCreditsDisplays();
  return amount;
}

void PlayerScore::OnCollectBonus(const Notification& notice) {
  CollectBonus(notice.Get(kCollectBonus, Economy::periodicCreditBonus), false);
}
void PlayerScore::OnCollectMegaBonus(const Notification& notice) {
  CollectBonus(notice.Get(kCollectMegaBonus), true);
}
void PlayerScore::CollectBonus(const Decimal& amount, bool postNotification) {
  AddCredits(amount, 0.6f, false, postNotification, Events::DO_NOT_TRACK);
  // The bonus counts a second time as rested experience: after a bonus of 5000, ApplyRest doubles
  // gains until 5000 of them have been matched.
  restedExp += amount;
}

Decimal PlayerScore::GetBetFromPercentage(const Decimal& percent, const Decimal& minCreds,
                                          const Decimal& maxCreds) {
  // The minimum is applied last, so it wins over both the balance and the maximum.
  Decimal balance = std::max(std::min(Player::Instance().credits(), maxCreds), minCreds);
  Decimal bet = balance * percent / EngineSlots::betBaseMult();
  // Rounds down to two leading digits: for a bet of 12,345 the unit grows to 1000, 12.345 is cut
  // to 12, and the result is 12,000. Bets under 100 just lose their fraction, and those under 1
  // become 0.
  Decimal unit = 1;
  while (bet / unit >= 100) unit *= 10;
  return (bet / unit).Truncate() * unit;
}

// --- experience

Signal<PlayerScore::ExperienceChange>& PlayerScore::ExperienceChanged() {
  static Signal<ExperienceChange> signal;
  return signal;
}

double PlayerScore::ExperiencePercent() {
  // Guards the division. The clamp below is needed because experience may exceed the goal until
  // CheckForLevelUp has run.
  if (Economy::xpNeeded.Sign() <= 0) return 0;
  return std::clamp((Player::Instance().experience() / Economy::xpNeeded).ToDouble(), 0.0, 1.0);
}

void PlayerScore::AddExp(const Decimal& amount) {
  // The throttle limits the base amount only; rest and multipliers come on top and stack. With a
  // cap of 200 and enough rest, 500 becomes 200, then 400, and 2400 with double and triple both
  // active.
  Decimal gain = ApplyRest(std::min(amount, Economy::xpNeeded * Economy::xpThrottle));
  if (SpecialsManager::IsActive(SpecialsManager::double_xp)) gain *= 2;
  if (SpecialsManager::IsActive(SpecialsManager::triple_xp)) gain *= 3;
  if (Game::double_xp_spins > 0) {
    gain *= 2;
    // A boosted spin is used up by the call even if a force flag below replaces the gain.
    --Game::double_xp_spins;
  }
  if (SaleSlots::IsDoubleXPSaleActive()) gain *= 2;
  // Two such gains complete a level: with 1000 needed, 501 twice makes 1002. forceNoExp is tested
  // afterwards and so wins when both are set.
  if (forceFastExp) gain = Economy::xpNeeded / 2 + 1;
  if (forceNoExp) gain = 0;

  Player& player = Player::Instance();
  player.SetExperience(player.experience() + gain);
  LastAddedXp = gain;
  if (player.experience() >= Economy::xpNeeded) checkForLevelUp_ = true;
  ExperienceChanged().Emit({0.8f, false});
}

Decimal PlayerScore::ApplyRest(const Decimal& amount) {
  if (Economy::rubySymbolsPerSpinPercent >= 1) restedExp = 0;
  // Rest matches the gain as far as it lasts: with 100 left, a gain of 300 becomes 400 and the
  // store is empty.
  Decimal rested = std::min(amount, restedExp);
  if (rested <= 0) return amount;
  restedExp -= rested;
  return amount + rested;
}

void PlayerScore::CheckForLevelUp() {
  checkForLevelUp_ = false;
  Player& player = Player::Instance();
  // Taken before Economy::setLevel, because xpNeeded must still be that of the level being
  // completed.
  Decimal surplus = player.experience() - Economy::xpNeeded;
  if (surplus < 0) return;

  player.SetLevel(player.level() + 1);
  EngineSlots::WaitForLevelUp();
  std::optional<LevelUpReward> reward = BonusSlots::HandleLevelUpRewards(player.level());
  // Moves xpNeeded on to the new level, which the cap below relies on: a surplus of 1600 with 1500
  // needed next is cut to 1499.
  Economy::setLevel(player.level(), false);
  // What is left over carries on, but never completes a second level at once.
  player.SetExperience(std::min(surplus, Economy::xpNeeded - 1));
  player.SaveState(true);

  if (player.level() >= 7)
    AchievementsManager::UnlockAchievement(AchievementsManager::SLOTS_REACH_LEVEL_7());
  TrackLevelUp(LevelCredits(), reward);
  GoalSlots::LeveledUp(player.level());
  NotificationCenter::PostNotification(nullptr, kLevelUp);
  ScreenSlots::ShowSaveProgressAdvice();
  if (!Game::tournamentMode && !Game::wasPlayingTournamentMode) {
    MachineSlots::ShowNewlyUnlocked(player.level());
  }
  if (Economy::incMaxBet) {
    ScreenSlots::UpdateBetPopupChoices();
    SetNewBetAvailable();
  }
  ExperienceChanged().Emit({0, true});
}

void PlayerScore::ShowNewBet(bool available) {
  NewBetIsAvailable = available;
  if (newBetShine) newBetShine->SetActive(available);
}

void PlayerScore::TrackLevelUp(const Decimal& credits, const std::optional<LevelUpReward>& reward) {
  int level = Player::Instance().level();
  std::string text = Str(level);
  TrackerManager::track(Events::CURRENT_LEVEL, "Level", text);
  TrackerManager::superProperty(Events::CURRENT_LEVEL, text);
  TrackerManager::peopleProperty(Events::CURRENT_LEVEL, text);
  // Level 2 is the first one reached by levelling up, so it marks the end of the introduction.
  if (level == 2) TrackerManager::track(Events::FTUX_COMPLETED, "Count", "1");
  TrackerManager::track(Events::LEVELUP_CREDITS, "Amount", credits.ToText());
  Json levelUp = Json::MakeMap({{"Current Level", level}});
  if (reward) {
    levelUp.Set("award", reward->type);
    levelUp.Set("amount", reward->amount);
  }
  TrackerManager::track(Events::LEVEL_UP, levelUp);
  // Sent for each level up to 29, then for every tenth: 30 and 40, but not 35.
  if (level <= 29 || level % 10 == 0) TrackerManager::track(Events::LEVEL_REACHED + text);
}

// --- for the staff

void PlayerScore::ResetToDefaultLevel() {
  Player& player = Player::Instance();
  player.SetLevel(1);
  // Follows the level as in CheckForLevelUp, so that the economy matches level 1 before the perk
  // and the starting credits are read.
  Economy::setLevel(1, false);
  BonusSlots::RefreshBonusPerk();
  player.SetCredits(Economy::initialCredits);
  player.SetExperience(0);
  player.total_purchased = 0;
  for (const char* stat : {"forcedScatter", "forcedMinigame", "forcedStairway", "forcedBigwin"}) {
    player.playerStats.erase(stat);
  }
  CurrencyMode::resetData();
  GoalSlots::ResetTheHousePrize();
  // One save after all the resets, and before the displays and experience listeners are told.
  player.SaveState(true);
  UpdateCreditsDisplays();
  ExperienceChanged().Emit({0, true});
}

void PlayerScore::ResetPurchaseStatus() {
  Player& player = Player::Instance();
  // A single space is the blank value here, not an empty string.
  player.max_item_purchased = " ";
  player.total_purchased = 0;
  player.no_ads = 0;
  player.SaveState(true);
}
