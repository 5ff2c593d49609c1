/*
 * Times and pays the store gift. The stored moment says when the next gift is due, and the knobs,
 * read at the start and again on kDataReady, give the wait and the divisor that turns a credit
 * pack into the gift. Collecting moves the moment on, adds the credits and saves.
 */
#include "game/bonuses/gifts/StoreGiftManager.h"

#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/data/Localization.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/BonusResets.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/storage/DaysAndMoments.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/windows/OutOfCreditsMessage.h"
#include "runtime/scene/Describe.h"

static constexpr StoredMoment kNextStoreGift("strgft_lstcllct");  // in spite of its name
static const ShownPrize kStoreGift{"Store Gift"};

REGISTER_COMPONENT(StoreGiftManager, Component)
void StoreGiftManager::Describe(ClassTable<StoreGiftManager>& t) {
  t.Call(kDataReady, &StoreGiftManager::ReadKnobs);
}

FILL_SLOTS {
  BonusResets::All.Add([] { StoreGiftManager::Instance()->HardReset(); });
  OutOfCreditsMessage::StoreGiftNews = []() -> std::string {
    if (!StoreGiftManager::IsInitialized()) return "";
    if (StoreGiftManager::ReadyToCollect()) return Localization::Localize("store_gift_waits");
    // Rounded down and one added, so a last part of a minute still counts: 59 seconds give 1, 150
    // give 3.
    const int minutes =
        static_cast<int>(StoreGiftManager::GetTimeSpanRemaining().TotalSeconds()) / 60 + 1;
    return Format(Localization::Localize("store_gift_soon"), {minutes});
  };
}

// Again when the server has answered: a new player's first gift is not to be a smaller one.
void StoreGiftManager::ReadKnobs() {
  ResetSeconds = KnobsModel::GetStoreGiftResetSeconds();
  // GetCollectAmount divides by this, so a zero or negative knob leaves the former value.
  if (Decimal divisor = KnobsModel::GetStoreGiftDenominator(); divisor > 0) {
    BaseDenominator = divisor;
  }
}

void StoreGiftManager::OnStart() {
  ReadKnobs();
  NotificationCenter::AddObserver(this, kDataReady);
  // Set after the first reading, so IsInitialized means that the knobs have been read.
  loaded_ = true;
}

bool StoreGiftManager::IsInitialized() { return Instance() && Instance()->loaded_; }

TimeSpan StoreGiftManager::GetTimeSpanRemaining() {
  if (!IsInitialized()) return {};
  return kNextStoreGift.Get(TimeSpan::Seconds(Instance()->ResetSeconds)) - GameClock::UtcNow();
}

Decimal StoreGiftManager::GetCollectAmount() const {
  return kStoreGift.Show(Game::base199CreditPackSize() / BaseDenominator);
}

// Does not ask whether the gift is ready; the caller has to.
void StoreGiftManager::HandleCollect() {
  kNextStoreGift.Set(GameClock::UtcNow() + TimeSpan::Seconds(ResetSeconds));
  Player::Instance().AddCredits(GetCollectAmount(), "Store Gift");
  // Follows GetCollectAmount, which reads the amount through this same prize.
  kStoreGift.Take();
  Player::Instance().SoftSave();
}

void StoreGiftManager::HardReset() { kNextStoreGift.Set({}); }
