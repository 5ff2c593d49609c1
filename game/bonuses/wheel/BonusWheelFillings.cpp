// What the floors below ask of the bonus wheel.
#include "game/bonuses/wheel/BonusWheelManager.h"
#include "game/lobby/LobbySlots.h"
#include "game/perks/PerkSlots.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/store/StoreSlots.h"
#include "game/sync/ServerAwards.h"
#include "game/ui/wheels/BonusWheelSlots.h"
#include "game/ui/windows/QConsts.h"

FILL_SLOTS {
  using Wheel = BonusWheelManager;
  BonusWheelSlots::Version = [] {
    const int version = Wheel::Instance() ? Wheel::Instance()->WheelVersion() : 2;
    return version == 4 ? 1 : version;  // it has the first one's prizes, and no wedges of its own
  };
  BonusWheelSlots::Wedges = [] {
    std::vector<BonusWedge> wedges;
    if (Wheel* wheel = Wheel::Instance()) {
      for (const Decimal& value : wheel->bonusWheelValues())
        wedges.push_back({value, wheel->GetGradeIndexFromValue(value)});
    }
    return wedges;
  };
  BonusWheelSlots::SecondsUntilNextSpin = [] {
    return Wheel::GetTimeUntilNextBonusWheelSpin().TotalSeconds();
  };
  BonusWheelSlots::HasSpin = Wheel::IfThere<&Wheel::HasSomethingToGive>();

  LobbySlots::ShowBonusWheel = [] {
    Wheel* wheel = Wheel::Instance();
    if (!wheel || !wheel->FreeSpinAvailable()) return false;
    wheel->Greet(QConsts::LoginWelcome);
    return true;
  };
  PurchaseSlots::AddBonusWheelSpins = [](int spins) {
    Wheel::Instance() ? Wheel::Instance()->AddSpins(spins) : Wheel::AddSpinsToPlayerData(spins);
  };
  AwardSlots::AddWheelSpins = [](int spins) {
    if (Wheel::Instance()) Wheel::Instance()->AddSpins(spins);
    return Wheel::Instance() != nullptr;
  };
  PerkSlots::ScheduleWheelNotifications = Wheel::SchedulePushNotifications;
  StoreSlots::PowerTimeRemaining = Wheel::PowerTimeRemaining;
}
