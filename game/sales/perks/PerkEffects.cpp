// Where the floors that know nothing of perks feel them, and hand them out.
#include "game/engine/controller/SpinSlots.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/lobby/LobbySlots.h"
#include "game/lobby/row/MachineStateManager_03.h"
#include "game/perks/PerkSlots.h"
#include "game/perks/TimedSalesHandler.h"
#include "game/player/Player.h"
#include "game/player/PlayerSlots.h"
#include "game/presentation/freespins/FreeSpinResultSlots.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/sync/ServerAwards.h"
#include "game/tracking/TrackingComponent.h"
#include "game/ui/windows/QConsts.h"

namespace {

template <SaleType type>
bool PerkRuns() {
  return TimedSalesHandler::IsTimedSaleActive(type);
}

void OfferRespin() {
  PurchaseProxy::CurrentPurchasePoint = LobbySlots::IsAdventureRunning()
                                            ? TrackerPurchasePoints::Adventure_respin_freespins
                                            : TrackerPurchasePoints::Respin_Freespin;
  CurrentSaleSlots::SetSaleAndShow(SaleType::TimedSale4_Respin, true, QConsts::Sales, 0, {});
}

}  // namespace

FILL_SLOTS {
  using enum SaleType;
  SaleSlots::IsDoubleXPSaleActive = &PerkRuns<TimedSale8_2xXP>;
  JackpotSlots::IsFiveTimesSaleActive = &PerkRuns<TimedSale1_Jackpot>;
  ProgressiveJackpotSlots::IsChanceDoubled = &PerkRuns<TimedSale7_2xChanceToWinJackpot>;
  LobbySlots::IsUnlockMachinesSaleActive = &PerkRuns<TimedSale5_UnlockMachines>;
  FreeSpinResultSlots::IsRespinSaleActive = &PerkRuns<TimedSale4_Respin>;
  FreeSpinResultSlots::IsRespinOffered = TimedSalesHandler::IsFeatureEnabled;
  FreeSpinResultSlots::ShowRespinSale = OfferRespin;

  AwardSlots::GrantTimedSale = [](const char* sale, int minutes, float price) {
    if (auto type = ParseEnum<SaleType>(sale)) TimedSalesHandler::GrantSale(*type, minutes, price);
  };
  TrackingComponent::SaleTypeName = [](int type) { return EnumName(static_cast<SaleType>(type)); };
  PerkSlots::PlayerLevel = [] { return Player::Instance().level(); };
  PerkSlots::CheckMachineButtonStates =
      MachineStateManager_03::IfThere<&MachineStateManager_03::OnCheckMachineButtonStates>();
}
