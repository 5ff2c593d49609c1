/*
 * Announces jackpot winners one after another on cards, at a machine and in the lobby.
 * ProgressiveJackpot::OnWinner passes a tier to the panel's card, ShowWinner queues it, and the
 * CollapsePanel routine works through the queue, filling the card from the pool just before
 * showing it. The staff test puts random tiers into the same queue, so it shows whatever last
 * winners the pools hold.
 */
#include "game/jackpots/JackpotWinners.h"

#include "core/Random.h"
#include "core/Text.h"
#include "game/app/data/Localization.h"
#include "game/app/scenes/GameLevelLoadLogic.h"
#include "game/jackpots/JackpotLevels.h"
#include "game/jackpots/ProgressiveJackpot.h"
#include "game/player/Game.h"
#include "game/staff/StaffPage.h"
#include "game/storage/KnobsModel.h"
#include "game/ui/avatars/AvatarSlotCanvas.h"
#include "runtime/motion/Tweener.h"
#include "runtime/scene/Describe.h"
#include "runtime/scene/Scenes.h"
#include "runtime/widgets/Label.h"

REGISTER_COMPONENT(UIJackpotWinner, Component)
REGISTER_COMPONENT(UIJackpotWinnersCollapsable, Component)
REGISTER_COMPONENT(UIJackpotLobby, UIJackpotTierDisplay)

static void RepeatForStaff(Component* panel, const char* operation, bool state) {
  constexpr float kSeconds = 8;
  // Cancelled even when switching on, so that a second test does not leave two repeats running.
  panel->CancelCall(operation);
  if (state) panel->CallEvery(operation, kSeconds, kSeconds);
}

// --- a card

void UIJackpotWinner::Describe(ClassTable<UIJackpotWinner>& t) {
  using Self = UIJackpotWinner;
  t.Field("avatarSlot", &Self::avatarSlot).Field("tween", &Self::tween);
  t.Field("totalLabel", &Self::totalLabel).Field("detailLabel", &Self::detailLabel);
  t.Field("tierObjects", &Self::tierObjects).Field("displayRoot", &Self::displayRoot);
  t.Field("winnerDisplayTime", &Self::winnerDisplayTime);
}

// Reads the pool when the card's turn comes, not when the win was queued. Two queued wins of one
// tier therefore both show the later winner if the pool has changed by then.
void UIJackpotWinner::SetInfo(JackpotTier tier) {
  const ProgressiveJackpot& pool = ProgressiveJackpot::Of(tier);
  avatarSlot->Setup({pool.LastWinImage, pool.LastWinFbId, !pool.LastWinFbId.empty()});
  totalLabel->SetText(FormatNumber(pool.LastWinValue, Game::numberFormatInt));
  detailLabel->SetText(
      Format(Localization::Localize("jackpot_winner_on"), {pool.LastWinName, pool.LastWinMachine}));
  for (int i = 0; i < std::ssize(tierObjects); ++i)
    tierObjects[i]->SetActive(i == static_cast<int>(tier));
}

void UIJackpotWinner::OnEnabled() {
  displayRoot->SetActive(false);
  // Wins queued while the card was inactive are still in waiting_, and this shows them. With
  // nothing waiting the routine ends at once.
  tweenOperation_ = Start(CollapsePanel());
}

void UIJackpotWinner::ShowWinner(JackpotTier tier) {
  waiting_.push_back(tier);
  // One routine at a time, since two would fight over the same card. A running one finds the new
  // tier in its loop, and an inactive card leaves it for OnEnabled.
  if (IsActive() && !tweenOperation_.IsRunning()) tweenOperation_ = Start(CollapsePanel());
}

Routine UIJackpotWinner::CollapsePanel() {
  const float way = tween->delay + tween->duration;
  while (!waiting_.empty()) {
    SetInfo(waiting_.front());
    // Taken off before the first wait, so a routine started anew does not show the same win again.
    waiting_.pop_front();
    displayRoot->SetActive(true);
    tween->Restart(false);
    // With a delay of 0.5, a duration of 0.5 and a display time of 4, the card stays for 5
    // seconds, then has 1.1 to leave. The extra 0.1 lets the tween finish before the root goes
    // off.
    co_await Seconds(way + winnerDisplayTime);
    tween->PlayForward();
    co_await Seconds(way + 0.1f);
    displayRoot->SetActive(false);
  }
}

// --- at a machine

void UIJackpotWinnersCollapsable::Describe(ClassTable<UIJackpotWinnersCollapsable>& t) {
  t.Field("card", &UIJackpotWinnersCollapsable::card);
  t.Call("ShowRandomWinners", &UIJackpotWinnersCollapsable::ShowRandomWinners);
}

void UIJackpotWinnersCollapsable::OnCreated() {
  // Added on creation and not on enabling, so a panel that is enabled again does not queue each
  // win twice.
  ProgressiveJackpot::OnWinner.Add(this, [this](JackpotTier tier) { card->ShowWinner(tier); });
}

void UIJackpotWinnersCollapsable::DebugTestUI(bool state) {
  RepeatForStaff(this, "ShowRandomWinners", state);
}

void UIJackpotWinnersCollapsable::ShowRandomWinners() {
  // Bit i stands for tier i: 0b110 queues tiers 1 and 2 and leaves out 0. The count given to Next
  // below must match the length of this list.
  constexpr int kTiersAsBits[] = {0b001, 0b100, 0b110, 0b101, 0b011, 0b111};
  int tiers = kTiersAsBits[Random::Looks().Next(6)];
  for (int i = 0; i < ProgressiveJackpot::kTiers; ++i) {
    if (tiers >> i & 1) card->ShowWinner(static_cast<JackpotTier>(i));
  }
}

// --- in the lobby

void UIJackpotLobby::Describe(ClassTable<UIJackpotLobby>& t) {
  t.Field("banner", &UIJackpotLobby::banner).Call("OpenLevels", &UIJackpotLobby::OpenLevels);
  t.Call("QueueRandomWinner", &UIJackpotLobby::QueueRandomWinner);
}

void UIJackpotLobby::OnCreated() {
  UIJackpotTierDisplay::OnCreated();
  ProgressiveJackpot::OnWinner.Add(this, [this](JackpotTier tier) { banner->ShowWinner(tier); });
}

void UIJackpotLobby::OnEnabled() {
  UIJackpotTierDisplay::OnEnabled();
  // The knob is read on each enabling, so a panel enabled again while the knob is off turns itself
  // off once more.
  if (!KnobsModel::showJackpotLobby()) SetActive(false);
}

void UIJackpotLobby::OpenLevels() { JackpotLevelingPopUp::Open(); }

void UIJackpotLobby::DebugTestUI(bool state) { RepeatForStaff(this, "QueueRandomWinner", state); }

void UIJackpotLobby::QueueRandomWinner() {
  banner->ShowWinner(static_cast<JackpotTier>(Random::Looks().Next(ProgressiveJackpot::kTiers)));
}

// --- for the staff

template <class Winners>
static std::string StartWinnersTest(const char* name) {
  auto* winners = Scenes::Find<Winners>();
  if (!winners) return Str("Could not find '", name, "' object");
  // Pressing the button again only restarts the 8 second wait, as RepeatForStaff cancels the
  // earlier repeat.
  winners->DebugTestUI(true);
  return "Random Jackpot Winners will be shown until the scene change.";
}

static std::string RandomlyShowJackpotWinners() {
  // Each of the two scenes has its own panel to test; elsewhere the answer names the scene
  // instead.
  if (GameLevelLoadLogic::InGame())
    return StartWinnersTest<UIJackpotWinnersCollapsable>("UIJackpotWinnersCollapsable");
  if (GameLevelLoadLogic::InLobby()) return StartWinnersTest<UIJackpotLobby>("UIJackpotLobby");
  return Str("Jackpot UI Debug not implmented in this scene: ",
             EnumName(GameLevelLoadLogic::GetCurrentLoadedScene()));
}

static const StaffOptions jackpotWinnersOptions("DebugOptions_UITweaks", [](StaffPage& page) {
  page.Category("Test UI");
  page.Button("Randomly Show Jackpot Winners",
              [] { StaffSlots::DisplayMessage(RandomlyShowJackpotWinners(), 3); })
      .Sort(213);
});
