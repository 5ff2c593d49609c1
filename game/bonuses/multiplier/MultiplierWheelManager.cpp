#include "game/bonuses/multiplier/MultiplierWheelManager.h"

#include <algorithm>

#include "core/Log.h"
#include "core/Random.h"
#include "core/Text.h"
#include "game/app/bus/NotificationCenter.h"
#include "game/app/bus/SceneNotices.h"
#include "game/app/bus/StoreNotices.h"
#include "game/bonuses/multiplier/MultiplierWheelPopup.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Game.h"
#include "game/player/Player.h"
#include "game/player/UnpaidPrize.h"
#include "game/purchases/PurchaseProxy.h"
#include "game/purchases/PurchaseSlots.h"
#include "game/reels/celebrations/CelebrationSlots.h"
#include "game/reels/celebrations/WinEffects.h"
#include "game/staff/CheatSlots.h"
#include "game/store/StoreController.h"
#include "game/tracking/Events.h"
#include "game/tracking/TrackerManager.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "game/ui/windows/QConsts.h"
#include "runtime/Preferences.h"
#include "runtime/Resources.h"
#include "runtime/scene/Describe.h"

static constexpr UnpaidPrize kMultipliedShare{Events::DO_NOT_TRACK};

REGISTER_COMPONENT(MultiplierWheelManager, Component)
void MultiplierWheelManager::Describe(ClassTable<MultiplierWheelManager>& t) {
  t.Call(kDataReady, &MultiplierWheelManager::OnDataReady);
}

FILL_SLOTS {
  using Wheel = MultiplierWheelManager;
  PurchaseSlots::GrantWhatWasNoted.Add([](PurchaseModel& purchase) {
    if (!purchase.ContainsInstruction(PurchaseCommands::Process_Multiplier_Wheel)) return;
    Wheel& wheel = *Wheel::Instance();
    const Decimal win = Decimal::ParseOr(purchase.extraInfo, 0);
    const bool isOpen = wheel.IsOffered() && win == wheel.CurrentWin() && wheel.CanBuySpins();
    isOpen ? wheel.PurchaseComplete() : wheel.PayUnseen(win);
  });
  MultiplierWheelSlots::Exists = [] { return Wheel::Instance() != nullptr; };
  MultiplierWheelSlots::IsAvailable = [](const Decimal& win) {
    return Wheel::Instance()->IsAvailable(win);
  };
  MultiplierWheelSlots::ShowPopup = [](const Decimal& win) {
    Wheel::Instance()->ShowPopup(win, [win](const Decimal& total, const Decimal&) {
      if (auto* effects = WinEffects::Instance()) return effects->HandleMultiplierClosed(total);
      Player::Instance().AddCredits(total - win, Events::DO_NOT_TRACK);  // the reels are gone
    });
  };
  MultiplierWheelSlots::TrackShown = Wheel::TrackShown;
  MultiplierWheelSlots::IsNextWindow = [] {
    auto* windows = CanvasWindowManager::Instance();
    Object* next = windows ? windows->GetNextQueuedWindow() : nullptr;
    return next && next->Get<MultiplierWheelPopup>();
  };
  CheatSlots::guaranteeMultiplierHitHack = [] {
    return Wheel::Instance() ? &Wheel::Instance()->guaranteeMultiplierHitHack : nullptr;
  };
}

// --- prices

void MultiplierWheelManager::OnCreated() {
  ReadPrices(Resources::ReadJson("bonuses/multiplier-wheel.json")["mult_wheel_prices"]);
  NotificationCenter::AddObserver(this, kDataReady);
}

void MultiplierWheelManager::OnDataReady() {
  const Json knobs = Json::Parse(Preferences::GetText("gameplay"));
  if (const Json* prices = knobs.Find("mult_wheel_prices")) ReadPrices(*prices);
}

void MultiplierWheelManager::ReadPrices(const Json& prices) {
  winThresholdPrice.clear();
  for (const auto& [key, value] : prices.Entries()) {
    const std::optional<float> price = ParseFloat(key);
    const std::optional<Decimal> packs =
        value.IsNumber() ? value.AsDecimal() : Decimal::Parse(value.AsText());
    if (!price || !packs ||
        std::ranges::count(winThresholdPrice, *price, &std::pair<float, Decimal>::first)) {
      return Log::Error(Str("The multiplier wheel's prices end at a bad entry: ", key));
    }
    winThresholdPrice.emplace_back(*price, *packs);
  }
}

// --- an offer

bool MultiplierWheelManager::IsAvailable(const Decimal& initialPrize) const {
  auto top =
      std::ranges::find(winThresholdPrice, MAX_PURCHASE_PRICE, &std::pair<float, Decimal>::first);
  return Player::Instance().level() >= MIN_LEVEL && top != winThresholdPrice.end() &&
         initialPrize <= top->second * Game::base199CreditPackSize();
}

void MultiplierWheelManager::ShowPopup(const Decimal& initialPrize, Closed onClosed) {
  if (!IsAvailable(initialPrize)) return;
  initialPrizeAmount = initialPrize;
  OnHandlePopupClosed = std::move(onClosed);
  totalMultiplier = 1;
  totalSpins = 0;
  currWheelMultiplierHit = {};
  goldenSpinDone = false;
  comingWedges_.clear();
  goldenWedge_ = Random::Rules().Next(WHEEL_WEDGE_NUM);
  if (auto* windows = CanvasWindowManager::Instance())
    windows->ShowCanvasMonolith<MultiplierWheelPopup>(QConsts::MultiplierWheel);
}

void MultiplierWheelManager::TrackShown(bool shown) {
  const Player& player = Player::Instance();
  TrackerManager::track(Events::MULTIPLIER_WHEEL_SHOWN,
                        Json::MakeMap({{"Shown", shown},
                                       {"Current Balance", player.credits()},
                                       {"Average Bet", player.properties.AverageBet()}}));
}

void MultiplierWheelManager::BoundFeatureHandlePopupClose() {
  const Closed closed = std::exchange(OnHandlePopupClosed, nullptr);
  const Decimal added = closed ? kMultipliedShare.Take() : 0, total = initialPrizeAmount + added;
  const int turned = totalSpins - SpinsLeft();
  TrackerManager::track(Events::MULTIPLIER_WHEEL_COMPLETE,
                        Json::MakeMap({{"Initial Credits", initialPrizeAmount},
                                       {"Final Credits", total},
                                       {"Multiplier", totalMultiplier},
                                       {"Golden Multiplier Wheel", goldenSpinDone},
                                       {"Wheel Spins Performed", turned}}));
  if (!closed) return;
  PlayerProperties& stats = Player::Instance().properties;
  stats.total_multWheel_Spins += turned;
  stats.total_multWheel_Wins += added;
  closed(total, ComingMultiplier());
}

// --- buying

void MultiplierWheelManager::SetPurchase() {
  auto fits = std::ranges::find_if(winThresholdPrice, [this](const auto& row) {
    return row.second * Game::base199CreditPackSize() > initialPrizeAmount;
  });
  pricePoint = fits == winThresholdPrice.end() ? MAX_PURCHASE_PRICE : fits->first;
  const auto packages =
      StoreController::GetPackageList_NearestToPrice(Consumable::credits, pricePoint, 1, true);
  purchase = packages.empty() ? nullptr : packages.front();
}

PurchaseRef MultiplierWheelManager::Purchase() {
  SetPurchase();
  return purchase;
}

bool MultiplierWheelManager::PurchaseSpins() {
  if (!Purchase()) return false;
  purchase->trackerPurchasePoint = LobbySlots::IsAdventureRunning()
                                       ? TrackerPurchasePoints::Adventure_multiplier_wheel
                                       : TrackerPurchasePoints::Multiplier_Wheel;
  purchase->AddInstruction(PurchaseCommands::Process_Multiplier_Wheel);
  purchase->extraInfo = CurrentWin().ToText();  // what they multiply
  return PurchaseProxy::Purchase(purchase);
}

bool MultiplierWheelManager::IsOwnPurchase(const Notification& notice) {
  const PurchaseRef bought = notice.Get(kPurchaseCompleted);
  return bought && bought->ContainsInstruction(PurchaseCommands::Process_Multiplier_Wheel);
}

void MultiplierWheelManager::PurchaseComplete() {
  if (CanBuySpins()) {
    totalSpins += PURCHASED_SPINS;
    for (int spin = 0; spin < PURCHASED_SPINS; ++spin)
      comingWedges_.push_back(Random::Rules().Next(WHEEL_WEDGE_NUM));
    NoteWhatItAdds();
  }
  Start(MultiplierWheelUpdateUI(1));
}

void MultiplierWheelManager::PayUnseen(const Decimal& win) {
  Decimal multiplier = 1;
  std::array<bool, WHEEL_WEDGE_NUM> isHit{};
  for (int spin = 0; spin < PURCHASED_SPINS; ++spin) {
    const int wedge = Random::Rules().Next(WHEEL_WEDGE_NUM);
    if (!std::exchange(isHit[wedge], true)) multiplier *= wheelMultiplier[wedge];
  }
  Player::Instance().AddCredits(win * (multiplier - 1), Events::DO_NOT_TRACK);
}

Routine MultiplierWheelManager::MultiplierWheelUpdateUI(float delay) {
  co_await Seconds(delay);
  if (auto* popup = Scenes::Find<MultiplierWheelPopup>()) {
    popup->DisablePurchasePopup();
    popup->UpdateUI();
  }
}

// --- spinning

int MultiplierWheelManager::SpinWheel(bool golden) {
  if (!golden && SpinsLeft() < 1) return -1;
  int wedge = golden ? goldenWedge_ : comingWedges_.front();
  if (!golden) comingWedges_.erase(comingWedges_.begin());
  if (guaranteeMultiplierHitHack) wedge = GetGuaranteeRandomMultiplier();
  if (golden) {
    goldenSpinDone = true;
    totalMultiplier *= GetGoldenWheelMultiplier(wedge);
  } else {
    ++currWheelMultiplierHit[wedge];
    totalMultiplier *= GetWheelMultiplier(wedge);
  }
  NoteWhatItAdds();
  return wedge;
}

Decimal MultiplierWheelManager::ComingMultiplier() const {
  Decimal total = totalMultiplier;
  auto hits = currWheelMultiplierHit;
  for (int wedge : comingWedges_) total *= ++hits[wedge] == 1 ? wheelMultiplier[wedge] : 1;
  const bool isGolden = !goldenSpinDone && std::ranges::count(hits, 0) == 0;
  return isGolden ? total * goldenWheelMultiplier[goldenWedge_] : total;
}

void MultiplierWheelManager::NoteWhatItAdds() const {
  kMultipliedShare.Note(initialPrizeAmount * (ComingMultiplier() - 1));
}

int MultiplierWheelManager::GetGuaranteeRandomMultiplier() const {
  std::vector<int> fresh;
  for (int wedge = 0; wedge < WHEEL_WEDGE_NUM; ++wedge) {
    if (currWheelMultiplierHit[wedge] == 0) fresh.push_back(wedge);
  }
  return fresh.empty() ? 0 : fresh[Random::Rules().Next(static_cast<int>(fresh.size()))];
}

int MultiplierWheelManager::GetWheelMultiplierHit() const {
  return WHEEL_WEDGE_NUM - static_cast<int>(std::ranges::count(currWheelMultiplierHit, 0));
}

Decimal MultiplierWheelManager::GetWheelMultiplier(int index) const {
  const bool counts = index >= 0 && index < WHEEL_WEDGE_NUM && currWheelMultiplierHit[index] < 2;
  return counts ? wheelMultiplier[index] : 1;
}

Decimal MultiplierWheelManager::GetGoldenWheelMultiplier(int index) {
  return index >= 0 && index < WHEEL_WEDGE_NUM ? goldenWheelMultiplier[index] : 1;
}

Decimal MultiplierWheelManager::GetTotalMultiplier() {
  Decimal most = goldenWheelMultiplier.back();
  for (const Decimal& multiplier : wheelMultiplier) most *= multiplier;
  return most;
}
