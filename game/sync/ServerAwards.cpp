#include "game/sync/ServerAwards.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/time/GameClock.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/PlayerRewards.h"
#include "game/sync/ServerCommands.h"
#include "game/sync/ServerRecord.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"

namespace {

constexpr const char* kKey = "awards_available";

void Save(const std::vector<Award>& awards) {
  Json list = Json::MakeList();
  for (const Award& award : awards) {
    list.Add(
        Json::MakeMap({{"id", award.id}, {"amount", award.amount.ToText()}, {"kind", award.kind}}));
  }
  Preferences::Set(kKey, list.Write());
  Preferences::Save();
}

std::vector<Award> Read() {
  std::vector<Award> awards;
  Json stored = Json::Parse(Preferences::GetText(kKey, "[]"));
  for (const Json& entry : stored.Items()) {
    awards.push_back({entry["id"].AsText(), entry["kind"].AsText(), entry["amount"].AsDecimal()});
  }
  // Spins of the wheel wait for no receipt.
  auto spins = std::ranges::stable_partition(
      awards, [](const Award& award) { return !Contains(award.kind, "chances"); });
  if (spins.empty()) return awards;
  const std::vector<Award> due(spins.begin(), spins.end());
  awards.erase(spins.begin(), spins.end());
  Save(awards);
  for (const Award& award : due) ServerAwards::CashInChancesAward(WholeReward(award.amount));
  Player::Instance().SaveState(true);
  return awards;
}

std::string NewId() {
  DateTime now = GameClock::Now();
  return Str(now.ToText("yyyy-MM-dd_fff"), "-", Random::Looks().Next(0, 999999999));
}

void SetTotalPurchased(const Decimal& cents) {
  Player& player = Player::Instance();
  player.total_purchased = (cents / 100).ToFloat();
  player.SetVipPoints(
      cents.IsZero() ? 0 : AwardSlots::CalculateTotalVipPointsFromPrice(player.total_purchased));
  NotificationCenter::PostNotification(nullptr, kUpdatePlayerVIPBar);
  AwardSlots::UpdateStore();
}

// True for the kinds that take effect at once.
bool Apply(const std::string& kind, const Json& value) {
  Player& player = Player::Instance();
  Decimal amount = value.AsDecimal();
  if (kind == "vault") {
    ServerAwards::IncreaseVaultAward(amount);
  } else if (kind == "twinvale" || kind == "respin") {
    const char* sale = kind == "respin" ? "TimedSale4_Respin" : "TimedSale3_Twinvale";
    AwardSlots::GrantTimedSale(sale, amount < 2 ? 60 : 180, 4.99f);
  } else if (kind == "chances") {
    ServerAwards::CashInChancesAward(WholeReward(amount));
  } else if (kind == "command") {
    ServerCommands::Run(value.AsText());
  } else if (kind == "vip_points") {
    player.SetVipPoints(std::max(WholeReward(amount), player.vipPoints()));
  } else if (kind == "no_ads") {
    player.no_ads = 2;
  } else if (kind == "total_purchase") {
    SetTotalPurchased(amount);
  } else {
    return false;
  }
  return true;
}

void Pay(const Award& award) {
  if (award.kind == "vault")
    ServerAwards::IncreaseVaultAward(award.amount);
  else if (award.kind == "credits")
    RewardPlayer(Consumable::credits, award.amount, Events::AWARD);
  else if (award.kind == "eggs")
    RewardPlayer(Consumable::eggs, award.amount);
  else if (award.kind == "powerups")
    RewardPlayer(Consumable::powerups, award.amount);
  else if (award.kind == "keys")
    RewardPlayer(Consumable::keys, award.amount);
  else if (award.kind == "tickets" || award.kind.starts_with("special_ticket_0"))
    AwardSlots::AddTicketsToAllEvents(WholeReward(award.amount));
}

}  // namespace

std::vector<Award> ServerAwards::Awards() { return Read(); }

void ServerAwards::Process(const Json& awards) {
  for (const Json& award : awards.Items()) {
    std::string kind = award["kind"].AsText();
    const Json& amount = award["amount"];
    bool hasAmount = kind != "command" && kind != "no_ads";
    if (kind.empty() || (hasAmount && !ServerRecord::IsAmount(amount))) {
      Log::Warning("An award that can't be read: " + award.Write().substr(0, 200));
    } else if (!Apply(kind, amount)) {
      AddAward(kind, amount.AsDecimal());
    }
  }
}

void ServerAwards::AddAward(std::string kind, const Decimal& amount) {
  std::vector<Award> awards = Read();
  awards.push_back({NewId(), std::move(kind), amount});
  Save(awards);
}

void ServerAwards::CashOutAward(const std::string& id) {
  std::vector<Award> awards = Read();
  auto found =
      std::find_if(awards.begin(), awards.end(), [&](const Award& a) { return a.id == id; });
  if (found == awards.end()) return;
  Award award = *found;
  awards.erase(found);
  Save(awards);  // reaches the disk together with what is paid
  Pay(award);
  Player::Instance().SaveState(true);
}

void ServerAwards::CashInChancesAward(int count) {
  if (AppConfigs::Get().appConfig.bonusCollectType != BonusCollectType::BonusWheel) {
    Log::Error(
        "Attempting to award chances to a game that doesn't know what to do with chances. "
        "Nothing happening.");
    return;
  }
  if (!AwardSlots::AddWheelSpins(count)) Player::Instance().properties.wheel_spins += count;
}

void ServerAwards::IncreaseVaultAward(const Decimal& amount) {
  NotificationCenter::PostNotification(nullptr, kIncreaseVaultPrize,
                                       {{"amount", amount}, {"isSpin", false}, {"isAward", true}});
}
