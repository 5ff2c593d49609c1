// Opens the store's billing, and tells the purchases what they ask of the engine and the lobby.
#include "core/ClassTable.h"
#include "core/Log.h"
#include "game/ads/AdsSlots.h"
#include "game/app/AppComponent.h"
#include "game/app/config/AppConfigs.h"
#include "game/app/data/DataUtilities.h"
#include "game/app/logs/D.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/scenes/MainSceneLoaderWindow.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/engine/controller/SlotsRNGGod.h"
#include "game/lobby/catalogue/LevelManager.h"
#include "game/lobby/flow/TransitionUI.h"
#include "game/purchases/InAppPurchasesManager.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/purchases/PurchasesHandler.h"
#include "game/purchases/SubscriptionHandler.h"
#include "game/purchases/TrackingHandler.h"
#include "game/ui/windows/NoConnectionPopup.h"
#include "runtime/scene/Scenes.h"

namespace {

class PurchasesComponent : public AppComponent {
 public:
  void initializeOnMainThread() override {
    // These listen before the store reports what an earlier run left unfinished.
    PurchasesHandler::Instance();
    SubscriptionHandler::Instance();
    TrackingHandler::Instance();
    InAppPurchasesManager::Instance()->SetLogging(Logger::Store);
    Open();

    const StoreConfig& store = AppConfigs::Get().storeConfig;
    if (Logger::Store) {
      LogNames("SKUS ", store.GetSkus());
      LogNames("IDS ", store.GetIds());
    }
    InAppPurchasesManager::Instance()->QueryInventory(store.GetSkusBy(StoreConfig::Category::INAPP),
                                                      store.GetSkusBy(StoreConfig::Category::SUBS));
  }
  void onApplicationPause(bool paused) override {
    if (!paused) Open();
  }
  bool CoversTheGame() const override { return InAppPurchasesManager::inPurchaseIntent(); }

 private:
  static void LogNames(const char* title, const std::vector<std::string>& names) {
    Log::Info(title + PrettyPrint::printJSON(Json::List(names.begin(), names.end())));
  }
  static void Open() {
    InAppPurchasesManager::Instance()->Init(
        AppConfigs::Get().appConfig.Key("googlePlayKey").value_or(""));
  }
};
REGISTER_CLASS(PurchasesComponent, AppComponent)

bool IsNothingUnderWay() {
  if (Scenes::Find<MainSceneLoaderWindow>() || TransitionUI::Instance()->IsActivated())
    return false;
  if (!GameLevelLoadLogic::InGame()) return true;
  // The gap between two spins of an autospin will do: that may run for hours.
  constexpr auto kAuto = SlotsEngineState::AUTOSPIN | SlotsEngineState::TURBOSPIN;
  return !SlotsEngine::Instance()->HasState(~kAuto) && AdsSlots::IsSpinReallyOver();
}

void BoostOutcomesOfBuyer() {
  SlotsRNGGod::boostedSpins += 30;
  SlotsRNGGod::incrementEngagement(120);
  SlotsRNGGod::npnrngPurchaseMade();
}

void DescribeBuyersPlay(Json& properties, const PurchaseModel&) {
  if (properties["In RNG"].AsBool() && LevelManager::wasNewMachineBonus) {
    properties.Set("New Machine RNG", true);
  }
  if (SlotsRNGGod::isLuckyDay) properties.Set("Lucky Day RNG", true);
  properties.Set("In RNG on Return", SlotsRNGGod::earlySessionDesireSpins > 0);
  properties.Set("NRNG High Balance", SlotsRNGGod::nrngRecentActive);
  properties.Set("NRNG Non-Payer", SlotsRNGGod::npnrngRecentInEffect);

  const LevelDefinition* level =
      GameLevelLoadLogic::InGame() ? LevelManager::CurrentLevel() : nullptr;
  if (!level) return;
  properties.Set("Machine", level->levelName);
  properties.Set("Machine Type", SlotsGameSessionEventTracker::GetNiceTypeDescription(
                                     level->machineType, level->factoryMode));
  properties.Set("machine placement",
                 LevelManager::Instance()->IndexOfMachineWithName(level->levelName));
}

}  // namespace

FILL_SLOTS {
  PurchaseSlots::ShowNoConnection = [](const std::string& message) {
    NoConnectionPopup::ShowPopup("", message);
  };
  PurchaseSlots::IsQuietMoment = IsNothingUnderWay;
  PurchaseSlots::BoostOutcomes = BoostOutcomesOfBuyer;
  PurchaseSlots::IsOutcomeBoosted = [] {
    return (SlotsRNGGod::boostedSpins > 0 || SlotsRNGGod::isInFTUX()) && SlotsRNGGod::isActive();
  };
  PurchaseSlots::IsLongSession = [] { return SlotsRNGGod::longSessionGained; };
  PurchaseSlots::LastMachineName = [] {
    return LevelManager::LastLevel ? LevelManager::LastLevel->levelName : std::string();
  };
  PurchaseSlots::DescribeTransaction.Add(DescribeBuyersPlay);
}
