#include "game/bonuses/levels/PlayerLevelUpController.h"

#include <algorithm>
#include <utility>

#include "core/Text.h"
#include "game/ads/BonusVideoController.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/config/GameNames.h"
#include "game/bonuses/levels/LevelRewardLooks.h"
#include "game/bonuses/levels/PlayerLevelUpFrictionless.h"
#include "game/bonuses/levels/PlayerLevelUpPopup.h"
#include "game/bonuses/levels/SecretGift.h"
#include "game/bonuses/perks/BonusPerkAwardWindow.h"
#include "game/engine/controller/AtRest.h"
#include "game/lobby/bars/PlayerExperienceBar.h"
#include "game/net/JsonApiRequester.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerSlots.h"
#include "game/staff/CheatSlots.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/tracking/Events.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/ConnectionlessPopupManager.h"
#include "game/ui/windows/OtherWindowsManager.h"
#include "game/ui/windows/QConsts.h"
#include "game/vip/VipStatusBoost.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

static constexpr StoredCount kVideosWatched("lup_video_watched");

REGISTER_COMPONENT(PlayerLevelUpController, Component)
void PlayerLevelUpController::Describe(ClassTable<PlayerLevelUpController>& t) {
  using Self = PlayerLevelUpController;
  t.Field("guaranteeBestRewardAvailable", &Self::guaranteeBestRewardAvailable);
  t.Call(kDataReady, &Self::OnDataReady).Call("ValidateStars", &Self::ValidateStars);
}

FILL_SLOTS {
  using Levels = PlayerLevelUpEconomy;
  using Controller = PlayerLevelUpController;
  BonusSlots::GetFreeCoinAmountForLevel = &Levels::GetFreeCoinAmountForLevel;
  BonusSlots::GetSecretGiftAmountForLevel = &Levels::GetSecretGiftAmountForLevel;
  BonusSlots::GetNextSecretGiftLevel = [](int level) {
    return Levels::GetNextLevelOccurrence(level, LevelUpRewardType::SECRET_GIFT);
  };
  BonusSlots::HandleLevelUpRewards = [](int level) -> std::optional<LevelUpReward> {
    const auto reward = Controller::Instance()->HandleLevelUpRewards(level);
    return LevelUpReward{EnumName(reward.levelUpRewardType), reward.amount};
  };
  LevelBarSlots::StarPicture = &LevelRewardLooks::StarOfLevel;
  CheatSlots::guaranteeBestRewardAvailable = []() -> bool* {
    return Controller::IfMade() ? &Controller::IfMade()->guaranteeBestRewardAvailable : nullptr;
  };

  VideoSlots::Route& video = VideoSlots::Of(VideoAdType::doubleLevelUpCoinsReward);
  video.Completed = [] { Controller::Instance()->ShowLevelUpPopupAfterVideo(); };
  video.Interrupted = &PlayerLevelUpPopup::OnVideoFailed;
  video.NotAvailable = &PlayerLevelUpPopup::OnVideoFailed;
}

// --- the flow of this scene

void PlayerLevelUpController::OnCreated() {
  NotificationCenter::AddObserver(this, kDataReady);
  ReadKnobs();  // most scenes begin long after the data came
}

void PlayerLevelUpController::OnDataReady() {
  if (!std::exchange(hasInit, true)) ReadKnobs();
}

void PlayerLevelUpController::ReadKnobs() {
  const int version = KnobsModel::getGameplayKnobs().getInt("plsv");
  useStarJackpot =
      version == 2 ||
      (version != 1 && FeatureLocker::FeatureCanBeShown(FeatureNames::PLAYER_LEVEL_STAR_JACKPOT));
  const JsonDictionary offer = KnobsModel::GetDoubleLevelUpCoinsKnobs();
  if (offer.Contains("en")) doubleLevelUpCoinsReward.enabled = offer.getBool("en");
  if (offer.Contains("dl")) doubleLevelUpCoinsReward.dailyLimit = offer.getInt("dl");
}

bool PlayerLevelUpController::UseStarJackpot() { return Instance() && Instance()->useStarJackpot; }

bool PlayerLevelUpController::JackpotSliceFlowModified() {
  return KnobsModel::getGameplayKnobs().getBool("js_fm");
}

void PlayerLevelUpController::OnStart() {
  if (!AbstractWindowsManager::Instance()) return;
  const std::vector<int> pending = PendingRewards();
  const auto next =
      std::ranges::find_if(pending, [](int level) { return !putOff.contains(level); });
  if (next != pending.end()) HandleLevelUpRewards(*next);
  if (!Stars().rewardReady) SetRewardReady();  // he may have left as its wheel came to rest
  if (Stars().spinAvailable || Stars().rewardReady) {
    UpdateWedgeData();
    ConnectionlessPopupManager::EnableWindow("StarJackpotWheelWindow", QConsts::priority_star_spin,
                                             true);
  }
  CallEvery("ValidateStars", 0, 10);
}

// --- pending levels

static void StorePendingLevels(const std::vector<int>& levels) {
  const Json list = Json::List(levels.begin(), levels.end());
  Preferences::Set(PlayerLevelUpController::pendingRewardsPrefKey, list.Write());
  Preferences::Save();
}

std::vector<int> PlayerLevelUpController::PendingRewards() {
  const Json stored = Json::Parse(Preferences::GetText(pendingRewardsPrefKey));
  std::vector<int> levels;
  for (const Json& level : stored.Items()) {
    if (level.AsInt() > 0) levels.push_back(level.AsInt());
  }
  return levels;
}

// It stays as it was when the level was reached, though a boost has ended since.
static std::string PromiseKey(int level) { return Str("lup_reward_of_", level); }

static PlayerLevelUpController::Reward PromisedReward(int level) {
  PlayerLevelUpController::Reward reward = PlayerLevelUpEconomy::GetRewardForLevel(level);
  const Json promise = Json::Parse(Preferences::GetText(PromiseKey(level)));
  if (const auto kind = ParseEnum<LevelUpRewardType>(promise["kind"].AsText())) {
    reward.levelUpRewardType = *kind;
    reward.amount = promise["amount"].AsDecimal();
  }
  return reward;
}

bool PlayerLevelUpController::HandleCollectedReward(int level) {
  std::vector<int> pending = PendingRewards();
  if (std::erase(pending, level) == 0) return false;
  Preferences::Remove(PromiseKey(level));
  StorePendingLevels(pending);
  return true;
}

// --- showing

PlayerLevelUpController::Reward PlayerLevelUpController::HandleLevelUpRewards(int playerLevel) {
  Reward reward = PromisedReward(playerLevel);
  if (auto pending = PendingRewards(); std::ranges::count(pending, playerLevel) == 0) {
    pending.push_back(playerLevel);
    const Json promise =
        Json::MakeMap({{"kind", EnumName(reward.levelUpRewardType)}, {"amount", reward.amount}});
    Preferences::Set(PromiseKey(playerLevel), promise.Write());
    StorePendingLevels(pending);
  }

  // Where the scene has neither a slide-in nor windows, the reward waits for one that has.
  if (!useStarJackpot && reward.IsCoinsOrPoints()) {
    auto* slideIn = Scenes::Find<PlayerLevelUpFrictionless>(Inactive::Include);
    if (slideIn) slideIn->ShowReward(reward);
  } else if (AbstractWindowsManager::Instance()) {
    reward.isDoubleCoinsEligible =
        reward.Is(LevelUpRewardType::FREE_COINS) && IsDoubleCoinsOffered(playerLevel);
    if (reward.isDoubleCoinsEligible) reward.amount = reward.amount / 2;
    if (auto* popup = ConnectionlessPopupManager::GetWindow<PlayerLevelUpPopup>()) {
      popup->Setup(reward);
      Stop(showing_);
      auto show = [window = Ref<Object>(popup->Owner())] {
        auto* windows = AbstractWindowsManager::Instance();
        if (windows) windows->AddToQueue(window, QConsts::priority_level_up);
      };
      // A level is reached as the reels stop. Their win, and the spins that they won, come first.
      if (!popup->IsActive()) showing_ = Start(ShowBetweenSpins(show));
    }
  }
  return reward;
}

// --- twice the coins for a video

bool PlayerLevelUpController::IsDoubleCoinsOffered(int level) const {
  return CanopexGames::IsPlaying(CanopexGames::GameNames::Kellamount) && doubledLevel_ != level &&
         JsonApiRequester::Instance().Reachable() && doubleLevelUpCoinsReward.enabled &&
         kVideosWatched.Today() < doubleLevelUpCoinsReward.dailyLimit &&
         BonusVideoController::VideoReady();
}

void PlayerLevelUpController::HandleDoubleCoinsClicked(const Reward& reward) {
  BonusVideoController* videos = BonusVideoController::Instance();
  if (!videos) return PlayerLevelUpPopup::OnVideoFailed();
  levelInVideo_ = reward.level;
  videos->TryToPlayAd(VideoAdType::doubleLevelUpCoinsReward,
                      VideoAdEntryPoint::Rewarded_Ad_Level_Up_Button);
}

void PlayerLevelUpController::ShowLevelUpPopupAfterVideo() {
  kVideosWatched.SetToday(kVideosWatched.Today() + 1);
  doubledLevel_ = std::exchange(levelInVideo_, 0);
  if (std::ranges::count(PendingRewards(), doubledLevel_) > 0) HandleLevelUpRewards(doubledLevel_);
}

// --- collecting

void PlayerLevelUpController::HandleCollectClicked(const Reward& reward) {
  if (std::ranges::count(PendingRewards(), reward.level) == 0) return;
  if (useStarJackpot) {
    AddStarAndSave(reward.level);
    if (!JackpotSliceFlowModified()) {
      ConnectionlessPopupManager::EnableWindow("NewStarJackpotSlicePopup",
                                               QConsts::priority_new_star, true);
    }
  }
  Grant(reward);
}

void PlayerLevelUpController::Grant(const Reward& reward) {
  using Popups = ConnectionlessPopupManager;
  constexpr int kBoostMinutes = 1440, kLater = OtherWindowsManager::DefaultPriorityIndex;
  Player& player = Player::Instance();
  switch (reward.levelUpRewardType) {
    // These two end the reward themselves, when the player has it.
    case LevelUpRewardType::SECRET_GIFT:
      if (auto* gift = Popups::EnableWindow<SecretGiftAnimation>(kLater, true)) {
        gift->UpdateSecretGift(reward.amount, reward.level);
      }
      return Economy::SecretGiftCollected();
    case LevelUpRewardType::FREE_PERK:
      return BonusPerkAwardWindow::Offer(reward.level);

    case LevelUpRewardType::FREE_COINS:
      GrantCoins(reward);
      player.SoftSave();
      break;
    case LevelUpRewardType::FREE_VIP_POINTS:
      player.SetVipPoints(player.vipPoints() + reward.amount.ToInt());
      player.SaveState(true);
      break;
    case LevelUpRewardType::STATUS_BOOST:
      TimedSalesHandler::GrantSale(SaleType::TimedSale13_VipStatusBoost, kBoostMinutes, 0);
      if (auto* boost =
              Popups::EnableWindow<VipStatusBoostWindow>(QConsts::priority_level_up, true)) {
        boost->SetPotentialClickPurchasePoint(TrackerPurchasePoints::VIP_Status_Boost_LevelUp);
      }
      break;
    case LevelUpRewardType::STAR_JACKPOT_SPIN:
      SetSpinAvailable();
      Popups::EnableWindow("StarJackpotWheelWindow", QConsts::priority_star_spin, true);
      break;
  }
  HandleCollectedReward(reward.level);
  if (reward.IsCoinsOrPoints() && !LevelupFrictionless::IsWheelWinPending()) {
    NotificationCenter::PostNotification(this, kUpdatePlayerStats);
  }
}

void PlayerLevelUpController::GrantCoins(const Reward& reward) const {
  Player& player = Player::Instance();
  if (doubledLevel_ != reward.level) return player.AddCredits(reward.amount, Events::LEVELUP);
  const Decimal half = reward.amount / 2;
  player.AddCredits(reward.amount, "Rewarded Ad Level Up",
                    Json::MakeMap({{"Base Reward", half}, {"Rewarded Ad Level Up Bonus", half}}));
}
