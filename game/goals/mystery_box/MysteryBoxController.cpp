/*
 * Decides at each level up whether a seven is due, and leads the player from the sevens to the
 * cards and back to the prize. OnLevelUp or the opened lobby calls Offer, whose routine shows the
 * progress window; a tap there comes back as OpenMiniGame. Each picked card reports through
 * OnCardTurned, the end of the game through GetFinalMulti, and the last tap through CollectReward.
 * The stored key and kBoxPrize carry the state between these calls.
 */
#include "game/goals/mystery_box/MysteryBoxController.h"

#include "game/app/bus/NotificationCenter.h"
#include "game/engine/controller/AtRest.h"
#include "game/goals/mystery_box/MysteryBoxMiniGame.h"
#include "game/goals/mystery_box/MysteryBoxProgressUpdate.h"
#include "game/lobby/LobbySlots.h"
#include "game/player/Economy.h"
#include "game/player/Player.h"
#include "game/player/PlayerNotices.h"
#include "game/player/UnpaidPrize.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/windows/CanvasWindowManager.h"
#include "runtime/Preferences.h"
#include "runtime/scene/Describe.h"

namespace {

constexpr UnpaidPrize kBoxPrize{"MysteryBox"};
constexpr const char* kBoxWaitsKey = "MysteryBoxWaits";  // from its level until a card is turned

// A window may show at once, so it is filled first.
template <class Window>
void ShowBoxWindow(const auto& fill) {
  // Both windows read in OnEnabled what fill has set, so showing first would play the state of the
  // last time.
  CanvasWindowManager* windows = CanvasWindowManager::Instance();
  if (auto* window = windows->GetWindow<Window>()) fill(*window);
  windows->ShowCanvasMonolithNext<Window>(128);
}

}  // namespace

REGISTER_COMPONENT(MysteryBoxController, Component)
void MysteryBoxController::Describe(ClassTable<MysteryBoxController>& t) {
  t.Call(kLevelUp, &MysteryBoxController::OnLevelUp);
}

FILL_SLOTS {
  LobbySlots::LobbyIsOpen.Add([] {
    MysteryBoxController* box = MysteryBoxController::Instance();
    // The key alone decides here; the knob and the level were tested before it was set.
    if (box && Preferences::Has(kBoxWaitsKey)) box->Offer(0);
  });
}

void MysteryBoxController::InitSceneSingleton() {
  Owner()->KeepAcrossLoads();
  NotificationCenter::AddObserver(this, kLevelUp);
}

Decimal MysteryBoxController::BaseRewardValue() { return KnobsModel::mysteryBoxBaseValue(); }

void MysteryBoxController::OnLevelUp() {
  const int level = Player::Instance().level();
  if (!KnobsModel::mysteryBoxEnabled() || Economy::LevelCurveEcon() == 2) return;
  if (!levelEndsInSeven(level)) return;
  // Levels 17, 27 and 37 give 1, 2 and 0, so the box comes with 37.
  if (sevenProgress(level) == 0) {
    Preferences::Set(kBoxWaitsKey, 1);
    Preferences::Save();
  }
  // A waiting box goes before a new seven: if the one from level 37 is still untouched at 47, it
  // is offered again instead of progress 1.
  Offer(Preferences::Has(kBoxWaitsKey) ? 0 : sevenProgress(level));
}

void MysteryBoxController::Offer(int progress) {
  Stop(waiting_);  // an earlier seven may have sat out a long autospin
  waiting_ = Start(ShowSevens(progress));
}

Routine MysteryBoxController::ShowSevens(int progress) {
  if (progress == 0) co_await ComeToRest();  // the box is there, and the player opens it himself
  const std::function<void()> show = [progress] {
    ShowBoxWindow<MysteryBoxProgressUpdate>([progress](auto& sevens) { sevens.Init(progress); });
  };
  co_await ShowBetweenSpins(show);
}

void MysteryBoxController::OpenMiniGame() {
  ShowBoxWindow<MysteryBoxMiniGame>([](auto& game) { game.Init(BaseRewardValue()); });
}

void MysteryBoxController::OnCardTurned(int multi) {
  Preferences::Remove(kBoxWaitsKey);
  // multi is the sum of all cards that counted, not the value of the last one. After 2 and 5 it is
  // 7.
  kBoxPrize.Note(BaseRewardValue() * multi);
}

void MysteryBoxController::GetFinalMulti(int finalMulti) {
  // This amount is for display; what gets paid is the prize noted with the last card.
  const Decimal reward = BaseRewardValue() * finalMulti;
  ShowBoxWindow<MysteryBoxProgressUpdate>([&](auto& sevens) { sevens.ReturnFromMiniGame(reward); });
}

void MysteryBoxController::CollectReward() { kBoxPrize.Pay(); }
