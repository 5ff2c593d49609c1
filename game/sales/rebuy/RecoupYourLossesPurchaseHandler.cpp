#include "game/sales/rebuy/RecoupYourLossesPurchaseHandler.h"

#include <algorithm>

#include "core/Text.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/player/Player.h"
#include "game/purchases/PackagesManager.h"
#include "game/tracking/Events.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

REGISTER_COMPONENT(RecoupYourLossesPurchaseHandler, SpecialPurchaseHandler)

Decimal RecoupYourLossesPurchaseHandler::Losses() {
  const SlotsEngine* engine = SlotsEngine::Instance();
  if (!engine) return 0;
  return engine->totalMachineSessionLosses - engine->totalMachineSessionLossesBeforeRecoup;
}

bool RecoupYourLossesPurchaseHandler::IsRecoupPackage(const std::string& id) {
  return std::ranges::any_of(
      PackagesManager::GetRecoupYourLossesPackages(),
      [&](const JsonDictionary& package) { return Contains(id, package.getString("id")); });
}

void RecoupYourLossesPurchaseHandler::SaveOffer(const Decimal& credits, const Decimal& bonus) {
  Preferences::Set(PREF_CREDITS, credits.ToText());
  Preferences::Set(PREF_BONUS_CREDITS, bonus.ToText());
}

void RecoupYourLossesPurchaseHandler::SavePurchasingBonus(bool purchasingBonus) {
  Preferences::Set(PREF_BONUS, purchasingBonus ? 1 : 0);
  Preferences::Save();
}

Decimal RecoupYourLossesPurchaseHandler::SavedCredits() {
  return Decimal::ParseOr(Preferences::GetText(PREF_CREDITS), 0);
}

Decimal RecoupYourLossesPurchaseHandler::SavedBonus() {
  return Decimal::ParseOr(Preferences::GetText(PREF_BONUS_CREDITS), 0);
}

bool RecoupYourLossesPurchaseHandler::SavedPurchasingBonus() {
  return Preferences::GetInt(PREF_BONUS) == 1;
}

void RecoupYourLossesPurchaseHandler::HandlePurchase(PurchaseModel& purchased) {
  if (purchased.Credits() <= 0) {
    purchased.AddReward(PackageKinds::CREDITS,
                        SavedPurchasingBonus() ? SavedBonus() : SavedCredits());
  }
  Player::Instance().AddCredits(purchased.Credits(), Events::DO_NOT_TRACK);
  purchased.AddInstruction(PurchaseCommands::Do_Not_Add_VIP_Bonus);
  purchased.AddInstruction(PurchaseCommands::Recoup_Purchased);
  if (SlotsEngine* engine = SlotsEngine::Instance()) {
    // Only what was promised: the reels may have taken more since.
    const Decimal paid = Decimal::ParseOr(purchased.extraInfo, SavedCredits());
    engine->totalMachineSessionLossesBeforeRecoup = std::min(
        engine->totalMachineSessionLossesBeforeRecoup + paid, engine->totalMachineSessionLosses);
  }
}
