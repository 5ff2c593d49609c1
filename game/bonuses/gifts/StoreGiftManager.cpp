#include "game/bonuses/gifts/StoreGiftManager.h"

#include "game/app/time/DateTimeCheat.h"
#include "game/bonuses/BonusResets.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/storage/KnobsModel.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(StoreGiftManager, Component)

FILL_SLOTS {
  BonusResets::All.Add([] { StoreGiftManager::Instance()->HardReset(); });
}

void StoreGiftManager::OnStart() {
  ResetSeconds = KnobsModel::GetStoreGiftResetSeconds();
  if (Decimal divisor = KnobsModel::GetStoreGiftDenominator(); divisor > 0) {
    BaseDenominator = divisor;
  }
  NextCollectTime = DateTime::Parse(Preferences::GetText(pref_key))
                        .value_or(DateTimeCheat::UtcNow() - TimeSpan::Days(1));
  loaded_ = true;
}

bool StoreGiftManager::IsInitialized() { return Instance() && Instance()->loaded_; }

TimeSpan StoreGiftManager::GetTimeSpanRemaining() {
  return IsInitialized() ? Instance()->NextCollectTime - DateTimeCheat::UtcNow() : TimeSpan();
}

Decimal StoreGiftManager::GetCollectAmount() const {
  return Game::base199CreditPackSize() / BaseDenominator;
}

void StoreGiftManager::HandleCollect() {
  SetNextCollectTime(DateTimeCheat::UtcNow() + TimeSpan::Seconds(ResetSeconds));
  Player::Instance().AddCredits(GetCollectAmount(), "Store Gift");
  Player::Instance().SoftSave();
}

void StoreGiftManager::HardReset() {
  SetNextCollectTime(DateTimeCheat::UtcNow() - TimeSpan::Days(1));
}

void StoreGiftManager::SetNextCollectTime(DateTime utc) {
  NextCollectTime = utc;
  Preferences::Set(pref_key, utc.ToText());
  Preferences::Save();
}
