#include "machines/ToffeeShopWindow/screens/RuzorOrorirTopUI.h"

#include <algorithm>

#include "core/Random.h"
#include "game/app/bus/SpinNotices.h"
#include "game/engine/controller/SlotsEngine.h"
#include "game/reels/places/SymbolPositionManager.h"
#include "game/reels/sound/SlotsSoundManager.h"
#include "game/ui/effects/shake.h"
#include "machines/ToffeeShopWindow/RuzorOrorirMachine.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Template.h"
#include "runtime/widgets/Sprite.h"

REGISTER_COMPONENT(RuzorOrorirTopUI, JackpotTable)

namespace {
constexpr int kPotSteps[] = {0, 6, 11, 21, 46, 91};  // from how many wilds on
constexpr float kWildFlight = 0.6f;

const RuzorOrorirMachine& SweetShop() { return dynamic_cast<RuzorOrorirMachine&>(PlayedMachine()); }
}  // namespace

void RuzorOrorirTopUI::Describe(ClassTable<RuzorOrorirTopUI>& t) {
  using Self = RuzorOrorirTopUI;
  t.Field("topUI", &Self::topUI).Field("raisedBy", &Self::raisedBy);
  t.Field("coinsPot_base", &Self::coinsPot_base).Field("coinsPots", &Self::coinsPots);
  t.Field("potOpenning", &Self::potOpenning).Field("shakePot", &Self::shakePot);
  t.Field("flyingWild", &Self::flyingWild, "template");
  t.Field("wildToPotSound", &Self::wildToPotSound);
}

void RuzorOrorirTopUI::Init() {
  JackpotTable::Init();
  UpdateCoinPotStatus();
  UpdateAll();
  HideHighlights();
}

void RuzorOrorirTopUI::OnEnabled() {
  if (!payoutItems.empty()) UpdateAll();
}

void RuzorOrorirTopUI::OnSpinStarted(const Notification&) {
  UpdateAll();
  HideHighlights();
}

void RuzorOrorirTopUI::UpdateAll() {
  UpdateUI();
  const Colour colour = betIsEligible() ? Colour() : Colour{0.5f, 0.5f, 0.5f, 1};
  coinsPot_base->colour = colour;
  for (Sprite* fill : coinsPots) fill->colour = colour;
}

void RuzorOrorirTopUI::MoveUpTopUI(bool up) {
  topUI->SetPosition(Vec2{0, up ? raisedBy : 0});
  // The won pool is empty already, which would give the pick away.
  if (!up) UpdateAll();
}

void RuzorOrorirTopUI::SetJackpotWin() { GroupOf(SweetShop().WinKJackpotIndex())->Win(true); }

// --- the pot

// 1 is empty, 6 full.
static int PotStatusOf(int wilds) {
  return static_cast<int>(std::ranges::upper_bound(kPotSteps, wilds) - kPotSteps);
}

void RuzorOrorirTopUI::UpdateCoinPotStatus() {
  SetPotStatus(PotStatusOf(SweetShop().wildsSinceJackpot()));
}

void RuzorOrorirTopUI::ShowFulCoinPot() { SetPotStatus(std::ssize(kPotSteps)); }

void RuzorOrorirTopUI::SetPotStatus(int status) {
  for (int k = 0; k < std::ssize(coinsPots); ++k) coinsPots[k]->SetActive(status == k + 2);
}

// The rows are read at once: the next spin may be drawn before the last wild has left.
void RuzorOrorirTopUI::OnEngineReelStopping(const Notification& notice) {
  const int reel = notice.Get(kEngineReelStopping, 1) - 1;
  std::vector<int> rows;
  for (int row = 0; row < SweetShop().numberOfRows; ++row) {
    if (SweetShop().GetSymbol(reel, row) == MachineFront::SYMBOL_WILD) rows.push_back(row);
  }
  if (!rows.empty()) Start(SendWilds(reel, std::move(rows)));
}

Routine RuzorOrorirTopUI::SendWilds(int reel, std::vector<int> rows) {
  co_await Seconds(0.5f);
  for (int row : rows) {
    Start(
        FlyToPot(SymbolPositionManager::Instance()->GetPosition(CameraSpace::GAME, reel, row + 1)));
    co_await Seconds(Random::Looks().Range(0, 0.4f));
  }
}

Routine RuzorOrorirTopUI::FlyToPot(Vec3 from) {
  const Ref<Object> wild = Template::Make(flyingWild, potOpenning);
  wild->SetWorldPosition(from);
  Tween::MoveX(wild, 0, kWildFlight).Ease(Ease::SineInOut);
  co_await Finished(Tween::MoveY(wild, 0, kWildFlight).Ease(Ease::BackIn));
  wild->Destroy();
  shakePot->Stop();
  shakePot->Shake();
  SlotsSoundManager::PlaySFX(wildToPotSound);
}
