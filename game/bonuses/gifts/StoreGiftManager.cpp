#include "game/bonuses/gifts/StoreGiftManager.h"

#include <algorithm>

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/BonusResets.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/windows/OutOfCreditsMessage.h"
#include "runtime/scene/Describe.h"

static constexpr StoredMoment kNextStoreGift("strgft_lstcllct");  // in spite of its name

REGISTER_COMPONENT(StoreGiftManager, Component)
void StoreGiftManager::Describe(ClassTable<StoreGiftManager>& t) {
  t.Call(kDataReady, &StoreGiftManager::ReadKnobs);
}

FILL_SLOTS {
  BonusResets::All.Add([] { StoreGiftManager::Instance()->HardReset(); });
  OutOfCreditsMessage::StoreGiftNews = []() -> std::string {
    if (!StoreGiftManager::IsInitialized()) return "";
    if (StoreGiftManager::ReadyToCollect()) return Localization::Localize("store_gift_waits");
    const int minutes =
        static_cast<int>(StoreGiftManager::GetTimeSpanRemaining().TotalSeconds()) / 60 + 1;
    return Format(Localization::Localize("store_gift_soon"), {minutes});
  };
}

// Again when the server has answered: a new player's first gift is not to be a smaller one.
void StoreGiftManager::ReadKnobs() {
  ResetSeconds = KnobsModel::GetStoreGiftResetSeconds();
  if (Decimal divisor = KnobsModel::GetStoreGiftDenominator(); divisor > 0) {
    BaseDenominator = divisor;
  }
}

void StoreGiftManager::OnStart() {
  ReadKnobs();
  NotificationCenter::AddObserver(this, kDataReady);
  loaded_ = true;
}

bool StoreGiftManager::IsInitialized() { return Instance() && Instance()->loaded_; }

TimeSpan StoreGiftManager::GetTimeSpanRemaining() {
  if (!IsInitialized()) return {};
  return kNextStoreGift.Get(TimeSpan::Seconds(Instance()->ResetSeconds)) - GameClock::UtcNow();
}

// It may grow as the server answers, but isn't less than the store has shown.
Decimal StoreGiftManager::GetCollectAmount() {
  return amount_ = std::max(amount_, Game::base199CreditPackSize() / BaseDenominator);
}

void StoreGiftManager::HandleCollect() {
  kNextStoreGift.Set(GameClock::UtcNow() + TimeSpan::Seconds(ResetSeconds));
  Player::Instance().AddCredits(GetCollectAmount(), "Store Gift");
  amount_ = 0;
  Player::Instance().SoftSave();
}

void StoreGiftManager::HardReset() { kNextStoreGift.Set({}); }
