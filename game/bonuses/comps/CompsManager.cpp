/*
 * Runs the comps from the wait for a drink to the jackpot, and keeps their state between the
 * windows. Wheel credits gather in WheelWinnings and a jackpot in JackpotWinnings; each is noted
 * as an unpaid prize when won and paid when collected, or by BeginVisit if the window went away
 * first. A drink uses up a spin, and a full set sets IsInJackpot. EnterJackpot then deals the
 * prizes, the dishes draw from them until CheckForWin finds three alike, and CollectFromJackpot
 * pays and starts a new state.
 */
#include "game/bonuses/comps/CompsManager.h"

#include <algorithm>
#include <numeric>

#include "core/EnumTable.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/ads/AdsSlots.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/StoreNotices.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/app/time/GameClock.h"
#include "game/bonuses/comps/CompsGameBtn.h"
#include "game/bonuses/comps/CompsJackpotPopup.h"
#include "game/bonuses/comps/CompsWheelPopup.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/engine/controller/SlotsGameSessionEventTracker.h"
#include "game/lobby/bars/GameControlUI.h"
#include "game/lobby/catalogue/MachineTypeDefinition.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/ui/features/FeatureLocker.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/scene/Describe.h"

namespace {

// Pay() is given no sum, so Note() must follow every change of the winnings.
constexpr UnpaidPrize kCompsWheelPrize{"COMPS_WHEEL"}, kCompsJackpotPrize{"COMPS_JACKPOT"};

// It listens from the start: a purchase may be granted long after it was begun.
class CompsPurchaseHandler : public Component {
 public:
  static void Describe(ClassTable<CompsPurchaseHandler>& t) {
    t.Call(kPurchaseCompleted, &CompsPurchaseHandler::OnAnswer<true>);
    t.Call(kPurchaseFailed, &CompsPurchaseHandler::OnAnswer<false>);
  }
  void OnCreated() override {
    NotificationCenter::AddObserver(this, kPurchaseCompleted);
    NotificationCenter::AddObserver(this, kPurchaseFailed);
  }

 private:
  template <bool success>
  void OnAnswer(const Notification& notice) {
    const auto purchase = notice.Get(kPurchaseCompleted);
    // Other purchases raise the same notices and are passed over here.
    if (purchase && purchase->ContainsInstruction(PurchaseCommands::Process_Comps)) {
      Comps().ConfirmBuySpin(success);
    }
  }
};
REGISTER_COMPONENT(CompsPurchaseHandler, Component)

}  // namespace

REGISTER_COMPONENT(CompsManager, Component)
void CompsManager::Describe(ClassTable<CompsManager>&) {}

FILL_SLOTS {
  ControlSlots::HidesTwinvale.Add([] {
    const CompsManager* comps = CompsManager::Instance();
    return comps && comps->gameBtn && comps->gameBtn->showingCompsBtn() && comps->IsAvailable();
  });
}

bool CompsManager::IsAvailable() const {
  const SlotsEngine* engine = SlotsEngine::IfMade();
  if (!engine || !engine->machine()) return false;
  if (MachineTypeDefinition::Current().Lacks(FeatureNames::COMPS)) return false;
  // A readable switch decides either way, even against the feature lock; the lock is asked only
  // when there is none.
  const std::optional<bool> switched = ParseBool(CompsState::Knobs()["en"].AsText());
  return switched ? *switched : FeatureLocker::IsFeatureUnlocked(FeatureNames::COMPS);
}

CompsState& CompsManager::currentState() {
  // Made on first use. CollectFromJackpot replaces the object, so a reference to it must not be
  // kept across that call.
  if (!currentState_) currentState_ = std::make_unique<CompsState>(false);
  return *currentState_;
}

void CompsManager::ShowPopup(CompsWindows window) {
  using enum CompsWindows;
  static constexpr EnumTable<CompsWindows, const char*> kClasses{{Collect, "CompsCollectPopup"},
                                                                 {Purchase, "CompsPurchasePopup"},
                                                                 {Wheel, "CompsWheelPopup"},
                                                                 {Minigame, "CompsJackpotPopup"}};
  if (!GameLevelLoadLogic::InGame() || AdsSlots::IsAdventureMachineRunning()) return;
  // A prize that was won is shown, whatever the server has said meanwhile.
  if (!IsAvailable() && window != Collect) return;
  CanvasWindowManager::Instance()->ShowCanvasMonolith(kClasses[window], 128);
}

// --- waiting for a drink

void CompsManager::BeginVisit(CompsGameBtn* button) {
  // Set even when comps are unavailable, since later calls reach the button through it.
  gameBtn = button;
  if (!IsAvailable()) return;
  // What the windows of the last visit still held.
  PayWheelWinnings();
  if (currentState().JackpotWinnings > 0) CollectFromJackpot();
  // Only bought spins outlast a visit. With one earned by waiting and two bought, the next visit
  // starts with two.
  currentState().SpinsLeft = currentState().BoughtSpins;
}

int CompsManager::GetHiddenSpinCounter() {
  return !IsAvailable() || shortDrinkCD ? 0 : currentState().HiddenSpinCounter;
}

void CompsManager::DecrementHiddenSpinCounter() {
  // May fall below zero; the button takes anything from 0 down as time to ask.
  if (IsAvailable()) --currentState().HiddenSpinCounter;
}

double CompsManager::GetTimeUntilNextSpin() {
  if (shortDrinkCD) return 10;
  const auto& waits = currentState().TimeBetweenSpins;
  return std::max(0.0, waits[Random::Looks().Next(static_cast<int>(waits.size()))].TotalSeconds());
}

void CompsManager::SpinReady() {
  // Waiting earns a spin only when none is left, so countdowns don't pile up.
  if (IsAvailable() && currentState().SpinsLeft < 1) ++currentState().SpinsLeft;
}

// --- the wheel

void CompsManager::RewardPlayerWheel(int wedge) {
  CompsState& state = currentState();
  const CompsWheelWedge& hit = state.Wheel[wedge];
  if (hit.IsDrink()) return CollectDrink(hit.drinkID);
  state.WheelWinnings += hit.credits;
  // Notes the whole sum, not the last hit: 500 and then 300 are noted as 800. Credits don't use up
  // a spin; only a drink does.
  kCompsWheelPrize.Note(state.WheelWinnings);
  if (state.HasAllDrinks()) state.IsInJackpot = true;
}

void CompsManager::CollectDrink(int drink) {
  CompsState& state = currentState();
  state.DrinksRecieved[drink] = true;
  --state.SpinsLeft;
  // Earned spins go before bought ones. With three left, two of them bought, this drink leaves 2
  // and 2; the next leaves 1 and 1.
  state.BoughtSpins = std::clamp(state.SpinsLeft, 0, state.BoughtSpins);
  state.PreviousSpinTimes.push_back(GameClock::UtcNow());
  state.ResetHiddenSpinCounter();
  state.SaveState();
  // The test flag is cleared only from the second drink on; with fewer it stays set for a later
  // one.
  const bool willDo = state.DrinkCount() > 1 && std::exchange(testingJackpot, false);
  if (state.HasAllDrinks() || willDo) state.IsInJackpot = true;
  ++SlotsGameSessionEventTracker::compsWheelSessions;

  CanvasWindowManager& windows = *CanvasWindowManager::Instance();
  auto* collect = windows.GetWindow<CompsCollectPopup>();
  collect->UpdateCoinTxt(FormatNumber(state.WheelWinnings, "#,##0"));
  collect->UpdateDrinkImage(drink);
  ShowPopup(CompsWindows::Collect);
  windows.GetWindow<CompsWheelPopup>()->SetActive(false);
}

void CompsManager::PayWheelWinnings() {
  // Emptied before paying, so the several paths that call this pay the same winnings once.
  if (std::exchange(currentState().WheelWinnings, 0) > 0) kCompsWheelPrize.Pay();
}

void CompsManager::CollectFromWheel() {
  PayWheelWinnings();
  if (!gameBtn) return;
  if (!showNeedADrinkNow) gameBtn->StartHiddenTimer();
  gameBtn->UpdateGameBtnDisplay();
}

// --- the jackpot game

// The drinks stay stored until the game is decided, so that one cut short can be played again.
void CompsManager::EnterJackpot() {
  if (!IsAvailable()) return;
  PayWheelWinnings();
  CompsState& state = currentState();
  // Changed in memory only; CheckForWin does the saving once a tier has won.
  state.DrinksRecieved = {};
  state.PrizesLeft = state.Prizes;
  ShowPopup(CompsWindows::Minigame);
}

int CompsManager::GetPrizeIndexForJackpot() {
  constexpr int kGrand = CompsState::kTiers - 1;
  if (forceJackpotType >= 0 && forceJackpotType <= kGrand) return forceJackpotType;
  const auto& left = currentState().PrizesLeft;
  // Draws without putting back, each tier weighted by what it has left. If the first two tiers
  // have 3 and 2 left, a 4 passes the first, becomes 1 and falls in the second. There must be at
  // least one prize left; the bound on the tier keeps the walk inside the array.
  int drawn = Random::Rules().Next(std::reduce(left.begin(), left.end()));
  int tier = 0;
  while (tier < kGrand && drawn >= left[tier]) drawn -= left[tier++];
  return tier;
}

void CompsManager::CheckForWin() {
  constexpr int kMatch = 3;
  CompsState& state = currentState();
  for (int tier = 0; tier < CompsState::kTiers; ++tier) {
    // What is missing from a tier has been lifted: 5 dealt and 2 left make 3. It is asked after
    // each lift, so no two tiers can reach three at once.
    if (state.Prizes[tier] - state.PrizesLeft[tier] < kMatch) continue;
    state.JackpotWinnings = GetJackpotReward(tier);
    // Noted and saved before the animation, so the win doesn't depend on the window staying open.
    kCompsJackpotPrize.Note(state.JackpotWinnings);
    state.SaveState();
    return CanvasWindowManager::Instance()->GetWindow<CompsJackpotPopup>()->GameFinishedAnimation(
        tier);
  }
}

Decimal CompsManager::GetJackpotReward(int jackpot) {
  return Game::base199CreditPackSize() * CompsState::JackpotConfig[jackpot];
}

void CompsManager::CollectFromJackpot() {
  kCompsJackpotPrize.Pay();
  currentState_ = std::make_unique<CompsState>(true);
  currentState_->SaveState();
  if (gameBtn) gameBtn->ShowBoughtSpin();
}

// --- buying a spin

void CompsManager::PurchaseSpin() {
  // The answer comes later, through CompsPurchaseHandler to ConfirmBuySpin.
  if (currentState().purchaseModel) PurchaseProxy::Purchase(currentState().purchaseModel);
}

std::string CompsManager::GetPurchasePrice() {
  const PurchaseRef& pack = currentState().purchaseModel;
  return pack ? pack->LocalPrice() : "";
}

std::string CompsManager::GetPurchaseCredits() {
  const PurchaseRef& pack = currentState().purchaseModel;
  return pack ? FormatNumber(pack->Credits(), "#,##0") : "";
}

void CompsManager::ConfirmBuySpin(bool success) {
  if (!success) return ShowPopup(CompsWindows::Purchase);
  CompsState& state = currentState();
  // Both counts rise: SpinsLeft can be played now, and BoughtSpins is what the next visit
  // restores. They are saved before the wheel opens, as that may be refused outside a game.
  ++state.SpinsLeft;
  ++state.BoughtSpins;
  state.SaveState();
  ShowPopup(CompsWindows::Wheel);
}
